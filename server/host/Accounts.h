#pragma once
#include <optional>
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
    // Makes the account and its player when there is none. Throws a Refusal when the token is wrong.
    Account LogIn(const std::string& name, const std::string& token);
    void SetSuspended(const std::string& name, bool isSuspended);

private:
    World& world_;
};

}  // namespace server
