/*
 * Takes the gate's id and building type from its map record, and leaves the requests to
 * CastleDetailUi.
 */
#include "alliance/kingdom/castles/StarDefenseBaseUiInfo.h"

#include "alliance/kingdom/CastleLooks.h"
#include "world/map/WorldDataManager.h"

BIND(StarDefenseBaseUiInfo)

void StarDefenseBaseUiInfo::InitUIData(const Values& parameters) {
    if (parameters.empty()) return;
    const auto nodeData = parameters[0].As<Ref<Msg::WorldNodeData>>();
    Follow(nodeData->cid);
    ShowModel(WorldDataManager::Instance()->GetMapBuildingTypeByType(nodeData->type));
}

void StarDefenseBaseUiInfo::ShowHolder() {
    // A leader appears in this one phase. The other known phases show the garrison, and an unknown
    // one changes nothing.
    if (castleDetail->state == CastleRules::BattleState_Battle_Occupy) return ShowLeaderAlone();
    if (CastleRules::IsKnown(castleDetail->state)) ShowGarrison();
}

std::string StarDefenseBaseUiInfo::TitleFor(int seconds) const {
    return CastleLooks::PhaseText(castleDetail->state, seconds, /*isBarrack=*/true);
}
