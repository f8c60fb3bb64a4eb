#include "city/troops/TrainOrder.h"

#include "city/buildings/ConfigModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/Purchase.h"
#include "city/screen/ResourceModel.h"
#include "city/screen/TopBar.h"
#include "engine/text/Text.h"
#include "msg/troop.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/AmountChooser.h"
#include "ui/widgets/FillCells.h"

BIND(TrainOrder, amount, li_cost, timeTxt, moneyTxt, StarTraining, InstantTrain)

namespace {
constexpr int kTutorialBatch = 3;
enum TrainType { kTrain = 0, kPromote = 1 };
}  // namespace

void TrainOrder::Show(Offer offer, Delegate<void(const Msg::TrainTroops&)> done) {
    offer_ = std::move(offer);
    done_ = std::move(done);
    amount->Init(1, offer_.most, {this, &TrainOrder::CalNeedResource});
    if (!offer_.target && Model<PlayerInfoModel>()->GetFTE())
        amount->SetCount(kTutorialBatch);
    else if (!std::exchange(hasCount_, true))
        amount->SetCount(GetFirstCount());
    CalNeedResource();
}

int TrainOrder::GetCount() const { return amount->Count(); }

TroopPrice TrainOrder::Order::GetPrice() const {
    return offer.target ? TroopPrice::OfPromotion(*offer.unit, *offer.target, count)
                        : TroopPrice::OfTraining(*offer.unit, count);
}

int TrainOrder::Order::GetTime() const {
    return Model<EffectModel>()->GetTrainTroopTime(GetPrice().seconds, offer.unit->GetBuildId());
}

int TrainOrder::Order::GetMoney(bool isInstant) const {
    return UpgradeCost::PriceOfRest(GetCosts()) +
           (isInstant ? ConfigModel::TransformMoneyForTime(GetTime(), /*useFreeTime=*/false) : 0);
}

// As many as the player can pay, but one at least.
int TrainOrder::GetFirstCount() const {
    int64_t count = offer_.most;
    for (const UpgradeCost& cost : Order{offer_, 1}.GetCosts())
        count = std::min(count, cost.GetHeld() / cost.needResCount);
    return static_cast<int>(std::max<int64_t>(1, count));
}

void TrainOrder::CalNeedResource() {
    const Order order = GetOrder();
    FillCells(li_cost, order.GetCosts());
    NeedMoney = order.GetMoney(/*isInstant=*/true);
    timeTxt->SetText(OvrenUtils::GetHoursString(order.GetTime(), true));
    const std::string money = ResourceModel::GetMoneyTxt(NeedMoney);
    const bool isWarned = offer_.target && !Model<ResourceModel>()->IsEnoughMoney(NeedMoney);
    moneyTxt->SetText(isWarned ? OvrenUtils::GetStringWithSpecialColor(money, "#FF0000") : money);
}

// What has become cheaper shows at once. What has become dearer is asked about at the tap.
void TrainOrder::OnCreate() { Model<ResourceModel>()->RegisterDataNotify({this, &TrainOrder::OnResourcesChanged}); }

void TrainOrder::OnResourcesChanged() {
    if (offer_.unit && Owner().IsActiveInScene() && GetOrder().GetMoney(/*isInstant=*/true) < NeedMoney)
        CalNeedResource();
}

// What is missing can be paid for.
void TrainOrder::StarTraining() {
    if (!UpgradeCost::OfferFromBag(GetOrder().GetCosts())) Pay(/*isInstant=*/false, /*shown=*/0);
}

void TrainOrder::InstantTrain() { Pay(/*isInstant=*/true, NeedMoney); }

void TrainOrder::Pay(bool isInstant, int shown) {
    const Order order = GetOrder();
    Purchase{.price = {this, [order, isInstant] { return order.GetMoney(isInstant); }},
             .buy = {this, [this, order, isInstant] { SendTrainTroopData(order, isInstant); }},
             .texts = {.Desc = isInstant ? "" : LocalizationMgr::GetTextForKey("Tips.ResourseNotFull")}}
        .Offer(shown);
}

// While new soldiers are ordered only the way back is closed; a promotion holds the whole screen.
void TrainOrder::SendTrainTroopData(const Order& order, bool isInstant) {
    if (std::exchange(isWaiting_, true)) return;
    const bool isPromotion = bool(order.offer.target);
    if (!isPromotion) TopBar::Current()->SetBackBtnClick(false);
    const Msg::TrainTroops request{.blockId = order.offer.blockId,
                                   .troopId = order.offer.unit->GetID(),
                                   .count = order.count,
                                   .instant = isInstant,
                                   .TrainType = isPromotion ? kPromote : kTrain};
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::TrainTroops, request,
        [self = Handle(this), request](const Msg::TrainTroopsResult& answer) {
            if (const auto bar = TopBar::Current()) bar->SetBackBtnClick(true);
            if (self) self->isWaiting_ = false;
            if (answer.err >= 1) return OvrenUtils::ErrorCodeShow(answer.err);
            if (self) self->done_(request);
        },
        /*isBlock=*/isPromotion);
}
