#pragma once
#include "core/OvrenUtils.h"

namespace engine {
class ClipPlayer;
}

// Shows a city that takes off from its tile or lands on it. After the animation, the object is removed.
class MoveCityAnimation : public Component {
public:
    void SetPosition(const Msg::WPoint& point, bool isFlyIn);
    void PlayAnimationByLev(int level, bool isFlyIn, AllianceRelationState relation);
    // `modelId`: an id in the table MapModelConfig. `isFlyIn`: whether the city lands, instead of taking off.
    void PlayAnimation(int modelId, bool isFlyIn, AllianceRelationState relation);

    int animationTime = 5;  // duration in seconds

private:
    BOUND(MoveCityAnimation)
    void End();

    // In `animationName` and `offset`, the first entry is for taking off, the second for landing.
    std::vector<std::string> animationName;
    std::vector<Vector3> offset;  // place of the animation, relative to the middle of the city's tile

    Handle<SceneObject> cityParent, ship;
    Handle<ClipPlayer> cityAnimation;
    // inEffGos are visible while the city takes off, outEffGos while it lands.
    std::vector<Handle<SceneObject>> inEffGos, outEffGos;
};
