#pragma once
#include <map>
#include <optional>
#include <set>
#include <string>

namespace server {

class World;

struct Account {
    int64_t uid = 0;    // the player
    int64_t since = 0;  // when it was made
    bool isNew = false;
};

// Who may play which player. An account belongs to whoever logs in to it first: the token that the platform gave
// him then is the one that counts.
class Accounts {
public:
    explicit Accounts(World& world);

    int64_t Count();
    std::optional<Account> Find(const std::string& name);
    std::optional<std::string> NameOf(int64_t uid);
    // Makes the account and its player when there is none. Throws a Refusal when the token is wrong.
    Account LogIn(const std::string& name, const std::string& token);
    // When all accounts are taken, one makes room whose player has never done anything, and is not there: he begins
    // anew when he comes, and has lost nothing. False when there is none.
    bool ForgetIdler(const std::set<int64_t>& present);
    void HasPlayed(int64_t uid);  // he has done something
    void SetSuspended(const std::string& name, bool isSuspended);

private:
    struct Guesses {
        int wrong = 0;
        int64_t pauseEnd = 0;
    };
    World& world_;
    std::map<std::string, Guesses> guesses_;  // since somebody last got in, by the account
};

}  // namespace server
