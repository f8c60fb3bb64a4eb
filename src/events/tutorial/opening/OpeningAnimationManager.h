#pragma once
#include "events/tutorial/forced/GuideOverlay.h"

class FanPopup;
class VideoManager;
namespace engine {
class Animator;
}

// Holds the animators of the opening's scene.
class OpeningAnimationArtRes : public Component {
public:
    std::vector<Handle<Animator>> OpeningAnimator;  // animators that begin when their parameter "start" is set

private:
    BOUND(OpeningAnimationArtRes)
};

// The opening for new players, between the loading screen and the city: films, the landing, some words and a few taps.
// It plays the steps of guide type 2. Once one of them has been saved, the player never sees it again.
class OpeningAnimationManager : public GuideOverlay {
public:
    // Returns the running opening; nothing outside its scene.
    static const Handle<OpeningAnimationManager>& Instance() { return instance_; }
    int CurrentId() const { return currentId; }

    void OnCreate() override { instance_ = this; }
    void OnStart() override { DelayStart(); }
    void OnDestroy() override;

private:
    BOUND(OpeningAnimationManager)
    void DelayStart();
    void Init();
    void HideScene();
    void StartStep();
    void DelaySaveCurrentId();
    void SaveCurrentId();
    void CompleteCurrentStep();
    static void FinishAllStep();
    void Tapped() override;
    Handle<SceneObject> FindTarget() const;
    Handle<SceneObject> TargetOrSkip(const Handle<SceneObject>& target);

    void PlayOpeningCG();
    void PlayTransformCG();
    void ShowVideoPlayer();
    void OpeningCGEndCallback();
    void StartTalk();
    void ShowArrow();
    void ClickBuildAction(int buildType);
    static std::function<void()> GetClickBuildButton(int buttonId);
    void ShowFanPop();
    void ShowPart();
    void PlayBuildAnim();
    void PlayUIShadeTween();
    void PlayUIShadeTweenBack();
    void FadeShade(float alpha, float seconds);
    void EnterCity();

    void GuideClickBlock(Vector3 position, std::function<void()> callback, float speed);
    void MoveCamera();
    void MoveCameraSaveByTime();
    void SetCameraDelta();
    void FollowCamera();
    void FollowCameraFinish();
    void PlayCameraAnim();
    void CloseCameraAnim();

    static inline Handle<OpeningAnimationManager> instance_;

    Handle<VideoManager> videoManager;
    Handle<SceneObject> artResRoot, artRes;
    std::vector<Handle<Animator>> OpeningAnimator;
    Handle<FanPopup> fanPopup;

    std::vector<int> ids;
    int currentId = -1, currentIndex = -1;
    bool postEffectOldState = false;
    Vector3 deltaCameraPos{0};  // distance of the camera from the object that it follows
};
