#pragma once
#include "server/host/World.h"

namespace server {

// The responses to requests that have changed something, and the pushes before them. If a response was lost with the
// connection, the client repeats the request. It then gets the same messages, and nothing is done twice.
class ResponseCache {
public:
    struct Given {
        std::string answer;
        // The pushes that were sent before the response. Empty if that was long ago, or the server has been restarted.
        std::vector<World::OutgoingPush> pushesBefore;
    };
    explicit ResponseCache(World& world);

    // Stores a response. Call it at the end of the transaction in which the request was handled.
    void Add(int64_t uid, uint64_t request, const std::string& answer);
    // Returns the stored response to a request, or nothing if the request is new. Throws a Refusal if the response may
    // have been deleted: then it is unknown whether the request was carried out.
    std::optional<Given> Find(int64_t uid, uint64_t request);
    void ForgetOldOf(int64_t uid);

private:
    // Deletes responses to those requests of the player whose numbers lie between `first` and `last`: all that are
    // older than `before`, and of the rest all but the newest kMaxOfAPlayer. Returns the highest request number that
    // was deleted.
    std::optional<int64_t> Forget(int64_t uid, int64_t first, int64_t last, int64_t before);

    class PushCache;

    World& world_;
    std::shared_ptr<PushCache> pushes_;
    std::map<int64_t, uint64_t> added_;  // number of responses that were added since the server's start, by player
};

}  // namespace server
