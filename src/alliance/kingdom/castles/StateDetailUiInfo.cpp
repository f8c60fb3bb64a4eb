/*
 * Combines table data about a capital, shown at once, with its holder, shown when the details
 * arrive. Follow must come first, because Row reads the id that it stores. Without a table row,
 * the name, gifts and effects are skipped, but the holder and the model can still appear.
 */
#include "alliance/kingdom/castles/StateDetailUiInfo.h"

#include "alliance/kingdom/CastleLooks.h"
#include "city/bag/ItemCells.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/Tiptip.h"
#include "world/map/WorldDataManager.h"

BIND(StateDetailUiInfo, nameText, distributionReward, bufEffect)

void StateDetailUiInfo::InitUIData(const Values& parameters) {
    if (parameters.empty()) return;
    const auto nodeData = parameters[0].As<Ref<Msg::WorldNodeData>>();
    Follow(nodeData->cid);
    if (const auto capital = Row()) {
        ShowItem(*capital);
        ShowEffect(*capital);
    }
    ShowModel(WorldDataManager::Instance()->GetMapBuildingTypeByType(nodeData->type));
}

void StateDetailUiInfo::ShowItem(const Ovren::GDS::CastleDefense& capital) {
    // The window must bind at least two reward cells, since at() throws if an index is out of
    // range.
    CastleLooks::ShowFirstItem(*distributionReward.at(0), capital.GetJoinGift());
    CastleLooks::ShowFirstItem(*distributionReward.at(1), capital.GetType());
}

void StateDetailUiInfo::ShowEffect(const Ovren::GDS::CastleDefense& capital) {
    CastleLooks::ShowEffects(bufEffect, capital.GetOccupationalEffect(), /*showColor=*/false);
    nameText->SetText(Word(capital.GetName()));
}

void StateDetailUiInfo::ShowHolder() {
    if (CastleRules::IsHeld(castleDetail->state)) return ShowLeaderAlone();
    if (CastleRules::IsKnown(castleDetail->state)) ShowGarrison();
}
