#include "city/bag/GetRewardsTips.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/AudioManager.h"
#include "engine/canvas/LayoutElement.h"
#include "ui/effects/OUIAnimationRewardsTips.h"

BIND(GetRewardsTips, items, BlockObj, row, ground)

namespace {
constexpr double kItemInterval = 0.05;
constexpr float kGroundFades = 0.2f;

int QualityOf(const Value& reward) { return BagModel::FindRow(reward.As<Ref<ItemInfoEntity>>()->id)->GetQuality(); }

// Returns whether the item is worth a box in the middle of the screen.
bool IsPrecious(const Value& reward) {
    constexpr int kPrecious = 4;  // lowest quality of items that players wait for
    return QualityOf(reward) >= kPrecious;
}
}  // namespace

// Shows the rewards, and closes the popup when the last icon has flown away. Items that the tables don't know are left
// out, because they have no icon.
void GetRewardsTips::InitUIData(const Values& parameters) {
    Values known;
    for (const Value& reward : parameters)
        if (known.size() < items.size() && BagModel::FindRow(reward.As<Ref<ItemInfoEntity>>()->id))
            known.push_back(reward);
    constexpr size_t kSeenAtOnce = 4;
    const bool isCrowd = known.size() > kSeenAtOnce;
    if (isCrowd) PutBestFirst(known);
    for (size_t i = 0; i < known.size(); ++i) {
        const auto cell = items[i];
        const auto flight = cell->Owner().GetOrAddComponent<OUIAnimationRewardsTips>();
        cell->animation = flight;
        if (i + 1 == known.size()) {
            flight->leaves = {this, &GetRewardsTips::FadeGround};
            cell->aniamtionCallback = {this, &GetRewardsTips::CloseUI};
        }
        cell->Owner().SetLocalScale(Vector3(0));
        CallAfter(kItemInterval * static_cast<double>(i + 1), [cell] { cell->PlayEnterAnimation(); });
    }
    FillCells(items, known);
    if (isCrowd)
        for (size_t i = 1; i < known.size(); ++i) items[i]->HideName();
    std::ranges::none_of(known, IsPrecious) ? KeepSmall(isCrowd) : void(AudioManager::PlaySfx("Karnvelde_ItemReward"));
    // Without the items, the background would be an empty box.
    ground->SetAlpha(0);
    CallAfter(kItemInterval, [this] { Tweener::Fade(ground, 1, kGroundFades); });
    if (known.empty()) CallAfter(0, &GetRewardsTips::CloseUI);
}

// Shows the best of many rewards first and large, and the others small, so that the player sees at once what counts.
void GetRewardsTips::PutBestFirst(Values& rewards) {
    constexpr float kSmall = 0.85f;
    constexpr Vector2 kRoom{112, 132};  // for a picture without a name
    std::ranges::stable_sort(rewards, std::greater(), QualityOf);
    for (size_t i = 1; i < rewards.size(); ++i) {
        items[i]->Owner().GetOrAddComponent<OUIAnimationRewardsTips>()->size = kSmall;
        const auto room = items[i]->Owner().GetOrAddComponent<LayoutElement>();
        room->SetMinSize(kRoom);
        room->SetPreferredSize(kRoom);
    }
}

// Shows small gifts above the lower edge, where they don't cover the city. They come too often to have a tune, too: the
// sound of the tap that claims them is enough.
void GetRewardsTips::KeepSmall(bool isCrowd) {
    constexpr float kSize = 0.8f, kHeight = -305;
    if (!isCrowd) row->SetLocalScale(Vector3(kSize));
    row->Rect()->SetAnchoredPosition({0, kHeight});
}

// Fades out the background when the last icon flies away, so that no empty box stays behind.
void GetRewardsTips::FadeGround() { Tweener::Fade(ground, 0, kGroundFades); }

void GetRewardsTips::CloseUI() {
    CloseHandler();
    DestroyHandler(this);
    Owner().DestroyAfter(kItemInterval);
}

void GetRewardsTips::CloseBlock(bool isShow) {
    if (BlockObj) BlockObj->SetActive(isShow);
}
