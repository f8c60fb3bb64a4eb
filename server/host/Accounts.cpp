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

// Every account is stored in both tables. If its row in the first is damaged, it is restored from the second.
constexpr const char* kAccountTables[] = {"Accounts", "AccountDuplicates"};
constexpr const char* kAccountColumns = "name, token, uid, since, suspended";
// The condition in SQL that a row isn't damaged. Its token is a digest of 64 digits.
constexpr const char* kIsSoundAccount =
    "typeof(token) = 'text' AND length(token) = 64 AND typeof(uid) = 'integer' AND typeof(since) = 'integer' AND "
    "typeof(suspended) = 'integer'";

Account ToAccount(const DatabaseRow& row) {
    return {.uid = row["uid"].As<int64_t>(), .since = row["since"].As<int64_t>()};
}

struct Newcomer {  // exists for each player who has never done anything in the game; its id is the player's uid
    BOUND_RECORD(Newcomer)
};
BIND(Newcomer)
}  // namespace

Accounts::Accounts(World& world) : world_(world) {
    // If another program locks the file, the server starts all the same.
    Guarded("restoring accounts", [&] { world.File().InTransaction([this] { RestoreDamaged(); }); });
}

void Accounts::RestoreDamaged() {
    Database& file = world_.File();
    const std::string damaged = fmt::format("SELECT name FROM Accounts WHERE NOT ({})", kIsSoundAccount);
    for (const auto& row : file.Select("SELECT uid FROM AccountDuplicates WHERE name IN (" + damaged + ")"))
        LogError("the account of player {} is restored from its duplicate", row["uid"].As<int64_t>());
    // Leaves an account as it is if an operator has given its player to another account.
    file.Run(
        fmt::format("UPDATE OR IGNORE Accounts SET ({0}) = (SELECT {0} FROM AccountDuplicates WHERE name = "
                    "Accounts.name) WHERE name IN ({1}) AND name IN (SELECT name FROM AccountDuplicates)",
                    kAccountColumns, damaged));
    // An earlier version of the server, or an operator, may have changed the accounts.
    file.Run("DELETE FROM AccountDuplicates WHERE name NOT IN (SELECT name FROM Accounts)");
    file.Run(fmt::format("REPLACE INTO AccountDuplicates({0}) SELECT {0} FROM Accounts WHERE {1}", kAccountColumns,
                         kIsSoundAccount));
}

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
        world_.Get<Newcomer>(account.uid);
        const Values row{name, digest, account.uid, account.since};
        world_.File().Run("INSERT INTO Accounts(name, token, uid, since) VALUES(?, ?, ?, ?)", row);
        world_.File().Run("REPLACE INTO AccountDuplicates(name, token, uid, since) VALUES(?, ?, ?, ?)", row);
        return account;
    }
    const bool isRight = rows[0]["token"].As<std::string>() == digest;
    Guesses& guesses = guesses_[name];
    // After too many wrong tokens, the account refuses logins for a while, so that nobody can guess a short token by
    // trying. The right token is still accepted if it is long, because long tokens can't be guessed.
    if (!isRight || token.size() < kShortestSecret) Require(world_.Now() >= guesses.pauseEnd, "ErrorCode_TooEarly");
    if (!isRight) {
        if (++guesses.wrong % kMaxWrongTokens == 0) guesses.pauseEnd = world_.Now() + kPause;
        throw Refusal(LoginRefusal::WrongToken);
    }
    guesses_.erase(name);
    if (rows[0]["suspended"].As<bool>()) throw Refusal(LoginRefusal::Suspended);
    return ToAccount(rows[0]);
}

void Accounts::HasPlayed(int64_t uid) {
    if (world_.Has<Newcomer>(uid)) world_.Delete<Newcomer>(uid);
}

bool Accounts::ForgetIdler(const std::set<int64_t>& present) {
    const auto idlers = world_.File().Select(
        "SELECT uid FROM Accounts JOIN Records ON kind = ? AND id = uid ORDER BY since", {KindOf<Newcomer>().name});
    for (const auto& row : idlers) {
        Player idler(world_, row["uid"].As<int64_t>());
        if (present.contains(idler.uid)) continue;
        OnForgotten::Run(idler);
        world_.DeleteAllOf(idler.uid);
        for (const char* table : kAccountTables)
            world_.File().Run(fmt::format("DELETE FROM {} WHERE uid = ?", table), {idler.uid});
        return true;
    }
    return false;
}

void Accounts::SetSuspended(const std::string& name, bool isSuspended) {
    for (const char* table : kAccountTables)
        world_.File().Run(fmt::format("UPDATE {} SET suspended = ? WHERE name = ?", table), {isSuspended, name});
}

}  // namespace server
