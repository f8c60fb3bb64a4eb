/*
 * Shows a hero on the rampart or a button for adding one, and requests the hero's removal. SetHero
 * switches between the two states; OnClickCancle goes through BuildingInfoModel, whose callback
 * OnHeroGone empties the cell before it calls the function set by SetCanelCB.
 */
#include "hero/offices/DefenseHeroCell.h"

#include "city/buildings/BuildingInfoModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(DefenseHeroCell, heroObj, addBtn, OnClickAdd, OnClickCancle)

void DefenseHeroCell::SetHero(const Ref<HeroData>& hero) {
    mHeroData = hero;
    heroObj->SetActive(bool(hero));
    addBtn->Owner().SetActive(!hero);
    if (hero) return ChangeData(mIndex, hero);
    const auto isIdle = [](const auto& entry) { return entry.second->teamStatus == TeamStatus_Idle; };
    const bool hasIdle = std::ranges::any_of(Model<HeroModel>()->GetOwnHeroDatas(), isIdle);
    // Without an idle hero there is nobody to add, so the button is greyed out.
    UIManager::SetButtonInteractableWithGray(addBtn, /*isGray=*/!hasIdle);
}

void DefenseHeroCell::OnClickAdd() { UIManager::OpenMenuUI(UIName::UI_DefenseHeroChoose, {GetMyIndex()}); }

void DefenseHeroCell::OnClickCancle() {
    Model<BuildingInfoModel>()->ChangeDefenseHero(mHeroData->heroId, /*add=*/false,
                                                  Delegate<void()>(this, &DefenseHeroCell::OnHeroGone));
}

void DefenseHeroCell::OnHeroGone() {
    SetHero(nullptr);
    onClickCanel();
}
