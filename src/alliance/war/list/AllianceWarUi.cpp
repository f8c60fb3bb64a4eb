/*
 * Shows the alliance's current wars under three tabs: all, attacks and defences. Choosing a tab
 * asks AllianceModel for its list; an event announces the answer, which is kept in BattleList and
 * handed to the cells through UpdateData. For attacks the player hasn't joined, the page also
 * works out how long the player's troops would need, so the cell can colour the distance. Changes
 * in the model and wars whose time is up lead to a new request for the selected tab.
 */
#include "alliance/war/list/AllianceWarUi.h"

#include "alliance/war/list/AllianceBattleItem.h"
#include "city/screen/EffectModel.h"
#include "city/troops/TroopModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/Army.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/EffectId.h"
#include "rules/MarchRules.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/SelectTab.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"

BIND(AllianceWarUi, battleListScroll, RedTips, toggls, warningGo, OnValueChange0, OnValueChange1, OnValueChange2,
     OnHistroy)

void AllianceWarUi::OnCreate() {
    InfoUiBase::OnCreate();
    // Followed once for the life of the page, while the events are registered anew each time it
    // opens. AskAgain therefore has to check for itself whether the page is visible.
    Model<AllianceModel>()->Follow({this, &AllianceWarUi::AskAgain});
}

void AllianceWarUi::InitUIData(const Values& parameters) {
    // Opening the page again without OnDisable in between would otherwise register the handlers
    // twice.
    Unsubscribe();
    OvrenEventManager::RegisterMessage(EventName::AllianceBattle_Update, this, &AllianceWarUi::OnAllianceBattleList);
    OvrenEventManager::RegisterMessage(EventName::AllianceBattle_MarchState_Update, this,
                                       &AllianceWarUi::OnMarchStateChange);
    InfoUiBase::InitUIData(parameters);
    // Set to none so that the first tab counts as a change in OnToggleValueChange and its list is
    // requested, even if it was the last one selected.
    selectType = AllianceBattleType::AllianceBattleType_None;
    battleListScroll->RegisterHandler({this, &AllianceWarUi::UpdateData});
    SelectTab(*toggls[0]);
}

void AllianceWarUi::Unsubscribe() {
    OvrenEventManager::UnRegisterMessage(EventName::AllianceBattle_Update, this, &AllianceWarUi::OnAllianceBattleList);
    OvrenEventManager::UnRegisterMessage(EventName::AllianceBattle_MarchState_Update, this,
                                         &AllianceWarUi::OnMarchStateChange);
}

void AllianceWarUi::OnDisable() { Unsubscribe(); }

// ---- Tabs of the page

void AllianceWarUi::OnValueChange0(bool isOn) {
    // Switching tabs also reports the tab that is turned off; only the one turned on may select a
    // type.
    if (isOn) OnToggleValueChange(AllianceBattleType::AllianceBattleType_All);
}

void AllianceWarUi::OnValueChange1(bool isOn) {
    if (isOn) OnToggleValueChange(AllianceBattleType::AllianceBattleType_Attack);
}

void AllianceWarUi::OnValueChange2(bool isOn) {
    if (isOn) OnToggleValueChange(AllianceBattleType::AllianceBattleType_Defence);
}

void AllianceWarUi::OnToggleValueChange(AllianceBattleType type) {
    // exchange stores the new type and returns the old one. Choosing the same tab again thus sends
    // no request and only refreshes the red marks. On a real change the old cells are cleared at
    // once, because they belong to the other tab and the answer takes a while.
    if (std::exchange(selectType, type) != type) {
        battleListScroll->ClearCells();
        Model<AllianceModel>()->OnAllianceBattle(type, true);
    }
    RefreshRedTips();
}

void AllianceWarUi::RefreshRedTips() {
    const auto alliance = Model<AllianceModel>();
    RedTips[0]->SetActive(alliance->IsHadAllianceWar());
    RedTips[1]->SetActive(alliance->IsHadAllianceWarAttack());
    RedTips[2]->SetActive(alliance->IsHadAllianceWarDeffence());
}

void AllianceWarUi::OnHistroy() { UIManager::OpenMenuUI(UIName::UI_AlianceBattleHistory); }

// ---- The list of wars

void AllianceWarUi::OnAllianceBattleList(const Value& type) {
    const auto kind = static_cast<AllianceBattleType>(type.As<int>());
    // Finished wars belong to the history window, which listens to the same event.
    if (kind == AllianceBattleType::AllianceBattleType_History) return;
    BattleList = Model<AllianceModel>()->GetAllianceBattleList(kind);
    // An empty list replaces a missing one, so that the code below and UpdateData can read
    // BattleList without a check.
    if (!BattleList) BattleList = MakeRef<Msg::AllianceBattleList>();
    // The notice that there is no war only appears if the list of all wars is empty.
    if (kind == AllianceBattleType::AllianceBattleType_All || !BattleList->battles.empty())
        warningGo->SetActive(BattleList->battles.empty());
    FillCells(battleListScroll, BattleList->battles);
}

void AllianceWarUi::AskAgain() {
    if (!Owner().IsActiveInScene()) return;
    Model<AllianceModel>()->OnAllianceBattle(selectType, true);
    RefreshRedTips();
}

void AllianceWarUi::OnMarchStateChange() {
    static constexpr double kRequestInterval = 2;
    // lastReqTime holds the moment until which messages are ignored, not that of the last request.
    // After a request at 10 it is 12, so messages at 11 and 12 are dropped and the next one after
    // 12 goes through. Without this, each cell past its end would cause a request on every tick.
    if (Clock::RealTime() <= lastReqTime) return;
    lastReqTime = Clock::RealTime() + kRequestInterval;
    AskAgain();
}

void AllianceWarUi::UpdateData(Handle<BaseItemData> cell) {
    const auto row = Cast<AllianceBattleItem>(cell);
    if (!row) return;
    const auto battle = BattleList->battles.at(row->GetMyIndex());
    // Must come before IsShowDistance and SetMinTime: it decides whether the war is an attack, and
    // it clears the distance texts that SetMinTime fills.
    row->InitData(battle, selectType, Model<AllianceModel>()->GetAllianceInfo()->allianceId);
    if (!row->IsShowDistance()) return;
    const Msg::WPoint& leader = *battle->attacker->point;
    const float distance = WPoint_Extension::Distance(*Model<PlayerInfoModel>()->GetPlayerInfo()->point, leader);
    // Rounded up, so 12.1 is shown as 13 and only a distance of exactly 0 appears as 0.
    row->SetMinTime(CalMaxMarchSpeed(leader), static_cast<int>(std::ceil(distance)));
}

// ---- The time that the player's troops would need

int AllianceWarUi::CalMaxMarchSpeed(const Msg::WPoint& point) {
    // A negative maxSpeed means that nothing has been computed yet. Speed and bonus are worked out
    // together and then reused, since every visible cell may ask for them.
    if (maxSpeed < 0) {
        maxSpeed = MaxSpeed();
        effctValue = SpeedEffect();
    }
    // The largest int is more than any time left, so UpdateDisColor shows the distance in red. It
    // also keeps a speed of 0 out of the calculation below.
    if (maxSpeed == 0) return INT32_MAX;  // the player has no troops to send
    const int plain =
        OvrenUtils::GetDefaultTimeInTwoPoint(*Model<PlayerInfoModel>()->GetPlayerInfo()->point, point, maxSpeed);
    return EffectModel::GetMarchTimeByEffVal(static_cast<float>(plain), MarchRules::kShortest, effctValue);
}

int AllianceWarUi::MaxSpeed() {
    int fastest = 0;
    // Takes the fastest kind of which the player has at least one, so the time is that of the
    // quickest possible march. With 10 troops of speed 50 and none of speed 80, the result is 50.
    // Ids without a table row are skipped, and without troops the result is 0.
    for (const auto& [id, count] : Model<TroopModel>()->GetTroops())
        if (const auto kind = ArmyManager::Instance()->GetDataByID(id); kind && count > 0)
            fastest = std::max(fastest, kind->GetWorldMove());
    return fastest;
}

// Returns the speed bonus of a rally, as if all of the player's heroes marched along.
int AllianceWarUi::SpeedEffect() {
    static constexpr int kOfRallies = 2;
    const auto model = Model<EffectModel>();
    if (!model) return 0;
    auto effects = model->GetEffectsByShowType(kOfRallies);
    // The heroes' passive skills are added to the effects already in force before the bonus is
    // read, so the sum covers both.
    for (const auto& [id, hero] : Model<HeroModel>()->GetOwnHeroDatas())
        MarchRules::AddSkills(effects, hero->GetPassiveSkillIds(), kOfRallies);
    const int32_t* speed = effects.Find(EffectId::MarchTimeAddition);
    // Without an entry for this effect there is no bonus, which is the same result as without an
    // EffectModel.
    return speed ? *speed : 0;
}
