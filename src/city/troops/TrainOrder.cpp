#include "city/troops/TrainOrder.h"

#include "city/screen/EffectModel.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "city/screen/TopBar.h"
#include "core/AudioManager.h"
#include "events/tutorial/GuideManager.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/JobType.h"
#include "rules/TroopPrice.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/widgets/FillCells.h"

BIND(TrainOrder, amount, li_cost, timeTxt, moneyTxt, trainNow, StarTraining, InstantTrain)

namespace {
constexpr int kTutorialBatch = 3;
}  // namespace

void TrainOrder::Show(Offer offer, Delegate<void(const Msg::TrainTroops&)> done) {
    offer_ = std::move(offer);
    done_ = std::move(done);
    trainNow->SetActive(!GuideManager::IsInNewPlayerGuide());  // the tutorial allows only the other button
    amount->Init(1, offer_.most, {this, &TrainOrder::OnCountChanged});
    if (!offer_.target && Model<PlayerInfoModel>()->GetFTE())
        amount->SetCount(kTutorialBatch);
    else if (!hasCount_)
        amount->SetCount(GetFirstCount());
    CalNeedResource();
}

void TrainOrder::OnCountChanged() {
    hasCount_ = true;
    CalNeedResource();
}

int TrainOrder::GetCount() const { return amount->Count(); }

PricedOrder TrainOrder::Order::GetPriced() const {
    const TroopPrice price = offer.target ? TroopPrice::OfPromotion(*offer.unit, *offer.target, count)
                                          : TroopPrice::OfTraining(*offer.unit, count);
    return {.costs = UpgradeCost::Of(price.resources),
            .seconds = Model<EffectModel>()->GetTrainTroopTime(price.seconds, offer.unit->GetBuildId()),
            .hasFreeTime = false};
}

bool TrainOrder::IsOffering() const { return offer_.unit && Owner().IsActiveInScene() && !isWaiting_; }

// Returns as many soldiers as the player can pay with the resources and the packs in the bag, but at least 1 and at
// most the number that the offer allows.
int TrainOrder::GetFirstCount() const {
    int64_t count = offer_.most;
    for (const UpgradeCost& cost : Order{offer_, offer_.most}.GetPriced().costs)
        count = std::min(count, offer_.most * PricedOrder::GetWithinReach(cost) / cost.needResCount);
    return static_cast<int>(std::max<int64_t>(1, count));
}

void TrainOrder::CalNeedResource() {
    const PricedOrder order = GetOrder().GetPriced();
    FillCells(li_cost, order.costs);
    NeedMoney = order.GetMoney(/*isInstant=*/true);
    timeTxt->SetText(OvrenUtils::GetHoursString(order.seconds, true));
    const std::string money = ResourceModel::GetMoneyTxt(NeedMoney);
    const bool isWarned = offer_.target && !Model<ResourceModel>()->IsEnoughMoney(NeedMoney);
    moneyTxt->SetText(isWarned ? OvrenUtils::GetStringWithSpecialColor(money, "#FF0000") : money);
}

void TrainOrder::OnCreate() {
    PricedOrder::KeepShown(this, &TrainOrder::IsOffering, &TrainOrder::NeedMoney, &TrainOrder::CalNeedResource);
}

void TrainOrder::StarTraining() { Pay(/*isInstant=*/false); }
void TrainOrder::InstantTrain() { Pay(/*isInstant=*/true); }

void TrainOrder::Pay(bool isInstant) {
    const Order order = GetOrder();
    order.GetPriced().Offer(
        {.price = {this, [order, isInstant] { return order.GetPriced().GetMoney(isInstant); }},
         .buy = {this, [this, order, isInstant] { SendTrainTroopData(order, isInstant); }},
         .texts = {.Desc = isInstant ? "" : LocalizationMgr::GetTextForKey("Tips.ResourseNotFull")}},
        isInstant ? NeedMoney : 0);
}

// Sends the order. Until the answer arrives, an order for new soldiers only disables the back button. A promotion
// blocks the whole screen.
void TrainOrder::SendTrainTroopData(const Order& order, bool isInstant) {
    if (std::exchange(isWaiting_, true)) return;
    const bool isPromotion = bool(order.offer.target);
    if (!isPromotion) TopBar::Current()->SetBackBtnClick(false);
    const Msg::TrainTroops request{.blockId = order.offer.blockId,
                                   .troopId = order.offer.unit->GetID(),
                                   .count = order.count,
                                   .instant = isInstant,
                                   .TrainType = isPromotion ? TrainType::Promote : TrainType::Train};
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::TrainTroops, request,
        [self = Handle(this), request](const Msg::TrainTroopsResult& answer) {
            if (const auto bar = TopBar::Current()) bar->SetBackBtnClick(true);
            if (self) self->isWaiting_ = false;
            if (answer.err >= 1) return OvrenUtils::ErrorCodeShow(answer.err);
            AudioManager::PlayFrequent("building_DrillYard");
            if (self) self->done_(request);
        },
        /*isBlock=*/isPromotion);
}
