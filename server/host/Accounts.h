#pragma once

namespace server {

class World;

struct Account {
    int64_t uid = 0;    // uid of the player who belongs to the account
    int64_t since = 0;  // when the account was made
    bool isNew = false;
};

// The accounts and their players. The token of an account's first login is the valid one from then on.
class Accounts {
public:
    explicit Accounts(World& world) : world_(world) {}

    int64_t Count();
    std::optional<Account> Find(const std::string& name);
    std::optional<std::string> NameOf(int64_t uid);
    // Returns the account. Creates it, with its player, if there is none. Throws a Refusal if the token is wrong or the
    // account is suspended, and for a while after too many wrong tokens.
    Account LogIn(const std::string& name, const std::string& token);
    void SetSuspended(const std::string& name, bool isSuspended);

private:
    struct Guesses {
        int wrong = 0;
        int64_t pauseEnd = 0;
    };
    World& world_;
    std::map<std::string, Guesses> guesses_;  // wrong tokens since the last successful login, by account
};

}  // namespace server
