#include "city/scene/ResourceBuild.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/props/GainRes.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/windows/UIManager.h"

BIND(ResourceBuild)

namespace {

constexpr int kMaxIcons = 10;
constexpr float kLaunchTime = 0.05f;  // seconds in which all flying icons are launched
// Target of flying energy icons, as a number for GetTipRewardTargetPosition. The targets of the other resources have
// the next numbers, in the order of the mines' building types.
constexpr int kFlightOfEnergy = 2;

// Returns the number of flying icons. Up to 10 % of the mine's capacity it is 1, above that 1 more for each full tenth,
// but at most 10.
int IconsFor(int percent) { return percent <= 10 ? 1 : std::min(kMaxIcons, percent / 10 + 1); }

}  // namespace

void ResourceBuild::TipsCollect() {
    const auto buildings = Model<BuildingInfoModel>();
    if (GetBuildType() == 0 || buildings->GetBuildStatuForBlockId(blockId) != BuildStatusType::Normal) return;
    if (count > 0) return;  // the bubble stays as it is while the collected resources are still flying
    const float output = Model<ResourceModel>()->GetProductionByBlockId(blockId);
    if (output < 1 && !IsGuidedMine()) return RecycleTips();
    if (!buildingTips) InitBuildingTips();
    if (!buildingTips) return;
    isFull = output >= static_cast<float>(Model<ResourceModel>()->GetMaxProduction(blockId));
    if (isFull)
        buildingTips->ShowFullResTips(blockId, Owner().Position());
    else
        buildingTips->ShowCollectTips(blockId, Owner().Position());
    isCollect = true;
}

void ResourceBuild::ClickCollect(bool isFromTips) {
    if (Model<ResourceModel>()->GetProductionByBlockId(blockId) < 1) return RecycleTips();
    if (TellWithoutConnection()) return;  // nothing flies away, and the next tap tries to collect again
    isCollect = false;
    if (!isFromTips) PlayClickPopSFX();
    Model<ResourceModel>()->ClickCollect(blockId);
}

std::string ResourceBuild::GetMatName() const {
    static constexpr const char* kMaterials[] = {"ef_Mat_UI_SR_Fuel_B", "ef_Mat_UI_SR_Metal_B",
                                                 "ef_Mat_UI_SR_RefinedGold_B", "ef_Mat_UI_SR_Plasma_B"};
    return BuildType::IsMine(GetBuildType()) ? kMaterials[GetBuildType() - BuildType::Refined] : "";
}

void ResourceBuild::PlayAnimation(int amount) {
    isFull = false;
    if (!buildingTips) return;
    isCollect = false;
    buildingTips->ShowAmount(amount);

    const int type = GetBuildType();
    const int resource = OvrenUtils::BuildTypeToResourcesType(type);
    const int icons = IconsFor(Model<ResourceModel>()->GetPercentProduction(blockId, amount));
    GainRes::Flight flight{.from = buildingTips->tips->Owner().Position(),
                           .to = OvrenUtils::GetTipRewardTargetPosition(kFlightOfEnergy + type - BuildType::Refined),
                           .sprite = ResourceModel::GetMainUIResourceIconName(resource),
                           .atlas = AssetManager::Atlas_Common,
                           .burstTime = 0.7f,
                           .homeTime = 0.3f,
                           .shortestBurst = 10,
                           .ease = Ease::OutQuart,
                           .material = GetMatName()};
    count += icons;
    for (int i = 0; i < icons; ++i) {
        GainRes::Launch(UIManager::GetHUDRoot(), flight, {this, &ResourceBuild::Arrive});
        flight.delay += kLaunchTime / static_cast<float>(icons);
    }
}

void ResourceBuild::Arrive() {
    if (--count == 0) CheckTips();
}

void ResourceBuild::CheckTips() {
    if (buildingTips) buildingTips->resourceNum->Owner().SetActive(false);
    RecycleTips();
}
