#include "city/screen/QuickUseVipItem.h"

#include "city/bag/ItemCellEntity.h"
#include "core/OvrenUtils.h"
#include "events/shop/VipModel.h"
#include "gds/Vip.h"
#include "net/ModelManager.h"
#include "rules/QuickUseId.h"
#include "ui/text/LocalizationMgr.h"

BIND(QuickUseVipItem, levelTxt, progressTxt)

namespace {

int PointsAfter(int level) {
    const auto next = VipManager::Instance()->GetDataByID(level + 1);
    return next ? next->GetNeedExp() : 0;
}

}  // namespace

void QuickUseVipItem::InitUIData(const Values&) {
    curLevel = Model<VipModel>()->GetVipLevel();
    if (PointsAfter(curLevel) == 0) return CloseImmediate(true);  // the player has the highest VIP level
    slider->SetFraction(static_cast<double>(Model<VipModel>()->GetVipInfo()->vipExp) / PointsAfter(curLevel));
    ShowProgress();
    AddEventHandler(EventName::RefreshVip, &QuickUseVipItem::Refresh);
    InitQuickUse();
    Refresh();
}

void QuickUseVipItem::Refresh() {
    ShowOffers({.quickUseItemId = QuickUseId::VipPoints, .useVipItem = true});
    if (!isInEffect) ShowEffect();
}

void QuickUseVipItem::ShowEffect() {
    const auto vip = Model<VipModel>()->GetVipInfo();
    const int points = PointsAfter(curLevel);
    if (points == 0) return CloseImmediate(false);
    const double goal = curLevel < vip->vipLv ? 1 : static_cast<double>(vip->vipExp) / points;
    isInEffect = std::abs(goal - slider->Fraction()) > 0.0001;
    if (!isInEffect) return;
    SlideBar(goal, /*isGlowing=*/true, {this, &QuickUseVipItem::FinishStep})
        .OnStep(this, &QuickUseVipItem::ShowProgress);
}

// If the player has reached the next level, shows it with an empty bar. Then moves the bar to the player's points,
// which may have grown meanwhile.
void QuickUseVipItem::FinishStep() {
    if (curLevel < Model<VipModel>()->GetVipLevel()) {
        ++curLevel;
        slider->SetFraction(0);
    }
    ShowProgress();
    ShowEffect();
}

void QuickUseVipItem::ShowProgress() {
    const int points = PointsAfter(curLevel);
    const auto shown = static_cast<int64_t>(std::lround(slider->Fraction() * points));
    levelTxt->SetText(LocalizationMgr::GetTextForKey("UI.VIPLevel", {curLevel}));
    progressTxt->SetText(OvrenUtils::OutOf(shown, points));
}
