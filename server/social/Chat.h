#pragma once
#include "server/host/Handler.h"

namespace server {

// Most bytes that a single character can have. The client counts an emoji as one character, even if it consists of two
// code points with 4 bytes each.
constexpr size_t kLargestCharacter = 8;

// Throws the refusal if the player writes more than `most` times in a period of `seconds`. `period` and `times` store
// how often the player has written in the current one.
void RequirePace(const Player& player, int64_t& period, int& times, int most, int seconds = 60,
                 const char* refusal = "ErrorCode_TooEarly");

// Until this time the player can write neither in the chats nor letters, nor choose names. A mail tells the player
// until when. Deletes what the player has written in the chats.
void Silence(Player& player, int64_t until);
void RequireVoice(const Player& player);  // throws a Refusal if the player is silenced

bool IsBlank(const std::string& text);  // returns whether the text has only invisible characters

// Adds a line to the world's chat, or to that of an alliance. Sender 0 is the game itself.
void SayInWorld(World& world, int64_t sender, const Msg::ChatContent& content);
void SayInAlliance(World& world, int64_t alliance, int64_t sender, const Msg::ChatContent& content);
// Returns whether a player may have just written something sad to this chat: that of an alliance, or the world's if
// `history` is 0. Cheerful phrases would hurt then.
bool IsMournful(World& world, int64_t history);
// Returns the latest line that a human player has written to this chat, or nothing.
Ref<Msg::ChatMsg> LatestOfPlayers(World& world, int64_t history);
// Lets a bot say something to its alliance, if possible what hasn't been said there for long. `phrasesOf` returns the
// phrases of a voice (VoiceOf), or those that suit every bot if the voice has none.
void SayToAllies(World& world, int64_t bot,
                 const std::function<std::vector<std::string>(const std::string& voice)>& phrasesOf);
// Lets a bot say one of these phrases to its alliance, unless one of them was said there within the last 30 hours, or a
// player has just written something sad. Returns whether the bot could speak.
bool SayOnceADay(World& world, int64_t alliance, int64_t bot, const std::vector<std::string>& phrases);

// Sends the player the latest lines of the chats that the player reads, without those of blocked players.
void ShowChats(Player& player);

// Logs the newest texts that the player has written in the chats, and in letters to players who have blocked this
// player, at most `most`. All other letters are private.
void LogTextsOf(World& world, int64_t uid, size_t most = SIZE_MAX);
struct WrittenText {
    int64_t time;  // nanoseconds
    std::string place, text;
};
// Returns the player's letters to players who have blocked this player.
std::vector<WrittenText> UnwantedLettersOf(World& world, int64_t uid);

// Deletes what a player has written to an alliance, also on the devices of the members. LogTextsOf still finds it.
// Alliance 0 stands for the whole world.
void ForgetLines(World& world, int64_t alliance, int64_t sender);
void ForgetAllLines(World& world, int64_t sender);  // does so in all chats
// Replaces the player's former name by the present one in the chats and in the alliances' logs. Leaves what other
// players have written.
void ReplaceName(World& world, int64_t uid, const std::string& former);

// Returns a chat line in which the game reports an event. `notice` is the id of its text in the table NoticeInfo, and
// `words` fill the gaps in this text.
Msg::ChatContent NoticeLine(int notice, std::vector<std::string> words);
// Reports an event in the chat of an alliance and across the top of its members' screens. Alliance 0 stands for the
// whole world.
void Announce(World& world, int64_t alliance, int notice, const std::vector<std::string>& words = {});

std::string FirstNameOf(World& world, int64_t bot);  // returns "Nora" for the bot NoraMarsh
Ref<Msg::ChatSender> DescribeSender(World& world, int64_t uid);
// Returns whether a chat that the player can read has a line that links to the report with this id, for example of a
// battle.
bool IsReportShownTo(Player& player, const std::string& report);
// Returns whether the player's text is Arabic. If it has no letters, for example because all its words are hidden,
// returns whether the player reads the game in Arabic.
bool IsWrittenInArabic(const Player& player, const std::string& text);
bool HasBlocked(World& world, int64_t uid, int64_t other);  // whether player `uid` has blocked `other`

}  // namespace server
