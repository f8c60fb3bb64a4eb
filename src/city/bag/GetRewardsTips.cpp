#include "city/bag/GetRewardsTips.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/AudioManager.h"
#include "ui/effects/OUIAnimationRewardsTips.h"

BIND(GetRewardsTips, items, BlockObj, row, ground)

namespace {
constexpr double kItemInterval = 0.05;
constexpr double kTimeToRead = 0.2;  // seconds that each further name takes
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
    // The best rewards come first. The player has time to read more than a few names.
    std::ranges::stable_sort(known, std::greater(), QualityOf);
    constexpr size_t kSeenAtOnce = 4;
    const double longer =
        known.size() > kSeenAtOnce ? kTimeToRead * static_cast<double>(known.size() - kSeenAtOnce) : 0;
    for (size_t i = 0; i < known.size(); ++i) {
        const auto cell = items[i];
        const auto flight = cell->Owner().GetOrAddComponent<OUIAnimationRewardsTips>();
        cell->animation = flight;
        flight->restTime += longer;
        if (i + 1 == known.size()) {
            flight->leaves = {this, &GetRewardsTips::FadeGround};
            cell->aniamtionCallback = {this, &GetRewardsTips::CloseUI};
        }
        cell->Owner().SetLocalScale(Vector3(0));
        CallAfter(kItemInterval * static_cast<double>(i + 1), [cell] { cell->PlayEnterAnimation(); });
    }
    FillCells(items, known);
    std::ranges::none_of(known, IsPrecious) ? KeepSmall() : void(AudioManager::PlaySfx("Karnvelde_ItemReward"));
    // Without the items, the background would be an empty box.
    ground->SetAlpha(0);
    CallAfter(kItemInterval, [this] { Tweener::Fade(ground, 1, kGroundFades); });
    if (known.empty()) CallAfter(0, &GetRewardsTips::CloseUI);
}

// Shows small gifts above the lower edge, where they don't cover the city. They come too often to have a tune, too: the
// sound of the tap that claims them is enough.
void GetRewardsTips::KeepSmall() {
    constexpr float kSize = 0.8f, kHeight = -305;
    row->SetLocalScale(Vector3(kSize));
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
