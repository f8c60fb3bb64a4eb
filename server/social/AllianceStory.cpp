// Four stories that the bots of an alliance tell in its chat: one episode of a few lines on each day on which a player
// of the alliance is in the game. First they take in a little husk. The players choose its name, which the bots use
// from then on. Later one of them builds a ship on dry land, and they name it after the player. Then they answer a
// light on a hill, and give a birthday to the one who has none.
//
// The texts are Chat.Story3.2.Cook, which is the second line of the third episode, and Chat.Story3.Answer.Cook, the
// answer to the first player who writes something after this episode. The last part of the key is the voice of the bot
// that speaks. {0} stands for the player's name, {1} for the husk's, and {Cook} for the first name of the bot with this
// voice.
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
#include "server/world/NeighbourLife.h"

namespace server {

// How far a player has followed the story. Players in the same alliance follow it together, and a player who moves to
// another alliance hears there how it goes on.
struct FollowedStory {
    int32_t episode = 0, line = 0;  // the latest episode, and its latest line
    int64_t begun = 0, told = 0;    // when the latest episode began, and when the latest line was said
    bool isAnswered = false;        // whether a player has had an answer after the latest episode
    std::string husk;               // name of the little husk; empty if no player has chosen one
    BOUND_RECORD(FollowedStory)
};
BIND(FollowedStory, episode, line, begun, told, isAnswered, husk)

namespace {

// Episodes after which more happens than talk.
constexpr int kNaming = 2;                        // the bots ask for the husk's name
constexpr std::array kWithGoods{6, 12, 38};       // an ally sends resources to the player
constexpr std::array kWithLetter{7, 12, 31, 39};  // the grumbler writes a letter to the player
constexpr std::array kEnds{12, 20, 31};           // the last episodes of the stories before the last one

constexpr std::array<std::string_view, 9> kTellers{"Beginner", "Cook",    "Grumbler", "Parent", "Quiet",
                                                   "Sailor",   "Counter", "Boaster",  "Poet"};

struct Line {
    std::string key, voice;
};

// Returns a line of an episode, or nothing if it has no such line. `place` is the line's number, or "Answer".
std::optional<Line> FindLine(int episode, const std::string& place) {
    const std::string start = fmt::format("Chat.Story{}.{}.", episode, place);
    const Phrases& all = PhrasesOf(/*isArabic=*/false);
    const auto found = all.lower_bound(start);
    if (found == all.end() || !found->first.starts_with(start)) return {};
    return Line{found->first, found->first.substr(start.size())};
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
void Tell(Player& player, const Line& line, const FollowedStory& story) {
    World& world = player.world;
    const auto& members = Alliance::Of(player).Read().members;
    const int64_t teller = TellerOf(world, members, line.voice);
    if (teller == 0) return;  // the player has just moved to an alliance without bots
    const bool isArabic = IsArabic(player.Read<Msg::PlayerInfo>().Langue);
    std::string text = PhraseFor(line.key, isArabic);
    const auto fill = [&](const std::string& gap, const std::string& name) {
        if (const size_t place = text.find(gap); place != text.npos) text.replace(place, gap.size(), name);
    };
    for (const std::string_view voice : kTellers)
        fill(fmt::format("{{{}}}", voice), FirstNameOf(world, TellerOf(world, members, voice)));
    fill("{1}", story.husk.empty() ? PhraseFor("Chat.Story.Husk", isArabic) : story.husk);
    text = WithName(text, HasChosenName(player) ? NameOf(world, player.uid) : PhraseFor("Chat.Commander", isArabic));
    SayInAlliance(world, AllianceIdOf(world, player.uid), teller, {ChatContentType::ChatNormal, text});
}

// Returns whether a player has written in this chat within the last minute.
bool IsTalking(World& world, int64_t alliance) {
    constexpr int64_t kTalk = 60, kNanoseconds = 1'000'000'000;
    const auto& lines = world.Read<Msg::ChatMsgs>(alliance).Msgs;
    return std::ranges::any_of(lines | std::views::reverse | std::views::take(10), [&](const auto& line) {
        const int64_t sender = line->sender->Uid;
        return line->time > (world.Now() - kTalk) * kNanoseconds && sender != 0 && !IsNeighbour(world, sender);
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
    if (IsTalking(world, id)) return storyGoesOn.Start(world, id, world.Now() + kWait);
    Player player(world, *listener);
    FollowedStory story = LatestOf(world, players);
    if (!FindLine(story.episode, std::to_string(story.line + 1))) {
        if (world.Now() < story.begun + (std::ranges::count(kEnds, story.episode) > 0 ? kLongPause : kPause) ||
            !FindLine(story.episode + 1, "1"))
            return;
        story = {.episode = story.episode + 1, .begun = world.Now(), .husk = story.husk};
    }
    ++story.line;
    story.told = world.Now();
    for (const int64_t uid : players) world.Get<FollowedStory>(uid) = story;
    Tell(player, *FindLine(story.episode, std::to_string(story.line)), story);
    if (FindLine(story.episode, std::to_string(story.line + 1)))
        return storyGoesOn.Start(world, id, world.Now() + Dice::Roll(10, 16));
    storyComesTrue.Start(player, story.episode, world.Now() + kEnd);
});

const Timer storyAnswers("StoryAnswers", [](Player& player, int64_t episode) {
    const auto answer = FindLine(static_cast<int>(episode), "Answer");
    if (answer && AllianceIdOf(player.world, player.uid) != 0) Tell(player, *answer, player.Read<FollowedStory>());
});

// Returns the name that a player proposes, as in "Pip" or "Let's call it Pip!", or an empty text.
std::string ProposedName(const std::string& text) {
    static const engine::Regex proposal(
        R"((?:^|\b(?:call|name) (?:it|him|her) |\b(?:how|what) about |نسميه |سميه |سموه |اسمه )\W*(\pL{2,12})\W*$)",
        engine::Regex::AnyCase);
    static const engine::Regex noName(
        R"(^(yes|yeah|yep|no|nope|ok|okay|idk|dunno|lol|gg|thx|ty|brb|sup|gm|gn|bye|help|metal|energy|)"
        R"(haha|hi|hey|hello|what|why|who|it|him|her|you|that|this|nothing|)"
        R"(something|thanks|scared|sad|hurt|alone|lonely|hungry|tired|bored|a+w+|cute|cool|nice|wow|husk|)"
        R"(نعم|لا|هلا|مرحبا|شكرا|ماذا|لماذا|هيكل)$)",
        engine::Regex::AnyCase);
    const auto found = proposal.FindAll(text);
    if (found.empty()) return "";
    std::string name(found.front()[1]);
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

// Returns whether the text can be about the story. "Bruno is better!" is about the player's own dog.
bool IsAboutStory(const std::string& text, const std::string& husk) {
    static const engine::Regex own(R"(\b(my|our)\b)", engine::Regex::AnyCase);
    static const engine::Regex story(
        R"(\b(he|him|his|she|her|they|them|husks?|little|ship|boat|sail\w*|mast|captain|castle|soup|hat|boots?|cute|a+w+|poor|sweet)\b)"
        R"(|\w it\b|\p{Arabic}|^\W*\w+\W*(\w+\W*)?$)",
        engine::Regex::AnyCase);
    return (!husk.empty() && text.find(husk) != text.npos) || (story.IsIn(text) && !own.IsIn(text));
}

}  // namespace

bool AnswerInStory(Player& player, const std::string& text, bool isOnlyTalk) {
    constexpr int kForAName = 3600, kForOthers = 120;  // seconds in which players can answer
    // A player who has just joined the alliance may have heard fewer episodes than the others. The latest counts.
    const auto players = PlayersAmong(player.world, Alliance::Of(player).Read().members);
    FollowedStory story = LatestOf(player.world, players);
    const int64_t end = story.told + (story.episode == kNaming ? kForAName : kForOthers);
    const bool isOver = story.episode > 0 && !FindLine(story.episode, std::to_string(story.line + 1));
    if (!isOver || story.isAnswered || end < player.Now() || !FindLine(story.episode, "Answer")) return false;
    // "How about Biscuit?" is a proposal though it looks like a question to the bots. A single word may be anything.
    const bool isProposal = story.episode == kNaming && text.find(' ') != text.npos;
    if (!isOnlyTalk && !isProposal) return false;
    if (story.episode != kNaming && !IsAboutStory(text, story.husk)) return false;
    if (story.episode == kNaming) {
        story.husk = ProposedName(text);
        if (story.husk.empty()) return false;
    }
    story.isAnswered = true;
    for (const int64_t uid : players) player.world.Get<FollowedStory>(uid) = story;
    storyAnswers.Start(player, story.episode, player.Now() + Dice::Roll(6, 10));
    return true;
}

}  // namespace server
