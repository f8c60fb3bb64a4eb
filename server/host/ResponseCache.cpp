#include "server/host/ResponseCache.h"

#include "protocol/RepeatedRequest.h"
#include "server/host/Handler.h"

namespace server {

namespace {

constexpr int64_t kKeptFor = 24 * 3600;
// Largest number of responses that are kept for a player. A connection can't have more open requests. Responses to
// purchases with real money are counted separately, with the same limit.
constexpr int64_t kMaxOfAPlayer = 1024;
constexpr uint64_t kCheckInterval = 64;     // after this many new responses of a player, old ones are deleted
constexpr size_t kMaxPushBytes = 64 << 20;  // bytes of remembered pushes, for all players together

}  // namespace

// Remembers the pushes that were sent before each response. They are only kept in memory: after a restart, a client
// that repeats its request gets the response, and then all records.
class ResponseCache::PushCache {
public:
    using Key = std::pair<int64_t, uint64_t>;  // the player's uid, and the key of the request

    void Add(const Key& key, std::vector<World::OutgoingPush> pushes) {
        Forget(key);  // removes pushes that a failed try of the same transaction has left
        if (pushes.empty()) return;
        bytes_ += SizeOf(pushes);
        pushes_[key] = std::move(pushes);
        latest_.push_back(key);
        for (; bytes_ > kMaxPushBytes; latest_.pop_front()) Forget(latest_.front());
    }
    std::vector<World::OutgoingPush> Find(const Key& key) const {
        const auto found = pushes_.find(key);
        return found == pushes_.end() ? std::vector<World::OutgoingPush>() : found->second;
    }

private:
    static size_t SizeOf(const std::vector<World::OutgoingPush>& pushes) {
        size_t size = 0;
        for (const auto& push : pushes) size += sizeof(push) + push.body.size();
        return size;
    }
    void Forget(const Key& key) {
        if (const auto old = pushes_.extract(key)) bytes_ -= SizeOf(old.mapped());
    }

    std::map<Key, std::vector<World::OutgoingPush>> pushes_;
    std::deque<Key> latest_;  // keys of the requests with remembered pushes, the newest at the end
    size_t bytes_ = 0;
};

ResponseCache::ResponseCache(World& world) : world_(world), pushes_(std::make_shared<PushCache>()) {
    world_.File().Run(
        "CREATE TABLE IF NOT EXISTS Answers(uid INTEGER, request INTEGER, answer BLOB, time INTEGER, "
        "PRIMARY KEY(uid, request))");
    world_.File().Run("CREATE INDEX IF NOT EXISTS AnswersOfPlayers ON Answers(uid, time)");
    world_.File().Run("CREATE TABLE IF NOT EXISTS ForgottenAnswers(uid INTEGER PRIMARY KEY, latest INTEGER)");
}

void ResponseCache::Add(int64_t uid, uint64_t request, const std::string& answer) {
    world_.File().Run("INSERT OR REPLACE INTO Answers(uid, request, answer, time) VALUES(?, ?, ?, ?)",
                      {uid, request, answer, world_.Now()});
    // Counts the new responses. The requests' numbers can't say how many there are, because the clients choose them.
    if (++added_[uid] % kCheckInterval == 0) ForgetOldOf(uid);
    pushes_->Add({uid, request}, world_.PushesFor(uid));
}

std::optional<ResponseCache::Given> ResponseCache::Find(int64_t uid, uint64_t request) {
    const auto rows = world_.File().Select("SELECT answer FROM Answers WHERE request = ? AND uid = ?", {request, uid});
    if (!rows.empty())
        return Given{.answer = rows[0]["answer"].As<std::string>(), .pushesBefore = pushes_->Find({uid, request})};
    const bool mayBeForgotten =
        request < RepeatedRequest::kFirstOrder &&
        !world_.File().Select("SELECT 1 FROM ForgottenAnswers WHERE uid = ? AND latest >= ?", {uid, request}).empty();
    Require(!mayBeForgotten, "ErrorCode_WasLongAgo");
    return std::nullopt;
}

// Deletes a player's old responses. Those to purchases with real money are never deleted by age, because a device may
// repeat such a request long afterwards.
void ResponseCache::ForgetOldOf(int64_t uid) {
    // The first call of Forget is for purchases with real money, whose numbers begin at kFirstOrder, the second for all
    // other requests. Clients may choose any number, so the two ranges cover all numbers that the file can store.
    using Numbers = std::numeric_limits<int64_t>;
    Forget(uid, RepeatedRequest::kFirstOrder, Numbers::max(), /*before=*/0);
    if (const auto latest =
            Forget(uid, Numbers::min(), RepeatedRequest::kFirstOrder - 1, /*before=*/world_.Now() - kKeptFor))
        world_.File().Run(
            "INSERT INTO ForgottenAnswers(uid, latest) VALUES(?, ?) "
            "ON CONFLICT(uid) DO UPDATE SET latest = MAX(latest, excluded.latest)",
            {uid, *latest});
}

std::optional<int64_t> ResponseCache::Forget(int64_t uid, int64_t first, int64_t last, int64_t before) {
    std::optional<int64_t> latest;
    const auto forgotten = world_.File().Select(
        "DELETE FROM Answers WHERE uid = ?1 AND request BETWEEN ?2 AND ?3 AND (time < ?4 OR request IN "
        "(SELECT request FROM Answers WHERE uid = ?1 AND request BETWEEN ?2 AND ?3 "
        "ORDER BY time DESC, request DESC LIMIT -1 OFFSET ?5)) RETURNING request",
        {uid, first, last, before, kMaxOfAPlayer});
    for (const auto& row : forgotten) latest = std::max(latest, std::optional(row["request"].As<int64_t>()));
    return latest;
}

}  // namespace server
