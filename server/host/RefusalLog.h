#pragma once
#include <map>
#include <string>
#include <string_view>

namespace server {

// What players are refused, in the log: the first at once, and once a minute how many have followed.
class RefusalLog {
public:
    void Add(int64_t uid, std::string_view route, std::string_view reason);
    void Work();  // what is due by now

private:
    struct Series {
        double end = 0;
        int more = 0;
        std::string one;  // of them
    };
    std::map<int64_t, Series> series_;  // by the players; 0: those who are not logged in
};

}  // namespace server
