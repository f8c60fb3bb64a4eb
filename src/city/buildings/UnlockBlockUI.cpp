#include "city/buildings/UnlockBlockUI.h"

#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/CityManager.h"
#include "city/screen/ResourceModel.h"
#include "engine/text/Text.h"
#include "net/AskServer.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/UIManager.h"

BIND(UnlockBlockUI, plotCount, li_cost, ClickButton)
TEMPLATES(UnlockBlockUI, "UnlockBlock_win")

void UnlockBlockUI::InitUIData(const Values& parameters) {
    unlockTable = BlockButtonModel::GetUnlockTableDataForBlockId(parameters[0].As<int>());
    plotCount->SetText(LocalizationMgr::GetTextForKey("Tips.UnlockNewBlock", {unlockTable->GetIncludeLand().size()}));
    InitData();
}

void UnlockBlockUI::OnResume() {
    BaseUI::OnResume();
    InitData();
}

void UnlockBlockUI::InitData() {
    const auto costs = UpgradeCost::Of(unlockTable->GetCostRSS());
    FillCells(li_cost, costs);
    missingType_ = 0;
    for (const UpgradeCost& cost : costs)
        if (!cost.IsEnough()) missingType_ = cost.resType;
}

void UnlockBlockUI::ClickButton() {
    if (missingType_ > 0)
        return void(UIManager::OpenMenuUI(UIName::UI_UseResItem_win,
                                          {ResourceModel::TransforQuickUseIdForResource(missingType_)}));
    AskServer(RouteName::UnclockBlock, Msg::UnclockBlock{.Id = unlockTable->GetId()},
              [self = Handle(this), area = unlockTable] {
                  if (self) self->CloseImmediate(false);
                  UIManager::ShowNoticeByLangueKey("Tips.UnlockedPlot");
                  if (const auto city = CityManager::GetInstance()) city->OpenArea(*area);
              });
}
