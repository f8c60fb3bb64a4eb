#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "events/activities/ActivityModel.h"
#include "hero/titan/TitanBaseUIInfo.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"

static void TellOfChangedDots() {
    OvrenEventManager::SendMessage(EventName::Update_ActivityInfo);
    OvrenEventManager::SendMessage(EventName::UpdateRedPoint);
}

// ---- Exchanges

void ActivityModel::InitExchangeDataList(const Msg::ActExchangeList& message) {
    ExchangeDataDic.clear();
    for (const auto& offers : message.actExchangeList) {
        const auto exchange = ExchangeDataDic[offers->actId] = MakeRef<ClientExchangeData>();
        exchange->serverData = offers;
        exchange->InitItemList();
        exchange->InitIsCheck();
    }
    ReceiveBagData(nullptr);
    OvrenEventManager::SendMessage(EventName::ExchangeDataUpdate, 0);
}

void ActivityModel::ReceiveBagData(const Ref<Msg::BagList>& message) {
    bool changed = false;
    for (const auto& [id, exchange] : ExchangeDataDic) changed |= exchange->CheckAll();
    if (changed && !message) OvrenEventManager::SendMessage(EventName::UpdateRedPoint);
}

void ActivityModel::ReceiveUpdateBagInfo(const Msg::BagInfo& bagInfo) {
    bool changed = false;
    for (const auto& [id, exchange] : ExchangeDataDic)
        if (id != OnExchangeActId) changed |= exchange->Check(bagInfo.id);
    if (changed) TellOfChangedDots();
}

Ref<ClientExchangeData> ActivityModel::GetExchangeData(int id) const {
    const auto found = ExchangeDataDic.find(id);
    return found == ExchangeDataDic.end() ? nullptr : found->second;
}

int ActivityModel::FindExchangeFor(const std::vector<int32_t>& itemIds) const {
    for (const auto& [id, exchange] : ExchangeDataDic)
        if (GetActivityInfo(id) && exchange->IsOffering(itemIds)) return id;
    return 0;
}

bool ActivityModel::GetIsMarked(int actId) const {
    const auto exchange = GetExchangeData(actId);
    return exchange && exchange->IsCheck;
}

void ActivityModel::SetCheckMark(int actId) {
    const auto exchange = GetExchangeData(actId);
    if (!exchange) return;
    exchange->IsCheck = !exchange->IsCheck;
    exchange->CheckAll();
    exchange->SetIsCheck(exchange->IsCheck);
    OvrenEventManager::SendMessage(EventName::Update_ActivityInfo);
}

void ActivityModel::GetExchangeData(int actId, int exchangeId) {
    const Msg::DoExchangeItem request{.actId = actId, .exchangeId = exchangeId};
    if (IsAskedTwice(request)) return;
    OnExchangeActId = actId;
    const auto exchanged = [=, this] {
        OnExchangeActId = 0;
        PlusExchangeData(actId, exchangeId);
        ShowItemGet(actId, exchangeId);
    };
    SendOrder(request, {this, exchanged}, {this, [this] { OnExchangeActId = 0; }});
}

void ActivityModel::PlusExchangeData(int actId, int exchangeId) {
    if (const auto exchange = GetExchangeData(actId)) {
        exchange->PlusExchangeData(exchangeId);
        if (exchange->CheckAll()) TellOfChangedDots();
    }
    OvrenEventManager::SendMessage(EventName::ExchangeDataUpdate, exchangeId);
}

void ActivityModel::ShowItemGet(int actId, int exchangeId) const {
    const auto exchange = GetExchangeData(actId);
    const auto target = exchange ? exchange->GetExchangeItems(exchangeId) : nullptr;
    if (!target) return;
    ActivityRewards::PopUp({ItemInfoEntity::Of(target->id, target->count)});
    if (TitanModel::SkinOfItem(target->id) != TitanModel::kNoSkin) TitanBaseUIInfo::OfferSkin(target->id);
}

// ---- The growth fund

void ActivityModel::InitFunds() {
    for (const auto& [id, row] : GrowthFundManager::Instance()->GetAllDataDict())
        growthFunds.push_back({.fundData = row, .lev = row->GetCarrierLv(), .id = id});
}

const std::vector<FundItem>& ActivityModel::GrowthFunds() {
    if (growthFunds.empty()) InitFunds();
    return growthFunds;
}

bool ActivityModel::IsFundBought() const { return GrowthFundInfo && GrowthFundInfo->isBuy; }

void ActivityModel::ReceiveGrowthFundGiftInfo(const Ref<Msg::GrowthFundGiftInfo>& message) {
    GrowthFundInfo = message;
    UpdateGrowthFund();
    NotifyUI();
    ShipUpgrade(false);
}

void ActivityModel::UpdateGrowthFund() {
    if (growthFunds.empty()) InitFunds();
    for (FundItem& step : growthFunds)
        step.state = !IsFundBought()                                        ? FundState::FundState_0
                     : std::ranges::count(GrowthFundInfo->ids, step.id) > 0 ? FundState::FundState_2
                                                                            : FundState::FundState_1;
    std::ranges::stable_sort(growthFunds, {}, [](const FundItem& step) { return std::pair(step.state, step.lev); });
}

void ActivityModel::ShipUpgrade(bool bShip) {
    if (bShip) ReceiveBagData(nullptr);
    if (!IsFundBought()) return;
    const int level = std::max(1, Model<BuildingInfoModel>()->GetShipLevel());
    const bool isWaiting = std::ranges::any_of(growthFunds, [level](const FundItem& step) {
        return step.state == FundState::FundState_1 && step.lev <= level;
    });
    if (std::exchange(IsFundGetAward, isWaiting) != isWaiting) TellOfChangedDots();
}

void ActivityModel::GetGrowthFundGift(int id, Delegate<void(int)> action) {
    SendOrder(Msg::GetGrowthFundGift{.id = id}, [id, action] { action(id); });
}
