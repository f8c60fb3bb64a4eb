/*
 * Fills a reward cell and prepares the flight of its picture. The owner sets animation and
 * aniamtionCallback first, ChangeData copies the target and callback into the flight, and
 * PlayEnterAnimation starts it.
 */
#include "city/bag/ItemInfoDataCell.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenUtils.h"
#include "ui/effects/OUIAnimationRewardsTips.h"

BIND(ItemInfoDataCell, desText, ClickShowTips)

void ItemInfoDataCell::ChangeData(int, const Value& item) {
    const auto entity = item.As<Ref<ItemInfoEntity>>();
    // An unknown item ends here, so the flight gets neither target nor callback.
    if (!ShowItem(entity->id)) return;
    if (const auto flight = Cast<OUIAnimationRewardsTips>(animation)) {
        flight->ItemId = entity->id;
        flight->callback = aniamtionCallback;
        flight->endPositon = entity->endPosition;
    }
    UpdateItemCount(entity->count);
    if (desText) desText->SetText(BagModel::GetItemTipsDesc(entity->id));
}

void ItemInfoDataCell::UpdateItemCount(int number) {
    // Counts below 1 show no number, so a reward can appear as a picture alone.
    if (count) count->SetText(number < 1 ? "" : OvrenUtils::GetStrForNumber(int64_t{number}));
}

void ItemInfoDataCell::HideName() {
    if (name) name->Owner().SetActive(false);
}

void ItemInfoDataCell::ClickShowTips() { ShowHeldTips(*Owner().Rect()); }

void ItemInfoDataCell::PlayEnterAnimation() {
    if (animation) animation->OnPlayEnter(0);
}
