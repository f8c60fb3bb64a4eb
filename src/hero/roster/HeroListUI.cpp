#include "hero/roster/HeroListUI.h"

#include "core/OvrenEventManager.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Toggle.h"
#include "hero/roster/HeroItem.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/effects/OUIAnimation.h"
#include "ui/widgets/CellName.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(HeroListUI, db, Scroll, GridOwn, UnownHeroTip, GridUnown, loop, OnDbValueChange, Train)
TEMPLATES(HeroListUI, "HeroView")

void HeroListUI::InitUIData(const Values&) {
    Model<HeroModel>()->RegisterDataNotify({this, &HeroListUI::RefreshHeroListInfo});
    RefreshHeroListInfo();
}

void HeroListUI::Train() { UIManager::OpenMenuUI(UIName::UI_TrainTroop); }

void HeroListUI::DealCards() {
    static constexpr float kBetweenCards = 0.05f;
    for (const auto* cells : {&OwnHeroItems, &UnownHeroItems})
        for (const auto& [place, cell] : *cells)
            if (cell->animation && cell->Owner().IsActiveInScene())
                cell->animation->OnPlayEnter(static_cast<float>(place + 1) * kBetweenCards);
}

void HeroListUI::OnResume() {
    BaseUI::OnResume();
    RefreshHeroListInfo();
    OvrenEventManager::SendMessage(EventName::Destory_Model);
}

void HeroListUI::OnDestroy() {
    if (const auto heroes = Model<HeroModel>()) heroes->UnRegisterDataNotify({this, &HeroListUI::RefreshHeroListInfo});
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    BaseUI::OnDestroy();
}

void HeroListUI::RefreshHeroListInfo() {
    if (!Owner().IsActiveInScene()) return;  // it looks again when it is seen again
    OnDbValueChange();
}

void HeroListUI::OnDbValueChange() {
    const auto chosen = std::ranges::find_if(db, [](const auto& tab) { return tab->IsOn(); });
    const auto heroes = Model<HeroModel>();
    heroes->GetViewListHeroDatasByDuty(chosen == db.end() ? 0 : static_cast<int>(chosen - db.begin()));
    const bool isOneList = heroes->HeroDatasLow().empty();
    loop->Owner().SetActive(isOneList);
    Scroll->Owner().SetActive(!isOneList);
    if (isOneList) return FillCells(loop, heroes->HeroDatasUp());
    ShowHeroes(heroes->HeroDatasUp(), GridOwn, OwnHeroItems);
    ShowHeroes(heroes->HeroDatasLow(), GridUnown, UnownHeroItems);
    Scroll->SetPositionAlong(Axis::Vertical, 1);
    if (loop->IsPlayAnimation) DealCards();
}

void HeroListUI::ShowHeroes(const std::vector<Ref<HeroData>>& heroes, const Handle<SceneObject>& grid,
                            OvrenUtils::Cells& cells) {
    grid->SetActive(!heroes.empty());
    OvrenUtils::AddItems(heroes, grid, cells, CellName::HeroViewCell);
}

// ---- For the tutorial

int HeroListUI::FindInList(const Value& heroId) const {
    const auto& heroes = Model<HeroModel>()->HeroDatasUp();
    const auto found = std::ranges::find(heroes, heroId.As<int>(), &HeroData::heroId);
    return found == heroes.end() ? -1 : static_cast<int>(found - heroes.begin());
}

Handle<BaseItemData> HeroListUI::GetCellObject(const Value& heroId) {
    if (loop->Owner().IsActive()) {
        const auto cell = loop->ScrollToShowIndex(std::max(0, FindInList(heroId)));
        return cell ? cell->GetComponent<BaseItemData>() : nullptr;
    }
    for (const auto* cells : {&OwnHeroItems, &UnownHeroItems})
        for (const auto& [place, cell] : *cells)
            if (cell->Owner().IsActive() && Cast<HeroItem>(cell)->GetHeroData()->heroId == heroId.As<int>())
                return cell;
    return OwnHeroItems.empty() ? nullptr : OwnHeroItems.begin()->second;
}

void HeroListUI::ScrollToCell(const Value& heroId) {
    static constexpr float kAtOnce = 200000;
    if (loop->Owner().IsActive()) return loop->SrollToCell(FindInList(heroId), kAtOnce, /*isUseTime=*/true);
    const auto cell = GetCellObject(heroId);
    const auto content = Scroll->Content();
    if (!cell || !content) return;
    const float height = content->Height(), view = Scroll->Viewport().Height();
    const float below = content->Owner().PointToLocal(cell->Owner().Position()).y - content->LocalRect().y;
    if (height > view)
        Scroll->SetPositionAlong(Axis::Vertical, std::clamp((below - view / 2) / (height - view), 0.f, 1.f));
}
