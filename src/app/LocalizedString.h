#pragma once
#include <string>
#include <vector>

// The addresses of the game's services.
struct LocalizedString {
    // Several addresses of one service, taken in turn.
    class ServerURL {
    public:
        ServerURL() = default;
        explicit ServerURL(std::vector<std::string> addresses) : addresses_(std::move(addresses)) {}

        bool IsEmpty() const { return addresses_.empty(); }
        // The next address, with a "/" at its end; the first one follows the last. Throws when there is none.
        std::string Next();

    private:
        std::vector<std::string> addresses_;
        size_t next_ = 0;
    };
};
