#include "city/screen/PricedOrder.h"

#include "city/buildings/ConfigModel.h"

int PricedOrder::GetMoney(bool isInstant) const {
    return UpgradeCost::PriceOfRest(costs) + (isInstant ? ConfigModel::TransformMoneyForTime(seconds, hasFreeTime) : 0);
}
