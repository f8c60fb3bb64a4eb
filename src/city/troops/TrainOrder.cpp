#include "city/troops/TrainOrder.h"

#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/buildings/ConfigModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "city/screen/TopBar.h"
#include "core/OvrenUtils.h"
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

TroopPrice TrainOrder::PriceOf(int count) const {
    return offer_.target ? TroopPrice::OfPromotion(*offer_.unit, *offer_.target, count)
                         : TroopPrice::OfTraining(*offer_.unit, count);
}

// As many as the player can pay, but one at least.
int TrainOrder::GetFirstCount() const {
    int64_t count = offer_.most;
    for (const UpgradeCost& cost : UpgradeCost::Of(PriceOf(1).resources))
        count = std::min(count, cost.GetHeld() / cost.needResCount);
    return static_cast<int>(std::max<int64_t>(1, count));
}

void TrainOrder::CalNeedResource() {
    const TroopPrice price = PriceOf(GetCount());
    const auto costs = UpgradeCost::Of(price.resources);
    FillCells(li_cost, costs);
    resourceNeedMoney = 0;
    for (const UpgradeCost& cost : costs) resourceNeedMoney += cost.GetPriceOfRest();

    const int time = Model<EffectModel>()->GetTrainTroopTime(price.seconds, offer_.unit->GetBuildId());
    NeedMoney = ConfigModel::TransformMoneyForTime(time, false) + resourceNeedMoney;
    timeTxt->SetText(OvrenUtils::GetHoursString(time, true));
    const std::string money = ResourceModel::GetMoneyTxt(NeedMoney);
    const bool isWarned = offer_.target && !Model<ResourceModel>()->IsEnoughMoney(NeedMoney);
    moneyTxt->SetText(isWarned ? OvrenUtils::GetStringWithSpecialColor(money, "#FF0000") : money);
}

// What is missing can be paid for.
void TrainOrder::StarTraining() {
    const auto train = [this] { SendTrainTroopData(/*isInstant=*/false); };
    if (resourceNeedMoney < 1) return train();
    OvrenUtils::OpenPurchaseUiNotWithPaymentTips(resourceNeedMoney, {this, train},
                                                 {.Desc = LocalizationMgr::GetTextForKey("Tips.ResourseNotFull")});
}

void TrainOrder::InstantTrain() {
    OvrenUtils::OpenPurchaseUi(NeedMoney, {this, [this] { SendTrainTroopData(/*isInstant=*/true); }});
}

// While new soldiers are ordered only the way back is closed; a promotion holds the whole screen.
void TrainOrder::SendTrainTroopData(bool isInstant) {
    if (std::exchange(isWaiting_, true)) return;
    const bool isPromotion = bool(offer_.target);
    if (!isPromotion) TopBar::Current()->SetBackBtnClick(false);
    const Msg::TrainTroops request{.blockId = offer_.blockId,
                                   .troopId = offer_.unit->GetID(),
                                   .count = GetCount(),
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
