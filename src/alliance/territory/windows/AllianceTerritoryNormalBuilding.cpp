/*
 * Lists the buildings of the unique type and keeps each cell current. A cell asks AllianceModel
 * for the record of its building: with a record it shows the condition and refreshes it by a
 * timer, and without one it shows either what is still required or the button to place it. Each
 * call of ChangeData starts the cell over for the building it is given.
 */
#include "alliance/territory/windows/AllianceTerritoryNormalBuilding.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueBuilding.h"
#include "net/ModelManager.h"
#include "rules/TerritoryRules.h"
#include "ui/text/InlineText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTerritoryNormalBuilding, LoopScroll)
BIND(AllianceTerritoryNormalBuildingItem, Icon, NameText, ValueText, InfoText, TimeText, LockObj, InfoObj, BuildBtn,
     BuildNow, OpenBuildDetail)

void AllianceTerritoryNormalBuilding::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    FillCells(LoopScroll, Model<AllianceModel>()->GetBuildingsByType(TerritoryRules::kUniqueBuildings));
}

void AllianceTerritoryNormalBuildingItem::ChangeData(int, const Value& item) {
    building = item.As<TerritoryScreens::Building>();
    // The cell may have shown another building before, whose timer would otherwise go on writing
    // its condition into these texts.
    CancelCall(&AllianceTerritoryNormalBuildingItem::ShowCondition);
    NameText->SetText(Word(building->GetLeagueBuildingName()));
    TerritoryScreens::ShowIcon(Icon, building);
    ValueText->SetText(" ");
    TimeText->SetText(" ");
    // Only the coordinate link has to react to touches, so ShowRecord turns them on again after
    // setting it.
    TimeText->SetCatchesTouches(false);
    const auto record = Model<AllianceModel>()->GetTheAllianceBuilding(building->GetID());
    record ? ShowRecord(record) : ShowProspects();
}

void AllianceTerritoryNormalBuildingItem::ShowRecord(const Ref<Msg::AllianceBuilding>& record) {
    LockObj->SetActive(false);
    InfoObj->SetActive(false);
    BuildBtn->Owner().SetActive(false);
    condition_ = TerritoryScreens::Condition(building, record);
    CallEvery(1, &AllianceTerritoryNormalBuildingItem::ShowCondition, 1);
    // Called directly as well, so that the cell is filled without waiting for the timer.
    ShowCondition();
    // A fallen building uses TimeText for its remaining wait, which the coordinate must not
    // replace.
    if (condition_.isFallen) return;
    TerritoryScreens::ShowCoordinate(TimeText, record->point);
    TimeText->SetCatchesTouches(true);
}

void AllianceTerritoryNormalBuildingItem::ShowProspects() {
    const TerritoryScreens::Prospects prospects(building);
    const bool isUnlocked = prospects.IsUnlocked();
    InfoText->SetText(isUnlocked ? "" : prospects.WhyLocked());
    LockObj->SetActive(!isUnlocked);
    InfoObj->SetActive(!isUnlocked);
    BuildBtn->Owner().SetActive(isUnlocked);
    // A rank that is too low disables the button but leaves it visible.
    if (isUnlocked) UIManager::SetButtonInteractable(BuildBtn, prospects.hasRight);
}

void AllianceTerritoryNormalBuildingItem::ShowCondition() {
    ValueText->SetText(condition_.isFallen ? "" : condition_.DurabilityText());
    if (!condition_.isFallen) return;
    TimeText->SetText(condition_.WaitText());
    // ShowRecord has hidden the button; it comes back here as soon as the wait is over, without a
    // new record being needed.
    BuildBtn->Owner().SetActive(condition_.recovery.IsOver());
}

void AllianceTerritoryNormalBuildingItem::BuildNow() {
    // The rank has to be checked here too, because ShowCondition brings the button back after a
    // recovery without looking at the rank.
    if (!TerritoryScreens::Prospects(building).hasRight)
        return UIManager::ShowNoticeByLangueKey("Tips.LowRightLeagueBuilding");
    Model<AllianceModel>()->BuildNow(building, static_cast<int>(Msg::CostType::Money), 0);
}

void AllianceTerritoryNormalBuildingItem::OpenBuildDetail() {
    UIManager::OpenPopupByName(UIName::UI_AllianceBuildingDetail_win, {building});
}
