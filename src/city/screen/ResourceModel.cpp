#include "city/screen/ResourceModel.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"

void ResourceModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&ResourceModel::ReceiveResources);
    RegisterWebSocketHandler(&ResourceModel::ReceiveProduction);
    countedUntil = OvrenUtils::GetCurrentSeverTime();
    if (const auto time = OvrenTimeManager::Instance()) time->AddListener(this);
}

void ResourceModel::ReceiveResources(const Msg::ResourceInfo& info) {
    CatchUp();
    for (int type = 0; type < std::ssize(info.resources); ++type) gameResources.Set(type, info.resources[type]);
    consumeSpeed = info.consumeSpeed;
    GameMoney = info.money;
    GameComponents = info.component;
    gameResources.Set(ResourcesType::Components, GameComponents);
    energyConsumeVal = 0;
    NotifyUI();
    Model<BuildingInfoModel>()->CheckAllBuildingUpgradeStatus();
}

void ResourceModel::OvrenUpdate(float) { CatchUp(); }

// Calculates the changes since the last call by the server's clock. Calls of OvrenUpdate can't be counted instead,
// because they may be late and stop while the device sleeps.
void ResourceModel::CatchUp() {
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    const int64_t seconds = now - std::exchange(countedUntil, now);
    if (seconds < 1) return;
    CalConsumeEnergy(seconds);
    CalResBuildProduct(seconds);
}

// Subtracts the energy that the army consumes, but never the amount that the warehouses protect.
void ResourceModel::CalConsumeEnergy(int64_t seconds) {
    const auto safe = static_cast<int64_t>(OvrenUtils::WareHouse(EffectModel::EnergyLimit));
    const int64_t spare = GetResourceForType(ResourcesType::Energy) - safe;
    if (spare < 1 || consumeSpeed < 1) return;
    energyConsumeVal += consumeSpeed / 3600.0 * static_cast<double>(seconds);
    const auto whole = static_cast<int64_t>(energyConsumeVal);
    energyConsumeVal -= static_cast<double>(whole);
    if (whole > 0) ReduceResourceForType(ResourcesType::Energy, std::min(whole, spare));
}

Value ResourceModel::GetValueForName(const std::string& name) const {
    if (name == "Money") return int64_t{GameMoney};
    return GetResourceForType(std::atoi(name.c_str()));
}

int64_t ResourceModel::GetResourceForType(int resourceType) const {
    const int64_t* amount = gameResources.Find(resourceType);
    return amount ? *amount : 0;
}

float ResourceModel::GameResourcesSliderValueByType(int resourceType, float needNumber) const {
    const int64_t held = GetResourceForType(resourceType);
    return held > 0 ? needNumber / static_cast<float>(held) : 1;
}

void ResourceModel::AddResource(int resourceType, int value) {
    int64_t* amount = gameResources.Find(resourceType);
    if (!amount) return;
    *amount += value;
    NotifyUI();
}

void ResourceModel::ReduceResourceForType(int resourceType, int64_t value) {
    int64_t* amount = gameResources.Find(resourceType);
    if (!amount) return;
    *amount = std::max<int64_t>(0, *amount - value);
    NotifyUI();
}

void ResourceModel::ReduceResourceForCost(const std::vector<int64_t>& costs) {
    for (size_t type = 0; type < costs.size(); ++type) {
        int64_t* amount = gameResources.Find(static_cast<int>(type));
        if (amount && costs[type] > 0) *amount = std::max<int64_t>(0, *amount - costs[type]);
    }
    NotifyUI();
}

void ResourceModel::RefundResource(const std::vector<int64_t>& costs, int refundRatio) {
    const double ratio = std::nearbyint(refundRatio / 10.0) / 10;  // rounded to one decimal, halves to the even digit
    for (size_t type = 0; type < costs.size(); ++type) {
        int64_t* amount = gameResources.Find(static_cast<int>(type));
        if (amount && costs[type] > 0)
            *amount += static_cast<int64_t>(std::ceil(ratio * static_cast<double>(costs[type])));
    }
    NotifyUI();
}

void ResourceModel::AddGameMoney(int value) {
    GameMoney += value;
    NotifyUI();
}

void ResourceModel::ChangeGameComponent(int value) {
    GameComponents = std::max(0, GameComponents + value);
    gameResources.Set(ResourcesType::Components, GameComponents);
}
