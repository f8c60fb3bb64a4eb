// Friends and enemies of the player's alliance.
#include "alliance/members/AllianceModel.h"
#include "gds/ServerConfig.h"
#include "net/AskServer.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/nodes/WorldNodeCacheManager.h"

void AllianceModel::GeAllianceRelations(Answer<Alliances> arrived) {
    AskServerFor<Msg::AllianceRelationList>(RouteName::LookAllianceRelation, Msg::LookAllianceRelation{},
                                            {this, [this, arrived](const auto& answer) {
                                                 Relattions = answer->infos;
                                                 arrived(Relattions);
                                             }});
}

void AllianceModel::GetSelfAllianceRelations() {
    if (IsInAlliance()) GeAllianceRelations({});
}

AllianceModel::Alliances AllianceModel::GetInfosByRelation(AllianceRelationType relation) const {
    Alliances found;
    for (const Alliance& alliance : Relattions)
        if (alliance->relation == static_cast<int>(relation)) found.push_back(alliance);
    std::stable_sort(found.begin(), found.end(),
                     [](const Alliance& a, const Alliance& b) { return a->fightPower > b->fightPower; });
    return found;
}

void AllianceModel::SetAllianceRelation(const Alliance& other, AllianceRelationType relation, Action done) {
    AskServer(RouteName::SetAllianceRelationship,
              Msg::SetAllianceRelationship{.allianceId = other->allianceId, .relation = static_cast<int>(relation)},
              {this, [this, other, relation, done] {
                   std::erase_if(Relattions,
                                 [&](const Alliance& known) { return known->allianceId == other->allianceId; });
                   other->relation = static_cast<int>(relation);
                   Relattions.push_back(other);
                   done();
               }});
}

bool AllianceModel::IsShowAllianceRelation() {
    return ServerConfigManager::Instance()->GetAllianceRelationSwitch() == 0;
}

std::string AllianceModel::GetAllianceRelation(AllianceRelationType relation) {
    switch (relation) {
        case AllianceRelationType::FriendlyCoord: return LocalizationMgr::GetTextForKey("UI.FriendlyCoord");
        case AllianceRelationType::EnemyCoord: return LocalizationMgr::GetTextForKey("UI.EnemyCoord");
        default: return LocalizationMgr::GetTextForKey("UI.NeutralCoord");
    }
}

// ---- As the server tells them for the map ----

void AllianceModel::InitRelationShips(const Msg::AllianceRelationshipList& list) {
    relationShips.clear();
    for (const auto& relation : list.relations)
        relationShips.try_emplace(relation->allianceId, static_cast<AllianceRelationType>(relation->relation));
    UpdateRelation(!relationShips.empty() && IsShowAllianceRelation() ? 0 : GetAllianceInfo()->allianceId);
}

void AllianceModel::UpdateRelationShip(const Msg::AllianceRelationship& changed) {
    relationShips[changed.allianceId] = static_cast<AllianceRelationType>(changed.relation);
    UpdateRelation(changed.allianceId);
}

void AllianceModel::UpdateRelation(int64_t allianceId) {
    // WIRE territory: AllianceTileManager's and AllianceBoundaryManager's UpdateRelation
    WorldNodeCacheManager::Instance()->UpdateRelation(allianceId);
}

AllianceRelationType AllianceModel::GetAllianceRelationShip(int64_t allianceId) const {
    if (allianceId != 0 && IsMyAlliance(allianceId)) return AllianceRelationType::Own;
    if (!IsShowAllianceRelation()) return AllianceRelationType::NeutralCoord;
    const auto found = relationShips.find(allianceId);
    return found == relationShips.end() ? AllianceRelationType::NeutralCoord : found->second;
}
