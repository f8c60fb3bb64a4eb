/*
 * Sorts the player's soldiers into three groups and shows the one whose tab is on. UpdateTroop
 * rebuilds all groups when the window opens and when soldiers change, then draws the current one.
 * OnToggle only switches the index and draws from the stored groups.
 */
#include "city/troops/TroopAllDetailUIInfo.h"

#include "city/screen/EffectModel.h"
#include "city/troops/TroopModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "rules/TroopPrice.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "world/model/WorldItemModel.h"

BIND(TroopAllDetailUIInfo, loop, tabs, tabText, totalNameText, totalSoilderText, powerNameText, ownerPowerText,
     woundedSoilderText, noTroops, OnToggle)

namespace {

struct Titles {
    const char *count, *power;
};
// The rows follow the indexes of groups_: all, at home, in marches.
constexpr Titles kTitles[] = {{"UI.Population", "UI.Power"},
                              {"UI.BaseTroopsNumber", "UI.BaseTroopsPower"},
                              {"UI.SendTroopsNumber", "UI.SendTroopsPower"}};

// Returns whether `a` stands before `b` in the list: the best ranks come first.
bool ComesBefore(const UnitCellData& a, const UnitCellData& b) {
    // The last two digits of an id are its rank, and equal ranks go by ascending id: 204, 305 and
    // 105 become 105, 305, 204.
    return std::pair(-(a.id % 100), a.id) < std::pair(-(b.id % 100), b.id);
}

std::vector<UnitCellData> ListOf(const TroopModel::Troops& troops) {
    std::vector<UnitCellData> units;
    for (const auto& [id, count] : troops) units.push_back({id, count});
    std::sort(units.begin(), units.end(), ComesBefore);
    return units;
}

}  // namespace

void TroopAllDetailUIInfo::InitUIData(const Values&) {
    AddEventHandler(EventName::RefreshSoldierInfo, &TroopAllDetailUIInfo::UpdateTroop);
    UpdateTroop();
    // The groups are filled before this, because switching the tab on may call OnToggle.
    tabs.front()->SetOn(true);
}

void TroopAllDetailUIInfo::UpdateTroop() {
    const auto model = Model<TroopModel>();
    const auto &home = model->GetTroops(), &marches = model->GetMarchTroops();
    auto all = home;
    // Replaces the count instead of adding to it, as the total already includes those at home: 100
    // there and 40 in marches give 140. Kinds that are only in marches are added here.
    for (const auto& [id, count] : marches) all.Set(id, model->GetTotalTroopById(id));

    groups_[1] = {ListOf(home), TroopModel::CountOf(home), TroopPower(home)};
    groups_[2] = {ListOf(marches), TroopModel::CountOf(marches), TroopPower(marches)};
    groups_[0] = {ListOf(all), groups_[1].count + groups_[2].count, groups_[1].power + groups_[2].power};

    const auto effects = Model<EffectModel>();
    woundedSoilderText->SetText(
        OvrenUtils::OutOf(TroopModel::CountOf(model->GetWoundedSoiders()), effects->GetInjuredLimit()));
    tabText->SetText(LocalizationMgr::GetTextForKey(
        "Tab.SendTroopsNumber", {Model<WorldItemModel>()->RealMarchTroopCount(), effects->GetMaxMarchingQueue()}));
    ShowGroup();
}

void TroopAllDetailUIInfo::OnToggle(int index) {
    // A tab that goes off is ignored, or it would replace the list of the one just chosen.
    if (!tabs.at(index)->IsOn()) return;
    shown_ = index;
    loop->ClearCells();
    ShowGroup();
}

void TroopAllDetailUIInfo::ShowGroup() {
    const Group& group = groups_[shown_];
    FillCells(loop, group.units);
    noTroops->SetActive(group.units.empty());
    totalNameText->SetText(LocalizationMgr::GetTextForKey(kTitles[shown_].count));
    powerNameText->SetText(LocalizationMgr::GetTextForKey(kTitles[shown_].power));
    totalSoilderText->SetText(OvrenUtils::GetStrForNumber(group.count));
    ownerPowerText->SetText(OvrenUtils::GetStrForNumber(group.power));
}
