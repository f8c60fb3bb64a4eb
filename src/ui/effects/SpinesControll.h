#pragma once
#include "ui/effects/OvrenSkeletonAnimation.h"

// Turns a group of flat figures together.
class SpinesControll : public Component {
public:
    void StartMoveToward(Vector3 start, Vector3 end);  // turns all figures into the direction from `start` to `end`
    void SetSetAnimations(int dir);
    void StartBattle();

    void OnCreate() override;

private:
    BOUND(SpinesControll)
    std::vector<Handle<Figure>> skeletons;
    std::vector<OvrenSkeletonAnimation> animations;
};
