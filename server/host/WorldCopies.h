#pragma once
#include <atomic>
#include <future>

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
    void RepairRecords(engine::Database& world) const;
    // Checks the world's file, repairs its records (RepairRecords) and makes a new copy, all in a thread of its own
    // while the game goes on. If the file is damaged, the copies stay as they are, and only Rescue can repair it.
    void StartCheck();
    bool HasFoundDamage() const { return isDamaged_; }

private:
    void ReplaceFile() const;
    void CheckAndCopy();

    std::string file_;
    std::atomic<bool> isDamaged_ = false;
    std::future<void> work_;
};

}  // namespace server
