#include "city/screen/PricedOrder.h"

#include "city/buildings/ConfigModel.h"
#include "ui/text/LocalizationMgr.h"

int PricedOrder::GetMoney(bool isInstant) const {
    return UpgradeCost::PriceOfRest(costs) + (isInstant ? ConfigModel::TransformMoneyForTime(seconds, hasFreeTime) : 0);
}

std::string PricedOrder::GetFinishText() const {
    return Word(UpgradeCost::PriceOfRest(costs) > 0 ? "Btn.BuyAndFinish" : "Btn.FinishNow");
}
