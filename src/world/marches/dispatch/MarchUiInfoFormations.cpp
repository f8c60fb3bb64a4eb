/*
 * Loads saved formations into the march and switches between the march's details and the editor
 * that saves them. OnSelectGroud puts in the heroes first, recalculates the limits, then adds
 * soldiers as far as they are at home. LoadHeroes and LoadTroops return what couldn't come along,
 * which decides both the panel of missing units and the notice. Toggles and formations share one
 * index, counted from zero.
 */
#include "city/troops/TeamInfoModel.h"
#include "core/AudioManager.h"
#include "gds/Army.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/InfoUiBase.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/MarchDetail.h"
#include "world/marches/dispatch/MarchTroopEditor.h"
#include "world/marches/dispatch/MarchUiInfo.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

static void TellOfLoading(int index, bool lacksHeroes, bool lacksTroops) {
    if (lacksHeroes)
        UIManager::ShowNoticeByLangueKey(lacksTroops ? "Tips.ProgrammeLowHeroArmy" : "Tips.ProgrammeLowHero");
    else if (lacksTroops)
        UIManager::ShowNoticeByLangueKey("Tips.ProgrammeLowArmy");
    else
        UIManager::ShowNoticeByLangueKey("Tips.ProgrammeLoadSuccess", {index + 1});
    AudioManager::PlaySfx(AudioManager::ToggleSound);  // otherwise the notice would sound like a refusal
}

void MarchUiInfo::UpdateGroudToggle() {
    // One kind of soldiers leaves nothing to arrange, so the formations are hidden then, unless at
    // least one is already saved.
    bool isUseful = Model<WorldItemModel>()->solierList.size() > 1;
    for (int index = 0; const auto& toggle : groundToggles) {
        const bool isSaved = Model<TeamInfoModel>()->GetTeamById(index++) != nullptr;
        toggle->SetToggleEnable(isSaved);
        isUseful |= isSaved;
    }
    // If the formations are shown, the layout below uses their first child, so plans must have
    // one.
    plans->SetActive(isUseful);
    // The figures end above the titan, the formations or the buttons.
    marchDetail->EndAbove(titanMarch && titanMarch->IsActive() ? titanMarch->Rect()
                          : isUseful                           ? plans->Children().front()->Rect()
                                                               : nullptr);
}

void MarchUiInfo::OnShowGroudSave() {
    marchDefault->Hide();
    detailGo->SetActive(false);
    // The editor returns through marchUi, so this is set before the player can press anything in
    // it. InitGround runs at each opening and shows the formations as they are now.
    groundItem->marchUi = this;
    groundItem->Owner().SetActive(true);
    groundItem->InitGround();
}

void MarchUiInfo::OnHideGroudSave() {
    detailGo->SetActive(true);
    groundItem->Owner().SetActive(false);
    // The player may just have saved a formation, so the toggles are brought up to date on the way
    // back.
    UpdateGroudToggle();
}

void MarchUiInfo::OnSelectGroud(int index) {
    marchDefault->Hide();
    const auto team = Model<TeamInfoModel>()->GetTeamById(index);
    if (!team) return UIManager::ShowNoticeByLangueKey("Tips.NotSetTroop");
    // Marks the chosen toggle and unmarks the others: for index 1, the second gets true and the
    // rest get false.
    for (int other = 0; const auto& toggle : groundToggles) toggle->OnClickToggle(other++ == index);

    const Values busyHeroes = LoadHeroes(*team);
    CollectHeroAttribute(false);  // must come before the troops, because the heroes decide how many may march
    const Values shortTroops = LoadTroops(*team);
    marchDetail->UpdateCount(true);
    soldierScroll->ShowItems();
    selectGround = index;

    // The panel receives one list with two sorts of values: hero ids first, then the saved troop
    // entries.
    Values missing = busyHeroes;
    missing.insert(missing.end(), shortTroops.begin(), shortTroops.end());
    if (!missing.empty()) {
        if (const auto anchor = marchDefaultParent->Child(index)) marchDefault->Owner().SetPosition(anchor->Position());
        marchDefault->InitUIData(missing);
    }
    TellOfLoading(index, !busyHeroes.empty(), !shortTroops.empty());
}

Values MarchUiInfo::LoadHeroes(const Msg::Team& team) {
    Values busy;
    for (int slot = 0; slot < WorldMarchContainer::kHeroSlots; ++slot) {
        // A formation with fewer heroes than slots gives 0 for the rest, which empties those
        // slots.
        const int id = slot < std::ssize(team.hero) ? team.hero[slot] : 0;
        const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(id);
        if (id != 0 && !hero) continue;
        const bool isBusy = hero && hero->teamStatus != TeamStatus_Idle;
        // A hero who isn't idle is reported, and the slot is left empty.
        if (isBusy) busy.push_back(id);
        ShowHero(slot, isBusy ? 0 : id);
    }
    return busy;
}

Values MarchUiInfo::LoadTroops(const Msg::Team& team) {
    WorldMarchContainer& draft = *WorldMarchContainer::Instance();
    draft.ClearSoldier();
    Values tooFew;
    int cur = 0;
    for (const auto& troop : team.troops) {
        const int available = Model<WorldItemModel>()->GetSoldiersAtHome(troop->troopId);
        // Takes what is at home, up to the saved number. If 500 are saved and 200 are at home, 200
        // march and the kind is reported as too few. With none at home, the kind is skipped
        // without a report.
        const int take = std::min(available, troop->count);
        if (take <= 0) continue;
        if (ArmyManager::Instance()->GetDataByID(troop->troopId)) draft.SetMarchSolider(cur, troop->troopId, take);
        if (available < troop->count) tooFew.push_back(troop);
        // Once the march is full, the remaining kinds are neither added nor reported.
        if (cur >= draft.SelfMaxSoldierNum) break;
    }
    return tooFew;
}
