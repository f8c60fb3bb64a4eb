// The part of AllianceModel about the friends and enemies of the player's alliance.
#include "alliance/members/AllianceModel.h"
#include "alliance/territory/map/AllianceBoundaryManager.h"
#include "alliance/territory/map/AllianceTileManager.h"
#include "app/App.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/nodes/WorldNodeCacheManager.h"

void AllianceModel::GeAllianceRelations(Answer<Alliances> arrived) {
    FetchFromServer<Msg::AllianceRelationList>(Msg::LookAllianceRelation{}, {this, [this, arrived](const auto& answer) {
                                                                                 SetRelationList(answer->infos);
                                                                                 arrived(Relattions);
                                                                             }});
}

void AllianceModel::GetSelfAllianceRelations() {
    if (IsInAlliance()) GeAllianceRelations({});
}

void AllianceModel::SetRelationList(Alliances alliances) {
    Relattions = std::move(alliances);
    std::ranges::stable_sort(Relattions, std::greater(), [](const Alliance& one) { return one->fightPower; });
}

AllianceModel::Alliances AllianceModel::GetInfosByRelation(AllianceRelationType::Id relation) const {
    Alliances found = Relattions;
    std::erase_if(found, [=](const Alliance& one) { return one->relation != static_cast<int>(relation); });
    return found;
}

AllianceModel::Alliances AllianceModel::GetAllianceListByType(AllianceRelationType::Id type) const {
    if (type != AllianceRelationType::Max) return GetInfosByRelation(type);
    Alliances both = GetInfosByRelation(AllianceRelationType::FriendlyCoord);
    std::ranges::copy(GetInfosByRelation(AllianceRelationType::EnemyCoord), std::back_inserter(both));
    return both;
}

AllianceRelationType::Id AllianceModel::GetAllianceRelation(int64_t allianceId) const {
    for (const Alliance& other : Relattions)
        if (other->allianceId == allianceId) return static_cast<AllianceRelationType::Id>(other->relation);
    return AllianceRelationType::NeutralCoord;
}

AllianceRelationType::Id AllianceModel::GetAllianceRelationByShortName(const std::string& shortName) const {
    for (const Alliance& other : Relattions)
        if (other->shortName == shortName) return static_cast<AllianceRelationType::Id>(other->relation);
    return AllianceRelationType::NeutralCoord;
}

// Sets the relation of the player's alliance to another alliance. The map changes its colours when the server's push
// arrives.
void AllianceModel::SetAllianceRelation(int64_t allianceId, AllianceRelationType::Id relation, Action done) {
    const Msg::SetAllianceRelationship request{.allianceId = allianceId, .relation = static_cast<int>(relation)};
    const auto note = [this, request, done] {
        for (const Alliance& other : Relattions)
            if (other->allianceId == request.allianceId) other->relation = request.relation;
        done();
    };
    SendOrder(request, {this, note});
}

std::string AllianceModel::GetAllianceRelation(AllianceRelationType::Id relation) {
    switch (relation) {
        case AllianceRelationType::FriendlyCoord: return LocalizationMgr::GetTextForKey("UI.FriendlyCoord");
        case AllianceRelationType::EnemyCoord: return LocalizationMgr::GetTextForKey("UI.EnemyCoord");
        default: return LocalizationMgr::GetTextForKey("UI.NeutralCoord");
    }
}

// ---- Relations that the server sends for the map ----

void AllianceModel::InitRelationShips(const Msg::AllianceRelationshipList& list) {
    // An empty list also changes colours: the friends and enemies so far are neutral now.
    const bool isChanged = !relationShips.empty() || !list.relations.empty();
    relationShips.clear();
    for (const auto& relation : list.relations)
        relationShips.try_emplace(relation->allianceId, static_cast<AllianceRelationType::Id>(relation->relation));
    UpdateRelation(isChanged && App::IsShowAllianceRelation() ? 0 : GetAllianceInfo()->allianceId);
}

void AllianceModel::UpdateRelationShip(const Msg::AllianceRelationship& changed) {
    relationShips[changed.allianceId] = static_cast<AllianceRelationType::Id>(changed.relation);
    UpdateRelation(changed.allianceId);
    ScheduleListRefresh();
}

void AllianceModel::UpdateRelation(int64_t allianceId) {
    AllianceTileManager& tiles = *AllianceTileManager::Instance();
    allianceId == 0 ? tiles.UpdateRelation() : tiles.UpdateRelateion(allianceId, true);
    AllianceBoundaryManager::Instance()->UpdateRelation();
    WorldNodeCacheManager::Instance()->UpdateRelation(allianceId);
}

AllianceRelationType::Id AllianceModel::GetAllianceRelationShip(int64_t allianceId) const {
    if (allianceId != 0 && IsMyAlliance(allianceId)) return AllianceRelationType::Own;
    if (!App::IsShowAllianceRelation()) return AllianceRelationType::NeutralCoord;
    const auto found = relationShips.find(allianceId);
    return found == relationShips.end() ? AllianceRelationType::NeutralCoord : found->second;
}
