#pragma once
#include "engine/data/Bytes.h"

// A folder of built files. It records what each of them was made of, so that only changed files are built again.
class BuildRecord {
public:
    explicit BuildRecord(std::string folder);

    // Builds the file, unless it exists and was built from the same `madeOf` before. Returns whether it was built.
    // Several threads may call it at once.
    bool Make(const std::string& file, std::string_view madeOf, const std::function<Bytes()>& make);
    // Deletes the files for which Make was not called in this build, and stores the record.
    void Finish();

private:
    std::string folder_;
    // Checksums of what files are made of: at the last build, and now.
    std::map<std::string, std::string> known_, wanted_;
    std::mutex wantedLock_;
};
