#pragma once
#include "core/TouchHold.h"
#include "engine/motion/Tweener.h"
#include "ui/windows/ModelViewer.h"

struct DrawCardEffectData;
namespace Ovren::GDS {
class Army;
class HeroNew;
class ModelShowParameter;
}  // namespace Ovren::GDS
namespace engine {
class RenderTexture;
class Animator;
class Camera;
class Image;
}  // namespace engine

// Stands a hero or a soldier on a platform behind the windows. They order it with a StagedModel, which sends the events
// Display_Model and Destory_Model.
//
// With a DrawCardEffectData it shows the stage of a call for heroes, which waits out of sight while a model is shown.
class DisplayModel : public Component, public IModelViewer {
public:
    Handle<SceneObject> GetModelObject() const override { return modelGo; }
    Handle<SceneObject> GetSingleModelObject() const override { return singleModelGo; }
    Handle<Camera> GetCamera() const { return DisplayCamera; }
    void Turn(const Quaternion& rotation) override;
    void StartRatotion() override;
    void PlayAnimation() override;
    void PlayEffectOnModel(const Ref<Template>& effect, bool fit = true) override;

    void DrawInto(const Ref<RenderTexture>& texture);  // the model alone, in the middle; nothing: onto the screen again

    void OnCreate() override;

private:
    BOUND(DisplayModel)
    void DisplayModelForName(const Value& row);
    void ShowHero(const Ovren::GDS::HeroNew& hero);
    void ShowUnit(const Ovren::GDS::Army& unit);
    void ShowSingleModel(const DrawCardEffectData& call);
    bool ShowModel(int modelId);
    void PlayEntranceSound();
    void ShowBackground(const std::string& name);
    void AimCamera(const Ovren::GDS::ModelShowParameter& settings);
    void ShowModelViewCamera();
    void SetModelViewCamera(const Value& cameraPosition);
    void DisableModel();
    void RemoveModel();
    void DestroyModel(const Value& cameraPosition);
    void DestroySingleModel(const Value& order);
    void ChangeShowPosition();
    Routine WaitForLanding();
    void PlayPlatformAnim();
    void ResetPos();
    Vector3 ToPlayer() const;  // the angles with which a model looks at him
    void RaiseFlag(const std::string& flag);
    void LowerFlag();

    Handle<SceneObject> RootObject;  // all that is seen
    Handle<Camera> DisplayCamera;
    Handle<Image> Background;
    Handle<SceneObject> stage;                     // the platform with what stands on it
    Handle<SceneObject> Platform;                  // turns
    std::vector<Handle<SceneObject>> HeroEffects;  // around epic and legendary heroes

    Handle<SceneObject> CurPlatForm, modelGo, singleModelGo;
    Handle<Animator> animator;  // of the model
    std::string conditionName;  // the flag of it that is raised
    Ref<Ovren::GDS::ModelShowParameter> modelShow, singkeModelShow;
    Tweener platformTweener, heroTweener, platformMoveTweener;
    Vector3 defaultPlatformPos{0}, origionPos{0};
    bool canStepAside_ = false;      // once for each hero
    std::optional<TouchHold> hold_;  // of the scene, while he is seen
};
