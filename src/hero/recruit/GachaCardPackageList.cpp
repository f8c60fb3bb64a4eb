/*
 * Shows the possible results of one pool at a time, under two tabs. Choosing a tab makes
 * GachaModel rebuild its card list and then fills the cells, which look up their cards in the
 * model by index. Filled and tapped cells come back through OnClickItem.
 */
#include "hero/recruit/GachaCardPackageList.h"

#include "gds/ItemNew.h"
#include "hero/recruit/GachaCards.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIMaskManager.h"

BIND(GachaCardPackageList, ListToggles, heroChances, scrollItemCard, maskManager, OnValueChangeNor, OnValueChangeRare)

void GachaCardPackageList::InitUIData(const Values& parameters) {
    const int pool = parameters[0].As<int>();
    Model<GachaModel>()->InitGacha();  // the main ship may have grown since the window below was opened
    scrollItemCard->RegisterHandler({this, &GachaCardPackageList::OnClickItem});
    // If the toggle is already on, the list is filled by a direct call; otherwise SetOn leaves
    // that to the change handlers.
    ListToggles.at(pool)->IsOn() ? OnTab(pool, true) : ListToggles.at(pool)->SetOn(true);
}

void GachaCardPackageList::OnValueChangeNor(bool isCheck) { OnTab(GachaModel::Common, isCheck); }
void GachaCardPackageList::OnValueChangeRare(bool isCheck) { OnTab(GachaModel::Golden, isCheck); }

void GachaCardPackageList::OnTab(int pool, bool isCheck) {
    if (isCheck) RefreshData(pool);
    // The chosen tab can't be tapped again until it has been switched off.
    ListToggles.at(pool)->SetInteractable(!isCheck);
}

void GachaCardPackageList::RefreshData(int pool) {
    const auto model = Model<GachaModel>();
    const auto group = model->GetGachaGroupInfoByIndex(pool);
    maskManager->ClearAllClickArea();
    scrollItemCard->ClearCells();
    if (!group) return;
    // Must run before FillCells, because the cells read card and chance from the model rather than
    // from the value passed to them.
    model->GetGroupIdList(*group->gachaInfo);
    FillCells(scrollItemCard, model->GetItemeCards());
    ShowHeroChances(pool);
}

void GachaCardPackageList::ShowHeroChances(int pool) {
    constexpr int kBestRarity = 5;
    std::string chances;
    // Each step wraps the text so far: rarities 5, 4 and 3 give ListAndNext(ListAndNext(5, 4), 3).
    // Rarities without a chance are skipped.
    for (int rarity = kBestRarity; rarity > 0; --rarity) {
        const double chance = Model<GachaModel>()->ChanceOfHero(pool, rarity);
        if (chance <= 0) continue;
        const auto one = Word("UI.NameAndNumber", {HeroModel::GetHeroRareName(rarity), GachaModel::ChanceText(chance)});
        chances = chances.empty() ? one : Word("UI.ListAndNext", {chances, one});
    }
    heroChances->SetText(chances.empty() ? Word("UI.SupplyCallHint") : Word("UI.HeroChances", {chances}));
}

void GachaCardPackageList::OnClickItem(Handle<BaseItemData> cell) { GachaCardPackageItem::Answer(cell, *maskManager); }
