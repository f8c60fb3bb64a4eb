#pragma once

namespace server {

// Logs the refused requests of each player: the first one at once, and a minute later how many have followed. After
// that, the next refused request is logged at once again.
class RefusalLog {
public:
    void Add(int64_t uid, std::string_view route, std::string_view reason);
    // Called in each round of the server's loop. For players whose first refused request was a minute ago, logs how
    // many more were refused.
    void Work();

private:
    struct Series {
        double end = 0;
        int more = 0;
        std::string one;  // one of the refused requests, as an example
    };
    // The requests that were refused since the player's last line in the log. Key: the player's uid; 0 for connections
    // without a login.
    std::map<int64_t, Series> series_;
};

}  // namespace server
