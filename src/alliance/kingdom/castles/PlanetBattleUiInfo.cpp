/*
 * Requests a castle's battle log when the window opens. The list is filled later, when the model
 * calls Refresh with the answer.
 */
#include "alliance/kingdom/castles/PlanetBattleUiInfo.h"

#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(PlanetBattleUiInfo, logScroll)

void PlanetBattleUiInfo::InitUIData(const Values& parameters) {
    const int id = parameters.empty() ? CastleRules::kKingsCity : parameters[0].As<int>();
    Model<PlanetBattleModel>()->GetBattleLog({this, &PlanetBattleUiInfo::Refresh}, id);
}

void PlanetBattleUiInfo::Refresh(const std::vector<Ref<Msg::CastleBattle>>& list) { FillCells(logScroll, list); }
