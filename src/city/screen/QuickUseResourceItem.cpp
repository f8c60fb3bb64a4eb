#include "city/screen/QuickUseResourceItem.h"

#include "city/bag/ItemCellEntity.h"
#include "city/screen/QuickPuchaseResource.h"
#include "city/screen/ResourceModel.h"
#include "events/activities/ActivityModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/ItemQuickUse.h"
#include "net/ModelManager.h"
#include "rules/TaskKindId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(QuickUseResourceItem, resourceIcon, countTxt, tipsTxt, moneyTxt, speedBtn, tradeBtn, ClickOneKey, BuyResource,
     GoGathering, GoTrading)

static constexpr float kSmallestMove = 0.1f;  // share of the bar; the bar doesn't move for a smaller change

void QuickUseResourceItem::InitUIData(const Values& parameters) {
    resourceType = parameters[0].As<int>();
    needResourceNum = parameters[1].As<int64_t>();
    quickUseId = ResourceModel::TransforQuickUseIdForResource(resourceType);
    resourceIcon->SetSprite(ResourceModel::GetResourceSprite(resourceType));
    exchange = Model<ActivityModel>()->FindExchangeFor(
        ItemQuickUseManager::Instance()->GetDataByID(quickUseId)->GetQucikUseItem());
    tradeBtn->Owner().SetActive(exchange > 0);
    InitQuickUse();
    Refresh();
    Model<ResourceModel>()->RegisterDataNotify({this, &QuickUseResourceItem::FollowResource});
}

// Updates the window when the player's amount of the resource has changed.
void QuickUseResourceItem::FollowResource() {
    if (IsLeaving() || Missing() == shownMissing_) return;
    if (Missing() <= 0) return ShowComplete();
    const int read = shownPrice_;
    Refresh();
    shownPrice_ = readPrice_.Follow(read, shownPrice_);
}

void QuickUseResourceItem::ShowComplete() {
    countTxt->SetText(OvrenUtils::OutOf(needResourceNum, needResourceNum));
    SlideBar(1, /*isGlowing=*/true);
    CloseWhenNoticed();
}

int64_t QuickUseResourceItem::Missing() const {
    return needResourceNum - Model<ResourceModel>()->GetResourceForType(resourceType);
}

void QuickUseResourceItem::Refresh() {
    shownMissing_ = Missing();
    if (shownMissing_ <= 0) return CloseImmediate(false);
    const int64_t held = needResourceNum - shownMissing_;
    countTxt->SetText(OvrenUtils::OutOf(held, needResourceNum));
    const double share = static_cast<double>(held) / static_cast<double>(needResourceNum);
    if (std::abs(share - slider->GetValue()) > kSmallestMove) SlideBar(share, /*isGlowing=*/true);
    shownPrice_ = ResourceModel::TransforMoneyForResource(shownMissing_);
    moneyTxt->SetText(OvrenUtils::GetStrForNumber(int64_t{shownPrice_}));

    oneKeyList = FindBest(quickUseId, shownMissing_);
    UIManager::SetButtonInteractableWithGray(speedBtn, oneKeyList.empty());
    tipsTxt->SetText(
        oneKeyList.empty()
            ? LocalizationMgr::GetTextForKey("UI.SpeedUpUnAvailable")
            : LocalizationMgr::GetTextForKey(
                  "UI.UesResItem", {BagModel::CountOf(oneKeyList),
                                    OvrenUtils::GetSymbolForNumber(BagModel::AllTimeForItemUse(oneKeyList))}));
    ShowOffers({.quickUseItemId = quickUseId, .needNum = {this, &QuickUseResourceItem::Missing}});
}

void QuickUseResourceItem::ClickOneKey() {
    if (!oneKeyList.empty()) Use(oneKeyList, quickUseId, "");
}

void QuickUseResourceItem::GoGathering() {
    UIManager::CloseAllUi();
    OvrenTaskManager::Get().StarGuideTask({resourceType, 1}, TaskKindId::Gather, 0);
}

void QuickUseResourceItem::GoTrading() {
    UIManager::OpenMenuUI(UIName::UI_Activity, {Model<ActivityModel>()->GroupOf(exchange), exchange});
}

void QuickUseResourceItem::BuyResource() {
    QuickPuchaseResource::Buy(resourceType, needResourceNum, shownPrice_, /*isAsked=*/false,
                              {this, [this] { CloseImmediate(false); }});
}
