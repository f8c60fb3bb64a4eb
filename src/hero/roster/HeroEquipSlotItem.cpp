/*
 * Shows one equipment slot of a hero and starts the actions on it. Init must come first, since it
 * stores the hero and slot that the click, the check and the equipping use. HeroData never
 * changes, so Init has to be called again with the new object after the hero has changed.
 */
#include "hero/roster/HeroEquipSlotItem.h"

#include "city/bag/BagModel.h"
#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "gds/HeroColourItem.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(HeroEquipSlotItem, iconImage, iconBackImage, HadEquipObject, EqEffect, LockObject, OnClick)
TEMPLATES(HeroEquipSlotItem, "HeroEquipSlot")

void HeroEquipSlotItem::Init(const Ref<HeroData>& hero, int slot) {
    mHeroData = hero;
    slotid = slot;
    const auto piece = HeroModel::GetPieceFor(*hero, slot);
    // A slot for which the model names no piece disappears, and the rest of the widget keeps its
    // earlier content.
    Owner().SetActive(bool(piece));
    if (!piece) return;
    // The ids must match exactly, so the picture stays grey unless this very piece is worn.
    const bool isWorn = hero->GetEquipmentid(slot) == piece->GetID();
    iconImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(piece->GetIcon(), AssetManager::Atlas_Eq));
    iconBackImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(
        BagModel::GetQualityIcon(piece->GetQuality()), AssetManager::Atlas_Item));
    UIManager::SetImageGray(iconImage, !isWorn);
    UIManager::SetImageGray(iconBackImage, !isWorn);
    EqEffect->SetActive(isWorn);
    HadEquipObject->SetActive(IsCanEquipNow());
    // The lock concerns the level alone: a piece that needs level 20 is locked at 19 and open at
    // 20.
    LockObject->SetActive(!isWorn && hero->level < piece->GetNeedHeroLevel());
}

bool HeroEquipSlotItem::IsCanEquipNow() const { return HeroModel::CanEquip(*mHeroData, slotid); }

void HeroEquipSlotItem::OnClick() { UIManager::OpenMenuUI(UIName::UI_EQcompose_win, {mHeroData, slotid}); }

void HeroEquipSlotItem::OneKeyEquip(Delegate<void()> action) {
    Model<HeroModel>()->ComposeAndEquip(mHeroData->heroId, slotid, std::move(action));
}
