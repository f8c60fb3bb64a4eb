#pragma once
#include "ui/effects/OvrenSkeletonAnimation.h"

// Turns a group of models together.
class SpinesControll : public Component {
public:
    void StartMoveToward(Vector3 start, Vector3 end);  // turns all models into the direction from `start` to `end`
    void SetSetAnimations(int dir);
    void StartBattle();

    void OnCreate() override;

private:
    BOUND(SpinesControll)
    std::vector<Handle<ClipPlayer>> skeletons;
    std::vector<OvrenSkeletonAnimation> animations;
};
