#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/data/Bytes.h"

// A folder of built files that remembers what each of them was made of, so that only what has changed is made again.
class BuildRecord {
public:
    explicit BuildRecord(std::string folder);

    // Makes the file unless it was made of the same before. Whether it was made.
    bool Make(const std::string& file, std::string_view madeOf, const std::function<Bytes()>& make);
    // Removes what was made earlier and is not wanted any more, and remembers the rest.
    void Finish();

private:
    std::string folder_;
    std::map<std::string, std::string> known_, wanted_;  // digests of what files are made of
};
