/*
 * Runs the window with two tabs, one for the player's own supplies and one for those that other
 * members need help with. Both the tab switch and the AllianceSupplyRefresh event lead to
 * RefreshAll, which fills the visible list, sets the price of new supplies and restarts a
 * countdown. Each second the countdown updates the texts and red points, and at zero it asks the
 * server for new supplies. All data stays in AllianceModel; the window keeps only the chosen tab
 * and the price on its button.
 */
#include "alliance/services/AllianceSupplyUI.h"

#include "alliance/members/AllianceModel.h"
#include "city/screen/Purchase.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/Prices.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceSupplyUI, toggleSupply, toggleHelp, panelSupply, panelHelp, scrollSupply, scrollHelp, btnFree, btnMoney,
     textMoney, myDesc, helpDesc, redpointSupply, redpointOther, nothingSupply, nothingHelp, ChangeToggle,
     ClickRefreshSupply)

static auto& Config() { return *ServerConfigManager::Instance(); }

void AllianceSupplyUI::InitUIData(const Values&) {
    AddEventHandler(EventName::AllianceSupplyRefresh, &AllianceSupplyUI::RefreshAll);
    // Refreshes the list when a cell reports that its supply has expired.
    for (const auto& list : {scrollSupply, scrollHelp}) list->RegisterHandler({this, &AllianceSupplyUI::RefreshList});
    toggleSupply->SetOn(true);
}

void AllianceSupplyUI::ChangeToggle() {
    // While the player switches tabs, both or neither are on for a moment.
    if (toggleSupply->IsOn() == toggleHelp->IsOn()) return;
    const ToggleType chosen = toggleSupply->IsOn() ? ToggleType::Supply : ToggleType::Help;
    // Stores the chosen tab and compares it with the former one, so that a repeated signal for the
    // same tab doesn't ask the server again.
    if (std::exchange(CurrentToggleType, chosen) == chosen) return;
    // RefreshAll below draws the supplies that the model holds already, so the tab isn't empty
    // while this request is under way.
    AllianceModel::RefreshSupplyMessage();
    panelSupply->SetActive(toggleSupply->IsOn());
    panelHelp->SetActive(toggleHelp->IsOn());
    RefreshAll();
}

void AllianceSupplyUI::ChangeHelpToggle() { toggleHelp->SetOn(true); }

void AllianceSupplyUI::RefreshList() {
    const Msg::AllianceSupplyList& all = Model<AllianceModel>()->GetSupplies();
    const bool isOwn = CurrentToggleType == ToggleType::Supply;
    auto shown =
        isOwn ? AllianceModel::SortMySupply(all.playerSupplyList) : AllianceModel::SortOtherSupply(all.helpSupplyList);
    // `shown` is a separate list, so expired supplies vanish from the window but stay in the
    // model. The notice for an empty list depends on this step, so it must come after it.
    std::erase_if(shown, [](const auto& supply) { return AllianceModel::HasSupplyLapsed(*supply); });
    (isOwn ? nothingSupply : nothingHelp)->SetActive(shown.empty());
    FillCells(isOwn ? scrollSupply : scrollHelp, shown);
}

void AllianceSupplyUI::RefreshAll() {
    const auto model = Model<AllianceModel>();
    RefreshList();
    // Kept for ClickRefreshSupply, which has to offer the price that the player sees. A price
    // below 1 shows the free button.
    shownPrice_ = RefreshPrice();
    btnFree->SetActive(shownPrice_ < 1);
    btnMoney->SetActive(shownPrice_ > 0);
    textMoney->SetText(OvrenUtils::GetStrForNumber(shownPrice_));
    // RefreshAll runs many times while the window is open. Without this, each run would add
    // another countdown.
    CancelCall(&AllianceSupplyUI::RefreshTime);
    CallEvery(1, &AllianceSupplyUI::RefreshTime);
}

void AllianceSupplyUI::RefreshTime() {
    const auto model = Model<AllianceModel>();
    const Msg::AllianceSupplyList& supplies = model->GetSupplies();
    // Held at 0, so that a renewal time already past isn't shown as negative.
    const auto left = static_cast<int>(std::max<int64_t>(0, model->GetSupplyRenewal()));
    // With a limit of 5 and 3 requests published, 2 remain and the text names them. At 0 or less,
    // the text gives just the time until the renewal.
    const int asks = Config().GetAllianceTreasureNeedHelp() - supplies.publishCount;
    const int helps = Config().GetAllianceTreasureHelpOthers() - supplies.helpCount;
    const std::string time = OvrenUtils::GetHoursString(left, true);
    myDesc->SetText(asks > 0 ? LocalizationMgr::GetTextForKey("UI.SupplyBoxText", {asks, time})
                             : LocalizationMgr::GetTextForKey("UI.NoneSupplyBoxTime", {time}));
    helpDesc->SetText(helps > 0 ? LocalizationMgr::GetTextForKey("UI.MemberHelpText", {helps})
                                : LocalizationMgr::GetTextForKey("UI.MemberHelpTime"));
    redpointSupply->SetActive(model->CheckMyReward());
    redpointOther->SetActive(model->CheckOtherReward());
    if (left > 0) return;
    CancelCall(&AllianceSupplyUI::RefreshTime);  // stops the countdown until the new supplies have arrived
    AllianceModel::RefreshSupplyMessage();
}

int AllianceSupplyUI::RefreshPrice() { return PriceOfNewSupplies(Model<AllianceModel>()->GetSupplies().refreshCount); }

// Hands over both the function that works out the price from the current `refreshCount` and the
// price on the button, since the count can change while the window is open.
void AllianceSupplyUI::ClickRefreshSupply() {
    Purchase{.price = &AllianceSupplyUI::RefreshPrice, .buy = &AllianceSupplyUI::SendRefreshSupply}.Offer(shownPrice_);
}

// Needs no callback, because the AllianceSupplyRefresh event redraws the window.
void AllianceSupplyUI::SendRefreshSupply() { SendOrder(Msg::RefreshSupply{}, {}); }
