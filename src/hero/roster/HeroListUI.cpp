/*
 * Shows the heroes of the chosen tab in one of two forms: a single loop list if the lower group is
 * empty, otherwise two grids of cards in one scroll view. Tabs, changes in HeroModel and resuming
 * all lead to ShowHeroes, which has the model create its lists anew and picks the form each time.
 * A tab also starts the entry animation and scrolls to the top. The functions at the end find a
 * hero's card for the tutorial in whichever form is active.
 */
#include "hero/roster/HeroListUI.h"

#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "engine/canvas/GridLayout.h"
#include "engine/controls/ScrollView.h"
#include "hero/roster/HeroItem.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/effects/OUIAnimation.h"
#include "ui/widgets/CellName.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(HeroListUI, db, Scroll, GridOwn, UnownHeroTip, GridUnown, loop, OnDbValueChange, Train)

static Handle<BaseItemData> NewCard(const GridLayout& grid) {
    return AssetManager::Instance()
        ->LoadPrefab(CellName::HeroViewCell)
        ->Instantiate(&grid.Owner())
        ->GetComponent<BaseItemData>();
}

void HeroListUI::InitUIData(const Values&) {
    Model<HeroModel>()->RegisterDataNotify({this, &HeroListUI::RefreshHeroListInfo});
    // Relies on the first tab being on already, because OnDbValueChange ignores a tab that is off.
    OnDbValueChange(duty);
}

void HeroListUI::Train() { UIManager::OpenMenuUI(UIName::UI_TrainTroop); }

void HeroListUI::OnResume() {
    BaseUI::OnResume();
    RefreshHeroListInfo();
    OvrenEventManager::SendMessage(EventName::Destory_Model);
}

void HeroListUI::OnDestroy() {
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    BaseUI::OnDestroy();
}

void HeroListUI::RefreshHeroListInfo() {
    // If the window is hidden, does nothing: it is refreshed when it is shown again.
    if (Owner().IsActiveInScene()) ShowHeroes(/*areEntering=*/false);
}

void HeroListUI::OnDbValueChange(int index) {
    if (!db.at(index)->IsOn()) return;  // the tab that is switched off also calls this function
    duty = index;
    loop->ClearCells();
    ShowHeroes(/*areEntering=*/true);
    // Position 1 is the top of the content and 0 its bottom; ScrollTo counts the same way.
    Scroll->SetPositionAlong(Axis::Vertical, 1);
}

void HeroListUI::ShowHeroes(bool areEntering) {
    const auto heroes = Model<HeroModel>();
    heroes->GetViewListHeroDatasByDuty(duty);
    const bool isOneList = heroes->HeroDatasLow().empty();
    loop->Owner().SetActive(isOneList);
    Scroll->Owner().SetActive(!isOneList);
    if (isOneList) return FillCells(loop, heroes->HeroDatasUp());
    Layout::RebuildMarked();  // brings the layout up to date, because the grids get their width from it
    RefreshHeroItem(heroes->HeroDatasUp(), *GridOwn, OwnHeroItems, areEntering);
    RefreshHeroItem(heroes->HeroDatasLow(), *GridUnown, UnownHeroItems, areEntering);
    RefreshList();
}

void HeroListUI::RefreshHeroItem(const std::vector<Ref<HeroData>>& heroes, GridLayout& grid, OvrenUtils::Cells& cards,
                                 bool areEntering) {
    static constexpr float kCardInterval = 0.05f;
    // Cards of heroes outside this group are hidden, not destroyed, and come back when their hero
    // does. A hero who changes groups gets a second card in the other grid, while the first stays
    // hidden.
    for (const auto& [id, card] : cards) card->Owner().SetActive(std::ranges::count(heroes, id, &HeroData::heroId) > 0);
    grid.Owner().Rect()->SetWidth(Scroll->Content()->Width());
    const int count = static_cast<int>(heroes.size());
    OvrenUtils::AutoFixContent(grid, count, *Scroll->Owner().Rect());
    OvrenUtils::SetLayoutGroupValue(grid, count);
    for (int place = 1; const auto& hero : heroes) {
        auto& card = cards[hero->heroId];
        if (!card) card = NewCard(grid);
        card->SetItem(hero->heroId, hero);
        // Moving each card to the end in turn leaves the cards in the order of `heroes`, even if
        // cards from an earlier refresh stood elsewhere.
        card->Owner().SetLastSibling();
        // The cards enter one after the other: the first waits 0.05 seconds, the third 0.15.
        const float wait = kCardInterval * static_cast<float>(place++);
        if (areEntering && loop->IsPlayAnimation && card->animation) card->animation->OnPlayEnter(wait);
    }
}

// Makes both grids and the separator between them as wide as the first grid's columns, so that the columns line up.
// Then updates their layout.
void HeroListUI::RefreshList() {
    for (UIRect* rect : {GridOwn->Owner().Rect(), GridUnown->Owner().Rect(), &*UnownHeroTip})
        OvrenUtils::SetLayoutGroupValue(*GridOwn, *rect);
    Layout::Rebuild(*Scroll->Content());
}

// ---- For the tutorial

int HeroListUI::FindInList(const Value& heroId) const {
    // Searches the upper group alone, which is all that the loop list shows, so the index is also
    // that of the cell.
    const auto& heroes = Model<HeroModel>()->HeroDatasUp();
    const auto found = std::ranges::find(heroes, heroId.As<int>(), &HeroData::heroId);
    return found == heroes.end() ? -1 : static_cast<int>(found - heroes.begin());
}

Handle<BaseItemData> HeroListUI::GetCellObject(const Value& heroId) {
    if (loop->Owner().IsActive()) {
        // A hero who isn't in the list gives -1, which becomes 0: the tutorial then gets the first
        // cell.
        const auto cell = loop->ScrollToShowIndex(std::max(0, FindInList(heroId)));
        return cell ? cell->GetComponent<BaseItemData>() : nullptr;
    }
    const auto card = FindCard(heroId.As<int>());
    if (card) ScrollTo(*card);
    return card;
}

// Skips hidden cards, since a hero who has changed groups has one in each map. If no visible card
// fits, returns that of the first hero in the upper group, or nothing if this group is empty.
Handle<BaseItemData> HeroListUI::FindCard(int heroId) {
    for (const auto* cards : {&OwnHeroItems, &UnownHeroItems})
        if (const auto card = cards->find(heroId); card != cards->end() && card->second->Owner().IsActive())
            return card->second;
    const auto& first = Model<HeroModel>()->HeroDatasUp();
    return first.empty() ? nullptr : OwnHeroItems[first.front()->heroId];
}

void HeroListUI::ScrollTo(const BaseItemData& card) {
    const auto content = Scroll->Content();
    const float height = content->Height(), view = Scroll->Viewport().Height();
    // Height of the card above the lower edge of the content.
    const float below = content->Owner().PointToLocal(card.Owner().Position()).y - content->LocalRect().y;
    // Brings the card to the middle of the view, as far as the ends allow. With a height of 1800,
    // a view of 800 and a card at 900, the position is (900 - 400) / 1000 = 0.5; a card at 1700
    // would give 1.3 and is held at 1. Content that fits into the view needs no scrolling, and the
    // check also keeps the divisor above 0.
    if (height > view)
        Scroll->SetPositionAlong(Axis::Vertical, std::clamp((below - view / 2) / (height - view), 0.f, 1.f));
}

void HeroListUI::ScrollToCell(const Value& heroId) {
    static constexpr float kAtOnce = 200000;
    if (loop->Owner().IsActive()) return loop->SrollToCell(FindInList(heroId), kAtOnce, /*isUseTime=*/true);
    // Called for its scrolling; the card it returns isn't needed here.
    GetCellObject(heroId);
}
