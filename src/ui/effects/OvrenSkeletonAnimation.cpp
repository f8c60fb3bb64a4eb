#include "ui/effects/OvrenSkeletonAnimation.h"

#include "core/OvrenUtils.h"
#include "engine/motion/ClipPlayer.h"

void OvrenSkeletonAnimation::MoveToward(bool isRight, int step) {
    PlaySkeletonAnimation(curDir + (isRight ? step : -step));
}

void OvrenSkeletonAnimation::PlaySkeletonAnimation(int dir) {
    if (!animatoin) return;
    animatoin->Play(OvrenUtils::GetSpineNameByDir(dir));
    curDir = dir;  // GetSpineNameByDir takes `dir` by reference, and has changed it to a valid direction
}
