#include "city/scene/props/ShipAnimation.h"

#include "gds/GuideType.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/GuideId.h"

BIND(ShipAnimation)

namespace {

constexpr int kShipComesDown = 61;
constexpr Vector3 kInTheAir{0, 0, -40};

// Returns the id of the tutorial's step after `reached`. Returns 0 after the last step, and the first step if `reached`
// isn't a step.
int NextStep(int reached) {
    const auto guide = GuideTypeManager::Instance()->GetDataByID(GuideId::Tutorial);
    if (!guide || guide->GetStepGroup().empty()) return 0;
    const auto& steps = guide->GetStepGroup();
    const auto place = std::ranges::find(steps, reached);
    if (place == steps.end()) return steps.front();
    return place + 1 == steps.end() ? 0 : *(place + 1);
}

}  // namespace

void ShipAnimation::OnCreate() {
    const auto player = Model<PlayerInfoModel>();
    const bool isToCome = player && player->GetPlayerInfo() && player->GetFTE() &&
                          NextStep(player->GetPlayerInfo()->fteStep) == kShipComesDown;
    Owner().SetLocalPosition(isToCome ? kInTheAir : Vector3(0));
}
