#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "server/host/World.h"

namespace server {

// The answers to requests that have changed something, and what the player was told of it. If one gets lost on its way,
// the client asks again, and hears the same without anything being done twice.
class ResponseCache {
public:
    struct Given {
        std::string answer;
        std::vector<World::OutgoingPush>
            pushesBefore;  // with it; nothing when that is long ago, or the server began anew
    };
    explicit ResponseCache(World& world);

    void Add(int64_t uid, uint64_t request, const std::string& answer);  // at the end of the step that gives it
    // A Refusal when it may have been forgotten: then nobody knows whether the request was done.
    std::optional<Given> Find(int64_t uid, uint64_t request);
    void ForgetOldOf(int64_t uid);

private:
    // Of the requests with these numbers all but the newest, and those from before. Returns the highest of them.
    std::optional<int64_t> Forget(int64_t uid, int64_t first, int64_t last, int64_t before);

    World& world_;
    std::map<int64_t, uint64_t> added_;  // by the players
};

}  // namespace server
