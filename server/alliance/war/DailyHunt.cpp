// Each day, the members of an alliance try to bring down three colossi or swarms together. Every few days, one of the
// bots among them reminds the players in the alliance's chat. After the third, a bot thanks all players who took part,
// by name.
#include "server/alliance/war/DailyHunt.h"

#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/host/Phrases.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/world/fights/Battle.h"
#include "server/world/marches/March.h"

namespace server {

struct DailyHunt {
    int64_t day = 0;                      // the day to which the others belong, in days since 1970
    int32_t fallen = 0;                   // colossi and swarms
    bool isTold = false, isDone = false;  // whether a bot has reminded the members, and has spoken of the third victory
    std::vector<int64_t> players;
    int64_t called = 0;  // when a bot last reminded the members
    BOUND_RECORD(DailyHunt)
};
BIND(DailyHunt, day, fallen, isTold, isDone, players, called)

namespace {

constexpr int kAim = 3;

DailyHunt& HuntOf(World& world, int64_t alliance) {
    auto& hunt = world.Get<DailyHunt>(alliance);
    if (const int64_t today = world.Now() / kDay; hunt.day != today) hunt = {.day = today, .called = hunt.called};
    return hunt;
}

// Returns when a bot may remind the members: after two minutes in which no player has written, and not soon after
// somebody has written something sad. Returns the present or a past time if it may do so now.
int64_t EndOfTalk(World& world, int64_t alliance) {
    constexpr int kSilence = 120, kNextLook = 60;  // seconds
    const auto line = LatestOfPlayers(world, alliance);
    const int64_t end = line ? line->time / 1'000'000'000 + kSilence : 0;
    return end <= world.Now() && IsMournful(world, alliance) ? world.Now() + kNextLook : end;
}

// Lets a bot write about the daily hunt in the alliance's chat: it reminds the members, and after the third victory it
// thanks the players who took part. Bots aren't thanked.
const Timer speaksOfHunt("SpeaksOfHunt", [](World& world, int64_t id) {
    if (!world.Has<AllianceRecord>(id)) return;
    const auto& members = Alliance(world, id).Read().members;
    const auto reader = std::ranges::find_if(members, [&](int64_t uid) { return world.online.contains(uid); });
    // If possible, another bot speaks than the one that has just greeted the player.
    auto others = members;
    if (const auto& lines = world.Read<Msg::ChatMsgs>(id).Msgs; !lines.empty())
        std::erase(others, lines.back()->sender->Uid);
    int64_t bot = AnyNeighbour(world, others);
    if (bot == 0) bot = AnyNeighbour(world, members);
    auto& hunt = HuntOf(world, id);
    if (const int64_t end = EndOfTalk(world, id); hunt.fallen < kAim && end > world.Now())
        return speaksOfHunt.StartOnce(world, id, end);
    if (reader == members.end() || bot == 0 || IsMournful(world, id)) return;
    if (hunt.fallen < kAim ? hunt.isTold : hunt.players.empty()) return;
    hunt.isTold = true;
    if (hunt.fallen < kAim) hunt.called = world.Now();
    static constexpr std::array kPhrases{std::pair("Chat.HuntWaits{}", 8), std::pair("Chat.HuntBegun{}", 3),
                                         std::pair("Chat.HuntNear{}", 3), std::pair("Chat.HuntDone{}", 3)};
    const auto& [key, count] = kPhrases[std::min(hunt.fallen, kAim)];
    const bool isArabic = IsArabic(world.Read<Msg::PlayerInfo>(*reader).Langue);
    SayToAllies(world, bot, [&](const std::string& voice) {
        auto phrases = PhrasesInVoice(voice, key, count, isArabic);
        for (std::string& phrase : phrases) phrase = WithName(phrase, NamesOf(world, hunt.players));
        return phrases;
    });
});

const OnMember isReminded([](Player& player) {
    constexpr int kAfterGreeting = 75;        // seconds
    constexpr int64_t kPause = 5 * kDay / 2;  // a daily reminder would seem like a duty
    const int64_t alliance = AllianceIdOf(player.world, player.uid);
    if (const DailyHunt& hunt = HuntOf(player.world, alliance);
        !hunt.isTold && hunt.fallen < kAim && hunt.called + kPause < player.Now())
        speaksOfHunt.StartOnce(player.world, alliance, player.Now() + kAfterGreeting);
});

const OnBattle bigOneHasFallen([](World& world, const MapNode& place, const March& leader, const Fight& fight) {
    constexpr int kAfterCheers = 25;  // seconds
    const int64_t alliance = AllianceIdOf(world, leader.owner);
    const bool isBig = place.type == MapRules::Boss || place.type == MapRules::GroupBoss;
    if (!isBig || !fight.isWon || !leader.isRally || alliance == 0) return;
    auto& hunt = HuntOf(world, alliance);
    for (const Party& party : fight.attackers)
        if (const int64_t uid = party.army.owner;
            !IsNeighbour(world, uid) && std::ranges::count(hunt.players, uid) == 0)
            hunt.players.push_back(uid);
    if (++hunt.fallen >= kAim && !hunt.players.empty() && !std::exchange(hunt.isDone, true))
        speaksOfHunt.Start(world, alliance, world.Now() + kAfterCheers);
});

}  // namespace

bool HasCalledToHunt(World& world, int64_t alliance) {
    constexpr int kAnswersCome = 600;  // seconds
    return world.Read<DailyHunt>(alliance).called + kAnswersCome > world.Now();
}

}  // namespace server
