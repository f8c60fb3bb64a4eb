#include "city/scene/random/RandomEventNPCController.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/random/RandomEventFollowTarget.h"
#include "core/OvrenDebug.h"
#include "engine/Dice.h"
#include "gds/EventQA.h"
#include "gds/EventReward.h"
#include "gds/HeroNew.h"
#include "gds/NpcPatrol.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

BIND(RandomEventNPCController, npcHero, rewardPoint)

namespace {

using Route = Ref<Ovren::GDS::NpcPatrol>;
using Places = std::vector<Handle<RandomEventFollowTarget>>;

// Returns the routes that the main ship's level allows.
std::vector<Route> OpenRoutes() {
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    std::vector<Route> routes;
    for (const auto& [id, route] : NpcPatrolManager::Instance()->GetAllDataDict())
        if (route->GetShipLevel() <= ship) routes.push_back(route);
    return routes;
}

Route FindRoute(int heroId) {
    Route found;
    for (const Route& route : OpenRoutes())
        if (std::ranges::count(route->GetNpcId(), heroId) > 0) found = route;
    if (!found) OvrenDebug::LogError(fmt::format("随机故事英雄没有巡逻路线: {}", heroId));
    return found;
}

Handle<RandomEventFollowTarget> PlaceAt(const Places& places, int number) {
    return number >= 1 && number <= static_cast<int>(places.size()) ? places[number - 1] : nullptr;
}

Vector2 OffsetOf(const std::vector<int32_t>& numbers) { return Vector2(numbers.at(0), numbers.at(1)); }

}  // namespace

void RandomEventNPCController::InitNpc() {
    const auto& own = Model<HeroModel>()->GetOwnHeroDatas();
    for (const Route& route : OpenRoutes()) {
        std::vector<int> heroes;
        std::ranges::copy_if(route->GetNpcId(), std::back_inserter(heroes),
                             [&](int id) { return own.Contains(id) && !IsInIncident(id); });
        const auto place = PlaceAt(npcHero, route->GetId());
        if (place && !place->patrolNpc && !heroes.empty()) place->SetPatrolNpc(Dice::PickFrom(heroes));
    }
}

// Returns whether the hero is part of an incident in the city. Its template names the hero's object like the hero's
// figure.
bool RandomEventNPCController::IsInIncident(int heroId) const {
    const std::string name = HeroNewManager::Instance()->GetDataByID(heroId)->GetSkeletonName();
    return std::ranges::any_of(
        rewardPoint, [&](const auto& place) { return place->patrolNpc && place->patrolNpc->FindInside(name); });
}

// InitQuestion, InitStory and InitReward show an event in the city. If the tables lack a part of it, that is logged,
// and the heroes still walk through the streets.

void RandomEventNPCController::InitQuestion(int eventId) {
    Guarded(*this, "the question in the city", [&] {
        const int hero = EventQAManager::Instance()->GetDataByID(eventId)->GetCreatPoint().at(0);
        const Route route = FindRoute(hero);
        if (!route) return;
        const auto place = PlaceAt(npcHero, route->GetId());
        place->SetPatrolNpc(hero);
        place->SetQuestionId(eventId, OffsetOf(route->GetTipsOffset()));
    });
    InitNpc();
}

void RandomEventNPCController::InitStory(int heroId, int eventId) {
    Guarded(*this, "the story in the city", [&] {
        const Route route = FindRoute(heroId);
        if (!route) return;
        const auto place = PlaceAt(npcHero, route->GetId());
        place->SetPatrolNpc(heroId);
        place->SetStoryId(eventId, OffsetOf(route->GetTipsOffset()));
    });
    InitNpc();
}

void RandomEventNPCController::InitReward(int eventId) {
    Guarded(*this, "the incident in the city", [&] {
        const auto event = EventRewardManager::Instance()->GetDataByID(eventId);
        const auto place = PlaceAt(rewardPoint, event->GetCreatPoint().at(0));
        place->SetRewardNpc(event->GetCreateModel());
        place->SetRewardId(eventId, OffsetOf(event->GetTipsOffset()));
        // All others set out anew, because heroes who take part in the incident may be among them.
        for (const auto& walker : npcHero) {
            if (walker->patrolNpc) walker->patrolNpc->DestroyNow();
            walker->Owner().SetActive(false);
        }
    });
    InitNpc();
}

void RandomEventNPCController::ResetTips() {
    for (const Places* places : {&npcHero, &rewardPoint})
        for (const auto& place : *places) place->ResetTips();
}
