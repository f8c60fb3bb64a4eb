/*
 * Fills the window of the king's city. InitUIData follows the castle and shows the model and the
 * rewards, which come from tables and need no answer from the server. The base class calls
 * ShowHolder when details arrive, and the state then decides between the garrison, the holding
 * alliance's logo and the king.
 */
#include "alliance/kingdom/castles/PlanetFiefDetailUiInfo.h"

#include "alliance/kingdom/CastleLooks.h"
#include "alliance/members/AllianceLogoImageGroup.h"
#include "city/bag/ItemCells.h"
#include "core/OvrenUtils.h"
#include "player/RankModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"

BIND(PlanetFiefDetailUiInfo, npcGo, playerGo, rankTitleText, allianceLogo, holdReward, distributionReward, Help,
     ShowBattleLog, ShowLordLog, ShowPlayerDetail, ShowAllianceDetail)

namespace {
constexpr int kCastlesHelp = 52;
}

void PlanetFiefDetailUiInfo::InitUIData(const Values&) {
    // Comes before ShowItems, whose call to Row needs the id that Follow stores.
    Follow(WorldDataManager::Instance()->GetMapCastleDefenseID(CastleRules::kKingsCity));
    ShowItems();
}

void PlanetFiefDetailUiInfo::ShowItems() {
    const auto city = Row();
    if (!city) return;
    ShowModel(MapBuildingTypeManager::Instance()->GetDataByID(city->GetMapBuidlingType()));
    CastleLooks::ShowKingsRewards(*city, *holdReward, distributionReward);
}

void PlanetFiefDetailUiInfo::ShowHolder() {
    // Undoes ShowHoldingAlliance, which swaps these two objects, so that a later phase shows a
    // player or the garrison again. This happens even for an unknown state, which then leaves the
    // rest of the window as it was.
    playerGo->SetActive(true);
    allianceLogo->Owner().SetActive(false);
    if (!CastleRules::IsKnown(castleDetail->state)) return;
    npcGo->SetActive(!CastleRules::IsHeld(castleDetail->state));
    rankTitleText->Owner().SetActive(castleDetail->state == CastleRules::BattleState_Occupy);
    switch (castleDetail->state) {
        case CastleRules::BattleState_Battle_Occupy: return ShowHoldingAlliance();
        case CastleRules::BattleState_Occupy: return ShowKing();
        default: return ShowGarrison();
    }
}

void PlanetFiefDetailUiInfo::ShowHoldingAlliance() {
    // In this phase the castle is shown as held by an alliance, so its logo and name replace the
    // player's part.
    playerGo->SetActive(false);
    allianceLogo->Owner().SetActive(true);
    allianceLogo->InitLogo(castleDetail->allianceLogo);
    stateText->SetText(OvrenUtils::CovrtToALlName(castleDetail->allianceShortName, castleDetail->allianceName));
}

void PlanetFiefDetailUiInfo::ShowKing() {
    ShowLeader();
    // The title carries the king's number: with `index` 3, the text gets 3. Without a leader it
    // keeps its old text.
    if (castleDetail->leader) rankTitleText->SetText(Word("UI.PlanetProtectoerTitle", {castleDetail->leader->index}));
}

void PlanetFiefDetailUiInfo::Help() { OpenHelp(kCastlesHelp); }

void PlanetFiefDetailUiInfo::ShowBattleLog() { OnBattleLog(); }

void PlanetFiefDetailUiInfo::ShowLordLog() { UIManager::OpenMenuUI(UIName::UI_PlanetLordLog); }

void PlanetFiefDetailUiInfo::ShowPlayerDetail() { OnShowPlayerDetail(); }

void PlanetFiefDetailUiInfo::ShowAllianceDetail() {
    // An alliance id of 0 means that there is no alliance to open.
    if (castleDetail && castleDetail->allianceId != 0)
        RankModel::GetAllianceData(castleDetail->allianceId, &RankModel::OpenAllianceAlone);
}
