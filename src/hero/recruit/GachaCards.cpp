/*
 * Fills cards and routes both filling and tapping through one handler. Show and OnClick both end
 * in BaseItemData::OnClick, and isInit tells Answer which of them it was: a filled card registers
 * a tap area, a tapped one opens its tip.
 */
#include "hero/recruit/GachaCards.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoTips.h"
#include "content/AssetManager.h"
#include "gds/ItemNew.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(GachaCardPackageItem, itemIcon, qualityIcon, itemName, chance)
BIND(GachaCardPackageHeroItem, itemIcon, qualityIcon, itemDesc)

void GachaCardPackageItem::ChangeData(int index, const Value&) {
    // The passed value is unused, so GetGroupIdList must have filled the model before the cells
    // are.
    const auto card = Model<GachaModel>()->GetCardItemByIndex(index);
    if (!card) return;
    chance->SetText(GachaModel::ChanceText(Model<GachaModel>()->ChanceOf(card)));
    Show(card);
}

void GachaCardPackageItem::Show(const Ref<Ovren::GDS::ItemNew>& item) {
    data = item;
    BagModel::SetItemIcon(itemIcon, *item);
    BagModel::SetItemFrame(qualityIcon, *item);
    itemName->SetText(Word(item->GetName()));
    isInit = true;
    // Calls the base version, since the override would clear isInit and Answer would take the
    // filling for a tap. `data` must be set by now, because Answer ignores a card without it.
    BaseItemData::OnClick();
}

void GachaCardPackageItem::OnClick() {
    isInit = false;
    BaseItemData::OnClick();
}

void GachaCardPackageItem::Answer(const Handle<BaseItemData>& cell, UIMaskManager& mask) {
    const auto card = Cast<GachaCardPackageItem>(cell);
    if (!card || !card->data) return;
    if (card->isInit) return mask.AddClickArea(card->Owner().Rect());
    // A card that is still fading in gives no tip; one without a canvas group counts as fully
    // visible.
    const bool isComing = card->canvasGroup && card->canvasGroup->Alpha() != 1;
    if (card->Owner().IsActive() && !isComing)
        ItemInfoTips::Show(card->data->GetId(), card->Owner().Rect(), mask.GetClickEvent());
}

void GachaCardPackageHeroItem::ChangeData(int index, const Value&) {
    const auto card = Model<GachaModel>()->GetCardItemByIndex(index);
    if (!card) return;
    itemIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(card->GetIcon(), AssetManager::Atlas_Unit));
    qualityIcon->SetSprite(HeroModel::GetHeroQulityIcon(card->GetQuality()));
    itemDesc->SetText(Word(card->GetDes()));
}
