#pragma once
#include <optional>
#include <vector>

#include "core/TouchHold.h"

namespace engine {
class Animator;
class ClipPlayer;
}  // namespace engine
namespace Ovren::GDS {
class MainPlainExpand;
}

// The plain around the city lies in mist that parts in three stages as the main ship grows. The player sees each stage
// once, from a camera that flies over the new land.
class MainPlainExpandAni : public Component {
public:
    // Shows the land as far as it is open. `playExpand`: and lets the mist part over the newest stage.
    void PlayExpandAnimation(const Value& playExpand);
    static void ShowExpandUI();  // tells the player that there is new land, which starts the flight

    static bool IsFlying() { return isFlying_; }  // nothing lies over the view meanwhile

    void OnStart() override;
    void OnFrame() override;
    void OnDestroy() override;

private:
    BOUND(MainPlainExpandAni)
    void PlayAnimation(int index);
    void SetAnimatorExpandFinish(int index);
    void CreateEffect(const Ovren::GDS::MainPlainExpand& stage);
    void CreateCameraTimeline(const Ovren::GDS::MainPlainExpand& stage);
    void ShowBuildings();
    void EndFlight();
    void FinishFlight();
    void GiveControlBack();

    std::vector<Handle<Animator>> ExpandAnimations;  // of each stage's mist
    Handle<ClipPlayer> FogDenistyAni;
    Handle<SceneObject> FogDenistyObj;  // as wide as the fog of the scene is dense

    int expandState = -1;  // the stage that is parting, from 0
    Handle<SceneObject> effectObject;
    float defaultFogDenisty = 0;
    std::optional<TouchHold> hold_;  // during the flight
    static inline bool isFlying_ = false;
};
