/*
 * Lets the player put together a team, by hand or automatically, and sends it off once it meets
 * the conditions. The team is kept twice and both must stay in step: as `HeroDataSelect` in
 * HeroModel, which the candidates' marks and the conditions read, and as the slots on screen.
 * `Pick()` and `Drop()` change both together. A tap on a candidate runs through `Refrsh()` and
 * `Click()`, a tap on a slot through `CancleClick()`; after each change `SetCondition()` checks
 * the team again and enables or disables the start button.
 */
#include "hero/offices/exploration/HeroArchaeologyChooseUi.h"

#include "gds/HeroArchaeology.h"
#include "hero/offices/exploration/HeroArchaeologyChooseCells.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

BIND(HeroArchaeologyChooseUi, ArchaeologyButton, ConditionCells, FlightPosition, HeroSelects, IconImage, TaskName,
     LoopScroll, StarObjs, AutoSelect, Archaeology)

static HeroModel::Heroes& Picked() { return Model<HeroModel>()->HeroDataSelect; }

void HeroArchaeologyChooseUi::InitUIData(const Values& parameters) {
    heroArchaeology =
        HeroArchaeologyManager::Instance()->GetDataByID(parameters[0].As<Ref<Msg::ArchaeologysTask>>()->TaskId);
    LoopScroll->RegisterHandler({this, &HeroArchaeologyChooseUi::Refrsh});
    for (const auto& slot : HeroSelects) {
        slot->handlerItemData = {this, &HeroArchaeologyChooseUi::CancleClick};
        slot->SetEmety();
    }
    ShowFirst(HeroSelects, heroArchaeology->GetHeroNumTotal());
    TaskName->SetText(Word(heroArchaeology->GetName()));
    IconImage->SetSprite(HeroModel::GetHeroArchaeologyIcon(heroArchaeology->GetIcon()));
    ShowFirst(StarObjs, heroArchaeology->GetArchaeologyQuality());
    allDatas = Model<HeroModel>()->InitArchaeologyHeroDatas(*heroArchaeology);
    FillCells(LoopScroll, allDatas);
    SetCondition();
}

void HeroArchaeologyChooseUi::SetCondition() {
    isCan = Model<HeroModel>()->SetCondition(Picked(), *heroArchaeology);
    const auto& conditions = Model<HeroModel>()->GetConditionDatas();
    // Further cells are copies of the first, so the window needs at least one of them from the
    // start.
    const SceneObject& pattern = ConditionCells.front()->Owner();
    while (ConditionCells.size() < conditions.size())
        ConditionCells.push_back(pattern.Clone(pattern.Parent())->GetComponent<HeroArchaeologyConditionCell>());
    FillCells(ConditionCells, conditions);
    UIManager::SetButtonInteractable(ArchaeologyButton, isCan);
}

void HeroArchaeologyChooseUi::Refrsh(Handle<BaseItemData> cell) {
    Click(Cast<HeroArchaeologyChooseHeroCellInfo>(cell));
    SetCondition();
}

// Called after a tap on a candidate has changed the cell's selection. If the cell is now selected, adds its hero to the
// team; otherwise removes the hero. If the team is full, the cell is unselected again.
void HeroArchaeologyChooseUi::Click(const Candidate& cell) {
    const auto hero = cell->GetHeroData();
    if (!cell->IsSelected) return Drop(hero, cell->Owner());
    // Both checks are needed: a window with five slots still has a free one when an exploration
    // for three heroes has its three, and `Pick()` can't do without a free slot.
    if (std::ssize(Picked()) >= heroArchaeology->GetHeroNumTotal() || !SlotOf(nullptr)) return cell->CancleSelectItem();
    UIManager::HeroCardFlightEffectInArch(cell->Owner(), Pick(hero, cell->GetMyIndex()), FlightPosition, true, hero);
}

void HeroArchaeologyChooseUi::CancleClick(Handle<BaseItemData> slot) {
    const auto hero = Cast<HeroArchaeologyHeroSelected>(slot)->GetHeroData();
    const auto cells = CellsInSight();
    // If the hero's cell is in view, a tap on it is simulated, so that its mark disappears too and
    // the rest happens in `Refrsh()`.
    for (const Candidate& cell : cells)
        if (cell->GetHeroData() == hero && cell->IsSelected) return cell->OnClick();
    const bool isAbove = cells.empty() || slot->GetMyIndex() < std::ssize(cells) / 2;
    Drop(hero, isAbove ? LoopScroll->Content()->Owner() : cells.back()->Owner());
    SetCondition();
}

const SceneObject& HeroArchaeologyChooseUi::Pick(const Ref<HeroData>& hero, int placeInList) {
    // The first free slot is used, while the list grows at its end. After A, B, C, removing A and
    // adding D gives the slots D, B, C but the list B, C, D.
    const auto slot = SlotOf(nullptr);
    slot->SetItem(placeInList, hero);
    Picked().push_back(hero);
    return slot->Owner();
}

void HeroArchaeologyChooseUi::Drop(const Ref<HeroData>& hero, const SceneObject& flyTo) {
    const auto slot = SlotOf(hero);
    if (!slot) return;
    slot->SetEmety();
    std::erase(Picked(), hero);
    UIManager::HeroCardFlightEffectInArch(flyTo, slot->Owner(), FlightPosition, false, hero);
}

Handle<HeroArchaeologyHeroSelected> HeroArchaeologyChooseUi::SlotOf(const Ref<HeroData>& hero) const {
    // An empty slot returns a null hero, which is why a search for null finds the first free slot.
    const auto slot = std::ranges::find_if(HeroSelects, [&](const auto& each) { return each->GetHeroData() == hero; });
    return slot == HeroSelects.end() ? nullptr : *slot;
}

std::vector<HeroArchaeologyChooseUi::Candidate> HeroArchaeologyChooseUi::CellsInSight() const {
    return LoopScroll->Content()->Owner().GetComponentsInChildren<HeroArchaeologyChooseHeroCellInfo>();
}

void HeroArchaeologyChooseUi::AutoSelect() {
    if (isCan) return;
    // The search gets a copy, so the current team remains if no suitable one is found.
    HeroModel::Heroes team = Picked();
    Model<HeroModel>()->AutoArchaeology(allDatas, *heroArchaeology, team);
    if (!Model<HeroModel>()->IsCanArchaeology || team.size() > HeroSelects.size())
        return UIManager::ShowNoticeByLangueKey("UI.NoSuitableHero");
    AutoSelectItems(std::move(team));
}

// Replaces the whole team at once, so that no touch can interfere. The cards of heroes who are visible in the list fly
// to their slots.
void HeroArchaeologyChooseUi::AutoSelectItems(HeroModel::Heroes team) {
    // List and slots are emptied together, because `Click()` refuses a hero if either of them is
    // full.
    Picked().clear();
    for (const auto& slot : HeroSelects) slot->SetEmety();
    for (const Candidate& cell : CellsInSight()) {
        cell->CancleSelectItem();
        // Removing each visible hero from `team` leaves just those for the loop below who have no
        // cell in view.
        if (std::erase(team, cell->GetHeroData()) == 0) continue;
        cell->SelectItem();
        Click(cell);
    }
    // These heroes get their slots without a flying card. The position in `allDatas` becomes the
    // slot's index, as for a tapped candidate.
    for (const auto& hero : team) Pick(hero, static_cast<int>(std::ranges::find(allDatas, hero) - allDatas.begin()));
    SetCondition();
}

void HeroArchaeologyChooseUi::Archaeology() {
    if (!isCan) return UIManager::ShowNoticeByLangueKey("UI.ConditionsSatisfied");
    std::vector<int> ids;
    for (const auto& hero : Picked()) ids.push_back(hero->heroId);
    Model<HeroModel>()->StartArchaeologys(heroArchaeology->GetID(), ids, {this, &HeroArchaeologyChooseUi::OnStarted});
}

void HeroArchaeologyChooseUi::OnStarted() {
    UIManager::ShowNoticeByLangueKey("Tips.ExplorationForce");
    CloseImmediate(false);
}

void HeroArchaeologyChooseUi::OnExit() {
    BaseUI::OnExit();
    // The list belongs to HeroModel and outlives the window; heroes left in it would already be
    // marked as chosen when the window opens again.
    Picked().clear();
}
