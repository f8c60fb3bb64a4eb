/*
 * Shows the player's saved formations and saves the current march into one of their places. The
 * editor fills each place from TeamInfoModel by its index, and a chosen place is written by
 * WorldMarchContainer, after a question if it's already taken. Saving and cancelling both end in
 * CancleSaveGround, which hands control back to the dispatch window.
 */
#include "world/marches/dispatch/MarchTroopEditor.h"

#include "city/troops/TeamInfoModel.h"
#include "core/OvrenUtils.h"
#include "gds/Army.h"
#include "hero/roster/HeroIconItem.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/MarchUiInfo.h"
#include "world/marches/dispatch/WorldMarchContainer.h"

BIND(MarchToggle, disableGo, enableGo, clickGo)
BIND(MarchTroopGroudItem, heroIcons, powerText, soldierCountText, groudGo, emptyGo)
BIND(MarchTroopEditor, grouds, OnSaveGround, CancleSaveGround)

void MarchToggle::SetToggleEnable(bool enable) {
    disableGo->SetActive(!enable);
    enableGo->SetActive(enable);
    if (!enable) clickGo->SetActive(false);
}

void MarchToggle::OnClickToggle(bool bClick) {
    // An active disableGo marks a place without a formation. Such a place ignores the click, so
    // neither of the other two pictures appears over it.
    if (disableGo->IsActive()) return;
    enableGo->SetActive(!bClick);
    clickGo->SetActive(bClick);
}

void MarchTroopGroudItem::InitGroud(const Ref<Msg::Team>& team) {
    groudGo->SetActive(team != nullptr);
    emptyGo->SetActive(!team);
    if (team) InitHero(*team);
}

void MarchTroopGroudItem::InitHero(const Msg::Team& team) {
    int64_t soldiers = 0, power = 0;
    for (const auto& troop : team.troops) {
        soldiers += troop->count;
        // The product is taken in 64 bits, and the hundredth part is cut to a whole number for
        // each kind separately. 33 soldiers of power 5 give 165, so 1 point; two such kinds add 2,
        // not 3.
        if (const auto kind = ArmyManager::Instance()->GetDataByID(troop->troopId))
            power += static_cast<int64_t>(static_cast<float>(int64_t{troop->count} * kind->GetPower()) * 0.01f);
    }
    for (size_t slot = 0; slot < heroIcons.size(); ++slot) {
        // A slot beyond the saved heroes, or with a hero the player doesn't own, gets null and
        // adds no power.
        const auto hero = slot < team.hero.size() ? Model<HeroModel>()->GetOwnHeroDataForId(team.hero[slot]) : nullptr;
        if (hero) power += hero->GetCombateValue();
        heroIcons[slot]->InitHeroIcon(hero);
    }
    soldierCountText->SetText(OvrenUtils::GetStrForNumber(soldiers));
    powerText->SetText(OvrenUtils::GetStrForNumber(power));
}

void MarchTroopEditor::InitGround() {
    for (int index = 0; const auto& place : grouds) place->InitGroud(Model<TeamInfoModel>()->GetTeamById(index++));
}

void MarchTroopEditor::OnSaveGround(int index) {
    // Captures the index by value, because the popup may run this after OnSaveGround has returned.
    const auto save = [this, index] {
        WorldMarchContainer::Instance()->SaveGround(index);
        CancleSaveGround();
    };
    // A free place is saved at once; a taken one needs the player's consent. The popup counts
    // places from one, so index 0 is shown as 1.
    if (!Model<TeamInfoModel>()->GetTeamById(index)) return save();
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Tips.ReplaceFormation", {index + 1}), 0,
                                   LocalizationMgr::GetTextForKey("Btn.go")},
                                  {this, save});
}

void MarchTroopEditor::CancleSaveGround() {
    // OnShowGroudSave sets marchUi before it shows the editor.
    if (marchUi) marchUi->OnHideGroudSave();
}
