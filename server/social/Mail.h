#pragma once
#include "rules/MailType.h"
#include "rules/SystemMailId.h"
#include "server/host/Handler.h"

namespace server {

// Sends a mail of the game. `content` is the id of its text in the table SystemMailNew, and `words` fill the gaps in
// this text. The items wait in the mail until the player collects them. The player may be offline. Bots get no mails.
void SendSystemMail(Player& player, int content, std::vector<std::string> words = {},
                    const OrderedMap<int32_t, int32_t>& items = {});

// Sends a mail about something that happens again and again. Replaces an earlier mail with the same content and words,
// because the last one is enough.
void RepeatSystemMail(Player& player, int content, std::vector<std::string> words);

// Sends a mail from an alliance. Replaces all earlier mails of the same kind with the same words.
void SendAllianceMail(Player& player, MailSubType kind, int64_t alliance, std::vector<std::string> words = {});

// Lets the player's companion, a bot in the same alliance, write a letter with the text of this key. Does nothing if
// there is no such bot, or if the player has blocked it.
void LetCompanionWrite(Player& player, const std::string& key);
// Lets this bot write such a letter.
void LetAllyWrite(Player& player, int64_t bot, const std::string& key);

// ---- For mails that the functions above can't send

// Puts a mail into the player's mailbox, with the present time, and with a new id if it has none. Replaces a mail with
// the same id. `ChatMsgs`, the lines of a thread of letters, are sent to the client, but not stored with the mail.
void PostMail(Player& player, Msg::Mail mail);
Ref<Msg::Mail> FindMail(Player& player, const std::string& id);  // returns the player's mail with this id, or nothing
bool HasMailOfReport(Player& player, const std::string& report);
int64_t NextMailTime(World& world);  // returns the time for a new mail in nanoseconds; never the same twice
std::optional<int64_t> NumberOfId(const std::string& id);

// The players to whom a player has written. A stranger is listed once for each letter, until there is an answer. If the
// player's mailbox is full, letters from anybody else are deleted first.
struct Correspondents {
    std::vector<int64_t> uids;
    BOUND_RECORD(Correspondents)
};

// A report, for example of a battle, is kept as long as mails or chat lines refer to it. Call HoldReport for each new
// mail or line, and ReleaseReport when the mail or line is deleted. The last ReleaseReport deletes the report.
void HoldReport(World& world, const std::string& report);
void ReleaseReport(World& world, const std::string& report);

// Registers a function that is called when a mail is deleted, so that records that belong to it can be deleted, too.
using OnMailGone = Registry<struct OnMailGoneList, void(Player& player, const Msg::Mail& mail)>;

}  // namespace server
