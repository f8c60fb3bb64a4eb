#include "hero/recruit/DrawCardResultItem.h"

#include "city/bag/ItemInfoEntity.h"
#include "core/AudioManager.h"
#include "engine/canvas/Image.h"
#include "engine/motion/Tweener.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroData.h"
#include "msg/dataModel.h"

BIND(DrawCardResultItem, newMark, glow)
TEMPLATES(DrawCardResultItem, "DrawCardResult_cell")

namespace {
constexpr int kRare = 4;
}

void DrawCardResultItem::ChangeData(int index, const Value& item) {
    const auto info = item.As<Ref<GachaResultInfo>>();
    isHero_ = bool(info->ResulHeroData);
    ItemInfoDataCell::ChangeData(
        index, MakeRef<ItemInfoEntity>(
                   ItemInfoEntity{.id = info->ResultItemNew->GetId(), .count = isHero_ ? 0 : info->ResultData->count}));
    if (isHero_) icon->SetSprite(info->ResulHeroData->GetIcon());
    newMark->SetActive(isHero_ && !info->isHadHero);
    glow->SetActive(info->ResultItemNew->GetQuality() >= kRare);
}

void DrawCardResultItem::PlayEnter(float waitTimes) {
    Owner().SetLocalScale(Vector3(0));
    Tweener::Scale(&Owner(), Vector3(1), 0.35f).SetEase(Ease::OutBack).SetDelay(waitTimes);
    AudioManager::PlaySfx(isHero_ ? "Karnvelde_HeroReward" : "Karnvelde_ItemReward", waitTimes, false);
}
