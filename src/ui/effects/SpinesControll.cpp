#include "ui/effects/SpinesControll.h"

#include "core/OvrenUtils.h"
#include "engine/motion/ClipPlayer.h"

BIND(SpinesControll, skeletons)

namespace {
constexpr float kFirstDirection = 315;  // angle of direction 0 around the upright axis, in degrees
constexpr int kStepsToEnemy = 3;
}  // namespace

void SpinesControll::OnCreate() {
    for (const auto& skeleton : skeletons) animations.emplace_back(skeleton);
}

void SpinesControll::StartMoveToward(Vector3 start, Vector3 end) {
    const Vector3 way = end - start;
    const float angle = std::atan2(way.x, way.z) / kDegrees - kFirstDirection;
    SetSetAnimations(OvrenUtils::GetDirByAngle(std::fmod(angle + 720, 360.0f)));
}

void SpinesControll::SetSetAnimations(int dir) {
    for (auto& animation : animations) animation.PlaySkeletonAnimation(dir);
}

void SpinesControll::StartBattle() {
    for (auto& animation : animations) animation.MoveToward(true, kStepsToEnemy);
}
