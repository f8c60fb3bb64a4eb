#pragma once
#include <future>
#include <string>

namespace server {

// The two latest copies of the world's file, in case the file gets damaged.
class WorldCopies {
public:
    explicit WorldCopies(std::string file) : file_(std::move(file)) {}

    // Puts the newest sound copy in the place of a damaged file. Throws when there is none.
    void Mend() const;
    // Copies what has been stored until now. The game goes on meanwhile.
    void Make();

private:
    std::string file_;
    std::future<void> work_;
};

}  // namespace server
