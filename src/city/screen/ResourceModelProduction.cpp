#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BuildingTips.h"
#include "city/scene/CityManager.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"

namespace {

constexpr float kWorthCollecting = 1 / 16.f;  // part of an hour's output from which on collecting is offered

// Returns the resource that this type of building produces, or 0.
int ResourceOfType(int type) { return BuildType::IsMine(type) ? OvrenUtils::BuildTypeToResourcesType(type) : 0; }

int ResourceOf(int blockId) {
    const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(blockId);
    return row ? ResourceOfType(row->GetType()) : 0;
}

}  // namespace

void ResourceModel::ReceiveProduction(const Msg::ResourceBuildingInfoList& list) {
    CatchUp();
    for (const auto& info : list.infos) resProducts.Set(info->blockid, static_cast<float>(info->count));
}

void ResourceModel::CalResBuildProduct(int64_t seconds) {
    // After a login, the production may arrive before the buildings. Until these are known, it is kept unchanged.
    if (Model<BuildingInfoModel>()->GetBuildCount() == 0) return;
    std::vector<int> ready;
    const auto before = resProducts;
    for (const auto& [block, output] : before) {
        if (!Model<BuildingInfoModel>()->GetBuildingDataForBlockId(block)) {
            resProducts.Remove(block);
            continue;
        }
        const auto most = static_cast<float>(GetMaxProduction(block));
        const float made = static_cast<float>(GetBuildTotalResource(block)) / 3600 * static_cast<float>(seconds);
        if (output < most) resProducts[block] = std::min(most, output + made);
        if (GetResourceBuildTipsStatus(block) == BuildTipsStatus::CollectResource) ready.push_back(block);
    }
    timesCount += seconds;
    if (timesCount < CheckTime) return;
    timesCount = 0;
    for (const int block : ready) OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block);
}

float ResourceModel::GetProductionByBlockId(int blockId) const {
    const float* output = resProducts.Find(blockId);
    return output ? *output : 0;
}

int ResourceModel::GetBuildTotalResource(int blockId) const {
    const int resource = ResourceOf(blockId);
    const auto effects = Model<EffectModel>();
    return resource == 0 ? 0
                         : effects->GetBlockTotalProduction(resource, effects->GetBaseProduction(resource, blockId));
}

int ResourceModel::GetMaxProduction(int blockId) const { return Model<EffectModel>()->GetResourceMaxValue(blockId); }

int ResourceModel::GetPercentProduction(int blockId, int production) const {
    const int most = GetMaxProduction(blockId);
    return most <= 0 ? 1 : std::max(1, static_cast<int>(int64_t{production} * 100 / most));
}

BuildTipsStatus ResourceModel::GetResourceBuildTipsStatus(int blockId, int totalProduction) const {
    if (totalProduction == 0) totalProduction = GetBuildTotalResource(blockId);
    const bool isWorthIt = GetProductionByBlockId(blockId) >= static_cast<float>(totalProduction) * kWorthCollecting;
    return CityManager::GetInstance() && isWorthIt ? BuildTipsStatus::CollectResource : BuildTipsStatus::None;
}

void ResourceModel::ReduceResBuildProductByBlockId(int blockId, int resVal) {
    if (float* output = resProducts.Find(blockId)) *output -= static_cast<float>(resVal);
}

int64_t ResourceModel::GetCurResourceTypeNum(const Ovren::GDS::BuildingLevel& buildingLevel) const {
    const int resource = ResourceOfType(buildingLevel.GetType());
    return resource == 0 ? 0 : GetResourceForType(resource);
}

std::map<int, int> ResourceModel::GetResMaxLeftTime() const {
    std::map<int, int> times;
    for (const auto& [block, output] : resProducts) {
        const int hourly = GetBuildTotalResource(block);
        const float left = static_cast<float>(GetMaxProduction(block)) - output;
        if (hourly > 0 && left > 0) times[block] = static_cast<int>(left / (static_cast<float>(hourly) / 3600));
    }
    return times;
}

std::array<float, 5> ResourceModel::GeResTotalProduct() const {
    std::array<float, 5> totals{};
    for (const auto& [block, output] : resProducts) totals[ResourceOf(block)] += output;
    return totals;
}

int ResourceModel::GetMaxResProductionBlockId(const std::vector<int>& resourceTypes) const {
    const auto totals = GeResTotalProduct();
    int best = 0;
    float most = 0;
    for (const int type : resourceTypes) {
        if (type < 0 || type >= static_cast<int>(totals.size()) || totals[type] <= most) continue;
        best = type;
        most = totals[type];
    }
    return best;
}

int ResourceModel::GetBlockIdByProductType(int buildType) const {
    for (const auto& [block, output] : resProducts) {
        const auto row = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(block);
        if (row && row->GetType() == buildType) return block;
    }
    return -1;
}

// Collects from all mines of this resource. The request only names the tapped mine, because the server empties the
// others with it.
void ResourceModel::ClickCollect(int blockId) {
    const int resource = ResourceOf(blockId);
    int fullest = 0;
    for (const auto& [block, output] : resProducts) {
        if (ResourceOf(block) != resource) continue;
        fullest = std::max(fullest, GetPercentProduction(block, static_cast<int>(output)));
        if (CityManager* city = CityManager::GetInstance())
            city->PlayResourceCollectAnimation(block, static_cast<int>(std::ceil(output)));
    }
    const int icons = (fullest + 19) / 20;
    if (icons < 1) return;
    OvrenEventManager::SendMessage(EventName::Play_ResIconTween, Values{resource, icons, fullest});
    SendOrder(Msg::GainResource{.blockid = blockId}, {});
}

void ResourceModel::ClickCollectAll() {
    if (TellWithoutConnection()) return;  // shows one notice, not one for each mine
    const auto mines = resProducts;
    for (const auto& [block, output] : mines)
        if (output >= 1) ClickCollect(block);
}
