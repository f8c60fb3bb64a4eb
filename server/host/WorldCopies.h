#pragma once
#include <future>
#include <optional>
#include <string>

#include "engine/data/Database.h"
#include "server/host/Record.h"

namespace server {

// The two copies of the world's file: one is made every hour, the other is about a day older. Whatever can't be read in
// the world's file is taken from the newest copy in which it can be read.
class WorldCopies {
public:
    explicit WorldCopies(std::string file) : file_(std::move(file)) {}

    // If the world's file is damaged, replaces it by a new one, which has all that can be read in the file and in its
    // copies. Call it before the file is opened. Throws if there is nothing to read.
    void Rescue() const;
    // Replaces records that can't be read by those of the newest copy in which they can be read.
    void RepairRecords(engine::Database& file) const;
    // Makes a new copy in the background, while the game goes on. A damaged copy never replaces a sound one.
    void Make();
    // Returns the content of a record from the newest copy in which it can be read. If it can be read in none, returns
    // an unreadable content, or nothing if no copy has the record.
    std::optional<std::string> Find(const std::string& kind, int64_t id) const;

private:
    void ReplaceFile() const;
    void Copy() const;

    std::string file_;
    std::future<void> work_;
};

}  // namespace server
