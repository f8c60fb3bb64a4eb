#pragma once
#include <map>
#include <string>
#include <string_view>

namespace server {

// Logs the requests that players are refused: the first at once, and a minute later how many have followed. The next
// one is then a first again.
class RefusalLog {
public:
    void Add(int64_t uid, std::string_view route, std::string_view reason);
    void Work();  // writes the lines that are due

private:
    struct Series {
        double end = 0;
        int more = 0;
        std::string one;  // one of the refused requests, as an example
    };
    // The refusals since the last line in the log, by player; 0 for connections without a login.
    std::map<int64_t, Series> series_;
};

}  // namespace server
