/*
 * Lists the idle heroes and then the guards, keeps one cell selected, and reports the choice
 * through MarchHero_Select. InitUIData fills the list and selects its first cell; later choices
 * arrive in ShowItemData, which passes only idle heroes on to OnSelectHero. OnClickSelect sends
 * the selected hero, while CloseUI sends the event without one.
 */
#include "hero/offices/DefenseHeroChoose.h"

#include "core/EventName.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "hero/offices/DefenseHeroChooseItem.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"
#include "world/marches/heroes/MarchHeroChooseDetail.h"
#include "world/marches/heroes/MarchHeroChooseItem.h"

BIND(DefenseHeroChoose, heroScroll, marchChooseDetail, OnClickSelect)

void DefenseHeroChoose::InitUIData(const Values&) {
    marchChooseDetail->Owner().SetActive(false);
    OnDefaultSelect();
}

void DefenseHeroChoose::OnDefaultSelect() {
    std::vector<Ref<MarchHeroChooseEntity>> entries;
    const auto add = [&](TeamStatus status) {
        for (const auto& [id, hero] : Model<HeroModel>()->GetOwnHeroDatas())
            if (hero->teamStatus == status) entries.push_back(MakeRef(MarchHeroChooseEntity{.heroData = hero}));
    };
    add(TeamStatus_Idle);
    std::ranges::stable_sort(
        entries, [](const auto& one, const auto& other) { return one->heroData->CompareTo(*other->heroData) < 0; });
    // Guards are added after the sort, so they stay behind the idle heroes. Heroes with any other
    // status are not listed.
    add(TeamStatus_Guard);
    heroScroll->RegisterHandler({this, &DefenseHeroChoose::ShowItemData});
    FillCells(heroScroll, entries);
    // An empty list has no first cell; the detail panel then stays hidden.
    if (const auto first = heroScroll->GetCellPositionForIndex(0))
        OnSelectHero(first->GetComponent<DefenseHeroChooseItem>());
}

void DefenseHeroChoose::ShowItemData(Handle<BaseItemData> cell) {
    const auto item = Cast<DefenseHeroChooseItem>(cell);
    if (item && item->GetHeroData()->teamStatus == TeamStatus_Idle) OnSelectHero(item);
}

void DefenseHeroChoose::OnSelectHero(const Handle<DefenseHeroChooseItem>& cell) {
    marchChooseDetail->Owner().SetActive(true);
    // The old cell is deselected before the new one is selected. If both are the same cell,
    // Select(true) runs last and the mark stays on.
    if (preHeroChooseItem) preHeroChooseItem->Select(false);
    preHeroChooseItem = cell;
    cell->Select(true);
    selectedHero = cell->GetHeroData();
    marchChooseDetail->SelectHero(selectedHero);
}

void DefenseHeroChoose::OnClickSelect() {
    OvrenDebug::Log(fmt::format("OnClickSelect1:{}", selectedHero ? selectedHero->heroId : 0));
    // The exchange empties selectedHero, so a repeated call can't send the same choice twice.
    if (const auto hero = std::exchange(selectedHero, nullptr))
        OvrenEventManager::SendMessage(EventName::MarchHero_Select, hero);
    CloseImmediate(false);
}

void DefenseHeroChoose::CloseUI() {
    OvrenEventManager::SendMessage(EventName::MarchHero_Select);
    BaseUI::CloseUI();
}
