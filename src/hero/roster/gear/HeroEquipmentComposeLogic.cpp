/*
 * Offers the piece that fits an empty slot, and one of three ways to get it: put it on, compose
 * it, or look for its sources. ShowHero chooses the piece, which the other methods then rely on,
 * and ShowWays chooses the way. The buttons check the conditions again before they send an order.
 * Composing alone leads back to ShowHero, which shows the next way, while the orders that fill the
 * slot end in Finish and close the window.
 */
#include "hero/roster/gear/HeroEquipmentComposeLogic.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/scene/BlockButtonModel.h"
#include "core/OvrenUtils.h"
#include "gds/HeroColourItem.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "hero/roster/gear/EquipMaterialOriginItem.h"
#include "hero/roster/growth/UpLevelEffectData.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/AttributeTipsMask.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(HeroEquipmentComposeLogic, EquipImage, EquipQualityImage, EquipName, DescText, HaveText, LimitLevelText, NameText,
     Equips, LoopScroll, ScrollRectItems, ScrollRectItemsOrigin, ScrollRectOrigin, OnEquipButton, OneKeyButton,
     ComposeButton, OnEquip, OneKeyComposeAndEquip, Compose, ShowOrigion, ShowTips)

static std::string RedUnless(bool isEnough, int value) {
    return OvrenUtils::GetStringWithSpecialColor(value, isEnough ? "#FFFFFF" : "#FF0000");
}

// The bag counts items, so the piece's ToItemID is needed here, not its own id.
int HeroEquipmentComposeLogic::Count() const {
    return Model<BagModel>()->GetBagInfoForId(itemCompose->GetToItemID())->count;
}

bool HeroEquipmentComposeLogic::IsOldEnough() const { return mHeroData->level >= itemCompose->GetNeedHeroLevel(); }

void HeroEquipmentComposeLogic::InitUIData(const Values& parameters) {
    mHeroData = parameters[0].As<Ref<HeroData>>();
    // Without a second parameter, the slot stays the same.
    slotId = parameters[1].Or(slotId);
    Model<HeroModel>()->RegisterDataNotify({this, &HeroEquipmentComposeLogic::OnHeroesChanged});
    ShowHero();
}

// The response to this window's own order arrives together with the hero's new record, and closes the window by
// Finish. So the slot is only checked a moment later.
void HeroEquipmentComposeLogic::OnHeroesChanged() {
    constexpr double kResponseFollows = 0.3;
    // Several notifications in a row lead to a single check, 0.3 s after the first, because a
    // pending call is neither repeated nor postponed.
    if (!IsCallPending(&HeroEquipmentComposeLogic::CloseIfWorn))
        CallAfter(kResponseFollows, &HeroEquipmentComposeLogic::CloseIfWorn);
}

// This window offers a piece of equipment for an empty slot. Closes it if the slot has been filled since it was opened.
// That happens if the player tapped "Equip all" just before, and its response came later than the window.
void HeroEquipmentComposeLogic::CloseIfWorn() {
    // Asks the model for the current record by id, instead of relying on the one that the window
    // received when it was opened.
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(mHeroData->heroId);
    if (hero && hero->GetEquipmentid(slotId) > 0) CloseImmediate(false);
}

// Both conditions are needed for ShowHero: the slot must be empty, and there must be a piece for
// it, because ShowHero uses the piece without a check.
bool HeroEquipmentComposeLogic::CanGrow(const HeroData& hero) const {
    return hero.GetEquipmentid(slotId) == 0 && HeroModel::GetPieceFor(hero, slotId);
}

void HeroEquipmentComposeLogic::ShowHero() {
    itemCompose = HeroModel::GetPieceFor(*mHeroData, slotId);
    ShowPiece(*itemCompose, EquipImage, EquipQualityImage);
    EquipName->SetText(Word(itemCompose->GetName()));
    DescText->SetText(Word(itemCompose->GetShortDes()));
    LimitLevelText->SetText(Word("UI.LevelLimits", {RedUnless(IsOldEnough(), itemCompose->GetNeedHeroLevel())}));
    HaveText->SetText(Word("UI.HaveCount", {RedUnless(Count() > 0, Count())}));
    FillCells(LoopScroll, itemCompose->GetEffect());
    ShowWays();
}

// Shows the way to get the piece: put it on, compose it, or find it.
void HeroEquipmentComposeLogic::ShowWays() {
    // Having the piece isn't enough. With one in the bag, but a hero of level 10 and a limit of
    // 20, this is false, and the window shows the materials or the sources instead.
    const bool isCanEquip = Count() > 0 && IsOldEnough();
    // This only decides whether the materials are shown. Whether the player has enough of them is
    // `isComplete` below.
    const bool isMade = !isCanEquip && BagModel::CanComposeThisId(itemCompose->GetID());
    Equips.at(0)->SetActive(isMade);
    Equips.at(1)->SetActive(!isCanEquip && !isMade);
    // Stays visible but disabled while the player has to find the piece.
    OnEquipButton->Owner().SetActive(!isMade);
    OneKeyButton->Owner().SetActive(isMade);
    UIManager::SetButtonInteractable(OnEquipButton, isCanEquip);
    const bool isComplete = Model<BagModel>()->CanComposeEquipmentById(itemCompose->GetID());
    // Composing only takes the materials. The button that also puts the piece on needs the hero's
    // level as well, so a hero of too low a level can still compose in advance.
    ComposeButton->Owner().SetActive(isMade && isComplete);
    UIManager::SetButtonInteractable(OneKeyButton, isComplete && IsOldEnough());
    if (isMade)
        CanCompose();
    else if (!isCanEquip)
        FillCells(ScrollRectOrigin, itemCompose->GetItemSource());
}

void HeroEquipmentComposeLogic::CanCompose() {
    const auto &ids = itemCompose->GetNeedItemId(), &counts = itemCompose->GetNeedItemNum();
    std::vector<Ref<ItemInfoEntity>> materials;
    // The ids and the amounts belong together by index. An entry without a partner is left out.
    for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i)
        materials.push_back(MakeRef(ItemInfoEntity{.id = ids[i], .count = counts[i]}));
    // Forgets the chosen material, because the player may have switched to a hero whose piece has others.
    item = nullptr;
    ScrollRectItems->RegisterHandler({this, &HeroEquipmentComposeLogic::ShowItemCellOrigin});
    ScrollRectItems->ClearCells();
    FillCells(ScrollRectItems, materials);
}

void HeroEquipmentComposeLogic::ShowItemCellOrigin(Handle<BaseItemData> cell) {
    const auto chosen = Cast<EquipMaterialOriginItem>(cell);
    // A second tap on the chosen material only confirms the selection and doesn't load its sources
    // again.
    if (item == chosen) return item->SelectItem();
    // There is no earlier choice to undo after CanCompose has cleared it.
    if (item) item->CancleSelectItem();
    item = chosen;
    const auto material = HeroColourItemManager::Instance()->GetDataByID(item->GetEquipId());
    NameText->SetText(Word(material->GetName()));
    ScrollRectItemsOrigin->ClearCells();
    FillCells(ScrollRectItemsOrigin, material->GetItemSource());
}

void HeroEquipmentComposeLogic::ShowOrigion() { BlockButtonModel::OpenOrigionUi({itemCompose->GetToItemID()}); }

void HeroEquipmentComposeLogic::ShowMaterialOrigion(int material) {
    const auto& ids = itemCompose->GetNeedItemId();
    // `material` is an index into the recipe: with three materials, 0 to 2 are valid. Another
    // index, or an id without a row, opens nothing.
    if (const auto row = material >= 0 && material < std::ssize(ids)
                             ? HeroColourItemManager::Instance()->GetDataByID(ids[material])
                             : nullptr)
        BlockButtonModel::OpenOrigionUi({row->GetToItemID()});
}

void HeroEquipmentComposeLogic::ShowTips(Handle<SceneObject> element) {
    // An element without a mask is ignored.
    if (const auto mask = element->GetComponent<AttributeTipsMask>())
        mask->UpdateUiDatas({Word(itemCompose->GetDes())});
}

void HeroEquipmentComposeLogic::OnEquip() {
    // A missing piece is reported before a level that is too low, so the player sees one notice at
    // a time.
    if (Count() < 1) return UIManager::ShowNoticeByLangueKey("Tips.NotObtainedEquip");
    if (!IsOldEnough()) return UIManager::ShowNoticeByLangueKey("UI.InsufficientGrade");
    Model<HeroModel>()->OnHeroEquip(mHeroData->heroId, slotId, {this, &HeroEquipmentComposeLogic::Finish});
}

void HeroEquipmentComposeLogic::OneKeyComposeAndEquip() {
    if (!IsOldEnough()) return UIManager::ShowNoticeByLangueKey("UI.InsufficientGrade");
    if (!Model<BagModel>()->CanComposeEquipmentById(itemCompose->GetID()))
        return UIManager::ShowNoticeByLangueKey("Tips.NotObtainedMaterial");
    // Checks the level and the materials first, because this order does both steps and the window
    // closes when it is done.
    Model<HeroModel>()->ComposeAndEquip(mHeroData->heroId, slotId, {this, &HeroEquipmentComposeLogic::Finish});
}

void HeroEquipmentComposeLogic::Compose() {
    if (!Model<BagModel>()->CanComposeEquipmentById(itemCompose->GetID()))
        return UIManager::ShowNoticeByLangueKey("Tips.NotObtainedMaterial");
    // The slot is still empty after this, so the window stays open. ShowHero counts the bag again,
    // and offers to put the new piece on if the hero's level allows it.
    Model<HeroModel>()->ComposeEquip(itemCompose->GetID(), {this, &HeroEquipmentComposeLogic::ShowHero});
}

void HeroEquipmentComposeLogic::Finish() {
    // Stores the hero's id before the window closes, so that code that runs on closing can already
    // read it.
    Model<HeroModel>()->UpLevelEffectDatas = MakeRef(UpLevelEffectData{.HeroId = mHeroData->heroId});
    CloseImmediate(false);
}
