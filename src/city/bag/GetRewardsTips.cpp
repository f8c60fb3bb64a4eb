#include "city/bag/GetRewardsTips.h"

#include "city/bag/ItemInfoDataCell.h"
#include "ui/widgets/OUIAnimationRewardsTips.h"

BIND(GetRewardsTips, items, BlockObj)
TEMPLATES(GetRewardsTips, "RewardGet_fulltips")

namespace {
constexpr double kBetweenItems = 0.05;
}

void GetRewardsTips::InitUIData(const Values& parameters) {
    for (const auto& cell : items) cell->Owner().GetOrAddComponent<OUIAnimationRewardsTips>();
    FillCells(items, parameters);
    const size_t shown = std::min(items.size(), parameters.size());
    for (size_t i = 0; i < shown; ++i) {
        const auto flight = items[i]->GetComponent<OUIAnimationRewardsTips>();
        items[i]->Owner().SetLocalScale(Vector3(0));
        CallAfter(kBetweenItems * static_cast<double>(i + 1), [flight] { flight->OnPlayEnter(); });
        if (i + 1 == shown) flight->callback = {this, &GetRewardsTips::CloseUI};
    }
}

void GetRewardsTips::CloseUI() {
    CloseHandler();
    DestroyHandler(this);
    Owner().DestroyAfter(kBetweenItems);
}

void GetRewardsTips::CloseBlock(bool isShow) {
    if (BlockObj) BlockObj->SetActive(isShow);
}
