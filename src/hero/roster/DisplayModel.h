#pragma once
#include "engine/input/TouchHold.h"
#include "ui/windows/ModelViewer.h"

struct DrawCardEffectData;
namespace Ovren::GDS {
class Army;
class HeroNew;
class ModelShowParameter;
}  // namespace Ovren::GDS
namespace engine {
class Animator;
class Camera;
}  // namespace engine

// Shows the model of a hero or a soldier on a platform behind the windows. Windows request it by the events
// Display_Model and Destory_Model, some of them with a StagedModel. For a DrawCardEffectData, it shows the scene of a
// recruitment. That scene is hidden while a model is shown.
class DisplayModel : public Component, public IModelViewer {
public:
    Handle<SceneObject> GetModelObject() const override { return modelGo; }
    Handle<SceneObject> GetSingleModelObject() const override { return singleModelGo; }
    Handle<Camera> GetCamera() const { return DisplayCamera; }
    void Turn(const Quaternion& rotation) override;
    void StartRatotion() override;
    void PlayAnimation() override;
    void PlayEffectOnModel(const Ref<Template>& effect, bool fit = true) override;
    void ShowBehind(const std::string& place) override;

    // Draws only the model, without its background, into the middle of this texture. If `texture` is nothing, draws
    // onto the screen again.
    void DrawInto(const Ref<RenderTexture>& texture);

    void OnCreate() override;

private:
    BOUND(DisplayModel)
    void DisplayModelForName(const Value& row);
    void ShowHero(const Ovren::GDS::HeroNew& hero);
    void ShowUnit(const Ovren::GDS::Army& unit);
    void ShowSingleModel(const DrawCardEffectData& call);
    bool ShowModel(int modelId);
    void PlayEntranceSound();
    bool GreetsAtOnce() const;  // returns whether the model is a hero, whose entrance sound is the greeting
    void ShowBackground(const std::string& name);
    void ShowPlace(const std::string& name, Color tint);  // shows one of the pictures in Places/ as background
    void AimCamera(const Ovren::GDS::ModelShowParameter& settings);
    void SetFieldOfView(float usual);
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
    Vector3 ToPlayer() const;  // the angles at which a model faces the viewer
    void Pose();
    void Greet();
    void RaiseFlag(const std::string& flag);
    void LowerFlag();

    Handle<SceneObject> RootObject;  // the parent of everything that this component shows
    Handle<Camera> DisplayCamera;
    Handle<Image> Background;
    std::optional<std::pair<Ref<Sprite>, Color>> own_;  // the model's own background while ShowBehind replaces it
    Handle<SceneObject> stage;                     // the platform and the model on it
    Handle<SceneObject> Platform;                  // parent of the platform; it rotates with the model
    std::vector<Handle<SceneObject>> HeroEffects;  // effects around epic and legendary heroes, one for each rarity

    Handle<SceneObject> CurPlatForm, modelGo, singleModelGo;
    Handle<Animator> animator;  // the model's animator
    std::string conditionName;  // the animator's flag that is currently set
    Ref<Ovren::GDS::ModelShowParameter> modelShow, singkeModelShow;
    Tweener platformTweener, heroTweener, platformMoveTweener;
    Vector3 defaultPlatformPos{0}, origionPos{0};
    bool canStepAside_ = false;      // whether the hero's model may still move aside; it does this only once
    bool hasMoved_ = false;          // whether PlayAnimation has moved it
    std::optional<TouchHold> hold_;  // holds touches of the scene back while a model is shown
};
