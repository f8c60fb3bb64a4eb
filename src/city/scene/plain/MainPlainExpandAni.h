#pragma once
#include "engine/input/TouchHold.h"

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
    // Shows the land of the earlier stages, and of the latest one if the player has seen it. With `playExpand`, parts
    // the mist of the latest stage and flies over its land.
    void PlayExpandAnimation(const Value& playExpand);
    static void ShowExpandUI();  // opens the notice that there is new land; when it closes, the flight begins

    // Returns whether the camera is flying over new land. Nothing may cover the view then.
    static bool IsFlying() { return isFlying_; }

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

    std::vector<Handle<Animator>> ExpandAnimations;  // animators of the mist, one for each stage
    Handle<ClipPlayer> FogDenistyAni;
    Handle<SceneObject> FogDenistyObj;  // its scale along x sets the density of the scene's fog while mist is parting

    int expandState = -1;  // index of the stage whose mist is parting; -1 if there is none
    Handle<SceneObject> effectObject;
    float defaultFogDenisty = 0;
    std::optional<TouchHold> hold_;  // holds touches back during the flight
    static inline bool isFlying_ = false;
};
