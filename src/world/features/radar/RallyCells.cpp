/*
 * Fills two kinds of cells about the members of a rally: a short one with portrait, name and
 * power, and a detailed one with heroes, titan, soldiers and effects. In the detailed cell,
 * ChangeData unpacks the march and passes it through SetArmyData, MassTroopDetail and
 * SeenArmy::ShowBuffs in turn. IsShowRallyInfo has to be set before ChangeData, because the
 * decision about the titan reads it while the cell is being filled.
 */
#include "world/features/radar/RallyCells.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "hero/roster/CommonHeroItem.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "world/features/RaderModel.h"
#include "world/marches/detail/SeenArmy.h"

BIND(RallyNumberDetailInfoCell, Icon, Name, Fight)
BIND(RallyArmyDetailInfoCell, Name, Power_var, Population_var, titanText, effectInfo, heroItem, titan, troopUnit,
     BuffDetail, effectGo)

void RallyNumberDetailInfoCell::SetMarchData(const Msg::MarchDetail& march, int64_t leaderId) {
    const Msg::MarchDetailPlayerInfo& owner = *march.userInfo;
    RoleModel::SetHeadImage(Icon, owner.head);
    // The leader is recognised by user id, so the name plays no part in the choice.
    Name->SetText(owner.userid == leaderId
                      ? fmt::format("<color=#D17C48FF>{0}</color>", Word("UI.AssemblyLeader", {owner.userName}))
                      : owner.userName);
    Fight->SetText(OvrenUtils::GetStrForNumber(march.pow));
}

void RallyArmyDetailInfoCell::ChangeData(int, const Value& item) {
    const auto detail = item.As<Ref<Msg::MarchDetail>>();
    SetArmyData(*detail);
    MassTroopDetail(*detail);
    SeenArmy::ShowBuffs(*detail, *effectInfo, BuffDetail, effectCells_);
}

void RallyArmyDetailInfoCell::SetArmyData(const Msg::MarchDetail& detail) {
    Name->SetText(detail.userInfo ? detail.userInfo->userName : "");
    SeenArmy::ShowHeroes(detail, heroItem);
    SeenArmy::ShowTitan(detail, WouldSeeTitan(detail), titan, *titanText);
    Power_var->SetText(OvrenUtils::GetStrForNumber(detail.pow));
    Population_var->SetText(OvrenUtils::GetStrForNumber(detail.SoldierCount));
}

bool RallyArmyDetailInfoCell::WouldSeeTitan(const Msg::MarchDetail& detail) const {
    // From the radar, one threshold decides alone. From the map, another one applies, but members
    // of the player's own alliance, recognised by its short name, show their titan at any radar
    // level.
    if (!IsShowRallyInfo) return RaderModel::GetRadarLevel() >= SeenArmy::kRadarSeesComingTitans;
    return RaderModel::GetRadarLevel() >= SeenArmy::kRadarSeesAllTitans ||
           (detail.userInfo &&
            detail.userInfo->allianceShortName == Model<AllianceModel>()->GetAllianceInfo()->shortName);
}

void RallyArmyDetailInfoCell::MassTroopDetail(const Msg::MarchDetail& detail) {
    troopUnit->SetActive(!detail.Soldiers.empty());
    BuffDetail->SetActive(!detail.Soldiers.empty());
    OvrenUtils::AddItems(detail.Soldiers, troopUnit, soldierCells_, "TroopUnit2_cell");
}

void RallyArmyDetailInfoCell::ShowEffectGo(bool isShown) {
    // effectInfo is a text, so the object that owns it is switched together with the other two.
    BuffDetail->SetActive(isShown);
    effectInfo->Owner().SetActive(isShown);
    effectGo->SetActive(isShown);
}
