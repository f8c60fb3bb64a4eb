/*
 * Switches between the shop's tabs. A toggle and its panel share the same index in points and
 * infos, and OnShowInfo fills the chosen panel and hides the others, whether the window opens, a
 * tab is chosen or a purchase is reported.
 */
#include "events/shop/tabs/ShopInfoUI.h"

#include "events/shop/ShopModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/RedPointToggle.h"
#include "ui/windows/InfoUiBase.h"

BIND(ShopInfoUI, infos, points)

void ShopInfoUI::InitUIData(const Values& parameters) {
    for (int index = 0; const auto& point : points) {
        point->Index = index++;
        point->OnToggleAction = {this, &ShopInfoUI::OnToggle};
    }
    IsFirstInit = false;
    int tab = parameters.empty() ? 0 : parameters[0].As<int>() - 1;
    // ShopType counts from 1, so 3 gives index 2. A missing, unknown or hidden tab falls back to
    // the first.
    if (tab < 0 || tab >= std::ssize(points) || !points[tab]->Owner().IsActive()) tab = 0;
    points[tab]->SetOn(true);
    OnShowInfo(tab, parameters);
    IsFirstInit = true;

    AddEventHandler(EventName::RechargeResultInSDK, &ShopInfoUI::HandlerRecharge);
    AddEventHandler(EventName::UpdateShopRedPoint, &ShopInfoUI::UpdateMonthCardRed);
    UpdateMonthCardRed();
}

void ShopInfoUI::OnToggle(bool IsOn, int selectIndex) {
    if (IsOn && IsFirstInit) OnShowInfo(selectIndex, {});
}

void ShopInfoUI::OnShowInfo(int selectIndex, const Values& parameters) {
    for (int index = 0; const auto& panel : infos) {
        if (index++ == selectIndex)
            panel->InitUIData(parameters);
        else if (panel)
            panel->Hide();
    }
}

// Refills the current tab without parameters, so a wanted item isn't sought again.
void ShopInfoUI::HandlerRecharge() {
    const auto chosen = std::ranges::find_if(points, [](const auto& point) { return point->IsOn(); });
    OnShowInfo(chosen == points.end() ? 0 : (*chosen)->Index, {});
}

void ShopInfoUI::UpdateMonthCardRed() {
    points[static_cast<int>(ShopType::Daily) - 1]->ShowRedPoint(Model<ShopModel>()->IsDailyGet);
}

void ShopInfoUI::OnDestroy() {
    BaseUI::OnDestroy();
    // No panel has index -1, so all are hidden and can stop their updates.
    OnShowInfo(-1, {});
}
