/*
 * Shows what an area of land costs and sends the order to open it. InitData compares the costs
 * with the player's resources and sets isEnough and Type, on which ClickButton relies. It runs on
 * opening, on resuming, when the resources change and right before a purchase, so each run starts
 * by hiding all slots and assuming that everything is covered.
 */
#include "city/buildings/UnlockBlockUI.h"

#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/scene/BlockButtonModel.h"
#include "city/screen/ResourceModel.h"
#include "net/ServerRequests.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/UIManager.h"

BIND(UnlockBlockUI, plotCount, resGos, resNums, ClickButton)

void UnlockBlockUI::InitUIData(const Values& parameters) {
    unlockTable = BlockButtonModel::GetUnlockTableDataForBlockId(parameters[0].As<int>());
    plotCount->SetText(LocalizationMgr::GetTextForKey("Tips.UnlockNewBlock", {unlockTable->GetIncludeLand().size()}));
    Model<ResourceModel>()->RegisterDataNotify({this, &UnlockBlockUI::InitData});
    InitData();
}

void UnlockBlockUI::OnResume() {
    BaseUI::OnResume();
    InitData();
}

void UnlockBlockUI::InitData() {
    const auto& costs = unlockTable->GetCostRSS();
    for (const auto& slot : resGos) slot->SetActive(false);
    isEnough = true;
    for (int type = 0; type < std::ssize(costs); ++type) {
        const bool isCovered = Model<ResourceModel>()->IsEnoughResource(type, costs[type]);
        // One missing resource makes the result false, and later ones can't turn it back.
        isEnough = isEnough && isCovered;
        // The window doesn't show the amount of coins (type 0), but missing coins also prevent the purchase.
        if (type == 0 || costs[type] < 1) continue;
        const std::string amount = std::to_string(costs[type]);
        // Coins have no slot, so the slots are shifted by one: type 3 uses slot 2. A slot stays
        // hidden if its cost is below 1.
        resGos.at(type - 1)->SetActive(true);
        resNums.at(type - 1)->SetText(isCovered ? amount : UpgradeCost::AsMissing(amount));
        if (!isCovered) Type = type;
    }
}

// Checks the costs again, because the server would take diamonds for resources that have become insufficient meanwhile.
void UnlockBlockUI::ClickButton() {
    InitData();
    // Nothing is ordered while something is missing; the player is sent to the window for resource
    // items instead.
    if (!isEnough)
        return void(
            UIManager::OpenMenuUI(UIName::UI_UseResItem_win,
                                  Type > 0 ? Values{ResourceModel::TransforQuickUseIdForResource(Type)} : Values()));
    // The window may be gone when the answer arrives, so only closing depends on the handle, and
    // the notice appears either way.
    SendOrder(Msg::UnclockBlock{.Id = unlockTable->GetId()}, [self = Handle(this)] {
        if (self) self->CloseImmediate(false);
        UIManager::ShowNoticeByLangueKey("Tips.UnlockedPlot");
    });
}
