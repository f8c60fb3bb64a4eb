#include "alliance/services/AllianceSupplyUI.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceSupplyUI, toggleSupply, toggleHelp, panelSupply, panelHelp, scrollSupply, scrollHelp, btnFree, btnMoney,
     textMoney, myDesc, helpDesc, redpointSupply, redpointOther, nothingSupply, nothingHelp, ChangeToggle,
     ClickRefreshSupply)
TEMPLATES(AllianceSupplyUI, "AllianceSupply")

static auto& Config() { return *ServerConfigManager::Instance(); }

void AllianceSupplyUI::InitUIData(const Values&) {
    AddEventHandler(EventName::AllianceSupplyRefresh, &AllianceSupplyUI::RefreshAll);
    RegisterHandler();
    toggleSupply->SetOn(true);
    RefreshAll();
    CallEvery(1, &AllianceSupplyUI::RefreshTime);
    AllianceModel::RefreshSupplyMessage();
}

void AllianceSupplyUI::ChangeToggle(bool on) {
    panelSupply->SetActive(toggleSupply->IsOn());
    panelHelp->SetActive(toggleHelp->IsOn());
    if (on) RefreshAll();
}

void AllianceSupplyUI::RefreshAll() {
    const auto model = Model<AllianceModel>();
    const AllianceModel::Supplies own = model->SortMySupply(), others = model->SortOtherSupply();
    nothingSupply->SetActive(own.empty());
    nothingHelp->SetActive(others.empty());
    FillCells(scrollSupply, own);
    FillCells(scrollHelp, others);
    const bool isFree = model->GetSupplies().refreshCount < 1;
    btnFree->SetActive(isFree);
    btnMoney->SetActive(!isFree);
    textMoney->SetText(std::to_string(RefreshPrice()));
    RefreshTime();
}

void AllianceSupplyUI::RefreshTime() {
    const auto model = Model<AllianceModel>();
    const Msg::AllianceSupplyList& supplies = model->GetSupplies();
    const int64_t next = supplies.lastRefreshTime + Config().GetAllianceTreasureFreeRefresh() * 3600;
    const auto left = static_cast<int>(std::max<int64_t>(0, next - OvrenUtils::GetCurrentSeverTime()));
    const int asks = Config().GetAllianceTreasureNeedHelp() - supplies.publishCount;
    const int helps = Config().GetAllianceTreasureHelpOthers() - supplies.helpCount;
    const std::string time = OvrenUtils::GetHoursString(left, true);
    myDesc->SetText(asks > 0 ? LocalizationMgr::GetTextForKey("UI.SupplyBoxText", {asks, time})
                             : LocalizationMgr::GetTextForKey("UI.NoneSupplyBoxTime", {time}));
    helpDesc->SetText(helps > 0 ? LocalizationMgr::GetTextForKey("UI.MemberHelpText", {helps})
                                : LocalizationMgr::GetTextForKey("UI.MemberHelpTime"));
    redpointSupply->SetActive(model->CheckMyReward());
    redpointOther->SetActive(model->CheckOtherReward());
    if (supplies.lastRefreshTime > 0 && left == 0) AllianceModel::RefreshSupplyMessage();
}

int AllianceSupplyUI::RefreshPrice() const {
    const int count = Model<AllianceModel>()->GetSupplies().refreshCount;
    return Config().GetAllianceTreasureRefreshSpend() + Config().GetAllianceTreasureSpendIncrease() * (count - 1);
}

void AllianceSupplyUI::ClickRefreshSupply() {
    const auto renew = [] { AskServer(RouteName::RefreshSupply, Msg::RefreshSupply{}, {}); };
    if (Model<AllianceModel>()->GetSupplies().refreshCount < 1) return renew();
    OvrenUtils::OpenPurchaseUi(RefreshPrice(), renew);
}
