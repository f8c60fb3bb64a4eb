// Aid events: from time to time something happens to a member, such as a storm or a feast. If enough allies help before
// it is over, the member gets a reward.
#include "engine/Dice.h"
#include "gds/LeagueHelpEvent.h"
#include "rules/ChatType.h"
#include "server/alliance/Alliance.h"
#include "server/city/City.h"
#include "server/host/Phrases.h"
#include "server/social/Chat.h"

namespace server {

namespace {

// The state of one kind of aid event for one player.
struct AidKind {
    int32_t id = 0;       // id of the event in the table LeagueHelpEvent
    int64_t returns = 0;  // time from which the event can happen again
    int32_t today = 0;    // how often the event has happened today
    BOUND_RECORD(AidKind)
};
BIND(AidKind, id, returns, today)

struct AidKinds {
    std::vector<AidKind> all;
    BOUND_RECORD(AidKinds)
};
BIND(AidKinds, all)

// Seconds: an aid event can first happen kFirstAid after a player has joined an alliance or entered the game, then
// every kNextAid.
constexpr int kFirstAid = 120, kNextAid = 3600;

AidKind& AidKindOf(Player& player, int id) {
    auto& all = player.Get<AidKinds>().all;
    const auto known = std::ranges::find(all, id, &AidKind::id);
    return known != all.end() ? *known : all.emplace_back(AidKind{.id = id});
}

auto& AidEventsOf(Player& player) { return player.Get<Msg::AllianceAidEventList>().event; }

const Timer aidEventPasses("AidEventPasses", [](Player& player, int64_t id) {
    std::erase_if(AidEventsOf(player), [&](const auto& event) { return event->helpId == std::to_string(id); });
});

// Returns whether this aid event can happen to the player now. The alliance must have enough other members, because
// they have to help.
bool CanBefall(Player& player, const Ovren::GDS::LeagueHelpEvent& row) {
    const int level = City(player).ShipLevel();
    if (std::ssize(Alliance::Of(player).Read().members) <= row.GetHelpNum()) return false;
    const AidKind& kind = AidKindOf(player, row.GetId());
    return level >= row.GetLvMin() && level <= row.GetLvMax() && player.Now() >= kind.returns &&
           kind.today < row.GetDailyTriggerMaxNum();
}

void RaiseAidEvent(Player& player) {
    std::vector<Ref<Ovren::GDS::LeagueHelpEvent>> possible;
    for (const auto& [id, row] : LeagueHelpEventManager::Instance()->GetAllDataDict())
        if (CanBefall(player, *row)) possible.push_back(row);
    if (possible.empty()) return;
    const auto row = Dice::PickFrom(possible);
    AidKind& kind = AidKindOf(player, row->GetId());
    kind.returns = player.Now() + row->GetCd();
    ++kind.today;
    const int64_t id = player.world.NewId();
    AidEventsOf(player).push_back(MakeRef(Msg::AllianceAidEvent{
        .helpId = std::to_string(id), .cid = row->GetId(), .time = static_cast<int32_t>(player.Now())}));
    aidEventPasses.Start(player, id, player.Now() + row->GetDuration());
}

// Returns the chat message that asks allies for help with an aid event. Clients show it as a card in the reader's
// language. Where there is no room for a card, they show this English line.
Msg::ChatContent CallForAid(int kind) {
    const auto phrase = [](const std::string& key) { return PhraseFor(key, /*isArabic=*/false); };
    const std::string event = phrase(LeagueHelpEventManager::Instance()->GetDataByID(kind)->GetEventName());
    return {.MsgType = ChatContentType::AllianceEventHelp,
            .Chars = fmt::format(fmt::runtime(phrase("UI.SupplyBoxText2")), event),
            .MsgParamId = kind};
}

const Timer aidEventComes("AidEventComes", [](Player& player, int64_t) {
    if (player.Get<Membership>().alliance == 0 || !player.IsOnline()) return;
    RaiseAidEvent(player);
    aidEventComes.Start(player, 0, player.Now() + kNextAid);
});

}  // namespace

static const Mirror<Msg::AllianceAidEventList> aidEvents;

static const OnMember somethingWillHappen([](Player& player) {
    aidEventComes.StartOnce(player, 0, player.Now() + kFirstAid);
});

static const OnNewDay aidEventsAgain([](Player& player) {
    for (AidKind& kind : player.Get<AidKinds>().all) kind.today = 0;
});

static const Handler onRequestAllianceAidEvent([](Player& player, const Msg::RequestAllianceAidEvent& request) {
    auto& events = AidEventsOf(player);
    const auto event = Known(FindWith(events, &Msg::AllianceAidEvent::helpId, request.helpId));
    AskForAid(player, event->cid);
    std::erase(events, event);
    SayInAlliance(player.world, player.Get<Membership>().alliance, player.uid, CallForAid(event->cid));
});

}  // namespace server
