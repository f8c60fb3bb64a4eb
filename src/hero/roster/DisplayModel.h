#pragma once
#include "engine/motion/Tweener.h"
#include "ui/windows/ModelViewer.h"

namespace Ovren::GDS {
class HeroNew;
class ModelShowParameter;
}  // namespace Ovren::GDS
namespace engine {
class Animator;
class Camera;
}  // namespace engine

// Stands a hero or a soldier on a platform behind the windows. They order it by events:
//
//     OvrenEventManager::SendMessage(EventName::Display_Model, hero->gdsHero);  // or a row of Army
//     OvrenEventManager::SendMessage(EventName::Destory_Model);
class DisplayModel : public Component, public IModelViewer {
public:
    Handle<SceneObject> GetModelObject() const override { return modelGo; }
    void Turn(const Quaternion& rotation) override;
    void StartRatotion() override;
    void PlayAnimation() override;
    void PlayEffectOnModel(const Ref<Template>& effect) override;

    void OnCreate() override;

private:
    BOUND(DisplayModel)
    void DisplayModelForName(const Value& row);
    void ShowHero(const Ovren::GDS::HeroNew& hero);
    void LoadModel();
    bool PrepareStage(int modelId);
    void ShowModelViewCamera();
    void DisableModel();
    void DestroyModel();
    void ChangeShowPosition();
    void ResetPos();
    Vector3 ToPlayer() const;  // the angles with which a model looks at him
    void RaiseFlag(const std::string& flag);
    void LowerFlag();

    Handle<SceneObject> RootObject;  // all that is seen
    Handle<Camera> DisplayCamera;
    Handle<SceneObject> stage;                     // the platform with what stands on it
    Handle<SceneObject> Platform;                  // turns
    std::vector<Handle<SceneObject>> HeroEffects;  // around famous and legendary heroes

    Handle<SceneObject> CurPlatForm, modelGo;
    Handle<Animator> animator;  // of the model
    std::string conditionName;  // the flag of it that is raised
    Ref<Ovren::GDS::ModelShowParameter> modelShow;
    Tweener platformTweener, heroTweener;
    Vector3 defaultPlatformPos{0};
};
