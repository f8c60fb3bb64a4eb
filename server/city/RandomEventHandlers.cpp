#include "engine/Dice.h"
#include "gds/EventQA.h"
#include "gds/EventReward.h"
#include "gds/EventStory.h"
#include "gds/ServerConfig.h"
#include "rules/GuideId.h"
#include "rules/RandomEventType.h"
#include "rules/TaskGoal.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/hero/SecondDay.h"
#include "server/hero/Titan.h"

namespace server {

namespace {

const ActionCounter meeting(TaskKindId::MeetPeople);

constexpr int64_t kQuietTime = 10 * 60;   // seconds from the end of a random event to the next one
constexpr int64_t kFirstQuietTime = 450;  // seconds until the first event; by then, the tutorial is over
constexpr int64_t kSecondQuietTime =
    240;  // seconds from the first event to the second, which comes before the first boss
// When the main ship reaches this level, the player has met most of the people who ask for something in the streets.
// From then on, they come less often, and their rewards are larger (events.lua).
constexpr int kLargeShip = 18;
constexpr int64_t kLongQuietTime = 5 * 3600;  // seconds between two events from then on

// The random events that the player has had, each as its id times kCount plus its type.
struct PastEvents {
    std::vector<int> events;
    BOUND_RECORD(PastEvents)
};
BIND(PastEvents, events)

template <class Rows, class Fits>
std::vector<int> IdsOf(const Rows& rows, const Fits& fits) {
    std::vector<int> ids;
    for (const auto& [id, row] : rows)
        if (fits(*row)) ids.push_back(id);
    return ids;
}

std::vector<int> EventsFor(Player& player, int type) {
    // New questions and stories in the city open with the levels of the main ship. After kUsualDays days, the ship
    // seldom grows, so each further fortnight counts as one more level here.
    constexpr int kUsualDays = 140, kFortnight = 14;
    const auto days = static_cast<int>(TaskKind::Reached(player, TaskGoal(TaskKindId::LogIn, {1})));
    const int ship = City(player).ShipLevel(), age = std::max(0, days - kUsualDays) / kFortnight;
    const auto isReached = [=](const auto& row) { return row.GetShipLevel() <= ship + age; };
    const auto isInRange = [ship](const auto& row) {
        return row.GetShipMinLevel() <= ship && ship <= row.GetShipMaxLevel();
    };
    switch (type) {
        case RandomEventType::Question: return IdsOf(EventQAManager::Instance()->GetAllDataDict(), isReached);
        case RandomEventType::Reward: return IdsOf(EventRewardManager::Instance()->GetAllDataDict(), isInRange);
        default: return IdsOf(EventStoryManager::Instance()->GetAllDataDict(), isReached);
    }
}

// Returns the id by which past events list this one. Events with a choice have a row for each size of the city, with
// the same name and other rewards.
int FirstRowOf(int id, int type) {
    if (type != RandomEventType::Reward) return id;
    const auto manager = EventRewardManager::Instance();
    const std::string& name = manager->GetDataByID(id)->GetEventName();
    return std::ranges::find_if(manager->GetAllDataDict(),
                                [&](const auto& entry) { return entry.second->GetEventName() == name; })
        ->first;
}

// Returns the seconds from the end of a random event to the next one.
int64_t QuietTime(Player& player) {
    if (player.Get<PastEvents>().events.size() == 1) return kSecondQuietTime;
    return City(player).ShipLevel() < kLargeShip ? kQuietTime : kLongQuietTime;
}

// Draws an event of this type that the player hasn't had yet. After the last one, all can come again.
int Draw(Player& player, int type, const std::vector<int>& events) {
    auto& past = player.Get<PastEvents>().events;
    const auto keyOf = [type](int id) { return FirstRowOf(id, type) * RandomEventType::kCount + type; };
    std::vector<int> news;
    std::ranges::copy_if(events, std::back_inserter(news),
                         [&](int id) { return std::ranges::count(past, keyOf(id)) == 0; });
    if (news.empty()) {
        for (const int id : events) std::erase(past, keyOf(id));
        news = events;
    }
    const int id = news[Dice::Source()() % news.size()];
    past.push_back(keyOf(id));
    return id;
}

// Returns the event that is next in each player's first hour, or 0 if that is over.
int NextFirstEvent(Player& player) {
    const auto& past = player.Get<PastEvents>().events;
    if (past.size() < 2) return past.empty() ? RandomEventType::kFirstEvent : RandomEventType::kSecondEvent;
    constexpr int kTitan = RandomEventType::kTitanEvent * RandomEventType::kCount + RandomEventType::Reward;
    const bool isTitanNew = player.Read<Msg::TitanInfo>().level > 0 && City(player).ShipLevel() < kLargeShip;
    return isTitanNew && std::ranges::count(past, kTitan) == 0 ? RandomEventType::kTitanEvent : 0;
}

// Starts a random event in the player's city. An event of the same type as the last one is less likely.
void GiveEvent(Player& player, int64_t) {
    auto& event = player.Get<Msg::RandEventInfo>();
    if (const int id = NextFirstEvent(player); id > 0) {
        player.Get<PastEvents>().events.push_back(id * RandomEventType::kCount + RandomEventType::Reward);
        event = {.eventId = id, .eventType = RandomEventType::Reward};
        return;
    }
    const auto config = ServerConfigManager::Instance();
    std::array<std::vector<int>, RandomEventType::kCount> events;
    std::array<int, RandomEventType::kCount> chances{};
    for (int type = 0; type < RandomEventType::kCount; ++type) {
        events[type] = EventsFor(player, type);
        if (events[type].empty()) continue;
        chances[type] = config->GetRandomEventTypeWeight().at(type);
        if (type == event.eventType) chances[type] -= config->GetRandomEventWeightReduction().at(type);
    }
    const int type = std::discrete_distribution<int>(chances.begin(), chances.end())(Dice::Source());
    if (events[type].empty()) return;
    event = {
        .eventId = Draw(player, type, events[type]), .eventType = type, .storyCount = type == RandomEventType::Story};
}
const Timer nextEvent("RandomEvent", GiveEvent);

std::vector<std::vector<int32_t>> RewardFor(const Msg::RandEventInfo& event, int answer) {
    if (event.eventType == RandomEventType::Question && answer == 1)
        return EventQAManager::Instance()->GetDataByID(event.eventId)->GetReward();
    if (event.eventType != RandomEventType::Reward) return {};
    const auto row = EventRewardManager::Instance()->GetDataByID(event.eventId);
    return answer < 1 ? row->GetRewardA() : row->GetRewardB();
}

bool HasNextPart(const Msg::RandEventInfo& event) {
    return event.eventType == RandomEventType::Story &&
           event.storyCount < EventStoryManager::Instance()->GetDataByID(event.eventId)->GetStoryCount();
}

}  // namespace

static const Mirror<Msg::RandEventInfo> currentEvent;

static const OnEnter firstEvent([](Player& player) {
    auto& event = player.Get<Msg::RandEventInfo>();
    // On the second morning, the event that waits is always a choice between two rewards.
    if (event.eventId > 0 && event.eventType != RandomEventType::Reward && IsSecondDayGiftReady(player)) {
        const auto choices = EventsFor(player, RandomEventType::Reward);
        if (!choices.empty()) event = {.eventId = choices.back(), .eventType = RandomEventType::Reward};
    }
    const bool isComing = event.eventId > 0 || nextEvent.End(player, 0);
    const bool isFirst = player.Get<PastEvents>().events.empty();
    if (!isComing) nextEvent.Start(player, 0, player.Now() + (isFirst ? kFirstQuietTime : QuietTime(player)));
});

// Returns whether one of the events of the first hour waits, which never come again.
static bool IsFirstChoiceOpen(const Msg::RandEventInfo& event) {
    return event.eventType == RandomEventType::Reward &&
           (event.eventId == RandomEventType::kFirstEvent || event.eventId == RandomEventType::kSecondEvent ||
            event.eventId == RandomEventType::kTitanEvent);
}

// When the sun rises after the first evening's last battle, the choice of the titan's paint replaces any event but
// those of the first hour. If one of these still waits, the paint follows it.
static const OnProgress paintIsMixed([](Player& player) {
    auto& past = player.Get<PastEvents>().events;
    auto& event = player.Get<Msg::RandEventInfo>();
    constexpr int kPaint = RandomEventType::kPaintEvent * RandomEventType::kCount + RandomEventType::Reward;
    if (std::ranges::count(player.Get<Msg::GuidTypeData>().guidType, GuideId::Sunrise) == 0 ||
        std::ranges::count(past, kPaint) > 0 || player.Read<Msg::TitanInfo>().level < 1 || IsFirstChoiceOpen(event))
        return;
    past.push_back(kPaint);
    nextEvent.Stop(player, 0);
    event = {.eventId = RandomEventType::kPaintEvent, .eventType = RandomEventType::Reward};
});

static const Handler onTriggerRandEvent([](Player& player, const Msg::TriggerRandEvent& request) {
    auto& event = player.Get<Msg::RandEventInfo>();
    Require(event.eventId > 0, "ErrorCode_AlreadyDone");
    const auto reward = RewardFor(event, request.ans);
    const bool isPaint = event.eventType == RandomEventType::Reward && event.eventId == RandomEventType::kPaintEvent;
    isPaint ? Titan(player).Wear(reward.at(0).at(0)) : Bag(player).Give(reward);
    if (HasNextPart(event)) return void(++event.storyCount);
    event.eventId = 0;
    nextEvent.Start(player, 0, player.Now() + QuietTime(player));
    meeting.Count(player);  // may bring the choice of the titan's paint, which stops the timer
});

}  // namespace server
