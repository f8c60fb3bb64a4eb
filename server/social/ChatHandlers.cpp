// The chats of the world and of the alliances, with their histories. Now and then bots write something, too.
#include "engine/Dice.h"
#include "engine/data/Regex.h"
#include "gds/Emoji.h"
#include "gds/ServerConfig.h"
#include "rules/AllianceRules.h"
#include "rules/ChatType.h"
#include "rules/MailType.h"
#include "rules/NameRules.h"
#include "rules/NoticeId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/alliance/war/DailyHunt.h"
#include "server/city/City.h"
#include "server/host/Phrases.h"
#include "server/social/AllianceStory.h"
#include "server/social/BadWords.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"
#include "server/social/Meanings.h"
#include "server/social/PlainWords.h"
#include "server/world/NeighbourLife.h"

namespace server {

// When the player last wrote to the world and last called the alliance's troops, and how often the player has written
// in the current period: `lines` to the alliance in the period `minute`, `worldLines` to the world in `worldPeriod`.
struct ChatPause {
    int64_t since = 0, called = 0, minute = 0, worldPeriod = 0;
    int lines = 0, worldLines = 0;
    int64_t silentUntil = 0;  // set by the operator; the player can't write before this time
    BOUND_RECORD(ChatPause)
};
BIND(ChatPause, since, called, minute, worldPeriod, lines, worldLines, silentUntil)

// Says that a player's lines were deleted from a chat, up to a time in nanoseconds.
struct Deletion {
    int64_t sender = 0, time = 0;
    BOUND_RECORD(Deletion)
};
BIND(Deletion, sender, time)

// A chat's deletions of the last day. Devices that had no connection then may still show these lines.
struct Deletions {
    std::vector<Deletion> latest;
    BOUND_RECORD(Deletions)
};
BIND(Deletions, latest)

// The latest talk about something that a bot asks about at the player's next visit, for example a test, or a new hero.
struct LastTalk {
    std::string question;  // key of what the bot will ask
    int64_t time = 0, bot = 0;
    bool isAboutGame = false;
    BOUND_RECORD(LastTalk)
};
BIND(LastTalk, question, time, bot, isAboutGame)

// The player's pet. At some visits, a bot asks how it is.
struct Pet {
    std::string name;   // empty if the player hasn't told it
    int64_t asked = 0;  // when a bot last asked
    BOUND_RECORD(Pet)
};
BIND(Pet, name, asked)

// The bot that the player has helped last. It says thanks itself.
struct Helped {
    int64_t uid = 0;  // 0 means all allies
    BOUND_RECORD(Helped)
};
BIND(Helped, uid)

namespace {

constexpr int64_t kWorldHistory = 0;  // id of the world channel's history; an alliance's history has the alliance's id
constexpr int64_t kNanoseconds = 1'000'000'000;
constexpr size_t kLongestHistory = 300, kLinesOfPage = 50, kLargestLine = 200 * kLargestCharacter + 100;
// Maximum numbers of lines that a player can write to the alliance and to the world in kPeriod seconds. A quick
// exchange fits in, and a flood doesn't soon drive the others' lines out of their windows.
constexpr int kLinesInAPeriod = 30, kWorldLinesInAPeriod = 10, kPeriod = 300;
constexpr int kLinesInNeed = 60;  // maximum for a player who may need help
// Refusal of further lines. It names a helpline, because bots don't understand every cry for help.
constexpr const char* kWritesMuch = "ErrorCode_WritesMuch";
constexpr int kHumansTurn = 60;          // seconds that bots leave to other human players before they speak
constexpr int64_t kSameDay = 12 * 3600;  // seconds in which bots don't give the same answer again
constexpr int64_t kFortnight = 14 * kDay;
// Number of phrases that bots can choose from.
constexpr int kWorldSayings = 145;
constexpr std::array kJokes{kAsksRiddle, kEndsJoke, kKnocks, kSaysWho};  // the parts of a player's joke

using Lines = std::vector<Ref<Msg::ChatMsg>>;

// Returns the ids of the reports, for example of battles, to which a chat line links.
std::vector<std::string> ReportsShownBy(const Msg::ChatContent& content) {
    std::vector<std::string> reports;
    if (content.ShareSpy) reports.push_back(content.ShareSpy->ReportId);
    if (content.ShareBattle) reports.push_back(content.ShareBattle->ReportId);
    return reports;
}

Ref<Msg::ChatMsg> AddLine(World& world, int64_t history, int64_t sender, const Msg::ChatContent& content) {
    WakeUp(world, sender);
    Lines& lines = world.Get<Msg::ChatMsgs>(history).Msgs;
    const int64_t time = std::max(world.Now() * kNanoseconds, lines.empty() ? 0 : lines.back()->time + 1);
    for (const std::string& report : ReportsShownBy(content)) HoldReport(world, report);
    if (lines.size() >= kLongestHistory) {
        // If the sender wrote at least half of the history, their own oldest line is removed instead of the oldest of
        // all.
        const auto isHis = [sender](const auto& line) { return line->sender->Uid == sender; };
        const bool isHalfHis = std::ranges::count_if(lines, isHis) >= std::ssize(lines) / 2;
        const auto oldest = isHalfHis ? std::ranges::find_if(lines, isHis) : lines.begin();
        for (const std::string& report : ReportsShownBy(*(*oldest)->content)) ReleaseReport(world, report);
        lines.erase(oldest);
    }
    return lines.emplace_back(
        MakeRef(Msg::ChatMsg{MakeRef<Msg::ChatContent>(content), time, DescribeSender(world, sender)}));
}

// Returns one page of the lines between these times, without those of blocked players. If `after` is given, the page
// begins there, so that no line is left out. Otherwise it holds the newest lines.
Lines PageFor(Player& player, int64_t history, int64_t after = 0, int64_t before = INT64_MAX) {
    Lines page;
    if (const auto* kept = player.world.Peek<Msg::ChatMsgs>(history))
        for (const auto& line : kept->Msgs)
            if (line->time > after && line->time < before && !HasBlocked(player.world, player.uid, line->sender->Uid))
                page.push_back(line);
    if (page.size() <= kLinesOfPage) return page;
    return after > 0 ? Lines(page.begin(), page.begin() + kLinesOfPage) : Lines(page.end() - kLinesOfPage, page.end());
}

// Returns whether the player reads the chat with this history.
bool IsReader(World& world, int64_t uid, int64_t history) {
    return history == kWorldHistory || AllianceIdOf(world, uid) == history;
}

// Sends a line to the players online who read this chat and haven't blocked its sender.
void PushLine(World& world, int64_t history, const Ref<Msg::ChatMsg>& line) {
    const int channel = history == kWorldHistory ? ChatChannelType::ChatTypeStellar : ChatChannelType::ChatTypeAlliance;
    for (const int64_t listener : world.online)
        if (IsReader(world, listener, history) && !HasBlocked(world, listener, line->sender->Uid))
            world.Push(listener, Msg::ChatMsgs{channel, {line}});
}

// Returns whether players may send this kind of line, and its content isn't missing. Other kinds come only from the
// game.
bool CanBeSaid(const Msg::ChatContent& content) {
    switch (content.MsgType) {
        case ChatContentType::ChatNormal:
        case ChatContentType::BigEmojis: return !IsBlank(content.Chars);
        case ChatContentType::ChatSharePosition: return bool(content.SharePoint);
        case ChatContentType::ChatScout: return bool(content.ShareSpy);
        case ChatContentType::ChatBattleReport: return bool(content.ShareBattle);
        case ChatContentType::ChatAllianceInvitation: return bool(content.AllianceInvite);
        case ChatContentType::ChatAssembly:
        case ChatContentType::CallBackTeam: return bool(content.RallyMsg);
        default: return false;
    }
}

// Refuses a player who writes to the world again too soon, or more than `most` lines in a period. The client counts the
// pause from its tap, so a line may come a moment early.
void RequirePause(Player& player, int most) {
    auto& pause = player.Get<ChatPause>();
    Require(player.Now() - pause.since >= ServerConfigManager::Instance()->GetWorldChatCd() - 1, "ErrorCode_TooEarly");
    RequirePace(player, pause.worldPeriod, pause.worldLines, most, kPeriod, kWritesMuch);
    pause.since = player.Now();
}

// Returns the letters of a text, with one form for letters that look alike.
std::string LettersOf(const std::string& text) {
    static const engine::Regex other(R"([^\pL]+)");
    return NameRules::LookOf(other.Replace(text, ""));
}

// Returns the numbers in a text, such as those of a place on the map, without single digits.
std::string NumbersIn(const std::string& text) {
    static const engine::Regex other(R"((?<!\pN)\pN(?!\pN)|[^\pN]+)");
    return other.Replace(text, "");
}

// Refuses a text that the player has written in this chat shortly before, even with another number or other signs. A
// short one, such as "gg" or "thank you", can be repeated. Allies may also send the same text with another place or
// amount.
void RequireNews(const Player& player, int64_t history, const Msg::ChatContent& content) {
    constexpr int kRemembered = 600;  // seconds
    constexpr int kShort = 12;        // letters
    const std::string letters = LettersOf(content.Chars);
    const auto* kept = player.world.Peek<Msg::ChatMsgs>(history);
    if (content.MsgType != ChatContentType::ChatNormal || !kept || std::ssize(engine::ToUtf16(letters)) < kShort)
        return;
    const auto isSame = [&](const std::string& earlier) {
        return LettersOf(earlier) == letters &&
               (history == kWorldHistory || NumbersIn(earlier) == NumbersIn(content.Chars));
    };
    for (const auto& line : kept->Msgs | std::views::reverse) {
        if (line->time < (player.Now() - kRemembered) * kNanoseconds) break;
        Require(line->sender->Uid != player.uid || !isSame(line->content->Chars), "ErrorCode_SaidAlready");
    }
}

// Shows the player's call for troops to the other members: it runs across the top of their screens. Further calls
// within kPauseOfCalls stay in the chat only, so that no member can fill the others' screens. Newcomers, who have no
// army yet, see calls only in the chat.
void ShowCall(Player& player, const Alliance& alliance) {
    constexpr int kPauseOfCalls = 300;  // seconds
    constexpr int kHasArmy = 10;        // level of the ship
    int64_t& called = player.Get<ChatPause>().called;
    if (player.Now() - called < kPauseOfCalls) return;
    called = player.Now();
    const Msg::PaoMaDengS2C call{.id = NoticeId::CallForTroops, .args = {NameOf(player.world, player.uid)}};
    for (const int64_t member : alliance.Read().members) {
        Player ally(player.world, member);
        const bool isWanted = member != player.uid && !HasBlocked(player.world, member, player.uid);
        if (isWanted && City(ally).ShipLevel() >= kHasArmy) ally.Push(call);
    }
}

// Takes the price of an invitation in the world chat, and lets bots answer it. Players can invite only into their own
// alliance, under its true name.
void PayForInvitation(Player& player, const Msg::MsgContentAllianceInvite& invitation) {
    const Alliance alliance = Alliance::WithRight(player, Alliance::Right::Invite);
    Require(invitation.AllianceId == std::to_string(alliance.Id()) && invitation.AllianceName == alliance.Get().name &&
                invitation.AllianceShortName == alliance.Get().tag,
            "ErrorCode_NoRight");
    InviteEverybody(alliance);
    City(player).PayMoney(ServerConfigManager::Instance()->GetWorldInvitationSpend());
}

// Returns whether one of these phrases was written in the chat within the last `seconds`, by this player or, if
// `sender` is 0, by anybody.
bool WasSaidLately(World& world, int64_t history, const std::vector<std::string>& phrases, int64_t sender = 0,
                   int64_t seconds = kSameDay) {
    return std::ranges::any_of(world.Get<Msg::ChatMsgs>(history).Msgs, [&](const auto& line) {
        return (sender == 0 || sender == line->sender->Uid) && line->time > (world.Now() - seconds) * kNanoseconds &&
               std::ranges::count(phrases, line->content->Chars) > 0;
    });
}

// Chooses what a bot says in a chat: a random one of the tenth of these phrases that wasn't said there for the
// longest time. Returns nothing if each of them was said there within the last `pause` seconds.
std::optional<std::string> ChoosePhrase(World& world, int64_t history, std::vector<std::string> phrases,
                                        int64_t pause) {
    std::erase_if(phrases, [&](const auto& phrase) { return WasSaidLately(world, history, {phrase}, 0, pause); });
    if (phrases.empty()) return {};
    const Lines& lines = world.Get<Msg::ChatMsgs>(history).Msgs;
    const auto linesSince = [&](const std::string& phrase) {
        const auto isSame = [&](const auto& line) { return line->content->Chars == phrase; };
        return std::find_if(lines.rbegin(), lines.rend(), isSame) - lines.rbegin();
    };
    std::ranges::sort(phrases, std::greater{}, linesSince);
    const auto enough = linesSince(phrases[phrases.size() / 10]);
    std::erase_if(phrases, [&](const std::string& phrase) { return linesSince(phrase) < enough; });
    return Dice::PickFrom(phrases);
}

// Lets a bot say one of the phrases in a chat, or nothing if each was said there within the last `pause` seconds.
void Say(World& world, int64_t history, int64_t bot, std::vector<std::string> phrases, int64_t pause = 0) {
    const auto phrase = ChoosePhrase(world, history, std::move(phrases), pause);
    if (!phrase) return;
    const Msg::ChatContent line{ChatContentType::ChatNormal, *phrase};
    history == kWorldHistory ? SayInWorld(world, bot, line) : SayInAlliance(world, history, bot, line);
}

// Returns what a bot can say: the phrases of its own voice that no bot has said there for two weeks, or if there are
// none, those that suit every bot. `phrasesOf` returns the phrases of a voice.
template <class PhrasesOf>
std::vector<std::string> PhrasesFrom(World& world, int64_t history, int64_t bot, const PhrasesOf& phrasesOf) {
    std::vector<std::string> own = phrasesOf(VoiceOf(world, bot));
    std::erase_if(own, [&](const auto& phrase) { return WasSaidLately(world, history, {phrase}, 0, kFortnight); });
    return own.empty() ? phrasesOf("") : own;
}

bool SpeaksArabic(World& world, int64_t uid) { return IsArabic(world.Read<Msg::PlayerInfo>(uid).Langue); }

// Returns the phrases from which a bot can choose to speak of the latest event in its alliance that no bot has
// mentioned yet. The list is empty if there is no such event.
std::vector<std::string> PhrasesAboutNews(World& world, int64_t alliance, int64_t bot, bool isArabic) {
    constexpr int64_t kHuntIsNews = 2 * 3600;  // seconds
    const auto isOldHunt = [&](const Msg::AllianceLogInfo& entry) {
        const bool isHunt =
            entry.id == AllianceEventId::ColossusHasFallen || entry.id == AllianceEventId::SwarmIsBroken;
        return isHunt && entry.time + kHuntIsNews < world.Now();
    };
    for (const auto& entry : world.Read<Msg::AllianceLogsResult>(alliance).infos | std::views::reverse) {
        if (entry->time + kSameDay < world.Now()) break;
        if (isOldHunt(*entry)) continue;
        const auto phrases = PhrasesAbout(*entry, isArabic);
        const bool isAboutItself = std::ranges::count(entry->key, NameOf(world, bot)) > 0;
        // Players with different languages can be in one alliance.
        const bool isKnown =
            WasSaidLately(world, alliance, phrases) || WasSaidLately(world, alliance, PhrasesAbout(*entry, !isArabic));
        if (!phrases.empty() && !isAboutItself && !isKnown)
            return PhrasesFrom(world, alliance, bot,
                               [&](const std::string& voice) { return PhrasesAbout(*entry, isArabic, voice); });
    }
    return {};
}

// Lets one of the bots among these players say something in a chat that nobody has said there for two weeks. Each
// phrase belongs to one bot, so that the players get to know them. The bot who wrote the latest line doesn't go on.
// Returns false if there is nothing to say.
bool MakeSmallTalk(World& world, int64_t history, std::vector<int64_t> bots, const Sayings& sayings) {
    std::erase_if(bots, [&](int64_t uid) { return !IsNeighbour(world, uid); });
    const Lines& lines = world.Get<Msg::ChatMsgs>(history).Msgs;
    const int64_t last = lines.empty() ? 0 : lines.back()->sender->Uid;
    std::map<std::string, int64_t> owners;  // the bot to whom each phrase belongs
    for (const auto& [phrase, voice] : sayings) {
        size_t highest = 0;
        for (const int64_t bot : bots) {
            const size_t claim = std::hash<std::string>{}(std::to_string(bot) + voice);
            if ((voice == phrase || voice == VoiceOf(world, bot)) && claim >= highest)
                owners[phrase] = bot, highest = claim;
        }
    }
    std::erase_if(owners, [last](const auto& owner) { return owner.second == last; });
    const auto keys = owners | std::views::keys;
    const auto phrase = ChoosePhrase(world, history, {keys.begin(), keys.end()}, kFortnight);
    if (phrase) Say(world, history, owners.at(*phrase), {*phrase});
    return phrase.has_value();
}

// Lets a bot reply to the last line of a chat if another bot has written it. `name` is what both call the player.
// Returns false if there is no reply.
bool ReplyToLatest(World& world, int64_t history, const std::string& name = "") {
    const Lines& lines = world.Get<Msg::ChatMsgs>(history).Msgs;
    if (lines.empty() || !IsNeighbour(world, lines.back()->sender->Uid)) return false;
    const auto reply = ReplyTo(lines.back()->content->Chars, name);
    if (!reply) return false;
    auto others = history == kWorldHistory ? world.Ids<Msg::PlayerInfo>() : Alliance(world, history).Read().members;
    std::erase_if(others, [&](int64_t uid) {
        return uid == lines.back()->sender->Uid || !IsNeighbour(world, uid) ||
               (!reply->voice.empty() && VoiceOf(world, uid) != reply->voice);
    });
    const int64_t bot = AnyNeighbour(world, others);
    if (bot != 0) Say(world, history, bot, {reply->phrase});
    return bot != 0;
}

// Returns the player's latest text in a chat, or an empty one if there is none.
std::string LatestTextOf(const Player& player, int64_t history) {
    for (const auto& line : player.world.Read<Msg::ChatMsgs>(history).Msgs | std::views::reverse)
        if (line->sender->Uid == player.uid && !line->content->Chars.empty()) return line->content->Chars;
    return "";
}

// Returns whether the player's latest text in a chat is Arabic. If there is none, or if all its words are hidden,
// returns whether the player reads the game in Arabic.
bool WritesArabic(const Player& player, int64_t history) {
    return IsWrittenInArabic(player, LatestTextOf(player, history));
}

const Timer botReplies("BotReplies", [](World& world, int64_t history) { ReplyToLatest(world, history); });

// Lets a bot say something in a chat, in the language of a player who is online. Bots talk only while there is one.
// After a pause they don't make up for what they would have said meanwhile. `place` is the alliance in whose chat it
// should be; 0 means any chat.
const Timer smallTalk("SmallTalk", [](World& world, int64_t place) {
    if (world.online.empty()) return;
    SettleNeighbours(world);
    const int64_t player = *world.online.begin();
    const int64_t alliance = AllianceIdOf(world, player);
    std::vector<int64_t> allies;
    if (alliance != 0 && (alliance == place || Dice::Roll(0, 1))) allies = Alliance(world, alliance).Read().members;
    // The bot who wrote the latest line makes no small talk next.
    if (const Lines& lines = world.Get<Msg::ChatMsgs>(alliance).Msgs; !lines.empty())
        std::erase(allies, lines.back()->sender->Uid);
    const int64_t ally = AnyNeighbour(world, allies);
    smallTalk.Start(world, 0, static_cast<int64_t>(Clock::UnixTime()) + Dice::Roll(180, 600));
    const int64_t history = ally != 0 ? alliance : kWorldHistory;
    if (IsMournful(world, history)) return;
    botReplies.Start(world, history, world.Now() + Dice::Roll(12, 30));
    Player listener(world, player);
    const bool isArabic = WritesArabic(listener, history);
    if (ally == 0) {
        // The player knows the voices of the allies. These phrases suit any bot.
        auto strangers = world.Ids<Msg::PlayerInfo>();
        if (alliance != 0) std::erase_if(strangers, [&](int64_t uid) { return AllianceIdOf(world, uid) == alliance; });
        Sayings sayings;
        for (const auto& phrase : NumberedPhrases("Chat.Neighbour{}", kWorldSayings, isArabic))
            sayings[phrase] = phrase;
        MakeSmallTalk(world, kWorldHistory, std::move(strangers), sayings);
        return;
    }
    if (const auto today = PhrasesAboutToday(listener, isArabic);
        !today.empty() && !WasSaidLately(world, alliance, today, 0, kDay))
        return Say(world, alliance, ally, today);
    if (const auto news = PhrasesAboutNews(world, alliance, ally, isArabic); !news.empty())
        return Say(world, alliance, ally, news, kSameDay);
    MakeSmallTalk(world, alliance, Alliance(world, alliance).Read().members, SmallTalk(isArabic));
});

// Returns whether another human player is online who reads this chat.
bool IsAmongOthers(const Player& player, int64_t history) {
    return std::ranges::any_of(player.world.online,
                               [&](int64_t uid) { return uid != player.uid && IsReader(player.world, uid, history); });
}

// Returns whether other human players will read what is said to the player in a chat, now or later.
bool IsReadByOthers(const Player& player, int64_t history) {
    return std::ranges::any_of(player.world.Ids<Msg::PlayerInfo>(), [&](int64_t uid) {
        return uid != player.uid && !IsNeighbour(player.world, uid) && IsReader(player.world, uid, history);
    });
}

// A text that calls a bot by its name, such as "thanks nora".
struct Call {
    int64_t bot = 0;   // 0 means that the text calls none
    std::string text;  // without the name
};

// Finds the bot whom a text calls, as in "@NoraMarsh hi" or "thanks nora": it must be an ally or have written to this
// chat. If several have the same first name, it is the one that has written last.
Call FindCall(const Player& player, int64_t history, const std::string& text) {
    static const engine::Regex word(R"(@?\pL+)"), letter(R"(\pL)");
    std::vector<int64_t> uids;
    for (const auto& line : player.world.Read<Msg::ChatMsgs>(history).Msgs | std::views::reverse)
        uids.push_back(line->sender->Uid);
    if (history != kWorldHistory)
        std::ranges::copy(Alliance(player.world, history).Read().members, std::back_inserter(uids));
    const auto words = word.FindAll(text);
    for (const int64_t uid : uids) {
        if (!IsNeighbour(player.world, uid) || HasBlocked(player.world, player.uid, uid)) continue;
        const std::string name = engine::ToLower(NameOf(player.world, uid));
        const std::string first = engine::ToLower(FirstNameOf(player.world, uid));
        for (const auto& match : words) {
            const std::string called = engine::ToLower(std::string(match[0]));
            // A first name without "@" only calls the bot as the first or last word: "My sister Nora is here" calls
            // nobody.
            const bool isAtEnd = match.start == words.front().start || match.start == words.back().start;
            if (called != name && called != "@" + name && called != "@" + first && (called != first || !isAtEnd))
                continue;
            const std::string before = text.substr(0, match.start), after = text.substr(match.start + match.length);
            // "Who is Nora?" She says it herself.
            static const engine::Regex who(R"(\bwho(['’]?s| is) $)", engine::Regex::AnyCase);
            if (who.IsIn(before)) return {uid, "who are you"};
            // "Nora is funny" is praise, too.
            if (after.starts_with(" is ")) return {uid, before + "you are" + after.substr(3)};
            return {uid, letter.IsIn(before + after) ? before + after : "hi"};
        }
    }
    return {0, text};
}

constexpr int kQuestionWaits = 300;  // seconds in which a line may be the answer to a bot's question

bool AsksSomething(const Msg::ChatMsg& line) {
    static const engine::Regex question("[?؟]");
    return question.IsIn(line.content->Chars);
}

// Returns whether the latest line of a chat that the player hasn't written is a question that a bot has asked a short
// time ago. If `name` is given, the question must contain it.
bool HasBotAsked(const Player& player, int64_t history, const std::string& name = "") {
    for (const auto& line : player.world.Read<Msg::ChatMsgs>(history).Msgs | std::views::reverse)
        if (line->sender->Uid != player.uid)
            return line->time > (player.Now() - kQuestionWaits) * kNanoseconds &&
                   IsNeighbour(player.world, line->sender->Uid) && AsksSomething(*line) &&
                   line->content->Chars.find(name) != std::string::npos;
    return false;
}

// Returns whether a bot has said one of these phrases since the player's latest line.
bool HasBotSaid(const Player& player, int64_t history, const std::vector<std::string>& phrases) {
    for (const auto& line : player.world.Read<Msg::ChatMsgs>(history).Msgs | std::views::reverse) {
        if (line->sender->Uid == player.uid || line->time < (player.Now() - kQuestionWaits) * kNanoseconds)
            return false;
        if (std::ranges::count(phrases, line->content->Chars) > 0) return true;
    }
    return false;
}

// Returns whether the player writes the end of a joke: a bot has just answered to its beginning.
bool EndsJoke(const Player& player, int64_t history, bool isArabic) {
    const std::string name = NameOf(player.world, player.uid);
    return HasBotSaid(player, history, PhrasesFor(kAsksRiddle, name, isArabic)) ||
           HasBotSaid(player, history, PhrasesFor(kSaysWho, name, isArabic));
}

// Returns what the player's line is as a part of a joke. After "Knock knock!" and "Who's there?", the player says a
// name, and only then comes the punchline. A question is no punchline.
std::optional<Occasion> PartOfJoke(const Player& player, int64_t history, const std::string& text) {
    const bool isArabic = IsWrittenInArabic(player, text);
    if (IsQuestion(text)) return {};
    if (HasBotSaid(player, history, PhrasesFor(kKnocks, NameOf(player.world, player.uid), isArabic))) return kSaysWho;
    return EndsJoke(player, history, isArabic) ? std::optional(kEndsJoke) : std::nullopt;
}

// Returns what bots call the player in a chat that no other human player reads.
std::string CalledName(const Player& player, bool isArabic) {
    return HasChosenName(player) ? NameOf(player.world, player.uid) : PhraseFor("Chat.Commander", isArabic);
}

// Returns the bot that comforts a player who has been hurt by a bot: another one than that. `accused` is the bot that
// the player has named; 0 means the last one that has written.
int64_t ComforterFor(Player& player, int64_t history, int64_t accused) {
    World& world = player.world;
    const auto comfort =
        PhrasesFor(kHurtByBot, CalledName(player, WritesArabic(player, history)), WritesArabic(player, history));
    for (const auto& line : world.Get<Msg::ChatMsgs>(history).Msgs | std::views::reverse) {
        if (!IsNeighbour(world, line->sender->Uid)) continue;
        if (std::ranges::count(comfort, line->content->Chars) > 0 && line->sender->Uid != accused)
            return line->sender->Uid;  // the bot who comforted the player before goes on
        if (accused == 0) accused = line->sender->Uid;
        break;
    }
    auto uids = history == kWorldHistory ? world.Ids<Msg::PlayerInfo>() : Alliance(world, history).Read().members;
    std::erase_if(uids, [&](int64_t uid) { return uid == accused || HasBlocked(world, player.uid, uid); });
    return CompanionOf(player, uids);
}

// Returns the bot that speaks to the player in a chat: for thanks the one that the player has helped, for an answer the
// one that the player has called by its name, has talked there in the last kTalk seconds or is waiting for an answer
// itself. Otherwise the player's companion greets, comforts and warns, and any bot speaks of everything else. Returns 0
// if there is none whom the player would hear.
int64_t SpeakerFor(Player& player, int64_t history, int64_t occasion) {
    constexpr int kTalk = 90;
    World& world = player.world;
    const bool isAnswer = !IsEvent(occasion);
    const auto isHeard = [&](int64_t uid) { return !HasBlocked(world, player.uid, uid); };
    if (const int64_t helped = player.Read<Helped>().uid;
        occasion == kHelped && IsNeighbour(world, helped) && IsReader(world, helped, history) && isHeard(helped))
        return helped;
    const int64_t called = FindCall(player, history, LatestTextOf(player, history)).bot;
    if (occasion == kHurtByBot) return ComforterFor(player, history, called);
    if (isAnswer && called != 0) return called;
    Ref<Msg::ChatMsg> latest;  // the latest line of a bot
    for (const auto& line : world.Get<Msg::ChatMsgs>(history).Msgs | std::views::reverse) {
        const int64_t uid = line->sender->Uid;
        const bool isAnswered = latest && uid == player.uid;
        if (!isAnswer || isAnswered || line->time < (world.Now() - kQuestionWaits) * kNanoseconds) break;
        if (!IsNeighbour(world, uid) || !isHeard(uid)) continue;
        if (AsksSomething(*line)) return uid;
        if (!latest) latest = line;
    }
    if (latest && latest->time >= (world.Now() - kTalk) * kNanoseconds) return latest->sender->Uid;
    auto uids = history == kWorldHistory ? world.Ids<Msg::PlayerInfo>() : Alliance(world, history).Read().members;
    std::erase_if(uids, std::not_fn(isHeard));
    // Otherwise the same bot would speak of everything.
    const bool isForAnybody = occasion == kGaveGift || occasion == kHelped || occasion == kShipGrew ||
                              occasion == kCalledHero || occasion == kWasRaided || (isAnswer && !IsForBots(occasion));
    return isForAnybody ? AnyNeighbour(world, uids) : CompanionOf(player, uids);
}

// Lets a bot say something about the player's latest line in a chat, if it mentions something that bots know. Returns
// false if it doesn't.
bool TalkAboutLatest(Player& player, int64_t history, bool isArabic) {
    World& world = player.world;
    const Call call = FindCall(player, history, LatestTextOf(player, history));
    auto bots = history == kWorldHistory ? world.Ids<Msg::PlayerInfo>() : Alliance(world, history).Read().members;
    std::erase_if(
        bots, [&](int64_t uid) { return HasBlocked(world, player.uid, uid) || (call.bot != 0 && call.bot != uid); });
    return MakeSmallTalk(world, history, std::move(bots), TalkAbout(call.text, isArabic));
}

// Lets a bot ask how the player's pet is, at most once a week. Returns false if the player has told the name of none.
bool AskAfterPet(Player& player, int64_t history, bool isArabic) {
    const Pet pet = player.Read<Pet>();
    if (pet.name.empty() || pet.asked + 7 * kDay > player.Now()) return false;
    const int64_t bot = SpeakerFor(player, history, kCameBack);
    if (bot == 0) return false;
    player.Get<Pet>().asked = player.Now();
    auto questions = NumberedPhrases("Chat.AfterPet{}", 3, isArabic);
    for (std::string& question : questions)
        question = fmt::format(fmt::runtime(question), CalledName(player, isArabic), pet.name);
    Say(player.world, history, bot, questions);
    return true;
}

// Lets the bot to which the player has told of a test, an illness or something else ask how it went, on one of the next
// days. Returns false if there is nothing to ask, or if other human players would read it.
bool AskAfterTalk(Player& player, int64_t history, bool isArabic) {
    constexpr int64_t kIsNews = 4 * kDay;
    const LastTalk talk = player.Read<LastTalk>();
    player.Get<LastTalk>() = {};
    World& world = player.world;
    if (IsReadByOthers(player, history)) return false;
    if (talk.question.empty() || talk.question == "Chat.Pet.Later")
        if (AskAfterPet(player, history, isArabic)) return true;
    if (talk.question.empty() || talk.time + kIsNews < player.Now() || !PhrasesOf(isArabic).contains(talk.question) ||
        !IsNeighbour(world, talk.bot) || !IsReader(world, talk.bot, history) || HasBlocked(world, player.uid, talk.bot))
        return false;
    const std::string question = WithName(PhraseFor(talk.question, isArabic), CalledName(player, isArabic));
    if (talk.isAboutGame && WasSaidLately(world, history, {question}, 0, kFortnight)) return false;
    Say(world, history, talk.bot, {question});
    return true;
}

// Lets a member of an alliance that suits the player invite them in the kingdom's chat, at most every half hour.
// Returns false if nobody does, for example because the player can't join an alliance now.
bool InviteNewcomer(Player& player, bool isArabic) {
    constexpr int64_t kPause = 1800;  // seconds
    World& world = player.world;
    const auto alliance = AllianceFor(player);
    const int64_t host = alliance ? AnyNeighbour(world, alliance->Read().members) : 0;
    if (host == 0 || HasBlocked(world, player.uid, host)) return false;
    auto words = NumberedPhrases("Chat.InvitesNewcomer{}", 2, isArabic);
    for (std::string& phrase : words) phrase = WithName(phrase, CalledName(player, isArabic));
    if (WasSaidLately(world, kWorldHistory, words, 0, kPause)) return false;
    Say(world, kWorldHistory, host, words);
    SayInWorld(world, host,
               {.MsgType = ChatContentType::ChatAllianceInvitation,
                .AllianceInvite = MakeRef(Msg::MsgContentAllianceInvite{.AllianceId = std::to_string(alliance->Id()),
                                                                        .AllianceName = alliance->Read().name,
                                                                        .AllianceShortName = alliance->Read().tag})});
    return true;
}

// Returns whether bots shouldn't joke with the player: right after bad news, and for some minutes after a cry for help.
bool IsSerious(Player& player, int64_t history) {
    return IsMournful(player.world, history) || HasCriedLately(player, history);
}

// Lets a bot speak to the player in a chat, in the player's language. If another human player has written there lately,
// the bot leaves most occasions to the humans. Events of the same kind, such as a grown ship, are worth a line only
// once a day, and gifts every few days. But each newcomer is welcomed: those who haven't chosen a name yet are all
// called the same. And each ally says thanks for itself.
void SpeakTo(Player& player, int64_t history, int64_t occasion) {
    constexpr int kLately = kHumansTurn + 20;                      // seconds
    constexpr int64_t kBetweenGifts = 4 * kDay, kSameTalk = 1800;  // seconds
    if (occasion >= CountOccasions()) return;  // the timer was started before an update that has removed topics
    World& world = player.world;
    // A new player's first line may be a cry for help.
    if (history == kWorldHistory) SettleNeighbours(world);
    const auto isFromOther = [&](const Ref<Msg::ChatMsg>& line) {
        const int64_t sender = line->sender->Uid;
        return line->time > (world.Now() - kLately) * kNanoseconds && sender != 0 && sender != player.uid &&
               !IsNeighbour(world, sender);
    };
    if ((!IsForBots(occasion) || occasion == kStaysWith) &&
        std::ranges::any_of(world.Get<Msg::ChatMsgs>(history).Msgs, isFromOther))
        return;
    if (!IsForBots(occasion) && IsEvent(occasion) && IsMournful(world, history)) return;
    const bool isInWorld = history == kWorldHistory;
    if (occasion == kNeedsGoods && !isInWorld && LetAllySendGoods(player)) return;
    const bool isArabic = IsEvent(occasion) ? SpeaksArabic(world, player.uid) : WritesArabic(player, history);
    if (occasion == kInvites && !isInWorld) {
        if (IsInRally(player)) {
            if (const int64_t ally = SpeakerFor(player, history, occasion); ally != 0)
                Say(world, history, ally, {PhraseFor("Chat.RallyTogether", isArabic)});
            return;
        }
        if (const int64_t caller = AllyInRally(player); caller != 0)
            return Say(world, history, caller, NumberedPhrases("Chat.RallyWaits{}", 3, isArabic));
        if (const int64_t caller = LetAllyRally(player); caller != 0)
            return Say(world, history, caller, {PhraseFor("Chat.RallyForPlayer", isArabic)});
    }
    if (occasion == kNeedsGuard && !isInWorld) {
        if (const int64_t guard = AllyOnGuard(player); guard != 0)
            return Say(world, history, guard, {PhraseFor("Chat.GuardStays", isArabic)});
        if (const int64_t guard = LetAllyDefend(player); guard != 0)
            return Say(world, history, guard, NumberedPhrases("Chat.Guard{}", 3, isArabic));
    }
    // The allies have said welcome already. Only a player without a name still learns how to choose one.
    if (occasion == kArrived && !isInWorld) {
        if (HasChosenName(player)) return;
        occasion = kIsUnnamed;
    }
    if ((occasion == kCameBack || occasion == kWasMissed) && AskAfterTalk(player, history, isArabic)) return;
    if (isInWorld && occasion == kAsksToJoin && InviteNewcomer(player, isArabic)) return;
    const LastTalk last = player.Read<LastTalk>();
    const bool isSerious = IsSerious(player, history);
    const bool isTender = HasDeniedCry(player, history);
    if (occasion == kTells && (isSerious || isTender)) occasion = kIsHeard;
    // To an answer, the bot that has asked the player says something itself.
    const bool isAnswer = occasion == kTells && HasBotAsked(player, history, CalledName(player, isArabic));
    if (occasion == kTells && !isAnswer && TalkAboutLatest(player, history, isArabic)) return;
    const int64_t bot = SpeakerFor(player, history, occasion);
    if (bot == 0) return;
    if (const std::string pet = player.Read<Pet>().name;
        occasion == kIsTested && !pet.empty() && !IsReadByOthers(player, history))
        return Say(
            world, history, bot,
            {fmt::format(fmt::runtime(PhraseFor("Chat.KnowsPet", isArabic)), CalledName(player, isArabic), pet)});
    // After a cry for help or a loss, the bot asks about that, whatever else the player has told since. What players
    // tell of themselves counts more than what has happened in the game, and a test or a baby more than other good
    // news.
    const auto isGrave = [](const std::string& question) {
        return question == QuestionAfter(kGrieves) || std::ranges::count(kCriesForHelp, question, QuestionAfter) > 0;
    };
    // "She loves dragons" tells of no pet at home.
    static const engine::Regex own(R"(\b(my|our|new|(i|we)( have|['’]?ve)? (got|get|have|adopted))\b|\p{Arabic})",
                                   engine::Regex::AnyCase);
    const std::string asked = QuestionAfter(occasion);
    if (const std::string question = asked != "Chat.Pet.Later" || own.IsIn(LatestTextOf(player, history)) ? asked : "";
        !question.empty() && (isGrave(question) || !isGrave(last.question)) &&
        ((!IsEvent(occasion) && question != "Chat.Joy.Later") || last.question.empty() || last.isAboutGame))
        player.Get<LastTalk>() = {question, player.Now(), bot, IsEvent(occasion)};
    if (const std::string answer = AnswerFromCalendar(player, occasion, isArabic); !answer.empty())
        return Say(world, history, bot, {answer}, kSameTalk);
    // After bad news, bots say thanks and congratulate in simple words, without the jokes of their own voices.
    const bool isSimple = IsSmallTalk(occasion) && (isSerious || isTender);
    const auto phrasesOf = [&](const std::optional<std::string>& voice) {
        return PhrasesFor(occasion, NameOf(world, player.uid), isArabic,
                          /*isForSeveral=*/IsReadByOthers(player, history), isSimple ? "" : voice);
    };
    // To a player who writes much, bots don't say the same again and again.
    constexpr int kSameWords = 600, kCare = 3600;  // seconds
    const bool isVague = occasion == kIsHeard && !isSerious && !isTender;
    if (isAnswer || isVague || (occasion == kTells && WasSaidLately(world, history, phrasesOf({}), 0, kSameWords)))
        return Say(world, history, bot, NumberedPhrases("Chat.Nods{}", 8, isArabic), kSameTalk);
    if (occasion == kStaysWith && IsInDanger(player, history)) {
        // Each word of care comes once, and then the emergency number again.
        const auto care = ChoosePhrase(world, history, phrasesOf(""), kCare);
        return Say(world, history, bot,
                   care ? std::vector{*care} : PhrasesFor(kDespairs, NameOf(world, player.uid), isArabic));
    }
    // What a bot says to a sad line that it hasn't understood helps only once.
    if (occasion == kIsHeard) return Say(world, history, bot, phrasesOf(""), kSameDay);
    if (occasion == kStaysWith || occasion == kIsTroubled) return Say(world, history, bot, phrasesOf(""), kSameWords);
    // Newcomers are welcomed in any case. Comfort, warnings, laughter, and the truth about bots don't run out.
    const int64_t pause = occasion == kIsUnnamed                                            ? kFortnight
                          : IsForBots(occasion) || std::ranges::count(kJokes, occasion) > 0 ? 0
                          : IsEvent(occasion)                                               ? kSameDay
                                                                                            : kSameTalk;
    // A player who asks again hasn't understood the explanation, or has asked for something else.
    constexpr int kSameAnswer = 180;  // seconds
    const bool isExplanation = !IsSmallTalk(occasion) && !IsForBots(occasion) && occasion != kKnocks;
    // A player who asks for metal after today's transport needs no lecture about deposits.
    const bool isRefused = occasion == kNeedsGoods && !isInWorld;
    if (isExplanation && (isRefused || WasSaidLately(world, history, phrasesOf({}), 0, kSameTalk))) {
        for (auto phrases : PhrasesForAgain(occasion, isArabic)) {
            for (std::string& phrase : phrases) phrase = WithName(phrase, CalledName(player, isArabic));
            if (const auto again = ChoosePhrase(world, history, phrases, kSameTalk))
                return Say(world, history, bot, {*again});
        }
        return Say(world, history, bot, phrasesOf({}), kSameAnswer);
    }
    const bool isOnceADay = IsEvent(occasion) && !IsForBots(occasion);
    const bool isForOneAlly = occasion == kHelped && player.Read<Helped>().uid != 0;
    if (!isOnceADay || !WasSaidLately(world, history, phrasesOf({}), isForOneAlly ? bot : 0,
                                      occasion == kGaveGift ? kBetweenGifts : kSameDay))
        Say(world, history, bot, PhrasesFrom(world, history, bot, phrasesOf), pause);
    // But not in place of comfort.
    if (isInWorld && occasion == kIsLonely && !InviteNewcomer(player, isArabic) &&
        AllianceIdOf(world, player.uid) == kWorldHistory)
        Say(world, history, bot, {PhraseFor("Chat.AnswerJoin", isArabic)}, kSameTalk);
}

// Lets a second bot join in after another has answered the player: it replies to the other bot, or says what it thinks
// itself. If the player is sad, one bot stays with the player, and the others are silent.
void JoinIn(Player& player, int64_t history, int64_t occasion) {
    constexpr int kJustNow = 15;  // seconds
    World& world = player.world;
    const Lines& lines = world.Get<Msg::ChatMsgs>(history).Msgs;
    if (occasion >= CountOccasions() || lines.empty() || !IsNeighbour(world, lines.back()->sender->Uid) ||
        lines.back()->time < (world.Now() - kJustNow) * kNanoseconds || IsReadByOthers(player, history) ||
        FindCall(player, history, LatestTextOf(player, history)).bot != 0 || IsSerious(player, history) ||
        HasDeniedCry(player, history))
        return;
    const bool isArabic = IsEvent(occasion) ? SpeaksArabic(world, player.uid) : WritesArabic(player, history);
    const std::string name = CalledName(player, isArabic);
    if (ReplyToLatest(world, history, name)) return;
    if (occasion == kTells) return void(TalkAboutLatest(player, history, isArabic));
    // The first bot has asked the player something, and everybody waits for the answer.
    if (AsksSomething(*lines.back())) return;
    auto bots = history == kWorldHistory ? world.Ids<Msg::PlayerInfo>() : Alliance(world, history).Read().members;
    for (const auto& line : lines | std::views::reverse) {
        if (line->sender->Uid == player.uid) break;
        std::erase(bots, line->sender->Uid);  // has answered already
    }
    std::erase_if(bots, [&](int64_t uid) { return HasBlocked(world, player.uid, uid); });
    const int64_t bot = AnyNeighbour(world, bots);
    if (bot == 0) return;
    const auto phrasesOf = [&](const std::string& voice) {
        return PhrasesFor(occasion, name, isArabic, /*isForSeveral=*/true, voice);
    };
    // "I'm scared of the storm" has taught the other bots nothing.
    if (!IsSmallTalk(occasion) && !IsQuestion(LatestTextOf(player, history))) return;
    auto phrases = IsSmallTalk(occasion) ? PhrasesFrom(world, history, bot, phrasesOf)
                                         : NumberedPhrases("Chat.Learns{}", 6, isArabic);
    for (std::string& phrase : phrases) phrase = WithName(phrase, name);
    Say(world, history, bot, std::move(phrases), kFortnight);
}

// The timers for allies speak in the alliance's chat, or in the world chat if the player has no alliance.
const Timer allyJoinsIn("AllyJoinsIn", [](Player& player, int64_t occasion) {
    JoinIn(player, AllianceIdOf(player.world, player.uid), occasion);
});
const Timer worldJoinsIn("WorldJoinsIn",
                         [](Player& player, int64_t occasion) { JoinIn(player, kWorldHistory, occasion); });

// Lets a second bot join in soon, mostly after small talk, and sometimes after an explanation. After requests, the
// answer was mostly a deed, from which nobody learns anything. An emoji, or a bot that knows no answer, is enough once.
void LetOtherJoinIn(const Timer& timer, Player& player, int64_t occasion) {
    static constexpr std::array kForOne{kNeedsGoods, kInvites, kNeedsGuard, kIsCalled, kAsksMore};
    if (occasion >= CountOccasions() || IsForBots(occasion) || std::ranges::count(kForOne, occasion) > 0) return;
    if (Dice::Roll(1, 4) <= (IsSmallTalk(occasion) ? 3 : 1))
        timer.Start(player, occasion, player.Now() + Dice::Roll(6, 8));
}

// After a cry for help, adds where help is to a bot's answer that doesn't say it, at most every ten minutes.
void NameHelpline(const Player& player, int64_t history) {
    constexpr int kPause = 600;  // seconds
    const Lines& lines = player.world.Get<Msg::ChatMsgs>(history).Msgs;
    if (lines.empty() || !IsInDanger(player, history)) return;
    const Msg::ChatMsg& latest = *lines.back();
    static const engine::Regex help(R"(findahelpline|\b112\b)");
    const int64_t bot = latest.sender->Uid;
    const bool isAnswer = IsNeighbour(player.world, bot) && latest.time >= player.Now() * kNanoseconds;
    if (isAnswer && !help.IsIn(latest.content->Chars))
        Say(player.world, history, bot, {PhraseFor("Chat.Helpline", WritesArabic(player, history))}, kPause);
}

const Timer allyReacts("AllyReacts", [](Player& player, int64_t occasion) {
    const int64_t alliance = AllianceIdOf(player.world, player.uid);
    SpeakTo(player, alliance, occasion);
    NameHelpline(player, alliance);
    LetOtherJoinIn(allyJoinsIn, player, occasion);
});
const Timer worldAnswers("WorldAnswers", [](Player& player, int64_t occasion) {
    SpeakTo(player, kWorldHistory, occasion);
    NameHelpline(player, kWorldHistory);
    LetOtherJoinIn(worldJoinsIn, player, occasion);
});

// Returns when a bot speaks in a chat: after some seconds, as if it had typed. If other human players are there, they
// can answer first.
int64_t TimeToSpeak(const Player& player, int64_t history, int64_t occasion) {
    const bool isHumansTurn = !IsForBots(occasion) && IsAmongOthers(player, history);
    return player.Now() + Dice::Roll(8, 12) + (isHumansTurn ? kHumansTurn : 0);
}

// Other human players in the alliance, perhaps the friend who has invited the new member, read of it in the chat.
const OnJoining isWelcomed([](Player& player) {
    LetAllySpeak(player, kJoined);
    const Alliance alliance = Alliance::Of(player);
    const auto isHuman = [&](int64_t uid) { return uid != player.uid && !IsNeighbour(player.world, uid); };
    if (std::ranges::any_of(alliance.Read().members, isHuman))
        SayInAlliance(player.world, alliance.Id(), 0,
                      NoticeLine(NoticeId::NewMember, {NameOf(player.world, player.uid)}));
});

// Logs what human players have written in a chat within the last hour, so that the operator can see what a line refers
// to.
void LogLatestLines(World& world, int64_t history) {
    constexpr int kLatest = 5;
    Lines lines = world.Read<Msg::ChatMsgs>(history).Msgs;
    std::erase_if(lines, [&, since = (world.Now() - 3600) * kNanoseconds](const auto& line) {
        return line->time < since || line->content->Chars.empty() || line->sender->Uid == 0 ||
               IsNeighbour(world, line->sender->Uid);
    });
    for (const auto& line : lines | std::views::drop(std::max<std::ptrdiff_t>(std::ssize(lines) - kLatest, 0)))
        LogInfo("Before that, player {} ({}) wrote there: {:?}", line->sender->Uid, line->sender->Name,
                line->content->Chars);
}

// Returns whether the text is long enough for an answer, unlike "ok" or "lol". Arabic hardly writes vowels.
bool IsRemark(const std::string& text) {
    constexpr int kShortest = 10, kShortestInArabic = 6;  // letters
    return std::ssize(engine::ToUtf16(LettersOf(text))) >= (HasArabicLetters(text) ? kShortestInArabic : kShortest);
}

// Returns the text that the player is writing to a chat. If it is the end of a cry for help, adds the player's line
// before it: children write "i want to" and "die" as two lines.
std::string WithItsBeginning(const Player& player, int64_t history, const std::string& text) {
    constexpr int kAtOnce = 60;  // seconds
    for (const auto& line : player.world.Read<Msg::ChatMsgs>(history).Msgs | std::views::reverse) {
        if (line->time < (player.Now() - kAtOnce) * kNanoseconds) break;
        if (line->sender->Uid != player.uid) continue;
        const std::string& first = line->content->Chars;
        const std::string both = first + " " + text;
        constexpr int kBeginning = 5;  // blanks; a longer line is a sentence of its own
        if (std::ranges::count(first, ' ') > kBeginning) return text;
        const bool isNews = FollowUpIn(text) != FollowUp::None;  // "ok i'll tell my teacher"
        return !isNews && IsCryForHelp(both) && !IsCryForHelp(first) && !IsCryForHelp(text) ? both : text;
    }
    return text;
}

// Returns the text that the player is writing to a chat. If the player's lines before it are about a pet, "he" is this
// pet: "He follows me everywhere" would be alarming only about a person. "He wants my address" is always about one. In
// the same way, a titan can bleed.
std::string WithItsPet(const Player& player, int64_t history, const std::string& text) {
    static const engine::Regex pronoun(R"(^\W*(he|she|it)(['’]?s)?\b)", engine::Regex::AnyCase);
    static const engine::Regex possessive(R"(^\W*(his|her|its)(?= name\b))", engine::Regex::AnyCase);
    static const engine::Regex naming(R"(^\W*(his|her|its) name\b|^\W*(he|she|it)(['’]?s| is) (called|named)\b)",
                                      engine::Regex::AnyCase);
    // Without this, "Biscuit died" would only be about a biscuit.
    if (const std::string name = player.Read<Pet>().name; !name.empty()) {
        const engine::Regex called(fmt::format(R"(\b{}\b)", name), engine::Regex::AnyCase);  // a name has only letters
        if (const std::string loss = called.Replace(text, "my dog"); IsLoss(loss)) return loss;
    }
    // "My titan is dying." "He's bleeding out."
    static const engine::Regex figure(R"(\b(titan|hero)\b)", engine::Regex::AnyCase);
    if (pronoun.IsIn(text) && OccasionIn(text) == kInDanger && figure.IsIn(LatestTextOf(player, history)))
        return pronoun.Replace(text, "my titan");
    const bool isName = possessive.IsIn(text);
    if ((!isName && !pronoun.IsIn(text)) || IsClearlySad(text)) return text;
    for (const auto& line : player.world.Read<Msg::ChatMsgs>(history).Msgs | std::views::reverse) {
        if (line->time < (player.Now() - kQuestionWaits) * kNanoseconds) break;
        if (line->sender->Uid != player.uid) continue;
        if (IsAboutPet(line->content->Chars))
            return isName ? possessive.Replace(text, "my dog's") : pronoun.Replace(text, "my dog");
        if (!pronoun.IsIn(line->content->Chars) && !naming.IsIn(text)) break;
    }
    return text;
}

// Returns the text that the player is writing to a chat. After the player has told of an attack, "How do I stop that?"
// and "Who was it?" are about attacks.
std::string WithItsRaid(const Player& player, int64_t history, const std::string& text) {
    static const engine::Regex how(
        R"(^\W*((so|and|but|ok) )?(how (do|can|could) (i|we) (stop|prevent|avoid) (that|this|it|them|him|her)|what (can|should|do) )"
        R"((i|we) do|what now|will (he|she|they) (come back|do (it|that) again))( now| then| about (it|that)| against (it|that|them|him))?\W*$)",
        engine::Regex::AnyCase);
    static const engine::Regex who(R"(^\W*((so|and|but|ok) )?who (did|does|was|is) (it|that|this)\W*$)",
                                   engine::Regex::AnyCase);
    if (!how.IsIn(text) && !who.IsIn(text)) return text;
    int others = 0;
    for (const auto& line : player.world.Read<Msg::ChatMsgs>(history).Msgs | std::views::reverse) {
        const std::string& earlier = line->content->Chars;
        if (line->time < (player.Now() - kQuestionWaits) * kNanoseconds) break;
        if (line->sender->Uid != player.uid || how.IsIn(earlier) || who.IsIn(earlier)) continue;
        // "They took my metal", "and I was asleep"
        if (!IsAboutRaid(earlier) && others++ == 0) continue;
        if (!IsAboutRaid(earlier)) break;
        return who.IsIn(text) ? "who attacked me" : "how do i stop the attacks";
    }
    return text;
}

// Returns the text that the player is writing to a chat. If tears follow good news, they are happy ones: "She cried, I
// cried."
std::string WithItsJoy(const Player& player, int64_t history, const std::string& text) {
    static const engine::Regex tears(
        R"(^\W*((i['’]?m|i am)( \w+)? (crying|in tears|shaking|speechless)|)"
        R"(((and|we|he|she|they|i|both)\W+)+cried(\W+(and\W+)?i( did| cried)?( too)?)?)\W*$)",
        engine::Regex::AnyCase);
    static const engine::Regex reunion(R"(\b(called|met|saw|found|visited) (her|him|them|each other)\b.*!)",
                                       engine::Regex::AnyCase);
    if (!tears.IsIn(text)) return text;
    for (const auto& line : player.world.Read<Msg::ChatMsgs>(history).Msgs | std::views::reverse) {
        if (line->time < (player.Now() - kQuestionWaits) * kNanoseconds) break;
        if (line->sender->Uid != player.uid) continue;
        if (IsGoodNews(line->content->Chars)) return "I'm crying with joy";
        if (IsGrave(line->content->Chars)) break;
        if (SeemsHappy(line->content->Chars) || reunion.IsIn(line->content->Chars)) return "I'm crying with joy";
    }
    return text;
}

// Returns the text that the player is writing to a chat. A short question such as "How do I join one?" gets the thing
// that the player has just mentioned. If the player hasn't named any, or if a bot has asked about one, it is the bots'.
std::string WithItsThing(Player& player, int64_t history, const std::string& text) {
    if (IsSerious(player, history) || MayBeSad(text)) return text;
    std::string ofOthers;
    bool isLatest = true;
    for (const auto& line : player.world.Read<Msg::ChatMsgs>(history).Msgs | std::views::reverse) {
        if (line->time < (player.Now() - kQuestionWaits) * kNanoseconds) break;
        const std::string whole = WithSubject(text, line->content->Chars);
        const bool isAsked = std::exchange(isLatest, false) && AsksSomething(*line);
        if (!whole.empty() && (line->sender->Uid == player.uid || isAsked)) return whole;
        if (ofOthers.empty()) ofOthers = whole;
    }
    return ofOthers.empty() ? text : ofOthers;
}

// Stores the name of the player's pet if the text tells it. Forgets it after a sad line that mentions the pet, or an
// animal or a person without a name: bots don't ask how a pet is that may have died.
void RememberPet(Player& player, const std::string& text, bool isSad) {
    static const engine::Regex somebody(R"(^\W*(he|she|it)\b)", engine::Regex::AnyCase);
    if (const std::string name = PetNameIn(text); !name.empty() && !IsRude(text)) player.Get<Pet>().name = name;
    const std::string name = engine::ToLower(player.Read<Pet>().name);
    if (name.empty() || !(isSad || IsLoss(text))) return;
    if (IsLoss(text) || somebody.IsIn(text) || engine::ToLower(text).find(name) != text.npos) player.Get<Pet>() = {};
}

// Refuses a player who floods the chat or repeats a text. A cry for help or a sad line always arrives, and for an hour
// after a cry, the player can also write many short lines.
void RequireRestraint(Player& player, int64_t history, const Msg::ChatContent& content) {
    const std::string text = WithItsBeginning(player, history, content.Chars);
    const bool isCry = content.MsgType == ChatContentType::ChatNormal &&
                       (IsCryForHelp(text) || (MayBeSad(text) && !MayBeDanger(text)));
    const bool isInNeed = isCry || (content.MsgType == ChatContentType::ChatNormal && HasCriedLately(player, history));
    auto& pause = player.Get<ChatPause>();
    if (history == kWorldHistory)
        RequirePause(player, isInNeed ? kLinesInNeed : kWorldLinesInAPeriod);
    else
        RequirePace(player, pause.minute, pause.lines, isInNeed ? kLinesInNeed : kLinesInAPeriod, kPeriod, kWritesMuch);
    if (!isCry) RequireNews(player, history, content);
}

// Returns the occasion for which a bot finds words if the player shares a card, such as the report of a battle.
std::optional<int64_t> OccasionOfCard(const Msg::ChatContent& content) {
    using enum MailSubType;
    static constexpr std::array kWins{MailSubtypeBattleAttackSuccess,
                                      MailSubtypeBattleDefenceWin,
                                      MailSubtypeMassedAttackVictory,
                                      MassedDefenceVictory,
                                      MassedAttackVictory,
                                      MailSubtypeMonstorSuccess,
                                      MailSubtypeMonstorFirstWin,
                                      KillBoss,
                                      KillingAssemblyBoss};
    switch (content.MsgType) {
        case ChatContentType::ChatSharePosition: return kSharesPlace;
        case ChatContentType::ChatScout: return kSharesScouts;
        case ChatContentType::ChatAssembly: return kSharesRally;
        case ChatContentType::ChatBattleReport:
            return std::ranges::count(kWins, MailSubType{content.ShareBattle->MailSubType}) > 0 ? kSharesWin
                                                                                                : kSharesLoss;
        default: return {};
    }
}

// Returns the emoji that a line shows as a large picture.
std::string TextOfPicture(const Msg::ChatContent& content) {
    const auto emoji = EmojiManager::Instance()->GetDataByID(static_cast<int>(NumberOfId(content.Chars).value_or(0)));
    return emoji ? PhraseFor(emoji->GetName(), /*isArabic=*/false) : "";
}

// Returns how a bot answers a line that consists only of emoji: it sends one back, or asks how the player is. Returns
// nothing for all other lines.
std::optional<int64_t> AnswerToEmoji(const Player& player, int64_t history, const std::string& text) {
    static const engine::Regex emoji(R"(^[\p{So}\p{Sk}\p{Mn}\p{Cf}\s]+$)"), sad("[😢😭😿😞😔😟🙁☹🥺💔😠😡🤬]");
    if (!emoji.IsIn(text)) return {};
    if (sad.IsIn(text)) return kIsTroubled;
    return HasCriedLately(player, history) || IsMournful(player.world, history) ? kIsHeard : kIsCalled;
}

// Lets a bot answer a line that the player has just written to a chat.
void LetBotAnswer(Player& player, int64_t history, const Msg::ChatContent& content) {
    const Timer& answers = history == kWorldHistory ? worldAnswers : allyReacts;
    // The call for help on the radar.
    if (content.MsgType == ChatContentType::CallBackTeam)
        return answers.StartOnce(player, kNeedsGuard, TimeToSpeak(player, history, kNeedsGuard));
    if (content.MsgType == ChatContentType::BigEmojis) {
        const std::string text = TextOfPicture(content);
        if (!text.empty()) LetBotAnswer(player, history, {.MsgType = ChatContentType::ChatNormal, .Chars = text});
        return;
    }
    // Bots share their rallies, too.
    if (const auto card = OccasionOfCard(content);
        card && !IsNeighbour(player.world, player.uid) && !IsMournful(player.world, history))
        return answers.StartOnce(player, *card, TimeToSpeak(player, history, *card));
    if (content.MsgType != ChatContentType::ChatNormal) return;
    const Call call = FindCall(player, history, content.Chars);
    std::string text = WithItsBeginning(player, history, call.text);
    for (const auto complete : {WithItsPet, WithItsJoy, WithItsRaid}) text = complete(player, history, text);
    const bool answersCall = IsAnswerToCall(text);
    text = WithItsThing(player, history, text);
    const bool isAmongBots = !IsAmongOthers(player, history);
    // A punchline or a line about the alliance's story can sound sad or odd by itself.
    const bool isHarmful = IsRude(text) || IsClearlySad(text) || IsInDanger(player, history);
    if (const auto part = PartOfJoke(player, history, text); part && isAmongBots && !isHarmful)
        return answers.StartOnce(player, *part, TimeToSpeak(player, history, *part));
    if (history != kWorldHistory && !isHarmful && AnswerInStory(player, content.Chars, /*isOnlyTalk=*/false)) return;
    const bool needsAnswer = call.bot != 0 || IsRemark(text) || HasBotAsked(player, history);
    auto occasion = OccasionInTalk(player, text, isAmongBots, /*toBot=*/isAmongBots && needsAnswer, history);
    const bool isSad = IsSad(text);
    if (!occasion && call.bot != 0 && isAmongBots && !isSad && !IsRude(text)) occasion = kIsCalled;
    if (!occasion && isAmongBots && !isSad && !MayBeSad(text) && !IsRude(text) && !IsQuestion(text) &&
        !MayBeDanger(text) && HasBotAsked(player, history, CalledName(player, IsWrittenInArabic(player, text))))
        occasion = kTells;
    if (!occasion && isAmongBots) occasion = AnswerToEmoji(player, history, text);
    RememberPet(player, text, /*isSad=*/isSad || occasion == kGrieves);
    // "They are coming for me!" and "I can come and get you" matter more than a hunt. But "I'm ready to go" could only
    // seem sad.
    const bool isGrave = occasion != kIsTroubled && (isSad || (occasion && IsForBots(*occasion)));
    if (history != kWorldHistory && !isGrave && answersCall && HasCalledToHunt(player.world, history))
        occasion = kInvites;
    // Bots can only give advice. The operator can do more.
    if (const bool needsHelp = occasion == kMeets || IsCryForHelp(text);
        needsHelp || occasion == kLures || occasion == kThreatens) {
        LogLatestLines(player.world, history);
        LogInfo("Player {} ({}) may {}, and wrote in {}: {:?}", player.uid, NameOf(player.world, player.uid),
                needsHelp ? "need help" : "be a danger to others",
                history == kWorldHistory ? "the kingdom's chat" : "the alliance's chat", text);
    }
    // A friendly phrase would now seem to be the answer to this line. Help for the player and warnings of the player
    // still come.
    static constexpr std::array kKept{kGrieves, kLures, kSwindles, kStaysWith, kThreatens};
    if (IsRude(text) || isSad)
        for (int64_t other = 0; other < CountOccasions(); ++other)
            if (std::ranges::count(kKept, other) + std::ranges::count(kCriesForHelp, other) == 0)
                answers.Stop(player, other);
    // The answer to the cry itself comes first.
    const auto answersAtOnce = [&](Occasion cry) { return answers.End(player, cry).has_value(); };
    if (occasion == kStaysWith && (answersAtOnce(kIsTroubled) || std::ranges::any_of(kCriesForHelp, answersAtOnce)))
        return;
    // If the text may be sad, the occasion is another one than kTells.
    const bool isOnlyTalk = !isSad && !IsRude(text) && (occasion ? *occasion == kTells : !MayBeSad(text));
    if (history != kWorldHistory && isOnlyTalk && AnswerInStory(player, text, isOnlyTalk)) return;
    const bool isSerious = !IsRude(text) && !IsQuestion(text) && !MayBeDanger(text) && IsSerious(player, history);
    if (!occasion && isAmongBots && needsAnswer && (isSerious || TellsOfAuthor(text))) occasion = kIsHeard;
    // A line without an occasion gets no answer. But a few minutes later, a bot says something of its own.
    if (!occasion) smallTalk.StartOnce(player.world, history, player.Now() + Dice::Roll(60, 240));
    if (occasion) answers.StartOnce(player, *occasion, TimeToSpeak(player, history, *occasion));
}

}  // namespace

void LetAllySpeak(Player& player, int64_t occasion) {
    const int64_t history = AllianceIdOf(player.world, player.uid);
    // The first words to a newcomer are the welcome.
    if (history == kWorldHistory && allyReacts.End(player, kArrived)) return;
    allyReacts.StartOnce(player, occasion, TimeToSpeak(player, history, occasion));
}

void LetAllyThank(Player& player, int64_t ally) {
    player.Get<Helped>().uid = ally;
    LetAllySpeak(player, kHelped);
}

std::string FirstNameOf(World& world, int64_t bot) {
    const std::string name = NameOf(world, bot);
    return name.substr(0, name.find_first_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ", 1));
}

Ref<Msg::ChatSender> DescribeSender(World& world, int64_t uid) {
    const auto sender = MakeRef(Msg::ChatSender{.Uid = uid});
    if (uid == 0) return sender;
    const auto& player = world.Read<Msg::PlayerInfo>(uid);
    sender->Name = player.name;
    sender->HeadId = player.HeadId;
    if (const auto* alliance = world.Peek<AllianceRecord>(AllianceIdOf(world, uid))) {
        sender->AllianceName = alliance->name;
        sender->AllianceShotName = alliance->tag;
        sender->AllianceJob = world.Read<Membership>(uid).position;
    }
    return sender;
}

bool IsReportShownTo(Player& player, const std::string& report) {
    for (const int64_t history : {kWorldHistory, AllianceIdOf(player.world, player.uid)})
        if (const auto* kept = player.world.Peek<Msg::ChatMsgs>(history))
            for (const auto& line : kept->Msgs)
                if (std::ranges::count(ReportsShownBy(*line->content), report) > 0) return true;
    return false;
}

bool IsWrittenInArabic(const Player& player, const std::string& text) {
    return LettersOf(text).empty() ? SpeaksArabic(player.world, player.uid) : HasArabicLetters(text);
}

bool HasBlocked(World& world, int64_t uid, int64_t other) {
    const auto* blocked = world.Peek<Msg::ChatBlackList>(uid);
    return blocked && blocked->players.Contains(other);
}

void Silence(Player& player, int64_t until) {
    player.Get<ChatPause>().silentUntil = until;
    if (until <= player.Now()) return;
    SendSystemMail(player, SystemMailId::Silenced, {std::to_string(until)});
    ForgetAllLines(player.world, player.uid);
}

void RequireVoice(const Player& player) {
    Require(player.Now() >= player.Read<ChatPause>().silentUntil, "ErrorCode_Silenced");
}

void RequirePace(const Player& player, int64_t& period, int& times, int most, int seconds, const char* refusal) {
    const int64_t now = player.Now() / seconds;
    if (std::exchange(period, now) != now) times = 0;
    Require(++times <= most, refusal);
}

bool IsBlank(const std::string& text) {
    // The numbers are letters that are drawn as nothing.
    static const engine::Regex visible(R"([^\p{Z}\p{Cc}\p{Cf}\p{M}\x{115F}\x{1160}\x{2800}\x{3164}\x{FFA0}])");
    return !visible.IsIn(text);
}

void SayInWorld(World& world, int64_t sender, const Msg::ChatContent& content) {
    PushLine(world, kWorldHistory, AddLine(world, kWorldHistory, sender, content));
}

void SayInAlliance(World& world, int64_t alliance, int64_t sender, const Msg::ChatContent& content) {
    PushLine(world, alliance, AddLine(world, alliance, sender, content));
}

void LogTextsOf(World& world, int64_t uid, size_t most) {
    std::vector<WrittenText> texts = UnwantedLettersOf(world, uid);
    for (const int64_t history : world.Ids<Msg::ChatMsgs>())
        for (const auto& line : world.Read<Msg::ChatMsgs>(history).Msgs)
            if (line->sender->Uid == uid && !line->content->Chars.empty())
                texts.push_back({line->time,
                                 history == kWorldHistory ? "in the kingdom's chat"
                                 : history == uid         ? "in a chat, from which it was removed"
                                                          : "in the alliance's chat",
                                 line->content->Chars});
    std::ranges::stable_sort(texts, {}, &WrittenText::time);
    for (const WrittenText& written : texts | std::views::drop(texts.size() - std::min(texts.size(), most)))
        LogInfo("Player {} ({}) wrote {}, {} min ago: {:?}", uid, NameOf(world, uid), written.place,
                (world.Now() - written.time / kNanoseconds) / 60, written.text);
}

// Returns whether a player IsInDanger who has written to this chat within the last hour.
static bool IsAnybodyInDanger(World& world, int64_t history) {
    return std::ranges::any_of(world.Get<Msg::ChatMsgs>(history).Msgs, [&](const auto& line) {
        const int64_t sender = line->sender->Uid;
        return line->time > (world.Now() - 3600) * kNanoseconds && sender != 0 && !IsNeighbour(world, sender) &&
               IsInDanger(Player(world, sender), history);
    });
}

bool IsMournful(World& world, int64_t history) {
    constexpr int kRespect = 600;  // seconds
    constexpr int kLatest = 30;    // lines; understanding a new one takes up to three milliseconds
    constexpr int kOthers = 2;     // lines about something else, after which bots joke again
    int others = 0;
    // Finds lines that go on with the line before, such as "He was always kind to me" after a death.
    static const engine::Regex goesOn(R"(\b(he|she|him|her|his|hers)\b|^\W*\w*(\W+\w+)?\W*$|\b(كان|كانت)\b)",
                                      engine::Regex::AnyCase);
    if (IsAnybodyInDanger(world, history)) return true;
    for (const auto& line : world.Get<Msg::ChatMsgs>(history).Msgs | std::views::reverse | std::views::take(kLatest)) {
        const int64_t sender = line->sender->Uid;
        if (line->time < (world.Now() - kRespect) * kNanoseconds) break;
        if (sender == 0 || IsNeighbour(world, sender)) continue;
        if (line->time < (WhenAllWasWell(Player(world, sender), history) + 1) * kNanoseconds) continue;
        if (IsGrave(line->content->Chars)) return true;
        if (!goesOn.IsIn(line->content->Chars) && !TellsOfAuthor(line->content->Chars) && ++others == kOthers)
            return false;
    }
    return false;
}

Ref<Msg::ChatMsg> LatestOfPlayers(World& world, int64_t history) {
    for (const auto& line : world.Read<Msg::ChatMsgs>(history).Msgs | std::views::reverse)
        if (line->sender->Uid != 0 && !IsNeighbour(world, line->sender->Uid)) return line;
    return {};
}

void SayToAllies(World& world, int64_t bot,
                 const std::function<std::vector<std::string>(const std::string& voice)>& phrasesOf) {
    const int64_t alliance = AllianceIdOf(world, bot);
    if (!IsAnybodyInDanger(world, alliance)) Say(world, alliance, bot, PhrasesFrom(world, alliance, bot, phrasesOf));
}

bool SayOnceADay(World& world, int64_t alliance, int64_t bot, const std::vector<std::string>& phrases) {
    constexpr int64_t kPause = 30 * 3600;  // seconds; otherwise it would be said at the same time each day
    if (IsMournful(world, alliance) || WasSaidLately(world, alliance, phrases, /*sender=*/0, kPause)) return false;
    Say(world, alliance, bot, phrases);
    return true;
}

// Returns a line without content. It tells the clients to remove the sender's lines up to this time.
static Ref<Msg::ChatMsg> Removal(World& world, const Deletion& deletion) {
    return MakeRef(Msg::ChatMsg{.time = deletion.time, .sender = DescribeSender(world, deletion.sender)});
}

void ForgetLines(World& world, int64_t alliance, int64_t sender) {
    // The operator must still find what the player has written, so the texts move to a history of the player's own.
    Lines& evidence = world.Get<Msg::ChatMsgs>(sender).Msgs;
    std::erase_if(world.Get<Msg::ChatMsgs>(alliance).Msgs, [&](const auto& line) {
        if (line->sender->Uid != sender) return false;
        for (const std::string& report : ReportsShownBy(*line->content)) ReleaseReport(world, report);
        if (!line->content->Chars.empty()) evidence.push_back(line);
        return true;
    });
    if (evidence.size() > kLongestHistory) evidence.erase(evidence.begin(), evidence.end() - kLongestHistory);

    const Deletion deletion{sender, (world.Now() + 1) * kNanoseconds - 1};
    auto& latest = world.Get<Deletions>(alliance).latest;
    std::erase_if(latest, [&](const Deletion& other) {
        return other.sender == sender || other.time < deletion.time - kDay * kNanoseconds;
    });
    latest.push_back(deletion);
    PushLine(world, alliance, Removal(world, deletion));
}

void ForgetAllLines(World& world, int64_t sender) {
    for (const int64_t history : world.Ids<Msg::ChatMsgs>())
        if (!world.Has<Msg::PlayerInfo>(history)) ForgetLines(world, history, sender);
}

void ReplaceName(World& world, int64_t uid, const std::string& former) {
    const std::string name = NameOf(world, uid);
    for (const int64_t history : world.Ids<Msg::ChatMsgs>())
        for (const auto& line : world.Get<Msg::ChatMsgs>(history).Msgs) {
            const int64_t sender = line->sender->Uid;
            std::string& text = line->content->Chars;
            if (sender == uid) line->sender->Name = name;
            if (line->content->NoticeMsg) std::ranges::replace(line->content->NoticeMsg->args, former, name);
            if (const size_t place = text.find(former); place != text.npos && IsNeighbour(world, sender))
                text.replace(place, former.size(), name);
        }
    for (const int64_t alliance : world.Ids<Msg::AllianceLogsResult>())
        for (const auto& entry : world.Get<Msg::AllianceLogsResult>(alliance).infos)
            std::ranges::replace(entry->key, former, name);
}

Msg::ChatContent NoticeLine(int notice, std::vector<std::string> words) {
    return {.MsgType = ChatContentType::ChatNotice,
            .NoticeMsg = MakeRef(Msg::MsgContentNotice{notice, std::move(words)})};
}

void Announce(World& world, int64_t alliance, int notice, const std::vector<std::string>& words) {
    const Msg::PaoMaDengS2C text{.id = notice, .args = words};
    if (alliance == kWorldHistory) {
        world.PushToAll(text);
        return SayInWorld(world, 0, NoticeLine(notice, words));
    }
    for (const int64_t member : Alliance(world, alliance).Read().members) world.Push(member, text);
    SayInAlliance(world, alliance, 0, NoticeLine(notice, words));
}

// Returns the newest page of a chat, after removals for its latest deletions.
static Lines PageAfterRemovals(Player& player, int64_t history) {
    Lines lines;
    for (const Deletion& deletion : player.world.Read<Deletions>(history).latest)
        lines.push_back(Removal(player.world, deletion));
    std::ranges::copy(PageFor(player, history), std::back_inserter(lines));
    return lines;
}

static void ShowChat(Player& player, int64_t history) {
    const int channel = history == kWorldHistory ? ChatChannelType::ChatTypeStellar : ChatChannelType::ChatTypeAlliance;
    if (Lines lines = PageAfterRemovals(player, history); !lines.empty())
        player.Push(Msg::ChatMsgs{channel, std::move(lines)});
}

void ShowChats(Player& player) {
    ShowChat(player, kWorldHistory);
    if (const int64_t alliance = AllianceIdOf(player.world, player.uid); alliance != 0) ShowChat(player, alliance);
}

static const OnEnter hearsTheWorld([](Player& player) {
    constexpr int kFirstWord = 45;  // seconds until a bot says something after the player has entered
    constexpr int kTutorial = 360;  // seconds
    ShowChat(player, kWorldHistory);
    smallTalk.Start(player.world, 0, player.Now() + kFirstWord);
    // A newcomer is welcomed after the tutorial, which hides the chat.
    if (City(player).ShipLevel() == 1) allyReacts.StartOnce(player, kArrived, player.Now() + kTutorial);
});

static const OnMember hearsTheAlliance([](Player& player) {
    constexpr int64_t kLongAway = 8 * 3600, kIsMissed = 3 * kDay;  // seconds
    // `lastSeen` is still the time of the login before this one. It can be earlier than the day on which the player
    // joined: an application can be accepted while the applicant is away.
    const auto& membership = player.Read<Membership>();
    const int64_t away = player.Now() - membership.lastSeen;
    if (membership.lastSeen >= membership.joined && away > kLongAway)
        LetAllySpeak(player, away > kIsMissed ? kWasMissed : kCameBack);
    ShowChat(player, AllianceIdOf(player.world, player.uid));
});

// Replaces threats and hatred by stars, also in the name that a player has given to a place. The log has the threats of
// texts, so the operator can still read them.
static void HideThreat(Msg::ChatContent& content) {
    const auto hideIn = [](std::string& text) {
        if (OccasionIn(text) == kThreatens || IsHateful(text)) text = "***";
    };
    hideIn(content.Chars);
    if (content.SharePoint) hideIn(content.SharePoint->Name);
}

// Hides names of accounts in other apps. If somebody has just named such an app in this chat, "It's lena_k12" is one.
static void HideAccounts(World& world, int64_t history, std::string& text) {
    constexpr int kWhile = 600;  // seconds
    const bool isAboutApps =
        NamesApp(text) || std::ranges::any_of(world.Read<Msg::ChatMsgs>(history).Msgs, [&](const auto& line) {
            return line->time > (world.Now() - kWhile) * kNanoseconds && line->sender->Uid != 0 &&
                   !IsNeighbour(world, line->sender->Uid) && NamesApp(line->content->Chars);
        });
    text = WithoutAccounts(world, text, isAboutApps);
}

static const Handler onSendChat([](Player& player, const Msg::SendChat& request) {
    RequireVoice(player);
    Require(request.Content && CanBeSaid(*request.Content), "ErrorCode_NoSuchThing");
    Require(Msg::CalculateSize(*request.Content) <= kLargestLine, "ErrorCode_TooMany");
    Msg::ChatContent content = WithoutBadWords(*request.Content);
    for (const std::string& report : ReportsShownBy(content))
        Require(HasMailOfReport(player, report), "ErrorCode_ReportIsGone");
    if (request.Channel == ChatChannelType::ChatTypeAlliance) {
        const Alliance alliance = Alliance::Of(player);
        if (content.MsgType == ChatContentType::ChatNormal) HideAccounts(player.world, alliance.Id(), content.Chars);
        RequireRestraint(player, alliance.Id(), content);
        if (content.RallyMsg) ShowCall(player, alliance);
        LetBotAnswer(player, alliance.Id(), content);
        HideThreat(content);
        return SayInAlliance(player.world, alliance.Id(), player.uid, content);
    }
    Require(request.Channel == ChatChannelType::ChatTypeStellar, "ErrorCode_NoSuchThing");
    if (content.MsgType == ChatContentType::ChatNormal) HideAccounts(player.world, kWorldHistory, content.Chars);
    RequireRestraint(player, kWorldHistory, content);
    // The name of an old alliance can contain a word that has been blocked since.
    if (content.MsgType == ChatContentType::ChatAllianceInvitation)
        PayForInvitation(player, *request.Content->AllianceInvite);
    LetBotAnswer(player, kWorldHistory, content);
    HideThreat(content);
    SayInWorld(player.world, player.uid, content);
});

static const Handler onReqWorldChatMsgs([](Player& player, const Msg::ReqWorldChatMsgs& request) {
    const bool isOld = request.reqType == Msg::ReqWorldChatMsgs::ReqWorldChatType::Old;
    return Msg::ResWorldChatMsgs{isOld ? PageFor(player, kWorldHistory, 0, request.startTime)
                                       : PageFor(player, kWorldHistory, request.startTime)};
});

}  // namespace server
