#include "city/screen/QuickUseResourceItem.h"

#include "city/bag/ItemCellEntity.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "msg/common.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(QuickUseResourceItem, resourceIcon, countTxt, tipsTxt, moneyTxt, speedBtn, ClickOneKey, BuyResource)
TEMPLATES(QuickUseResourceItem, "QuickUseResItem_win")

static constexpr float kSmallestMove = 0.1f;  // of the bar

void QuickUseResourceItem::InitUIData(const Values& parameters) {
    resourceType = parameters[0].As<int>();
    needResourceNum = parameters[1].As<int64_t>();
    quickUseId = ResourceModel::TransforQuickUseIdForResource(resourceType);
    resourceIcon->SetSprite(ResourceModel::GetResourceSprite(resourceType));
    InitQuickUse();
    Refresh();
}

int64_t QuickUseResourceItem::Missing() const {
    return needResourceNum - Model<ResourceModel>()->GetResourceForType(resourceType);
}

void QuickUseResourceItem::Refresh() {
    if (Missing() <= 0) return CloseImmediate(false);
    const int64_t held = needResourceNum - Missing();
    countTxt->SetText(fmt::format("{}/{}", held, needResourceNum));
    const double share = static_cast<double>(held) / static_cast<double>(needResourceNum);
    if (std::abs(share - slider->GetValue()) > kSmallestMove) SlideBar(share, /*isGlowing=*/true);
    moneyTxt->SetText(OvrenUtils::GetStrForNumber(int64_t{ResourceModel::TransforMoneyForResource(Missing())}));

    oneKeyList = FindBest(quickUseId, needResourceNum);
    UIManager::SetButtonInteractableWithGray(speedBtn, oneKeyList.empty());
    tipsTxt->SetText(
        oneKeyList.empty()
            ? LocalizationMgr::GetTextForKey("UI.SpeedUpUnAvailable")
            : LocalizationMgr::GetTextForKey(
                  "UI.UesResItem", {BagModel::CountOf(oneKeyList),
                                    OvrenUtils::GetSymbolForNumber(BagModel::AllTimeForItemUse(oneKeyList))}));
    ShowOffers({.needNum = Missing(), .quickUseItemId = quickUseId});
}

void QuickUseResourceItem::ClickOneKey() {
    if (!oneKeyList.empty()) Use(oneKeyList, quickUseId, "");
}

void QuickUseResourceItem::BuyResource() {
    AskServer(RouteName::BuyResource, Msg::BuyResource{.type = resourceType, .count = Missing()},
              {this, [this] { CloseImmediate(false); }});
}
