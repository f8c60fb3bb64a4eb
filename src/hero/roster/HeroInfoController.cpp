/*
 * Fills the window of one hero and keeps it current. mHeroData holds the record on show: opening,
 * paging and resuming replace it and run RefreshUI, which also renews the model, while a change in
 * HeroModel redraws just the tabs, the header and the page. The header may show a fully developed
 * copy, whereas the pages receive the real record. InitUIData must run first, because most of the
 * other steps read mHeroData without a check.
 */
#include "hero/roster/HeroInfoController.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/scene/BlockButtonModel.h"
#include "core/OvrenEventManager.h"
#include "gds/HeroNew.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "net/ModelManager.h"
#include "ui/windows/InfoUiBase.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

BIND(HeroInfoController, InfoUis, btnOverView, btnCombo, TabObj, BottomObj, HeroBackImage, RareTipShows, ShowOrigin,
     RedTipShows, heroName, HeroRare, GrowthText, TroopTypeText, GrowthImage, TroopTypeImage, ShowGrowType,
     ShowSoldierType, StartObjs, QulityImages, ClickLeftBtn, ClickRightBtn, ShowOverView, ShowStarup, ShowAttribute,
     ShowCombo)

void HeroInfoController::CallAndWelcome(int heroId, const Delegate<void()>& joined) {
    Model<HeroModel>()->CallHero(heroId, [heroId, joined] {
        joined();
        // Looks the hero up inside the callback, because GetOwnHeroDataForId finds nothing until
        // the hero has joined.
        UIManager::OpenPopupByName(UIName::UI_GetHeroShow, {Model<HeroModel>()->GetOwnHeroDataForId(heroId)});
    });
}

int HeroInfoController::FindHeroFor(const std::vector<Ref<ItemInfoEntity>>& items) {
    const auto heroes = Model<HeroModel>();
    // The first match in table order wins. The check of `hero` matters for rows that HeroModel
    // doesn't offer to the player: they have no record in either of its maps.
    for (const auto& [id, row] : HeroNewManager::Instance()->GetAllDataDict())
        if (std::ranges::count(items, row->GetHeroFragment(), &ItemInfoEntity::id) > 0 &&
            !heroes->GetOwnHeroDataForId(id))
            if (const auto hero = heroes->GetHeroDataForId(id); hero && heroes->IsCanCallHero(*hero)) return id;
    return 0;
}

void HeroInfoController::InitUIData(const Values& parameters) {
    UIManager::GetModelObject();  // creates the model viewer if the scene has none
    Model<HeroModel>()->RegisterDataNotify({this, &HeroInfoController::OnHeroesChanged});
    AddEventHandler(EventName::HeroLeftButton, &HeroInfoController::ClickLeftBtn);
    AddEventHandler(EventName::HeroRightButton, &HeroInfoController::ClickRightBtn);
    for (const auto& sign : {GrowthImage, TroopTypeImage})
        GetComponent<UIMaskManager>()->AddClickArea(sign->Owner().Parent()->Rect());
    mHeroData = parameters[0].As<Ref<HeroData>>();
    RefreshUI();
}

// Refreshes the page, because the hero may have grown in a window above this one.
void HeroInfoController::OnResume() {
    BaseUI::OnResume();
    // Undoes CloseAll; nothing else in this class shows the panel again.
    BottomObj->SetActive(true);
    mHeroData = Model<HeroModel>()->GetHeroDataForId(mHeroData->heroId);
    RefreshUI();
}

// Refreshes the page if its hero has changed. The new record may arrive late, when the window that has developed the
// hero is already closed.
void HeroInfoController::OnHeroesChanged() {
    // Comparing the objects is enough, because HeroModel keeps the same object while the server's
    // record is unchanged and creates a new one otherwise.
    const auto before = std::exchange(mHeroData, Model<HeroModel>()->GetHeroDataForId(mHeroData->heroId));
    // If another window is on top, the new record is stored but not drawn; OnResume draws it
    // later.
    if (before == mHeroData || UIManager::GetCurrentUI() != Handle<BaseUI>(this)) return;
    ShowTabs();
    ShowHeader();
    ShowCurrentPage();
}

void HeroInfoController::CloseAll() { BottomObj->SetActive(false); }

void HeroInfoController::ShowOrigin(int type) {
    if (type == 1) BlockButtonModel::OpenOrigionUi({mHeroData->gdsHero->GetHeroFragment()});
}

void HeroInfoController::OnDestroy() {
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    BaseUI::OnDestroy();
}

void HeroInfoController::ShowBeside(int offset) {
    // Moves within the lists that GetViewListHeroDatasByDuty created last, so paging keeps to
    // their duty. A hero who is in neither list stays on show.
    mHeroData = Model<HeroModel>()->GetHeroBeside(mHeroData->heroId, offset);
    RefreshUI();
}

void HeroInfoController::RefreshUI() {
    Model<HeroModel>()->InitSelectHeroData(mHeroData);
    // Sent before Display_Model, so that it concerns the previous hero's model and not the new
    // one.
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    OvrenEventManager::SendMessage(EventName::Display_Model, mHeroData->gdsHero);
    ShowTabs();
    ShowHeader();
    ShowCurrentPage();
}

void HeroInfoController::ShowTabs() {
    TabObj->SetActive(mHeroData->IsHaveHero);
    const auto& combos = mHeroData->gdsHero->GetHeroCombo();
    // A list that starts with 0 counts as having no combo, just like an empty one.
    const bool hasCombo = !combos.empty() && combos.front() != 0;
    btnCombo->Owner().SetActive(hasCombo);
    if (!hasCombo && btnCombo->IsOn()) btnOverView->SetOn(true);
}

void HeroInfoController::ShowHeader() {
    // The real record of a hero who hasn't joined has level 0 and no stars, so background, name,
    // stars and quality steps come from the developed copy.
    const auto shown = mHeroData->IsHaveHero ? mHeroData : HeroModel::SetUnownHeroShow(mHeroData->heroId);
    HeroBackImage->SetSprite(shown->GetHeroQulityLevelBackGroundIcon());
    ShowRarityMarks(RareTipShows, *shown);
    heroName->SetText(shown->GetHeroNameWithQuality());
    HeroRare->SetText(mHeroData->GetHeroRareName());
    GrowthImage->SetSprite(mHeroData->GetDutyIcon());
    GrowthText->SetText(mHeroData->GetDutyName());
    TroopTypeImage->SetSprite(mHeroData->GetTroopTypeIcon());
    TroopTypeText->SetText(mHeroData->GetTroopTypeName());
    ShowFirst(StartObjs, shown->star);
    ShowQualitySteps(QulityImages, shown.Get());

    const auto heroes = Model<HeroModel>();
    RedTipShows.at(0)->SetActive(heroes->IsCanUpColor(*shown));
    RedTipShows.at(1)->SetActive(heroes->IsCanUpStar(*shown));
}

void HeroInfoController::ShowGrowType(Handle<SceneObject> anchor) {
    OpenAttributeTips(mHeroData->gdsHero->GetGrowthTypeTips(), *anchor);
}

void HeroInfoController::ShowSoldierType(Handle<SceneObject> anchor) {
    OpenAttributeTips(mHeroData->gdsHero->GetSoldiertypeTips(), *anchor);
}

void HeroInfoController::ShowPage(bool isOn, Page page) {
    // The tab that is switched off calls this too, with `isOn` false, and must not become the
    // current page. Calls before InitUIData has set mHeroData are dropped as well.
    if (!isOn || !mHeroData) return;
    currentType = page;
    ShowCurrentPage();
}

void HeroInfoController::ShowCurrentPage() {
    // InfoUis must hold its pages in the order of the enum Page: a hero who hasn't joined gets
    // InfoUis[4]. currentType stays untouched, so the chosen page appears once the hero has
    // joined.
    const size_t current = mHeroData->IsHaveHero ? currentType : kNotHad;
    for (size_t page = 0; page < InfoUis.size(); ++page)
        if (page != current) InfoUis[page]->Hide();
    InfoUis[current]->InitUIData({mHeroData});
}
