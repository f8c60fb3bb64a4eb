#include "hero/roster/DisplayModel.h"

#include "battle/field/looks/EffectParts.h"
#include "battle/field/looks/StateBehaviours.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/ZNGameState.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/render/Camera.h"
#include "gds/Army.h"
#include "gds/HeroNew.h"
#include "gds/ModelShowParameter.h"
#include "gds/ServerConfig.h"
#include "ui/windows/UIManager.h"

BIND(DisplayModel, RootObject, DisplayCamera, stage, Platform, HeroEffects)

namespace {

constexpr int kFirstWithEffect = 4;                             // the rarity of the heroes who have one
constexpr float kUsualShape = 16.0f / 9, kFieldOfView = 15.5f;  // of the screen; of the camera, in degrees
constexpr float kFlagTime = 0.3f, kEffectTime = 3;
constexpr Vector3 kAside{-1.5f, 0, 3};  // where he makes room for what is told of him

void SetTouchesOfScene(bool isOn) {
    if (const auto& game = ZNGameState::Instance()) game->SetTouchEnable(isOn);
}

}  // namespace

void DisplayModel::OnCreate() {
    UIManager::SetDisplayModelObject(Handle(this));
    defaultPlatformPos = stage->LocalPosition();
    OvrenEventManager::RegisterMessage(EventName::Display_Model, this, &DisplayModel::DisplayModelForName);
    OvrenEventManager::RegisterMessage(EventName::Disable_Model, this, &DisplayModel::DisableModel);
    OvrenEventManager::RegisterMessage(EventName::Destory_Model, this, &DisplayModel::DestroyModel);
    OvrenEventManager::RegisterMessage(EventName::ShowModelViewCamera, this, &DisplayModel::ShowModelViewCamera);
    OvrenEventManager::RegisterMessage(EventName::ModelPosRefresh, this, &DisplayModel::ChangeShowPosition);
    OvrenEventManager::RegisterMessage(EventName::ModelPosReset, this, &DisplayModel::ResetPos);
    OvrenEventManager::RegisterMessage(EventName::ModelAnim, this, &DisplayModel::PlayAnimation);
}

// ---- Showing

void DisplayModel::DisplayModelForName(const Value& row) {
    if (row.Is<Ref<Ovren::GDS::HeroNew>>())
        ShowHero(*row.As<Ref<Ovren::GDS::HeroNew>>());
    else if (row.Is<Ref<Ovren::GDS::Army>>() && PrepareStage(row.As<Ref<Ovren::GDS::Army>>()->GetModelID()))
        LoadModel();
}

void DisplayModel::ShowModelViewCamera() {
    // Narrow screens show the same width as a usual one, and more above and below.
    const Vector2 screen = DisplayCamera->PixelSize();
    const float more = std::max(1.0f, kUsualShape * screen.y / screen.x);
    DisplayCamera->fieldOfView = 2 * std::atan(more * std::tan(kFieldOfView / 2 * kDegrees)) / kDegrees;
    RootObject->SetActive(true);
    SetTouchesOfScene(false);
}

void DisplayModel::DisableModel() { RootObject->SetActive(false); }

void DisplayModel::ShowHero(const Ovren::GDS::HeroNew& hero) {
    if (!PrepareStage(hero.GetModelID())) return;
    for (int rarity = kFirstWithEffect; const auto& effect : HeroEffects)
        effect->SetActive(hero.GetQuality() == rarity++);
    LoadModel();
    OvrenEventManager::SendMessage(EventName::Init_Model_Finish);
}

bool DisplayModel::PrepareStage(int modelId) {
    DestroyModel();
    ShowModelViewCamera();
    modelShow = ModelShowParameterManager::Instance()->GetDataByID(modelId);
    if (!modelShow) {
        LogError("{}的id不存在于数据表ModelShowParameter中！数值检查数据表。", modelId);
        return false;
    }
    SceneObject& camera = DisplayCamera->Owner();
    camera.SetLocalPosition({modelShow->GetCameraX(), modelShow->GetCameraY(), modelShow->GetCameraZ()});
    camera.SetLocalAngles({modelShow->GetCameraPitch(), 0, 0});
    if (CurPlatForm) CurPlatForm->DestroyNow();
    const auto platform =
        AssetManager::Instance()->LoadPrefab(modelShow->GetModelShowPlatform(), AssetManager::Platform_Model_Path);
    if (platform) CurPlatForm = platform->Instantiate(Platform);
    StartRatotion();
    if (!modelShow->GetInterMusic().empty())
        AudioManager::PlaySfx(modelShow->GetInterMusic(), static_cast<float>(modelShow->GetInterDelay()) / 1000, false);
    return true;
}

void DisplayModel::LoadModel() {
    const auto model = AssetManager::Instance()->LoadPrefab(modelShow->GetModel(), AssetManager::Lanceguard_Model_Path);
    if (!model) return;
    modelGo = model->Instantiate(stage);
    modelGo->SetLocalPosition(Vector3(0));
    modelGo->SetLocalAngles(ToPlayer());
    modelGo->SetLocalScale(Vector3(modelShow->GetZoom()));
    StartRatotion();
    const auto animators = modelGo->GetComponentsInChildren<Animator>();
    animator = animators.empty() ? nullptr : animators.front();
    if (const auto effects = animator ? animator->GetComponent<EffectConfigOnPosePLay>() : nullptr)
        for (const auto& pose : animator->GetBehaviours<EffectConfigOnPose>())
            pose->EffectAction = {effects, &EffectConfigOnPosePLay::Play};
    RaiseFlag("jump");
}

Vector3 DisplayModel::ToPlayer() const { return {modelShow->GetAngle(), 180, 0}; }

void DisplayModel::DestroyModel() {
    CancelCall(&DisplayModel::LowerFlag);
    CancelCall(&DisplayModel::StartRatotion);
    RootObject->SetActive(false);
    SetTouchesOfScene(true);
    ResetPos();
    if (modelGo) modelGo->DestroyNow();
    for (const auto& effect : HeroEffects) effect->SetActive(false);
}

// ---- Moving

void DisplayModel::PlayAnimation() { RaiseFlag("go"); }

// A flag that stays up would begin the movement again and again.
void DisplayModel::RaiseFlag(const std::string& flag) {
    if (!animator) return;
    LowerFlag();
    conditionName = flag;
    animator->SetBool(flag, true);
    CallAfter(kFlagTime, &DisplayModel::LowerFlag);
}

void DisplayModel::LowerFlag() {
    if (animator) animator->SetBool(conditionName, false);
}

void DisplayModel::StartRatotion() {
    const auto turn = [](Tweener& tween, const Handle<SceneObject>& object) {
        tween.Kill();
        if (!object) return;
        const auto seconds = static_cast<float>(ServerConfigManager::Instance()->GetRotationSpeed());
        tween = Tweener::RotateLocal(object, object->LocalAngles() + Vector3(0, 90, 0), seconds, engine::Turn::Whole);
        tween.SetEase(Ease::Linear).SetLoops(-1, LoopKind::Continue);
    };
    turn(platformTweener, Platform);
    turn(heroTweener, modelGo);
}

void DisplayModel::Turn(const Quaternion& rotation) {
    platformTweener.Pause();
    heroTweener.Pause();
    for (const auto& object : {Platform, modelGo})
        if (object) object->SetLocalRotation(rotation * object->LocalRotation());
}

void DisplayModel::ChangeShowPosition() {
    OvrenEventManager::SendMessage(EventName::HeroGotAnim);
    Tweener::MoveLocal(stage, defaultPlatformPos + kAside, 0.2f).SetEase(Ease::Linear);
}

void DisplayModel::ResetPos() { stage->SetLocalPosition(defaultPlatformPos); }

// He has grown, and the player sees it in his face, wherever he has been looking.
void DisplayModel::PlayEffectOnModel(const Ref<Template>& effect) {
    if (!effect || !RootObject->IsActive()) return;
    effect->Instantiate(stage)->DestroyAfter(kEffectTime);
    if (!modelGo) return;
    heroTweener.Kill();
    heroTweener = Tweener::RotateLocal(modelGo, ToPlayer(), 0.4f);
    PlayAnimation();
    CancelCall(&DisplayModel::StartRatotion);
    CallAfter(kEffectTime, &DisplayModel::StartRatotion);
}
