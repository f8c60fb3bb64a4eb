#include "server/host/GivenAnswers.h"

#include "server/host/World.h"

namespace server {

static constexpr int64_t kKeptFor = 24 * 3600;
static constexpr int64_t kMostOfAPlayer = 1024;  // no more requests can be under way on a connection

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
}

std::optional<std::string> GivenAnswers::Find(int64_t uid, uint64_t request) {
    const auto rows = world_.File().Select("SELECT answer FROM Answers WHERE request = ? AND uid = ?", {request, uid});
    if (rows.empty()) return std::nullopt;
    return rows[0]["answer"].As<std::string>();
}

void GivenAnswers::ForgetOld() { world_.File().Run("DELETE FROM Answers WHERE time < ?", {world_.Now() - kKeptFor}); }

}  // namespace server
