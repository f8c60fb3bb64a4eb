#include "server/host/GivenAnswers.h"

#include "protocol/RepeatedRequest.h"

namespace server {

namespace {

constexpr int64_t kKeptFor = 24 * 3600, kOrderKeptFor = 365 * kKeptFor;
constexpr int64_t kMostOfAPlayer = 1024;  // no more requests can be under way on a connection
constexpr uint64_t kBetweenLooks = 64;    // requests, for those that are too many
constexpr size_t kMostTold = 64 << 20;    // bytes, to all players

// It is not worth a place in the file: whoever comes back after a restart of the server still gets his answer, and then
// his records.
class Told {
public:
    using Key = std::pair<int64_t, uint64_t>;  // a player and his request

    void Add(const Key& key, std::vector<World::Parcel> parcels) {
        Forget(key);  // a first attempt that failed at its very end
        if (parcels.empty()) return;
        bytes_ += SizeOf(parcels);
        parcels_[key] = std::move(parcels);
        latest_.push_back(key);
        for (; bytes_ > kMostTold; latest_.pop_front()) Forget(latest_.front());
    }
    std::vector<World::Parcel> Find(const Key& key) const {
        const auto found = parcels_.find(key);
        return found == parcels_.end() ? std::vector<World::Parcel>() : found->second;
    }

private:
    static size_t SizeOf(const std::vector<World::Parcel>& parcels) {
        size_t size = 0;
        for (const auto& parcel : parcels) size += sizeof(parcel) + parcel.body.size();
        return size;
    }
    void Forget(const Key& key) {
        if (const auto old = parcels_.extract(key)) bytes_ -= SizeOf(old.mapped());
    }

    std::map<Key, std::vector<World::Parcel>> parcels_;
    std::deque<Key> latest_;  // at the end
    size_t bytes_ = 0;
};

}  // namespace

GivenAnswers::GivenAnswers(World& world) : world_(world) {
    world_.File().Run(
        "CREATE TABLE IF NOT EXISTS Answers(uid INTEGER, request INTEGER, answer BLOB, time INTEGER, "
        "PRIMARY KEY(uid, request))");
    world_.File().Run("CREATE INDEX IF NOT EXISTS AnswersOfPlayers ON Answers(uid, time)");
}

// A device may come with an order long after it was given. Its answer counts as so much younger.
void GivenAnswers::Add(int64_t uid, uint64_t request, const std::string& answer) {
    const int64_t time = world_.Now() + (RepeatedRequest::IsOrder(request) ? kOrderKeptFor : 0);
    world_.File().Run("INSERT OR REPLACE INTO Answers(uid, request, answer, time) VALUES(?, ?, ?, ?)",
                      {uid, request, answer, time});
    if (++added_[uid] % kBetweenLooks == 0)  // by no number that a client can choose
        world_.File().Run(
            "DELETE FROM Answers WHERE uid = ? AND request IN "
            "(SELECT request FROM Answers WHERE uid = ? ORDER BY time DESC, request DESC LIMIT -1 OFFSET ?)",
            {uid, uid, kMostOfAPlayer});
    world_.Unsaved<Told>().Add({uid, request}, world_.ParcelsFor(uid));
}

std::optional<GivenAnswers::Given> GivenAnswers::Find(int64_t uid, uint64_t request) {
    const auto rows = world_.File().Select("SELECT answer FROM Answers WHERE request = ? AND uid = ?", {request, uid});
    if (rows.empty()) return std::nullopt;
    return Given{.answer = rows[0]["answer"].As<std::string>(),
                 .toldBefore = world_.Unsaved<Told>().Find({uid, request})};
}

void GivenAnswers::ForgetOldOf(int64_t uid) {
    world_.File().Run("DELETE FROM Answers WHERE uid = ? AND time < ?", {uid, world_.Now() - kKeptFor});
}

}  // namespace server
