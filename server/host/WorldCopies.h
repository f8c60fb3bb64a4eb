#pragma once
#include <future>
#include <optional>
#include <string>

#include "server/host/Record.h"

namespace server {

// The two latest copies of the world's file, in case the file gets damaged.
class WorldCopies {
public:
    explicit WorldCopies(std::string file) : file_(std::move(file)) {}

    // If the world's file is damaged, replaces it by its newest sound copy. Throws if there is no such copy.
    void Mend() const;
    // Makes a new copy of the world's file in the background. The game goes on meanwhile.
    void Make();

    // Returns the content of a record from the newest copy in which it can be read, or nothing.
    std::optional<std::string> Find(const RecordKind& kind, int64_t id) const;

private:
    std::string file_;
    std::future<void> work_;
};

}  // namespace server
