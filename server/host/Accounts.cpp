#include "server/host/Accounts.h"

#include "engine/data/Crypto.h"
#include "rules/ServerStatus.h"
#include "server/host/Handler.h"

namespace server {

namespace {
constexpr size_t kLongestAccountName = 128;
// Each time that an account has got this many wrong tokens, further guesses have to wait.
constexpr int kMaxWrongTokens = 10;
constexpr int64_t kPause = 60;          // seconds for which further guesses have to wait
constexpr size_t kShortestSecret = 20;  // characters; a shorter token was typed by a person, so others may guess it

Account ToAccount(const DatabaseRow& row) {
    return {.uid = row["uid"].As<int64_t>(), .since = row["since"].As<int64_t>()};
}
}  // namespace

int64_t Accounts::Count() {
    return world_.File().Select("SELECT COUNT(*) AS count FROM Accounts")[0]["count"].As<int64_t>();
}

std::optional<Account> Accounts::Find(const std::string& name) {
    const auto rows = world_.File().Select("SELECT * FROM Accounts WHERE name = ?", {name});
    if (rows.empty()) return std::nullopt;
    return ToAccount(rows[0]);
}

std::optional<std::string> Accounts::NameOf(int64_t uid) {
    const auto rows = world_.File().Select("SELECT name FROM Accounts WHERE uid = ?", {uid});
    if (rows.empty()) return std::nullopt;
    return rows[0]["name"].As<std::string>();
}

Account Accounts::LogIn(const std::string& name, const std::string& token) {
    if (name.empty() || name.size() > kLongestAccountName) throw Refusal(LoginRefusal::WrongToken);
    const std::string digest = ToHex(Sha256(AsBytes(token)));
    const auto rows = world_.File().Select("SELECT * FROM Accounts WHERE name = ?", {name});
    if (rows.empty()) {
        const Account account{.uid = world_.NewId(), .since = world_.Now(), .isNew = true};
        world_.File().Run("INSERT INTO Accounts(name, token, uid, since) VALUES(?, ?, ?, ?)",
                          {name, digest, account.uid, account.since});
        return account;
    }
    const bool isRight = rows[0]["token"].As<std::string>() == digest;
    Guesses& guesses = guesses_[name];
    // A token is the password that the game stores for its player. After kMaxWrongTokens wrong tokens for an account,
    // the server refuses its logins for kPause seconds, because a short token could be guessed by trying. A long one
    // can't, so a login with the right long token succeeds even during the pause. Otherwise anybody could lock players
    // out by sending wrong tokens for their accounts.
    if (!isRight || token.size() < kShortestSecret) Require(world_.Now() >= guesses.pauseEnd, "ErrorCode_TooEarly");
    if (!isRight) {
        if (++guesses.wrong % kMaxWrongTokens == 0) guesses.pauseEnd = world_.Now() + kPause;
        throw Refusal(LoginRefusal::WrongToken);
    }
    guesses_.erase(name);
    if (rows[0]["suspended"].As<bool>()) throw Refusal(LoginRefusal::Suspended);
    return ToAccount(rows[0]);
}

void Accounts::SetSuspended(const std::string& name, bool isSuspended) {
    world_.InTransaction(
        [&] { world_.File().Run("UPDATE Accounts SET suspended = ? WHERE name = ?", {isSuspended, name}); });
}

}  // namespace server
