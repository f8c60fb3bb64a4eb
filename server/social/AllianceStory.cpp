// Four stories that the bots of an alliance tell in its chat: one episode of a few lines on each day on which a player
// of the alliance is in the game. First they take in a little husk. The players choose its name, which the bots use
// from then on. Later one of them builds a ship on dry land, and they name it after the player. Then they answer a
// light on a hill, and give a birthday to the one who has none.
//
// The texts are Chat.Story3.2.Cook, which is the second line of the third episode, and Chat.Story3.Answer.Cook, the
// answer to the first player who writes something after this episode. The last part of the key is the voice of the bot
// that speaks. {0} stands for the player's name, {1} for the husk's, and {Cook} for the first name of the bot with this
// voice.
//
// Players can ask after the husk at any time. The answer is one of Chat.Story.Talk1.Cook and the following ones, or for
// a subject such as food one of Chat.Story.Care1.Cook and the following ones. While the husk is away, the answers are
// those of this episode, such as Chat.Story5.Talk1.Parent. Before the first episode, they are Chat.Story0.Talk1.Cook
// and the following ones.
#include "server/social/AllianceStory.h"

#include "engine/Dice.h"
#include "engine/data/Regex.h"
#include "rules/ChatType.h"
#include "rules/NameRules.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/host/Phrases.h"
#include "server/social/BadWords.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"
#include "server/social/PlainWords.h"
#include "server/world/NeighbourLife.h"

namespace server {

// How far a player has followed the story. Players in the same alliance follow it together, and a player who moves to
// another alliance hears there how it goes on.
struct FollowedStory {
    int32_t episode = 0, line = 0;  // the latest episode, and its latest line
    int64_t begun = 0, told = 0;    // when the latest episode began, and when the latest line was said
    bool isAnswered = false;        // whether a player has had an answer after the latest episode
    std::string husk;               // name of the little husk; empty if no player has chosen one
    int64_t asked = 0;              // when a bot last asked what the husk's name should be
    int32_t talks = 0;              // number of answers that players have had about the husk
    int64_t talked = 0;             // when a player last had such an answer
    BOUND_RECORD(FollowedStory)
};
BIND(FollowedStory, episode, line, begun, told, isAnswered, husk, asked, talks, talked)

namespace {

// Episodes after which more happens than talk.
constexpr int kNaming = 2;                        // the bots ask for the husk's name
constexpr std::array kWithGoods{6, 12, 38};       // an ally sends resources to the player
constexpr std::array kWithLetter{7, 12, 31, 39};  // the grumbler writes a letter to the player
constexpr int kHusksOwn = 12;                     // the last episode that is only about the husk
constexpr std::array kEnds{12, 20, 31};           // the last episodes of the stories before the last one

constexpr std::array<std::string_view, 9> kTellers{"Beginner", "Cook",    "Grumbler", "Parent", "Quiet",
                                                   "Sailor",   "Counter", "Boaster",  "Poet"};

struct Line {
    std::string key, voice;
};

// Returns the line whose key is `start` with the voice of its bot, or nothing if there is none.
std::optional<Line> FindLine(const std::string& start) {
    const Phrases& all = PhrasesOf(/*isArabic=*/false);
    const auto found = all.lower_bound(start + ".");
    if (found == all.end() || !found->first.starts_with(start + ".")) return {};
    return Line{found->first, found->first.substr(start.size() + 1)};
}

// Returns a line of an episode, or nothing if it has no such line. `place` is the line's number, or "Answer".
std::optional<Line> FindLine(int episode, const std::string& place) {
    return FindLine(fmt::format("Chat.Story{}.{}", episode, place));
}

// Returns the bot among these members that speaks in this voice. If there is none, returns always the same other bot,
// or 0 if there are no bots.
int64_t TellerOf(World& world, std::vector<int64_t> members, std::string_view voice) {
    std::erase_if(members, [&](int64_t uid) { return !IsNeighbour(world, uid); });
    if (members.empty()) return 0;
    const auto own = std::ranges::find(members, voice, [&](int64_t uid) { return VoiceOf(world, uid); });
    const auto part = static_cast<size_t>(std::ranges::find(kTellers, voice) - kTellers.begin());
    return own != members.end() ? *own : members[part % members.size()];
}

std::vector<int64_t> PlayersAmong(World& world, std::vector<int64_t> members) {
    std::erase_if(members, [&](int64_t uid) { return IsNeighbour(world, uid); });
    return members;
}

FollowedStory LatestOf(World& world, const std::vector<int64_t>& players) {
    FollowedStory latest;
    for (const int64_t uid : players)
        if (const auto& story = world.Read<FollowedStory>(uid);
            std::pair(story.episode, story.line) > std::pair(latest.episode, latest.line))
            latest = story;
    return latest;
}

// Lets a bot say a line of the story to this player and the other members.
void Tell(Player& player, const Line& line, const FollowedStory& story, bool isArabic) {
    World& world = player.world;
    const auto& members = Alliance::Of(player).Read().members;
    const int64_t teller = TellerOf(world, members, line.voice);
    if (teller == 0) return;  // the player has just moved to an alliance without bots
    std::string text = PhraseFor(line.key, isArabic);
    const auto fill = [&](const std::string& gap, const std::string& name) {
        if (const size_t place = text.find(gap); place != text.npos) text.replace(place, gap.size(), name);
    };
    for (const std::string_view voice : kTellers)
        fill(fmt::format("{{{}}}", voice), FirstNameOf(world, TellerOf(world, members, voice)));
    const std::string unnamed = PhraseFor(story.episode <= kNaming ? "Chat.Story.Little" : "Chat.Story.Husk", isArabic);
    fill("{1}", story.husk.empty() ? unnamed : story.husk);
    text = WithName(text, HasChosenName(player) ? NameOf(world, player.uid) : PhraseFor("Chat.Commander", isArabic));
    SayInAlliance(world, AllianceIdOf(world, player.uid), teller, {ChatContentType::ChatNormal, text});
}

// A subject that players write about, such as the husk's name or food. `key` ends the text keys of the bots' answers.
// `isVague` means that such a text can be about anything: "Where is it?" is about the husk only right after a talk
// about it.
struct Subject {
    const char* key;
    engine::Regex words;
    bool isVague;
};

const std::array<Subject, 14>& Subjects() {
    static const auto subject = [](const char* key, const char* words, bool isVague = false) {
        return Subject{key, engine::Regex(words, engine::Regex::AnyCase), isVague};
    };
    static const std::array subjects{
        subject("Name", R"(\bwhat\b.*\b(names?|called|call (it|him|her))\b|\b(has|have|got|need).* name\b|اسمه|نسميه)"),
        subject("Kind", R"(\b(boy|girl|male|female|he or she|she or he)\b|ولد|بنت|ذكر)"),
        subject("Hat", R"(\bhat\b|قبع)"),
        subject("Age", R"(\bhow old\b|كم عمره)", /*isVague=*/true),
        subject("Pet", R"(\b(to|i|we|you|u) (pet|touch|hold|tickle|scratch|stroke|pat)\b|ألمسه|المسه)",
                /*isVague=*/true),
        subject("Food", R"(\bwhat\b.*\b(eats?|drinks?|food|feed)\b|ماذا (يأكل|ياكل)|(وش|شو) (يأكل|ياكل))"),
        subject("Where", R"(\bwhere\b|وين|أين)", /*isVague=*/true),
        subject("Why", R"(\bwhy\b|لماذا|ليش)", /*isVague=*/true),
        subject("Who",
                R"(^\W*((and|but|so|ok|wait|hey|hi) )?(who|wh?at)(['’]?s| is| are| was)? (this |that |the )?)"
                R"((\w+|little husk)\W*$|)"
                R"(\bwho(['’]?s| is| are)\b|\btell me (more )?about\b|\b(is|are) \w+ (an? )?(real|\w+ )?)"
                R"((person|player|human|people|bot|robot|pet|dog|cat|animal|husk|monster|hero|titan|real)\b|من هو|مين)",
                /*isVague=*/true),
        subject("Keep", R"(\b(keep|adopt|throw) (it|him|her|the)\b|\b(it|he|she) (can )?stays?\b|نبقيه|يبقى|نحتفظ)"),
        subject(
            "Care",
            R"(\b(blankets?|soup|food|feed|fed|eats?|eating|eaten|hungry|drinks?|milk|warm|cold|freez\w*|shiver\w*)\b)"
            R"(|\b(bed|sleep\w*|asleep|biscuits?|cookies?|cake|scarf|bath|(bring|take|let) (it|him|her) in)\b)"
            R"(|بطاني|حساء|شوربة|اكل|أكل|جوعان|جائع|بردان|دافئ|ينام|نائم|أدخل)"),
        subject("Love", R"(\b(hugs?|cuddles?|pat|stroke|kiss|loves?|cute|adorable|sweet|poor|a+w+|say (hi|hello))\b)"
                        R"(|أحبه|احبه|لطيف|مسكين|حضن|سلم|سلّم)"),
        subject("Bite", R"(\b(bites?|biting|bitten|dangerous|evil|fights?)\b|يعض|خطير)"),
        subject("Talk", "")};
    return subjects;
}

// Returns the place in Subjects of what a text says about the husk. The last one fits every text.
int64_t SubjectOf(const std::string& text) {
    return std::ranges::find_if(Subjects(), [&](const Subject& each) { return each.words.IsIn(text); }) -
           Subjects().begin();
}

// Returns whether the text is certainly about the little husk of the story, and not about the husks on the plain or a
// button with the husk's name.
bool MentionsHusk(const std::string& text, const std::string& name) {
    // The name that the bots use until a player has chosen one.
    static const engine::Regex usual(fmt::format(R"(\b({}|{})\b)", PhraseFor("Chat.Story.Husk", /*isArabic=*/false),
                                                 PhraseFor("Chat.Story.Husk", /*isArabic=*/true)),
                                     engine::Regex::AnyCase);
    static const engine::Regex little(
        R"(\b(little|baby|tiny|small|poor|our|nora['’]?s) husk(['’]?s)?\b|)"
        R"(\bhow(['’]?s| is| are| was) (the|our) (husk|little (ones?|guy|fellow|thing))\b|)"
        R"(\b(who|whose|what|why|where)\b.*\bthe (hat|little (one|guy|fellow|thing))\b|\bthe husk\b.*\bname\b|)"
        R"(\b(husk|little (one|guy|fellow|thing)) (ok|okay|all right|alright|fine|well|doing|today)\b|)"
        R"(هيكلنا|(ال)?هيكل (ال)?صغير|كيف (حال )?(الصغير|الهيكل))",
        engine::Regex::AnyCase);
    static const engine::Regex fight(R"(\b(attack|beat|fight|hunt|kill|levels?|tasks?|missions?|troops|march|my)\b)",
                                     engine::Regex::AnyCase);
    if (little.IsIn(text) && !fight.IsIn(text)) return true;
    if (name.empty()) return usual.IsIn(text);
    // The name has only letters. "The Button" is another one, and "button" can only be the husk's name after some
    // words.
    const engine::Regex asName(
        fmt::format(R"((?<!\bthe |\ba |\bthis |\bthat |\bwhich |\bjoin |\bhelp |\bmy )\b{}\b)", name));
    const engine::Regex asWord(fmt::format(R"(\b(is|how['’]?s|does|did|can|has|hi|hello|hey|night|morning|bye|thanks?|)"
                                           R"(love|give|pat|pet|hug|feed|miss|meet|saw|drew|little|poor|)"
                                           R"(to|for|who['’]?s|what['’]?s|where['’]?s|about) {}\b)",
                                           name),
                               engine::Regex::AnyCase);
    return asName.IsIn(text) || asWord.IsIn(text);
}

// Returns whether the text can be about the story. "Bruno is better!" is about the player's own dog.
bool IsAboutStory(const std::string& text, const std::string& husk) {
    static const engine::Regex own(R"(\b(my|our)\b)", engine::Regex::AnyCase);
    static const engine::Regex story(
        R"(\b(he|him|his|she|her|they|them|husks?|little|ship|boat|sail\w*|mast|captain|castle|soup|hat|boots?|cute|a+w+|poor|sweet)\b)"
        R"(|\w it\b|\p{Arabic}|^\W*\w+\W*(\w+\W*)?$)",
        engine::Regex::AnyCase);
    return MentionsHusk(text, husk) || (story.IsIn(text) && !own.IsIn(text));
}

// Returns whether the text speaks of "it" in a way that suits the husk: "can we keep it?", "give it a blanket". If the
// player has just talked about the husk, "where does he live?" does, too.
bool SpeaksOfIt(const std::string& text, bool isInTalk = false) {
    static const engine::Regex it(R"(\b(it|its|it['’]s|him|his|her|he|he['’]?s|she|thing|nora)\b|\p{Arabic})",
                                  engine::Regex::AnyCase);
    // These words show that a line is about something else than the husk: "it's cold today" is about the weather, "he
    // wants a photo" about a person, and "is it dangerous to attack?" about the game.
    static const engine::Regex other(
        R"(\b(my|me|i['’]?m|i am|we['’]?re|(i|we) (got|have)|today|now|outside|here|said|says|told|asks?|asked|wants?|)"
        R"(sent|photos?|pic\w*|meet|\w*friend|cats?|dogs?|kitten|puppy|baby|son|daughter|kids?|game|going|cost|much|money|pay|)"
        R"(buy|attack\w*|levels?|troops|city|build\w*|upgrade|shield|march\w*)\b|)"
        R"(\bit['’]?s (so |very |really |too |pretty )?(cold|warm|freezing)\b)",
        engine::Regex::AnyCase);
    const int64_t subject = SubjectOf(text);
    return it.IsIn(text) && !other.IsIn(text) && subject + 1 < std::ssize(Subjects()) &&
           (isInTalk || !Subjects()[subject].isVague);
}

// Returns whether a player has written in this chat within the last minute, and not about the story.
bool IsTalking(World& world, int64_t alliance, const std::string& husk) {
    constexpr int64_t kTalk = 60, kNanoseconds = 1'000'000'000;
    const auto& lines = world.Read<Msg::ChatMsgs>(alliance).Msgs;
    return std::ranges::any_of(lines | std::views::reverse | std::views::take(10), [&](const auto& line) {
        const int64_t sender = line->sender->Uid;
        const std::string& text = line->content->Chars;
        return line->time > (world.Now() - kTalk) * kNanoseconds && sender != 0 && !IsNeighbour(world, sender) &&
               !MentionsHusk(text, husk) && !SpeaksOfIt(text);
    });
}

// Lets a bot do what it has promised in an episode.
const Timer storyComesTrue("StoryComesTrue", [](Player& player, int64_t episode) {
    if (AllianceIdOf(player.world, player.uid) == 0) return;
    if (std::ranges::count(kWithGoods, episode) > 0) LetAllySendGoods(player);
    if (const auto letter = std::ranges::find(kWithLetter, episode); letter != kWithLetter.end())
        LetAllyWrite(player, TellerOf(player.world, Alliance::Of(player).Read().members, "Grumbler"),
                     fmt::format("Chat.Story.Letter{}", letter - kWithLetter.begin() + 1));
});

// Says the next line in the chat of an alliance. If the player left in the middle of an episode, it goes on at the next
// visit. A new episode begins at the earliest 18 hours after the one before, and a new story some days after the last
// one. While players talk, the story waits.
const Timer storyGoesOn("StoryGoesOn", [](World& world, int64_t id) {
    constexpr int64_t kPause = 18 * 3600, kLongPause = 3 * kDay, kWait = 30, kEnd = 20;  // seconds
    constexpr int kFewest = 3;  // bots; fewer would talk to themselves
    if (!world.Has<AllianceRecord>(id)) return;
    const auto& members = Alliance(world, id).Read().members;
    const auto players = PlayersAmong(world, members);
    const auto listener = std::ranges::find_if(players, [&](int64_t uid) { return world.online.contains(uid); });
    if (listener == players.end() || members.size() < players.size() + kFewest || IsMournful(world, id)) return;
    Player player(world, *listener);
    FollowedStory story = LatestOf(world, players);
    if (IsTalking(world, id, story.husk)) return storyGoesOn.Start(world, id, world.Now() + kWait);
    if (!FindLine(story.episode, std::to_string(story.line + 1))) {
        if (world.Now() < story.begun + (std::ranges::count(kEnds, story.episode) > 0 ? kLongPause : kPause) ||
            !FindLine(story.episode + 1, "1"))
            return;
        const bool isNamed = story.episode + 1 == kNaming && !story.husk.empty();
        story = {.episode = story.episode + (isNamed ? 2 : 1),
                 .begun = world.Now(),
                 .husk = story.husk,
                 .talks = story.talks};
    }
    ++story.line;
    story.told = world.Now();
    if (story.episode == kNaming && !FindLine(kNaming, std::to_string(story.line + 1))) story.asked = world.Now();
    for (const int64_t uid : players) world.Get<FollowedStory>(uid) = story;
    Tell(player, *FindLine(story.episode, std::to_string(story.line)), story,
         IsArabic(player.Read<Msg::PlayerInfo>().Langue));
    if (FindLine(story.episode, std::to_string(story.line + 1)))
        return storyGoesOn.Start(world, id, world.Now() + Dice::Roll(10, 16));
    storyComesTrue.Start(player, story.episode, world.Now() + kEnd);
});

// Returns the next answer to a text about the husk.
std::optional<Line> AnswerAboutHusk(const FollowedStory& story, std::string subject) {
    static constexpr std::array<std::string_view, 5> kAlwaysTrue{"Name", "Kind", "Age", "Why", "Who"};
    // Before the first episode, the bots know the husk only from hearsay.
    const bool isAboutNews = story.episode == 0 || std::ranges::count(kAlwaysTrue, subject) == 0;
    if (subject == "Name" && story.husk.empty()) subject = "Unnamed";
    const std::string away = fmt::format("Chat.Story{}.Talk", story.episode);
    const std::string key = isAboutNews && FindLine(away + "1") ? away : "Chat.Story." + subject;
    int count = 1;
    while (FindLine(key + std::to_string(count + 1))) ++count;
    return FindLine(key + std::to_string((story.talks - 1) % count + 1));
}

// Lets a bot answer the player. `subject` is a place in Subjects; kAnswersEpisode means the episode's own answer, and
// kIsNamed the answer to the player who has chosen the husk's name.
constexpr int64_t kAnswersEpisode = -1, kIsNamed = -2;
const Timer storyAnswers("StoryAnswers", [](Player& player, int64_t subject) {
    if (AllianceIdOf(player.world, player.uid) == 0 || subject >= std::ssize(Subjects())) return;
    const auto& story = player.Read<FollowedStory>();
    const auto latest = LatestOfPlayers(player.world, AllianceIdOf(player.world, player.uid));
    if (const auto answer = subject == kIsNamed          ? FindLine(kNaming, "Answer")
                            : subject == kAnswersEpisode ? FindLine(story.episode, "Answer")
                                                         : AnswerAboutHusk(story, Subjects()[subject].key))
        Tell(player, *answer, story, latest && IsWrittenInArabic(player, latest->content->Chars));
});

// Returns the name that a player proposes, as in "Let's call it Pip!", or an empty text. If a bot has asked for the
// name, "Pip" and "How about Pip?" are proposals, too.
std::string ProposedName(const std::string& text, bool isAsked) {
    static const engine::Regex proposal(
        R"(\b(?:call|name) (?:it|him|her|(?:the |our )?(?:little )?(?:one|husk)) (\pL{2,12})(?: (?:please|then|maybe))?\W*$|)"
        R"((?:نسميه |سميه |سموه |اسمه )\W*(\pL{2,12})\W*$)",
        engine::Regex::AnyCase);
    static const engine::Regex answer(
        R"((?:^|^maybe |^perhaps |^i like |\b(?:how|what) about |\bname(?:['’]?s| is) )\W*(\pL{2,12})\W*$)",
        engine::Regex::AnyCase);
    static const engine::Regex noName(
        R"(^(yes|yeah|yep|no|nope|ok|okay|idk|dunno|lol|gg|thx|ty|brb|sup|gm|gn|bye|help|metal|energy|)"
        R"(haha|hi|hey|hello|what|why|who|it|him|her|you|that|this|nothing|quits|off|back|later|now|)"
        R"(something|thanks|scared|sad|hurt|alone|lonely|hungry|tired|bored|a+w+|cute|cool|nice|wow|husk|)"
        R"(نعم|لا|هلا|مرحبا|شكرا|ماذا|لماذا|هيكل)$)",
        engine::Regex::AnyCase);
    auto found = proposal.FindAll(text);
    if (found.empty() && isAsked) found = answer.FindAll(text);
    if (found.empty()) return "";
    std::string name;
    for (size_t group = 1; name.empty() && group < 3; ++group) name = found.front()[group];
    if (noName.IsIn(name)) return "";
    try {
        RequireGoodName(name, {2, 12});
    } catch (const Refusal&) {
        return "";
    }
    name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return name;
}

// If an ally of the player is just hearing an episode, it goes on without a pause.
const OnMember hearsTheStory([](Player& player) {
    constexpr int kAfterReminder = 100;  // seconds; other bots greet the player and speak of the daily hunt before
    storyGoesOn.StartOnce(player.world, AllianceIdOf(player.world, player.uid), player.Now() + kAfterReminder);
});

}  // namespace

bool AnswerInStory(Player& player, const std::string& text, bool isOnlyTalk) {
    constexpr int kForAName = 3600, kForIt = 3600, kForOthers = 120;  // seconds in which players can answer
    // A player who has just joined the alliance may have heard fewer episodes than the others. The latest counts.
    const int64_t alliance = AllianceIdOf(player.world, player.uid);
    const auto players = PlayersAmong(player.world, Alliance::Of(player).Read().members);
    FollowedStory story = LatestOf(player.world, players);
    if (story.episode == 0 && !MentionsHusk(text, story.husk)) return false;
    const auto isWithin = [&](int64_t seconds) { return player.Now() < story.told + seconds; };
    const bool isOver = !FindLine(story.episode, std::to_string(story.line + 1));
    const auto answer = [&](int64_t subject) {
        for (const int64_t uid : players) player.world.Get<FollowedStory>(uid) = story;
        storyAnswers.Start(player, subject, player.Now() + Dice::Roll(6, 10));
        return true;
    };

    const bool isAsked = player.Now() < story.asked + kForAName;
    if (const std::string name = story.husk.empty() ? ProposedName(text, isAsked) : ""; !name.empty()) {
        // A single word may be anything, unless it follows the question.
        const bool isAnswer = player.Now() < story.asked + kForOthers && !MayBeSad(text) && !MentionsSorrow(text);
        if (!isOnlyTalk && text.find(' ') == text.npos && !isAnswer) return false;
        story.husk = name;
        return answer(kIsNamed);
    }
    const bool isSure = MentionsHusk(text, story.husk);
    const bool isInTalk = player.Now() < story.talked + kForOthers;
    const bool isAboutIt = (isInTalk || (story.episode <= kHusksOwn && isWithin(kForIt))) &&
                           SpeaksOfIt(text, isInTalk) && !IsMournful(player.world, alliance) && !IsCryForHelp(text);
    if (!isOver && isWithin(kForOthers) && (isSure || isAboutIt)) {
        // The next lines of the story serve as the answer to the player.
        storyGoesOn.Start(player.world, alliance, player.Now() + Dice::Roll(6, 10));
        return true;
    }
    if (isOver && !story.isAnswered && story.episode != kNaming && isOnlyTalk && isWithin(kForOthers) &&
        IsAboutStory(text, story.husk)) {
        story.isAnswered = true;
        return answer(kAnswersEpisode);
    }
    if (!isSure && !isAboutIt) return false;
    ++story.talks;
    story.talked = player.Now();
    if (SubjectOf(text) == 0 && story.husk.empty()) story.asked = player.Now();
    return answer(SubjectOf(text));
}

}  // namespace server
