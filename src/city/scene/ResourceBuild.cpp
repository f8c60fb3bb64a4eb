#include "city/scene/ResourceBuild.h"

#include "city/buildings/BuildType.h"
#include "city/scene/GainRes.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(ResourceBuild)

namespace {

constexpr int kMostIcons = 10;
constexpr float kLaunchTime = 0.05f;  // in which all of them set out
constexpr int kFlightOfEnergy = 2;    // the flights of the other resources follow, in the order of the mines

// One more for each tenth of what the mine can hold.
int IconsFor(int percent) { return percent <= 10 ? 1 : std::min(kMostIcons, percent / 10 + 1); }

}  // namespace

void ResourceBuild::PlayAnimation(int amount) {
    const auto tips = GetTips();
    if (!tips || flying_ > 0) return;
    Settle();
    tips->ShowAmount(amount);

    const int type = GetBuildType();
    const auto sprite = ResourceModel::GetResourceSprite(OvrenUtils::BuildTypeToResourcesType(type));
    const int count = IconsFor(Model<ResourceModel>()->GetPercentProduction(BlockId(), amount));
    GainRes::Flight flight{.from = tips->IconPosition(),
                           .to = OvrenUtils::GetTipRewardTargetPosition(kFlightOfEnergy + type - BuildType::Refined),
                           .burstTime = 0.7f,
                           .homeTime = 0.3f,
                           .shortestBurst = 10,
                           .ease = Ease::OutQuart};
    flying_ = count;
    for (int i = 0; i < count; ++i) {
        GainRes::Launch(sprite, UIManager::GetHUDRoot(), flight, {this, &ResourceBuild::Arrive});
        flight.delay += kLaunchTime / static_cast<float>(count);
    }
}

void ResourceBuild::Arrive() {
    if (--flying_ == 0) RecycleTips();
}
