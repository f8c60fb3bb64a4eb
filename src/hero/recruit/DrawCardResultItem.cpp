/*
 * Fills a result cell and runs its two effects: a burst on entry and a lasting glow chosen by
 * quality. ChangeData sets `data` and puts the glow in place; PlayEnter starts the burst and later
 * hands over to NextEffect, which removes it. The animation class triggers PlayEnter, staggered by
 * cell index.
 */
#include "hero/recruit/DrawCardResultItem.h"

#include "city/bag/BagModel.h"
#include "content/AssetManager.h"
#include "gds/ItemNew.h"
#include "hero/recruit/GachaModel.h"

BIND(DrawCardResultItem, itemDesc, Count, effectRoot)
BIND(DrawCardResultItemAnimation)

static constexpr double kBurstTime = 1;
static constexpr float kEntryInterval = 0.12f;

void DrawCardResultItem::ChangeData(int, const Value& item) {
    const auto info = item.As<Ref<GachaResultInfo>>();
    if (!info->ResultItemNew) return;
    Show(info->ResultItemNew);
    const std::string label = BagModel::GetItemLabel(*data);
    itemDesc->Owner().Parent()->SetActive(!label.empty());
    itemDesc->SetText(label);
    Count->SetText(std::to_string(info->ResultData->count));
    NextEffect();
}

void DrawCardResultItem::PlayEnter() {
    if (effect0 || !data) return;
    effect0 = Spawn(fmt::format("Ef_UI_GetItem_0{}", data->GetQuality()));
    CallAfter(kBurstTime, &DrawCardResultItem::NextEffect);
}

void DrawCardResultItem::NextEffect() {
    // ChangeData also gets here, so a refilled cell drops a burst that is still running.
    if (effect0) effect0->DestroyNow();
    const std::string glow = fmt::format("Ef_UI_Item_0{}", data->GetQuality());
    // Spawn names each effect after its prefab, so an equal name means that the glow already fits
    // the quality.
    if (effect1 && effect1->Name() == glow) return;
    if (effect1) effect1->DestroyNow();
    effect1 = Spawn(glow);
}

Handle<SceneObject> DrawCardResultItem::Spawn(const std::string& name) {
    const auto prefab = AssetManager::Instance()->LoadPrefab(name, AssetManager::Art_UIEffect_Path);
    if (!prefab) return nullptr;
    const auto effect = prefab->Instantiate(effectRoot);
    effect->SetName(name);
    return effect;
}

// Lets the cards appear one after the other.
void DrawCardResultItemAnimation::OnPlayEnter(float waitTimes) {
    const auto card = GetComponent<DrawCardResultItem>();
    // The card with index 5 starts 5 * 0.12 = 0.6 later than the first. PlayEnter gets the same
    // delay, so burst and animation begin together.
    if (card) waitTimes += static_cast<float>(card->mIndex) * kEntryInterval;
    OUIAnimationWithScrollViewScale::OnPlayEnter(waitTimes);
    if (card) card->CallAfter(waitTimes, &DrawCardResultItem::PlayEnter);
}
