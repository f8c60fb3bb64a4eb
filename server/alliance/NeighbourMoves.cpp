// Changes the alliances every three days while a player is online: a bot joins the player's alliance or moves to
// another one, and a new bot settles in the kingdom. Changes in the ranking are written into the log of the player's
// alliance. Bots mention in its chat when a player has overtaken them in power, or they the player.
#include "engine/Dice.h"
#include "rules/ChatType.h"
#include "server/alliance/Alliance.h"
#include "server/alliance/Neighbours.h"
#include "server/host/Phrases.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/world/marches/March.h"

namespace server {

// When an alliance last changed, how often it has changed, and the ids of all alliances then, the strongest first.
struct AllianceChange {
    int64_t last = 0;
    int32_t count = 0;
    std::vector<int64_t> ranking;
    BOUND_RECORD(AllianceChange)
};
BIND(AllianceChange, last, count, ranking)

// The allies next to the player in power, when the alliance last changed: uids of bots, or 0.
struct Rivals {
    int64_t ahead = 0, behind = 0;
    BOUND_RECORD(Rivals)
};
BIND(Rivals, ahead, behind)

namespace {

constexpr int64_t kChangeInterval = 3 * kDay;
constexpr int kAfterLogin = 4 * 60;  // seconds that the player has for reading the chat first
constexpr int kFarewell = 5;         // every fifth change, a bot leaves a bot's alliance
// Number of bots that stay without an alliance, so that players who found one can invite them.
constexpr size_t kStayAlone = 10;
constexpr int64_t kStaysAtLeast = 14 * kDay;  // in an alliance
constexpr size_t kMaxWithBots = 30;           // members; bots leave the other places to players

bool IsArabicSpeaker(World& world, int64_t uid) { return IsArabic(world.Read<Msg::PlayerInfo>(uid).Langue); }

void Say(World& world, int64_t alliance, int64_t bot, const std::string& key, int count, const std::string& name = "") {
    const std::string phrase = Dice::PickFrom(NumberedPhrases(key, count, IsArabicSpeaker(world, bot)));
    SayInAlliance(world, alliance, bot, {ChatContentType::ChatNormal, WithName(phrase, name)});
}

bool HasHumans(const Alliance& alliance) {
    return !std::ranges::all_of(alliance.Read().members,
                                [&](int64_t uid) { return IsNeighbour(alliance.Where(), uid); });
}

// Returns the ids of the alliances that bots lead in this bot's language and for which `fits` returns true.
std::vector<int64_t> AlliancesLike(World& world, int64_t bot, const std::function<bool(const Alliance&)>& fits) {
    std::vector<int64_t> found;
    for (const Alliance& alliance : Alliance::All(world))
        if (const int64_t leader = alliance.Leader(); IsNeighbour(world, leader) &&
                                                      IsArabicSpeaker(world, leader) == IsArabicSpeaker(world, bot) &&
                                                      fits(alliance))
            found.push_back(alliance.Id());
    return found;
}

// Returns a bot that could change its alliance now, or 0: one of the lowest rank, who has been there for some time, has
// no march out and is no player's companion.
int64_t WhoMayGo(const Alliance& alliance) {
    World& world = alliance.Where();
    auto free = alliance.Read().members;
    std::erase_if(free, [&](int64_t uid) {
        const auto& membership = world.Read<Membership>(uid);
        Player member(world, uid);
        return !IsNeighbour(world, uid) || membership.position > 0 || IsCompanion(world, uid) ||
               membership.joined + kStaysAtLeast > world.Now() || !March::AllOf(member).empty();
    });
    return free.empty() ? 0 : Dice::PickFrom(free);
}

// Returns the bot that joins the alliance next: one without an alliance, or a member of the largest alliance without
// players. Returns 0 if there is none.
int64_t Newcomer(const Alliance& alliance) {
    World& world = alliance.Where();
    std::vector<int64_t> alone = world.Ids<Msg::PlayerInfo>();
    std::erase_if(alone, [&](int64_t uid) { return !IsNeighbour(world, uid) || AllianceIdOf(world, uid) != 0; });
    const bool isArabic = IsArabicSpeaker(world, alliance.Leader());
    if (alone.size() > kStayAlone) {
        std::erase_if(alone, [&](int64_t uid) { return IsArabicSpeaker(world, uid) != isArabic; });
        if (!alone.empty()) return Dice::PickFrom(alone);
    }
    const auto others = AlliancesLike(world, alliance.Leader(), std::not_fn(HasHumans));
    const auto largest = std::ranges::max_element(
        others, {}, [&](int64_t other) { return Alliance(world, other).Read().members.size(); });
    return largest == others.end() ? 0 : WhoMayGo({world, *largest});
}

void Move(World& world, int64_t uid, const Alliance& to) {
    if (const int64_t former = AllianceIdOf(world, uid); former != 0) {
        Alliance old(world, former);
        old.Log(Alliance::Event::Left, {NameOf(world, uid)});
        old.Part(uid);
    }
    Alliance(to).Admit(uid);
}

bool HasRoomForBots(const Alliance& alliance) {
    return !alliance.IsFull() && alliance.Read().members.size() < kMaxWithBots;
}

void LetOneCome(const Alliance& alliance) {
    World& world = alliance.Where();
    if (!HasRoomForBots(alliance)) return;
    const int64_t uid = Newcomer(alliance);
    // A bot that the alliance has removed doesn't come back by itself.
    if (uid == 0 || std::ranges::count(alliance.Read().removed, uid) > 0) return;
    // In a closed alliance, the officers decide. The next bot applies once they have.
    auto& applicants = alliance.Get().applicants;
    if (!alliance.Read().isOpen && !IsNeighbour(world, alliance.Leader())) {
        if (AllianceIdOf(world, uid) != 0 || !applicants.empty()) return;
        applicants.push_back(uid);
        return alliance.Tell();
    }
    if (AllianceIdOf(world, uid) == 0) SettleAnother(world);
    Move(world, uid, alliance);
    if (HasHumans(alliance)) Say(world, alliance.Id(), uid, "Chat.Newcomer{}", 4);
}

// Lets a bot move on to another alliance. Returns false if none can.
bool LetOneGo(const Alliance& alliance) {
    World& world = alliance.Where();
    if (!IsNeighbour(world, alliance.Leader())) return false;
    const int64_t uid = WhoMayGo(alliance);
    if (uid == 0) return false;
    const auto others = AlliancesLike(
        world, uid, [&](const Alliance& other) { return other.Id() != alliance.Id() && HasRoomForBots(other); });
    if (others.empty()) return false;
    const Alliance next(world, Dice::PickFrom(others));
    Say(world, alliance.Id(), uid, "Chat.MovesOn{}", 2, next.Read().name);
    Move(world, uid, next);
    return true;
}

// Writes into the alliance's log which alliance it has overtaken since the last time, or which one has overtaken it.
// New and dissolved alliances don't count.
void NotePlace(const Alliance& alliance, std::vector<int64_t>& ranking) {
    World& world = alliance.Where();
    std::vector<int64_t> now;
    for (const Alliance& each : Alliance::All(world)) now.push_back(each.Id());
    const std::vector<int64_t> before = std::exchange(ranking, now);
    const auto placeIn = [](const std::vector<int64_t>& order, int64_t id) {
        return std::ranges::find(order, id) - order.begin();
    };
    const auto own = placeIn(now, alliance.Id()), former = placeIn(before, alliance.Id());
    if (former == std::ssize(before)) return;
    const auto log = [&](Alliance::Event event, int64_t other) {
        alliance.Log(event, {Alliance(world, other).Read().name, std::to_string(own + 1)});
    };
    for (const int64_t weaker : now | std::views::drop(own + 1))
        if (placeIn(before, weaker) < former) return log(Alliance::Event::Risen, weaker);
    for (const int64_t stronger : now | std::views::take(own) | std::views::reverse)
        if (const auto place = placeIn(before, stronger); place > former && place < std::ssize(before))
            return log(Alliance::Event::Fallen, stronger);
}

// If the player has overtaken a bot in power since the last time, or a bot the player, lets this bot speak about it.
void CompareWithAllies(Player& player) {
    World& world = player.world;
    const int64_t alliance = AllianceIdOf(world, player.uid);
    const auto powerOf = [&](int64_t uid) { return world.Read<Msg::PlayerInfo>(uid).FightPower; };
    const int64_t own = powerOf(player.uid);
    auto& rivals = player.Get<Rivals>();
    const auto [ahead, behind] = std::pair(rivals.ahead, rivals.behind);
    rivals = {};
    for (const int64_t ally : Alliance(world, alliance).Read().members) {
        if (!IsNeighbour(world, ally)) continue;
        int64_t& next = powerOf(ally) > own ? rivals.ahead : rivals.behind;
        if (next == 0 || std::abs(powerOf(ally) - own) < std::abs(powerOf(next) - own)) next = ally;
    }
    const bool hasOthers = std::ranges::any_of(Alliance(world, alliance).Read().members, [&](int64_t uid) {
        return uid != player.uid && !IsNeighbour(world, uid);
    });
    const auto speak = [&](int64_t ally, int64_t occasion) {
        SayToAllies(world, ally, [&](const std::string& voice) {
            return PhrasesFor(occasion, NameOf(world, player.uid), IsArabicSpeaker(world, player.uid),
                              /*isForSeveral=*/hasOthers, voice);
        });
    };
    const auto isAlly = [&](int64_t uid) { return uid != 0 && AreAllies(world, uid, player.uid); };
    if (isAlly(ahead) && powerOf(ahead) < own) return speak(ahead, kOvertook);
    if (isAlly(behind) && powerOf(behind) > own) speak(behind, kFellBehind);
}

const Timer allianceChanges("AllianceChanges", [](World& world, int64_t id) {
    if (!world.Has<AllianceRecord>(id)) return;
    const Alliance alliance(world, id);
    auto& change = world.Get<AllianceChange>(id);
    change.last = world.Now();
    if (++change.count % kFarewell != 0 || !LetOneGo(alliance)) LetOneCome(alliance);
    const auto others = AlliancesLike(world, alliance.Leader(), std::not_fn(HasHumans));
    if (!others.empty()) LetOneCome({world, Dice::PickFrom(others)});
    NotePlace(alliance, world.Get<AllianceChange>(id).ranking);
    AttemptForEach(world, std::vector(alliance.Read().members), [](Player& member) {
        if (member.IsOnline()) CompareWithAllies(member);
    });
});

// Changes come only when a member plays, so that players don't find a strange alliance after a pause.
const OnMember allianceIsSeen([](Player& player) {
    const int64_t id = AllianceIdOf(player.world, player.uid);
    auto& change = player.world.Get<AllianceChange>(id);
    if (change.last == 0) change.last = player.Now();
    if (change.last + kChangeInterval <= player.Now())
        allianceChanges.StartOnce(player.world, id, player.Now() + kAfterLogin);
});

}  // namespace

}  // namespace server
