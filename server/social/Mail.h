#pragma once
#include "msg/mail.h"
#include "rules/MailType.h"
#include "rules/SystemMailId.h"
#include "server/host/Handler.h"

namespace server {

// A mail of the game itself, by its row of SystemMailNew. `words` fill its text; the items wait in it until the player
// collects them. He need not be there. Neighbours read none.
void SendSystemMail(Player& player, int content, std::vector<std::string> words = {},
                    const OrderedMap<int32_t, int32_t>& items = {});

// The same of what happens again and again: the one before goes, for the last is enough to whoever was away.
void RepeatSystemMail(Player& player, int content, std::vector<std::string> words);

void SendAllianceMail(Player& player, MailSubType kind, int64_t alliance, std::vector<std::string> words = {});

// ---- For mails of other kinds

// Gives it its time, and an id unless it has one; one of the same id is replaced. Its lines are only told, not kept.
void PostMail(Player& player, Msg::Mail mail);
Ref<Msg::Mail> FindMail(Player& player, const std::string& id);  // nothing when he has none
bool HasMailOfReport(Player& player, const std::string& report);
int64_t NextMailTime(World& world);  // in nanoseconds; never the same twice
std::optional<int64_t> NumberOfId(const std::string& id);

// To whom a player has written.
struct Correspondents {
    std::vector<int64_t> uids;
    BOUND_RECORD(Correspondents)
};

// A report is kept while a mail or a line of the chat holds it.
void HoldReport(World& world, const std::string& report);
void ReleaseReport(World& world, const std::string& report);

// What is kept beside a mail goes with it.
struct OnMailGone : Registry<OnMailGone, void(Player& player, const Msg::Mail& mail)> {
    using Registry::Registry;
};

}  // namespace server
