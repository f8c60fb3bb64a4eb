#include "city/screen/QuickUseWindow.h"

#include "city/bag/ItemCellEntity.h"
#include "engine/input/TapJudge.h"
#include "gds/ItemQuickUse.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/SliderValueAddEffectLogic.h"

BIND(QuickUseWindow, loop, slider, glow)

void QuickUseWindow::InitQuickUse() {
    AddEventHandler(EventName::Refresh_QuickUse, &QuickUseWindow::Refresh);
    // Refreshes the offers again when the bag changes, because the pushes about the used items may arrive after the
    // answer.
    AddEventHandler(EventName::Refresh_BagItemData, &QuickUseWindow::RefreshSoon);
}

void QuickUseWindow::RefreshSoon() {
    if (!IsCallPending(&QuickUseWindow::FollowBag)) CallAfter(0, &QuickUseWindow::FollowBag);
}

// Refreshes the window after the bag has changed, unless CloseWhenNoticed waits to close it. A march can bring items
// together with the missing resource: these items must not close the window before that wait is over.
void QuickUseWindow::FollowBag() {
    if (!IsCallPending(&QuickUseWindow::EndWait)) Refresh();
}

void QuickUseWindow::CloseWhenNoticed() {
    constexpr double kTimeToNotice = 1;
    if (IsCallPending(&QuickUseWindow::EndWait)) return;
    PrefabsUiInfo.canvasGroup->SetInteractable(false);
    CallAfter(kTimeToNotice, &QuickUseWindow::EndWait);
}

void QuickUseWindow::EndWait() {
    PrefabsUiInfo.canvasGroup->SetInteractable(true);
    Refresh();
}

void QuickUseWindow::OnResume() {
    BaseUI::OnResume();
    Refresh();
}

void QuickUseWindow::ShowOffers(const ItemCellEntity& offer) {
    std::vector<Ref<ItemCellEntity>> offers;
    const auto items = Model<BagModel>()->GetQuickUseOffers(offer.quickUseItemId);
    for (const int id : items) {
        offers.push_back(MakeRef<ItemCellEntity>(offer));
        offers.back()->bagInfo = Model<BagModel>()->GetBagInfoForId(id);
    }
    const bool isOther = std::exchange(shownOffer_, offer.quickUseItemId) != offer.quickUseItemId;
    if (isOther) loop->ClearCells();
    // If another kind of item has come into the list, a tap that was meant for the previous one must not use it.
    if (std::exchange(shownItems_, items) != items && !isOther) TapJudge::Current().NoteGap(loop->Owner());
    FillCells(loop, offers);
}

BagModel::Items QuickUseWindow::FindBest(int quickUseId, int64_t need) {
    const auto row = ItemQuickUseManager::Instance()->GetDataByID(quickUseId);
    if (!row) return {};
    return BagModel::LeaveOutNeedless(
        Model<BagModel>()->GetOneClickUse(need, BagModel::SortQuickUseItem(row->GetQucikUseItem()),
                                          BagModel::SortQuickUseItem(row->GetQuickBuyItem())),
        need);
}

Tweener& QuickUseWindow::SlideBar(double goal, bool isGlowing, Delegate<void()> arrived, float seconds) {
    barTween_.Kill();
    glow->PlaySliderEffect(isGlowing);
    barTween_ = Tweener::Slide(slider, goal, seconds);
    return barTween_.OnComplete(this, [this, arrived] {
        glow->PlaySliderEffect(false);
        arrived();
    });
}

void QuickUseWindow::Use(const BagModel::Items& items, int quickUseId, const std::string& target,
                         std::function<void()> action) {
    Msg::QuickUseItems use{.quickUseId = quickUseId, .targetId = target};
    for (const auto& item : items) use.items.Set(item->id, item->count);
    // The items cover exactly what is missing, so a tap on another item before the response would waste it.
    Model<BagModel>()->SendUseItemData(use, std::move(action), /*isBlockNow=*/true);
}
