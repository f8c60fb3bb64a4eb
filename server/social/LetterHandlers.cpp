// Letters between players. Each of the two players has a copy of the thread, named after the other player.
#include "engine/Dice.h"
#include "engine/data/Regex.h"
#include "rules/MailType.h"
#include "rules/NameRules.h"
#include "rules/NoticeId.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/city/City.h"
#include "server/host/Phrases.h"
#include "server/social/BadWords.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"
#include "server/world/NeighbourLife.h"

namespace server {

struct LetterPace {
    int64_t minute = 0, hour = 0, hourOfStrangers = 0;
    int letters = 0, lettersToAll = 0;  // in this minute; to all members of the alliance, in this hour
    int strangers = 0;                  // players to whom the player first wrote in the hour `hourOfStrangers`
    BOUND_RECORD(LetterPace)
};
BIND(LetterPace, minute, hour, hourOfStrangers, letters, lettersToAll, strangers)

struct PenFriend {
    // Number of letters that the player has got from companions, or that would have come before the latest one.
    int32_t letters = 0;
    BOUND_RECORD(PenFriend)
};
BIND(PenFriend, letters)

namespace {

constexpr size_t kLargestLetter = 400 * kLargestCharacter, kLongestThread = 200, kMaxCorrespondents = 500;
constexpr int kLettersInAMinute = 12, kLettersToAllInAnHour = 3, kStrangersInAnHour = 5;
constexpr int kUnansweredLetters = 3;   // to a stranger
constexpr int kWritesToStrangers = 10;  // main ship's level from which players can write to strangers
constexpr int kNeighbourWrites = 20;    // seconds until a bot answers a letter

// The letters between two players. Each of the two has a Thread of their own, because each can delete it. `lines` are
// the ids of the letters' records. The letters themselves aren't stored here. Otherwise each new letter would write all
// earlier ones again.
struct Thread {
    std::vector<int64_t> lines;
    BOUND_RECORD(Thread)
};
BIND(Thread, lines)

std::vector<int64_t>& LinesOfThread(World& world, const std::string& id) {
    return world.Get<Thread>(NumberOfId(id).value()).lines;
}

void KeepLine(World& world, std::vector<int64_t>& lines, const Msg::MailChatMsg& line) {
    if (lines.size() >= kLongestThread) {
        world.Delete<Msg::MailChatMsg>(lines.front());
        lines.erase(lines.begin());
    }
    lines.push_back(world.NewId());
    world.Get<Msg::MailChatMsg>(lines.back()) = line;
}

Msg::Mail LetterFrom(World& world, int64_t sender, MailSubType kind, const std::string& text) {
    const auto from = DescribeSender(world, sender);
    return {.MailType = MailTypePrivate,
            .MailSubType = static_cast<int32_t>(kind),
            .SendUid = sender,
            .SendName = from->Name,
            .SendHead = from->HeadId,
            .ContentBriefArgs = {text},
            .sendAllianceShortName = from->AllianceShotName};
}

std::string ThreadWith(Player& player, int64_t other) {
    constexpr auto kThread = static_cast<int32_t>(MailSubType::MailSubtypePrivateCommon);
    for (const auto& mail : player.Get<Msg::MailList>().Mails)
        if (mail->MailType == MailTypePrivate && mail->MailSubType == kThread && mail->SendUid == other)
            return mail->Id;
    return std::to_string(player.world.NewId());
}

void AddToThread(Player player, int64_t other, const Msg::MailChatMsg& line) {
    if (IsNeighbour(player.world, player.uid)) return;
    Msg::Mail thread = LetterFrom(player.world, other, MailSubType::MailSubtypePrivateCommon, line.content);
    thread.Id = ThreadWith(player, other);
    thread.ReadState = line.SpeakUid == player.uid;
    KeepLine(player.world, LinesOfThread(player.world, thread.Id), line);
    thread.ChatMsgs = {MakeRef<Msg::MailChatMsg>(line)};
    PostMail(player, std::move(thread));
}

// Lets the game itself add advice to the receiver's copy of the thread: the text with this key, at most once a day. If
// `isUrgent`, the advice is repeated as soon as it isn't among the latest lines any more. Such a line has no writer.
void Advise(Player reader, int64_t writer, const std::string& key, bool isUrgent = false) {
    constexpr int64_t kNanoseconds = 1'000'000'000;
    constexpr int kLatest = 4;
    if (IsNeighbour(reader.world, reader.uid)) return;
    const std::string advice = PhraseFor(key, IsArabic(reader.Read<Msg::PlayerInfo>().Langue));
    const auto isFresh = [&](int64_t id) {
        const auto& line = reader.world.Read<Msg::MailChatMsg>(id);
        return line.SpeakUid == 0 && line.content == advice && line.NanoSeconds / kNanoseconds + kDay > reader.Now();
    };
    const auto& lines = LinesOfThread(reader.world, ThreadWith(reader, writer));
    if (std::ranges::any_of(lines | std::views::reverse | std::views::take(isUrgent ? kLatest : std::ssize(lines)),
                            isFresh))
        return;
    AddToThread(reader, writer, {0, advice, NextMailTime(reader.world)});
}

// Returns whether the letter asks for pictures, secrets or meetings. Logs such a letter, because its receivers may not
// dare to report it.
bool LogLure(World& world, int64_t writer, const std::string& receiver, const std::string& text) {
    if (!IsLure(text)) return false;
    LogInfo("Player {} ({}) may be a danger to others, and wrote to {}: {:?}", writer, NameOf(world, writer), receiver,
            text);
    return true;
}

// Adds a letter to both players' copies of the thread. If the receiver has blocked the writer, only the writer's copy
// gets it, so that the writer doesn't learn of the block.
void WriteLetter(World& world, int64_t from, int64_t to, const std::string& text) {
    const Msg::MailChatMsg line{from, text, NextMailTime(world)};
    const bool isFromBot = IsNeighbour(world, from);
    const bool isCry = !isFromBot && IsCryForHelp(text);
    AddToThread({world, from}, to, line);
    // A bot answers by itself.
    if (isCry && !IsNeighbour(world, to)) Advise({world, from}, to, "Mail.InNeed");
    if (HasBlocked(world, to, from)) return;
    AddToThread({world, to}, from, line);
    if (isFromBot) return;
    const bool isLure = LogLure(world, from, fmt::format("player {} ({})", to, NameOf(world, to)), text);
    if (IsDangerous(text)) return Advise({world, to}, from, "Mail.Warning", /*isUrgent=*/isLure);
    if (isCry) return Advise({world, to}, from, "Mail.FriendInNeed");
    if (IsMean(text)) Advise({world, to}, from, "Mail.Mean");
}

void WriteToAllMembers(Player& writer, const std::string& text) {
    const Alliance alliance = Alliance::WithRight(writer, Alliance::Right::MailToAll);
    auto& pace = writer.Get<LetterPace>();
    RequirePace(writer, pace.hour, pace.lettersToAll, kLettersToAllInAnHour, /*seconds=*/3600);
    Msg::Mail letter = LetterFrom(writer.world, writer.uid, MailSubType::MailSubtypePrivateAlliance, text);
    letter.ContentArgs = {text};
    const bool isLure = LogLure(writer.world, writer.uid, "all allies", text);
    const bool isDangerous = IsDangerous(text);
    AttemptForEach(writer.world, alliance.Get().members, [&](Player& member) {
        letter.ReadState = member.uid == writer.uid;
        if (HasBlocked(writer.world, member.uid, writer.uid)) return;
        PostMail(member, letter);
        if (isDangerous && member.uid != writer.uid) Advise(member, writer.uid, "Mail.Warning", isLure);
    });
}

// Remembers that the player has written to another one. Refuses if the player writes to too many strangers, or too
// often to one who doesn't answer. Strangers are no allies, and have never written to this player.
void RememberWriting(Player& writer, int64_t to) {
    auto& known = writer.Get<Correspondents>().uids;
    const auto letters = std::ranges::count(known, to);
    const bool isAnswer = std::ranges::count(writer.world.Read<Correspondents>(to).uids, writer.uid) > 0;
    const bool isStranger = !isAnswer && !AreAllies(writer.world, writer.uid, to);
    if (letters > 0 && (!isStranger || IsNeighbour(writer.world, to))) return;
    Require(letters < kUnansweredLetters, "ErrorCode_NoAnswerYet");
    if (isStranger && !IsNeighbour(writer.world, to)) {
        // New accounts can't write to strangers yet: a player whom everybody has blocked could use one to go on.
        Require(City(writer).ShipLevel() >= kWritesToStrangers, "ErrorCode_TooNew");
        auto& pace = writer.Get<LetterPace>();
        if (letters == 0)
            RequirePace(writer, pace.hourOfStrangers, pace.strangers, kStrangersInAnHour, /*seconds=*/3600);
    }
    if (known.size() >= kMaxCorrespondents) known.erase(known.begin());
    known.push_back(to);
}

// Returns whether the player's reply is about the bot's letter with this key. `occasion` is what bots would answer
// otherwise. `isNext` means that the bot has written nothing since then but about this letter: such replies are mostly
// about it, even if they don't mention its subject. To the first letter, any small talk is a good reply.
bool IsAboutLetter(const std::string& reply, const std::string& key, const std::optional<int64_t>& occasion,
                   bool isNext) {
    using engine::Regex;
    static const Regex anyLetter(R"(\b(letters?|thanks?|thx)\b|رسال|رسايل|شكر)", Regex::AnyCase);
    static const std::map<std::string, Regex> subjects = [] {
        std::map<std::string, Regex> all;
        for (const auto& [letter, words] :
             {std::pair("Chat.Letter2", "picture|draw|drew|paint|colou?r|رسم|لون|الوان"),
              {"Chat.Letter3", "soup|recipe|cook|carrot|taste|حساء|شوربه|طباخ|وصفه"},
              {"Chat.Letter4", "wall|remember|first (day|time)|stairs|سور|اسوار|تذكر|اذكر"},
              {"Chat.Story.Letter1", "hats?\\b|wool|knit|blanket|صوف|قبع|حاك|حكت"},
              {"Chat.Story.Letter2", "hats?\\b|wool|knit|scar(f|ves)|صوف|قبع|وشاح"},
              {"Chat.Story.Letter3", "lamp|lights?\\b|wire\\b|snor|مصباح|مصابيح|ضوء|سلك"},
              {"Chat.Story.Letter4", "birthday|wool|knit|scarf|party|candle|صوف|ميلاد|حفله|شمعه"}})
            all.emplace(letter, Regex(fmt::format(R"(\b(ال)?({}))", words), Regex::AnyCase));
        return all;
    }();
    const std::string plain = NameRules::PlainSpelling(reply);
    const auto subject = subjects.find(key);
    const bool isOnSubject = subject != subjects.end() && subject->second.IsIn(plain);
    // "Can I see the picture?" would otherwise be about the player's portrait.
    if (occasion && !IsSmallTalk(*occasion)) return isNext && isOnSubject && !IsForBots(*occasion);
    if (anyLetter.IsIn(plain) || isOnSubject) return true;
    // "I knew it!" tells nothing of its author.
    static const Regex fewWords(R"(^\W*(\w+\W*){1,3}$)");
    return (isNext || subject == subjects.end()) && !OccasionIn(reply) &&
           (fewWords.IsIn(reply) || !TellsOfAuthor(reply));
}

// Returns what a bot writes next about its own latest letter, such as the one in which it confesses that it has knitted
// the hat. Returns nothing if the player's reply isn't about that letter, if the bot has written that all, or if it has
// sent no letter. `lines` are the texts of the bot. `occasion` is what it would answer otherwise.
std::string MoreAboutOwnLetter(const std::string& reply, const std::vector<std::string>& lines,
                               const std::optional<int64_t>& occasion, bool isArabic) {
    constexpr int kMore = 3;                                        // number of texts for each letter
    static const std::map<std::string, std::string> letters = [] {  // text of the letter, key
        constexpr std::string_view kFirst = ".More1";
        std::map<std::string, std::string> all;
        for (const bool arabic : {false, true})
            for (const std::string& key : PhrasesOf(arabic) | std::views::keys)
                if (key.ends_with(kFirst)) {
                    const std::string letter = key.substr(0, key.size() - kFirst.size());
                    all[PhraseFor(letter, arabic)] = letter;
                }
        return all;
    }();
    for (const std::string& line : lines | std::views::reverse) {
        const auto letter = letters.find(line);
        if (letter == letters.end()) continue;
        const auto more = NumberedPhrases(letter->second + ".More{}", kMore, isArabic);
        const bool isNext = lines.back() == line || std::ranges::count(more, lines.back()) > 0;
        if (!IsAboutLetter(reply, letter->second, occasion, isNext)) return "";
        const auto isNew = [&](const std::string& text) { return std::ranges::count(lines, text) == 0; };
        const auto next = std::ranges::find_if(more, isNew);
        return next == more.end() ? "" : *next;
    }
    return "";
}

// Lets the player's allies do what the player asks for in a letter to one of them: send resources, or fight together.
// Returns the key of the answer, or an empty text if the player has asked for nothing, or if they can't do it now.
std::string KeyAfterDeed(Player& player, int64_t ally, const std::optional<int64_t>& occasion) {
    if (!AreAllies(player.world, player.uid, ally)) return "";
    if (occasion == kNeedsGoods && LetAllySendGoods(player)) return "Chat.LetterGoods";
    if (occasion == kInvites && (AllyInRally(player) != 0 || LetAllyRally(player) != 0)) return "Chat.LetterRally";
    return "";
}

// A bot answers in the language of the last line. If it doesn't understand the line, it says so the first time, in
// words that can't hurt, and later thanks for the letter. It is silent if the line is rude, or if the player has
// deleted the thread. It doesn't repeat itself as long as it knows another phrase.
const Timer neighbourAnswers("NeighbourAnswers", [](Player& player, int64_t neighbour) {
    constexpr int kAtOnce = 600;  // seconds; the bot only answers when the player pauses, and some write for long
    constexpr int kHour = 3600;   // seconds
    constexpr int kLatest = 12;   // lines that may show that the player is sad
    const auto* thread = player.world.Peek<Thread>(NumberOfId(ThreadWith(player, neighbour)).value());
    if (!thread || thread->lines.empty()) return;
    const auto textOf = [&](int64_t line) { return player.world.Read<Msg::MailChatMsg>(line).content; };
    // If the player has written several lines at once, a cry for help among them counts most.
    std::string letter = textOf(thread->lines.back());
    for (const int64_t id : thread->lines | std::views::reverse) {
        const auto& line = player.world.Read<Msg::MailChatMsg>(id);
        if (line.SpeakUid != player.uid || line.NanoSeconds / 1'000'000'000 + kAtOnce < player.Now()) break;
        if (IsCryForHelp(line.content)) letter = line.content;
    }
    const bool isArabic = IsWrittenInArabic(player, letter);
    const std::string excuse = PhraseFor("Chat.AnswerLetter", isArabic);
    const bool hasExcusedItself = std::ranges::count(thread->lines, excuse, textOf) > 0;
    auto occasion = OccasionInTalk(player, letter, /*isAmongBots=*/true, /*toBot=*/hasExcusedItself, neighbour);
    // After a sad line, a bot neither chats about its own letters nor admires this one.
    const bool isSad =
        std::ranges::any_of(thread->lines | std::views::reverse | std::views::take(kLatest), [&](int64_t id) {
        const auto& line = player.world.Read<Msg::MailChatMsg>(id);
        const bool isRecent = line.NanoSeconds / 1'000'000'000 + kHour > player.Now();
        return line.SpeakUid == player.uid && isRecent && (IsSad(line.content) || MayBeSad(line.content));
    });
    if (!occasion && isSad && !IsRude(letter)) occasion = kIsHeard;
    // In a chat, bots say nothing to some questions, because they could be lures. Only the bot reads this letter.
    if (!occasion && hasExcusedItself && !IsRude(letter)) occasion = kIsUnclear;
    if (!isSad && !IsRude(letter)) {
        std::vector<std::string> lines;
        for (const int64_t id : thread->lines)
            if (player.world.Read<Msg::MailChatMsg>(id).SpeakUid == neighbour) lines.push_back(textOf(id));
        if (const std::string more = MoreAboutOwnLetter(letter, lines, occasion, isArabic); !more.empty())
            return WriteLetter(player.world, neighbour, player.uid, more);
    }
    if (occasion) {
        // The warnings of a bully, a groomer or a swindler are for the readers of a chat. This answer only reaches the
        // writer.
        if (occasion == kHurts) return;
        if (occasion == kLures) occasion = kAsksWhoIAm;
        if (occasion == kSwindles) occasion = kIsTricked;
        if (const std::string answer = AnswerFromCalendar(player, *occasion, isArabic); !answer.empty())
            return WriteLetter(player.world, neighbour, player.uid, answer);
        if (const std::string key = KeyAfterDeed(player, neighbour, occasion); !key.empty())
            return WriteLetter(player.world, neighbour, player.uid, PhraseFor(key, isArabic));
        const std::string& voice = VoiceOf(player.world, neighbour);
        const auto phrases =
            PhrasesFor(*occasion, NameOf(player.world, player.uid), isArabic, /*isForSeveral=*/false, voice);
        const auto isUsed = [&](const auto& phrase) { return std::ranges::count(thread->lines, phrase, textOf) > 0; };
        std::vector<std::string> fresh;
        if (occasion == kTells)
            for (const auto& [phrase, owner] : TalkAbout(letter, isArabic))
                if (owner == voice && !isUsed(phrase)) fresh.push_back(phrase);
        if (fresh.empty()) std::ranges::remove_copy_if(phrases, std::back_inserter(fresh), isUsed);
        return WriteLetter(player.world, neighbour, player.uid, Dice::PickFrom(fresh.empty() ? phrases : fresh));
    }
    if (!IsRude(letter) && !hasExcusedItself) WriteLetter(player.world, neighbour, player.uid, excuse);
});

const Timer companionWrites("CompanionWrites", [](Player& player, int64_t) {
    if (AllianceIdOf(player.world, player.uid) == 0) return;  // the letter comes in the next alliance
    player.Get<PenFriend>().letters = 1;
    LetCompanionWrite(player, "Chat.Letter");
});

// Soon after joining an alliance, the player gets a letter from the companion there, and later a few more.
const OnMember hasAPenFriend([](Player& player) {
    static constexpr std::pair<int, const char*> kLetters[] = {
        {0, "Chat.Letter"}, {14, "Chat.Letter2"}, {35, "Chat.Letter3"}, {90, "Chat.Letter4"}};  // days, text
    constexpr int kFirstLetter = 600;  // seconds; before that, the player learns what an alliance is good for
    const int64_t days = (player.Now() - player.Read<Membership>().joined) / kDay;
    const auto due = std::ranges::count_if(kLetters, [&](const auto& letter) { return letter.first <= days; });
    const int64_t companion = CompanionOf(player, Alliance::Of(player).Read().members);
    if (companion == 0 || due <= player.Read<PenFriend>().letters) return;
    if (due > 1) {
        player.Get<PenFriend>().letters = static_cast<int32_t>(due);
        return LetCompanionWrite(player, kLetters[due - 1].second);
    }
    // In a world of an earlier version, the first letter has been written, but not counted.
    if (std::ranges::count(player.world.Read<Correspondents>(companion).uids, player.uid) == 0)
        companionWrites.StartOnce(player, 0, player.Now() + kFirstLetter);
});

}  // namespace

void LetCompanionWrite(Player& player, const std::string& key) {
    LetAllyWrite(player, CompanionOf(player, Alliance::Of(player).Read().members), key);
}

void LetAllyWrite(Player& player, int64_t bot, const std::string& key) {
    if (bot == 0 || HasBlocked(player.world, player.uid, bot)) return;
    Player writer(player.world, bot);
    RememberWriting(writer, player.uid);
    WriteLetter(player.world, bot, player.uid, PhraseFor(key, IsArabic(player.Read<Msg::PlayerInfo>().Langue)));
    player.Push(Msg::PaoMaDengS2C{.id = NoticeId::AllyHasWritten, .args = {NameOf(player.world, bot)}});
}

std::vector<WrittenText> UnwantedLettersOf(World& world, int64_t uid) {
    std::map<int64_t, WrittenText> letters;  // keys: when they were written
    // Looks into both copies of a thread: the writer may have deleted one, and the other lacks what came after the
    // block.
    const auto collect = [&](int64_t owner, int64_t other, int64_t receiver) {
        for (const auto& mail : world.Read<Msg::MailList>(owner).Mails)
            if (mail->MailType == MailTypePrivate && mail->SendUid == other)
                for (const int64_t id : LinesOfThread(world, mail->Id))
                    if (const auto& line = world.Read<Msg::MailChatMsg>(id); line.SpeakUid == uid)
                        letters[line.NanoSeconds] = {
                            line.NanoSeconds, fmt::format("to player {} ({})", receiver, NameOf(world, receiver)),
                            line.content};
    };
    for (const int64_t blocker : world.Ids<Msg::ChatBlackList>())
        if (HasBlocked(world, blocker, uid)) {
            collect(uid, blocker, blocker);
            collect(blocker, uid, blocker);
        }
    const auto texts = letters | std::views::values;
    return {texts.begin(), texts.end()};
}

// Earlier versions of the server stored all lines of a thread in a single record, a Msg::Mail. When such a thread is
// first used, moves its lines into records of their own.
static const Beginning<Thread> keptInOne([](World& world, int64_t id, Thread& first) {
    const auto* old = world.Peek<Msg::Mail>(id);
    if (!old) return;
    for (const auto& line : old->ChatMsgs) KeepLine(world, first.lines, *line);
    world.Delete<Msg::Mail>(id);
});

static const OnMailGone dropsLines([](Player& player, const Msg::Mail& mail) {
    if (mail.MailType != MailTypePrivate) return;
    for (const int64_t line : LinesOfThread(player.world, mail.Id)) player.world.Delete<Msg::MailChatMsg>(line);
    player.world.Delete<Thread>(NumberOfId(mail.Id).value());
});

// Returns whether the letter, or one of the latest ones between these two players, names another app.
static bool IsAboutApps(Player& writer, int64_t to, const std::string& letter) {
    constexpr int kLatest = 6;
    const auto namesApp = [&](int64_t id) {
        const auto& line = writer.world.Read<Msg::MailChatMsg>(id);
        return line.SpeakUid != 0 && NamesApp(line.content);
    };
    if (NamesApp(letter)) return true;
    for (const auto& mail : writer.Read<Msg::MailList>().Mails)
        if (mail->MailType == MailTypePrivate && mail->SendUid == to &&
            std::ranges::any_of(LinesOfThread(writer.world, mail->Id) | std::views::reverse | std::views::take(kLatest),
                                namesApp))
            return true;
    return false;
}

static const Handler onSendMail([](Player& player, const Msg::SendMail& request) {
    RequireVoice(player);
    Require(!IsBlank(request.content), "ErrorCode_NoSuchThing");
    Require(request.content.size() <= kLargestLetter, "ErrorCode_TooMany");
    // Leaves only one empty line of several.
    static const engine::Regex gap(R"(\n\s*\n)");
    std::string text = gap.Replace(WithoutBadWords(request).content, "\n\n");
    auto& pace = player.Get<LetterPace>();
    RequirePace(player, pace.minute, pace.letters, kLettersInAMinute);
    if (request.Type == Addressee::AllMembers)
        return WriteToAllMembers(player, WithoutAccounts(player.world, text, NamesApp(text)));
    Require(request.uids.size() == 1, "ErrorCode_NoSuchThing");
    const int64_t to = request.uids.front();
    Require(to != player.uid && player.world.Has<Msg::PlayerInfo>(to), "ErrorCode_NoSuchPlayer");
    RememberWriting(player, to);
    text = WithoutAccounts(player.world, text, IsAboutApps(player, to, text));
    WriteLetter(player.world, player.uid, to, text);
    if (IsNeighbour(player.world, to)) neighbourAnswers.Start(player, to, player.Now() + kNeighbourWrites);
});

static const Handler onGetNewChat([](Player& player, const Msg::GetNewChat& request) {
    const auto kept = FindMail(player, request.MailId);
    // If the mailbox no longer has this thread of letters, returns an empty thread and no error: the player's device
    // may keep a thread longer.
    if (!kept || kept->MailType != MailTypePrivate) return Msg::Mail{.Id = request.MailId};
    kept->ReadState = true;
    Msg::Mail thread = *kept;
    for (const int64_t id : LinesOfThread(player.world, thread.Id))
        if (const auto& line = player.world.Read<Msg::MailChatMsg>(id); line.NanoSeconds > request.time)
            thread.ChatMsgs.push_back(MakeRef<Msg::MailChatMsg>(line));
    return thread;
});

// Finds a player by name. People type names as they remember them, so "bramthebold" finds BramTheBold, too.
static const Handler onNickNameExist([](Player& player, const Msg::NickNameExist& request) {
    SettleNeighbours(player.world);
    const std::string look = NameRules::LookOf(request.Name);
    int64_t found = 0;
    for (const int64_t uid : player.world.Ids<Msg::PlayerInfo>()) {
        const std::string name = NameOf(player.world, uid);
        if (name == request.Name) return Msg::NickNameExistResult{.uid = uid};
        if (NameRules::LookOf(name) == look) found = uid;
    }
    Require(found != 0, "ErrorCode_NoSuchPlayer");
    return Msg::NickNameExistResult{.uid = found};
});

}  // namespace server
