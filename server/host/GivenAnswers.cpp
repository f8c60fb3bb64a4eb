#include "server/host/GivenAnswers.h"

namespace server {

namespace {

constexpr int64_t kKeptFor = 24 * 3600;
constexpr int64_t kMostOfAPlayer = 1024;  // no more requests can be under way on a connection
constexpr size_t kMostTold = 64 << 20;    // bytes, to all players

// The latest last. It is not worth a place in the file: whoever comes back after a restart of the server still gets his
// answer, and then his records.
struct Told {
    std::deque<std::pair<uint64_t, World::Parcel>> parcels;  // with their requests
    size_t bytes = 0;
};

}  // namespace

GivenAnswers::GivenAnswers(World& world) : world_(world) {
    world_.File().Run(
        "CREATE TABLE IF NOT EXISTS Answers(uid INTEGER, request INTEGER, answer BLOB, time INTEGER, "
        "PRIMARY KEY(uid, request))");
    world_.File().Run("CREATE INDEX IF NOT EXISTS AnswersOfPlayers ON Answers(uid, time)");
}

void GivenAnswers::Add(int64_t uid, uint64_t request, const std::string& answer) {
    world_.File().Run("INSERT OR REPLACE INTO Answers(uid, request, answer, time) VALUES(?, ?, ?, ?)",
                      {uid, request, answer, world_.Now()});
    world_.File().Run(
        "DELETE FROM Answers WHERE uid = ? AND request IN "
        "(SELECT request FROM Answers WHERE uid = ? ORDER BY time DESC, request DESC LIMIT -1 OFFSET ?)",
        {uid, uid, kMostOfAPlayer});

    auto& [parcels, bytes] = world_.Unsaved<Told>();
    for (World::Parcel& parcel : world_.Parcels()) {
        if (parcel.uid != uid) continue;
        bytes += parcel.body.size();
        parcels.emplace_back(request, std::move(parcel));
    }
    for (; bytes > kMostTold; parcels.pop_front()) bytes -= parcels.front().second.body.size();
}

std::optional<GivenAnswers::Given> GivenAnswers::Find(int64_t uid, uint64_t request) {
    const auto rows = world_.File().Select("SELECT answer FROM Answers WHERE request = ? AND uid = ?", {request, uid});
    if (rows.empty()) return std::nullopt;
    Given given{.answer = rows[0]["answer"].As<std::string>()};
    for (const auto& [reason, parcel] : world_.Unsaved<Told>().parcels)
        if (reason == request && parcel.uid == uid) given.toldBefore.push_back(parcel);
    return given;
}

void GivenAnswers::ForgetOld() { world_.File().Run("DELETE FROM Answers WHERE time < ?", {world_.Now() - kKeptFor}); }

}  // namespace server
