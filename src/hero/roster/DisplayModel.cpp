/*
 * Stages one figure at a time in front of its own camera, driven by events. DisplayModelForName
 * picks the path by the type of the row: heroes and soldiers go through ShowModel, which removes
 * the old model, loads the new one and aims the camera, while a recruitment scene is kept in
 * singleModelGo and moved out of sight meanwhile. The settings in modelShow serve the delayed
 * sounds and movements as well, so RemoveModel cancels these calls before the settings change. A
 * hero jumps in, and on ChangeShowPosition he poses, steps aside and turns on.
 */
#include "hero/roster/DisplayModel.h"

#include "battle/field/looks/EffectParts.h"
#include "battle/field/looks/StateBehaviours.h"
#include "content/AssetManager.h"
#include "core/AppState.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "engine/motion/Animator.h"
#include "engine/render/Camera.h"
#include "gds/Army.h"
#include "gds/HeroNew.h"
#include "gds/ModelShowParameter.h"
#include "gds/ServerConfig.h"
#include "gds/TitanAppearance.h"
#include "hero/recruit/DrawCardResultEffect.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(DisplayModel, RootObject, DisplayCamera, Background, stage, Platform, HeroEffects)

namespace {

constexpr int kFirstWithEffect = 4;  // lowest rarity of the heroes around whom an effect is shown
// The usual aspect ratio of a screen; the camera's vertical field of view on such a screen, in degrees.
constexpr float kUsualShape = 16.0f / 9, kFieldOfView = 15.5f;
constexpr float kFieldBelowTitan = 36;  // The camera is near the titan's feet, and looks up at him.
constexpr float kFlagTime = 0.3f, kEffectTime = 3;
constexpr float kFanfare = 2;  // seconds by which a fanfare delays the hero's greeting
// An effect size of 3 gives scale 1, and a size of 6 gives scale 2.
constexpr float kUsualEffectSize = 3;
constexpr float kAsideDelay = 0.5f, kAsideTime = 0.2f, kSpinDelay = 0.3f;
constexpr Vector3 kOutOfSight{0, 0, -99999};
// Offset by which the model moves aside, to make room for texts and for a raised weapon.
constexpr Vector3 kAside{-1.7f, -0.2f, 2.0f}, kTitanAside{-1.3f, 0, 0.2f};
// Colours of the places behind heroes. They make a place darker than the figure before it.
constexpr Color kCampTint{0.62f, 0.66f, 0.8f, 1}, kEpicTint{0.56f, 0.5f, 0.92f, 1}, kLegendTint{0.82f, 0.66f, 0.62f, 1},
    kTitanTint{0.62f, 0.56f, 0.66f, 1}, kStarTint{0.8f, 0.7f, 0.8f, 1};

}  // namespace

void DisplayModel::OnCreate() {
    UIManager::SetDisplayModelObject(Handle(this));
    // Both places are read before anything moves the stage or the camera; ResetPos and
    // ShowModelViewCamera return to them.
    defaultPlatformPos = stage->LocalPosition();
    origionPos = DisplayCamera->Owner().LocalPosition();
    OvrenEventManager::RegisterMessage(EventName::Refresh_DrawCardResultEffect, this,
                                       &DisplayModel::DestroySingleModel);
    OvrenEventManager::RegisterMessage(EventName::Display_Model, this, &DisplayModel::DisplayModelForName);
    OvrenEventManager::RegisterMessage(EventName::Disable_Model, this, &DisplayModel::DisableModel);
    OvrenEventManager::RegisterMessage(EventName::Destory_Model, this, &DisplayModel::DestroyModel);
    OvrenEventManager::RegisterMessage(EventName::ShowModelViewCamera, this, &DisplayModel::ShowModelViewCamera);
    OvrenEventManager::RegisterMessage(EventName::ModelPosRefresh, this, &DisplayModel::ChangeShowPosition);
    OvrenEventManager::RegisterMessage(EventName::ModelPosReset, this, &DisplayModel::ResetPos);
    OvrenEventManager::RegisterMessage(EventName::ModelAnim, this, &DisplayModel::Pose);
}

// ---- Showing

void DisplayModel::DisplayModelForName(const Value& row) {
    // Comes first because it resets the camera's place and field of view, which the functions
    // below may then replace, as ShowHero does for the titan.
    ShowModelViewCamera();
    if (row.Is<Ref<Ovren::GDS::HeroNew>>())
        ShowHero(*row.As<Ref<Ovren::GDS::HeroNew>>());
    else if (row.Is<Ref<Ovren::GDS::Army>>())
        ShowUnit(*row.As<Ref<Ovren::GDS::Army>>());
    else if (row.Is<Ref<DrawCardEffectData>>())
        ShowSingleModel(*row.As<Ref<DrawCardEffectData>>());
}

// Sets the vertical field of view. Raises it on screens that are narrower than usual, so that the visible width stays
// the same.
void DisplayModel::SetFieldOfView(float usual) {
    const Vector2 screen = DisplayCamera->PixelSize();
    // On a 1024x768 screen this is 16/9 * 768/1024 = 1.33, which raises 15.5 degrees to about
    // 20.6. Screens wider than 16:9 would give less than 1 and keep the usual angle.
    const float more = std::max(1.0f, kUsualShape * screen.y / screen.x);
    DisplayCamera->fieldOfView = 2 * std::atan(more * std::tan(usual / 2 * kDegrees)) / kDegrees;
}

void DisplayModel::ShowModelViewCamera() {
    SetFieldOfView(kFieldOfView);
    DisplayCamera->Owner().SetLocalPosition(origionPos);
    RootObject->SetActive(true);
    // emplace ends an earlier hold before it makes the new one, so after repeated calls a single
    // reset in DisableModel is enough.
    hold_.emplace(TouchHold::Of::Scene);
}

void DisplayModel::DisableModel() {
    RootObject->SetActive(false);
    hold_.reset();
}

void DisplayModel::ShowHero(const Ovren::GDS::HeroNew& hero) {
    const bool isTitan = hero.GetModelID() == TitanModel::TITANID;
    const auto skin = isTitan ? Model<TitanModel>()->GetDisplayTitanSkinData() : nullptr;
    // Has to run before the rest: it sets modelShow, and through RemoveModel it switches off the
    // effects and clears canStepAside_.
    if (!ShowModel(skin ? skin->GetModel() : hero.GetModelID())) return;
    // The first effect belongs to rarity 4, the next to 5, and so on. A hero of rarity 5 gets the
    // second one, and a hero of rarity 3 gets none.
    for (int rarity = kFirstWithEffect; const auto& effect : HeroEffects)
        effect->SetActive(hero.GetQuality() == rarity++);
    const std::string& own = modelShow->GetBackground();
    if (isTitan) SetFieldOfView(kFieldBelowTitan);
    // The name "na" counts as no background, like an empty one.
    if (isTitan && !own.empty() && own != "na")
        ShowBackground(own);
    else if (isTitan)
        ShowPlace("Field", kTitanTint);
    else if (hero.GetQuality() < kFirstWithEffect)
        ShowPlace("Camp", kCampTint);
    else
        ShowPlace("Summit", hero.GetQuality() == kFirstWithEffect ? kEpicTint : kLegendTint);
    // The poses belong to the animator of the model just made, so they are connected again for
    // each hero shown.
    if (const auto effects = animator ? animator->GetComponent<EffectConfigOnPosePLay>() : nullptr)
        for (const auto& pose : animator->GetBehaviours<EffectConfigOnPose>())
            pose->EffectAction = {effects, &EffectConfigOnPosePLay::Play};
    // WaitForLanding looks for the state "jump" that this flag is meant to start.
    RaiseFlag("jump");
    canStepAside_ = true;
}

void DisplayModel::ShowUnit(const Ovren::GDS::Army& unit) {
    if (!ShowModel(unit.GetModelID())) return;
    ShowPlace("Camp", kCampTint);
    constexpr int kLastPose = 5;  // higher ranks pose like this one
    // Rank 3 raises "go03"; rank 7 raises "go05".
    RaiseFlag(fmt::format("go0{}", std::min(unit.GetUnitRank(), kLastPose)));
}

bool DisplayModel::ShowModel(int modelId) {
    // Goes before the change of modelShow, because the pending calls read modelShow without a
    // check. If the id has no settings, the old model is gone and modelShow is empty.
    RemoveModel();
    hasMoved_ = false;
    // The previous settings are kept to tell below whether the same figure is shown again.
    const auto last = std::exchange(modelShow, ModelShowParameterManager::Instance()->GetDataByID(modelId));
    if (!modelShow) {
        LogError("{}的id不存在于数据表ModelShowParameter中！数值检查数据表。", modelId);
        return false;
    }
    const auto assets = AssetManager::Instance();
    stage->SetActive(true);
    // Without a prefab there is no model, but the camera, the platform and the event still follow
    // and the result is true.
    if (const auto model = assets->LoadPrefab(modelShow->GetModel(), AssetManager::Lanceguard_Model_Path)) {
        modelGo = model->Instantiate(stage);
        modelGo->SetLocalPosition(Vector3(0));
        modelGo->SetLocalAngles(ToPlayer());
        modelGo->SetLocalScale(Vector3(modelShow->GetZoom()));
        animator = modelGo->GetComponentInChildren<Animator>();
    }
    AimCamera(*modelShow);
    for (const auto& effect : HeroEffects)
        effect->SetLocalScale(Vector3(modelShow->GetEffectSize() / kUsualEffectSize));
    // RemoveModel only hides the old platform with the stage, so it is replaced here.
    if (CurPlatForm) CurPlatForm->DestroyNow();
    if (const auto platform = assets->LoadPrefab(modelShow->GetModelShowPlatform(), AssetManager::Platform_Model_Path))
        CurPlatForm = platform->Instantiate(Platform);
    StartRatotion();
    OvrenEventManager::SendMessage(EventName::Init_Model_Finish);
    // Moved away rather than destroyed, so that DestroyModel can bring the scene back by setting
    // its position to zero.
    if (singleModelGo) singleModelGo->SetLocalPosition(kOutOfSight);
    // A hero who is shown again, for example after training, stays silent.
    if (modelShow != last || !GreetsAtOnce())
        CallAfter(modelShow->GetInterDelay() / 1000.0, &DisplayModel::PlayEntranceSound);
    return true;
}

void DisplayModel::PlayEntranceSound() { AudioManager::PlaySfx(modelShow->GetInterMusic()); }

bool DisplayModel::GreetsAtOnce() const { return modelShow->GetInterMusic() == modelShow->GetHeroActDelay(); }

void DisplayModel::DrawInto(const Ref<RenderTexture>& texture) {
    DisplayCamera->target = texture;
    Background->SetEnabled(!texture);
    // With alpha 0, the texture stays transparent around the model.
    DisplayCamera->background.a = texture ? 0 : 1;
    const Vector3 place = DisplayCamera->Owner().LocalPosition();
    // With x at 0, the camera loses the sideways shift from the settings. Returning to the screen
    // doesn't restore it; the next ShowModelViewCamera or AimCamera sets the place anew.
    if (texture) DisplayCamera->Owner().SetLocalPosition({0, place.y, place.z});
}

void DisplayModel::ShowBehind(const std::string& place) {
    if (!place.empty()) {
        // If a background is already saved, it is kept. After ShowBehind("A") and ShowBehind("B"),
        // an empty name thus brings back the model's own background and not A.
        const auto own = own_.value_or(std::pair{Background->GetSprite(), Background->GetColor()});
        ShowPlace(place, kStarTint);
        // Set after ShowPlace, which clears own_.
        own_ = own;
    } else if (own_) {
        Background->SetSprite(own_->first);
        Background->SetColor(own_->second);
        own_.reset();
    }
}

void DisplayModel::ShowBackground(const std::string& name) {
    // A new background makes the saved one obsolete; otherwise ShowBehind with an empty name would
    // bring back that of an earlier model.
    own_.reset();
    Background->SetSprite(AssetManager::Instance()->LoadSprite(name, AssetManager::UISprite_Path_Bigimage));
    Background->SetColor({1, 1, 1, 1});
}

void DisplayModel::ShowPlace(const std::string& name, Color tint) {
    own_.reset();
    Background->SetSprite(AssetManager::Instance()->LoadSprite(name, "Places/"));
    Background->SetColor(tint);
}

void DisplayModel::AimCamera(const Ovren::GDS::ModelShowParameter& settings) {
    SceneObject& camera = DisplayCamera->Owner();
    camera.SetLocalPosition({settings.GetCameraX(), settings.GetCameraY(), settings.GetCameraZ()});
    camera.SetLocalAngles({settings.GetCameraPitch(), 0, 0});
}

void DisplayModel::ShowSingleModel(const DrawCardEffectData& call) {
    // The same template is used again. Another one is destroyed first, which empties the handle
    // for the test below.
    if (singleModelGo && singleModelGo->Name() != call.templateName) singleModelGo->DestroyNow();
    if (!singleModelGo) {
        singleModelGo =
            AssetManager::Instance()->LoadPrefab(call.templateName, AssetManager::Model_Path)->Instantiate(RootObject);
        // Instances are compared by this name at the next call.
        singleModelGo->SetName(call.templateName);
    }
    singkeModelShow = ModelShowParameterManager::Instance()->GetDataByID(call.ModelShowId);
    SetModelViewCamera({});
}

// Aims the camera at the scene of a recruitment. Its field of view is the same on all screens, because on narrow ones
// that scene moves the camera back.
void DisplayModel::SetModelViewCamera(const Value& cameraPosition) {
    ShowModelViewCamera();
    // ShowModelViewCamera has just widened the angle for narrow screens, so this has to come after
    // it.
    DisplayCamera->fieldOfView = kFieldOfView;
    ShowBackground("Team_bg_Call");
    if (!singkeModelShow) return;
    AimCamera(*singkeModelShow);
    // A given position replaces only the place; the pitch from the settings stays.
    if (cameraPosition.Is<Vector3>()) DisplayCamera->Owner().SetLocalPosition(cameraPosition.As<Vector3>());
}

Vector3 DisplayModel::ToPlayer() const { return {modelShow->GetAngle(), 180, 0}; }

void DisplayModel::RemoveModel() {
    // A call left pending would play the old figure's sound or move the next figure.
    CancelCall(&DisplayModel::PlayEntranceSound);
    CancelCall(&DisplayModel::LowerFlag);
    CancelCall(&DisplayModel::StartRatotion);
    CancelCall(&DisplayModel::PlayAnimation);
    CancelCall(&DisplayModel::Greet);
    CancelCall(&DisplayModel::PlayPlatformAnim);
    canStepAside_ = false;
    ResetPos();
    if (modelGo) modelGo->DestroyNow();
    stage->SetActive(false);
    for (const auto& effect : HeroEffects) effect->SetActive(false);
}

void DisplayModel::DestroyModel(const Value& cameraPosition) {
    RemoveModel();
    // If a recruitment scene is waiting behind the model, the view returns to it instead of
    // closing.
    if (singleModelGo) {
        singleModelGo->SetLocalPosition(Vector3(0));
        return SetModelViewCamera(cameraPosition);
    }
    DisableModel();
}

void DisplayModel::DestroySingleModel(const Value& order) {
    if (!singleModelGo || !order.Is<int>()) return;
    // kClear resets the scene and keeps it; another number destroys it. Values that aren't numbers
    // are ignored.
    if (order.As<int>() == DrawCardResultEffect::kClear)
        return singleModelGo->GetComponent<DrawCardResultEffect>()->ClearState();
    singleModelGo->DestroyNow();
    singkeModelShow = nullptr;
    // The scene's handle is empty by now, so DestroyModel goes on to DisableModel and closes the
    // view.
    DestroyModel({});
}

// ---- Moving

// Moves the model as a tap does. But a hero who poses again and again calls only the first time.
void DisplayModel::Pose() { hasMoved_ ? RaiseFlag("go") : PlayAnimation(); }

void DisplayModel::PlayAnimation() {
    if (!animator) return;
    hasMoved_ = true;
    RaiseFlag("go");
    // GetHeroActDelay yields the name of the greeting sound, and GetHeroActMusic its delay in
    // milliseconds.
    if (modelShow->GetHeroActDelay().empty()) return;
    // A hero who comes with a fanfare greets after its loudest part.
    const float fanfare = AudioManager::GetSoundPlayLogicByName("famous_hero") ? kFanfare : 0;
    // With 500 in the settings, the greeting comes after 0.5 + 0.3 = 0.8 seconds, or after 2.8
    // with a fanfare.
    CallAfter(modelShow->GetHeroActMusic() / 1000.0 + kFlagTime + fanfare, &DisplayModel::Greet);
}

void DisplayModel::Greet() { AudioManager::PlaySfx(modelShow->GetHeroActDelay()); }

// Starts an animation by setting the animator's parameter `flag` for a moment. If the parameter stayed set, the
// animation would start again and again.
void DisplayModel::RaiseFlag(const std::string& flag) {
    if (!animator) return;
    // Lowers the previous flag while conditionName still holds its name; after the next line it
    // could no longer be found.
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
        // The old turn has to end first, or two tweens would rotate the same object.
        tween.Kill();
        if (!object) return;
        // This is the duration passed to the tween, so a larger value turns more slowly.
        const auto seconds = static_cast<float>(ServerConfigManager::Instance()->GetRotationSpeed());
        tween = Tweener::RotateLocal(object, object->LocalAngles() + Vector3(0, 90, 0), seconds, engine::Turn::Whole);
        tween.SetEase(Ease::Linear).SetLoops(-1, LoopKind::Continue);
    };
    // Both turns start together with the same duration, which keeps the model in step with its
    // platform.
    turn(platformTweener, Platform);
    turn(heroTweener, modelGo);
}

void DisplayModel::Turn(const Quaternion& rotation) {
    // Pauses the turning so that it doesn't work against the player's rotation. Nothing here
    // resumes it; StartRatotion makes new tweens from the angles reached.
    platformTweener.Pause();
    heroTweener.Pause();
    for (const auto& object : {Platform, modelGo})
        if (object) object->SetLocalRotation(rotation * object->LocalRotation());
}

void DisplayModel::ChangeShowPosition() {
    // ShowHero alone sets this flag, so soldiers don't step aside, and a second event for the same
    // hero does nothing.
    if (!std::exchange(canStepAside_, false)) return;
    if (GreetsAtOnce()) CancelCall(&DisplayModel::PlayEntranceSound);  // a new hero greets after the landing
    StartRoutine(WaitForLanding());
}

Routine DisplayModel::WaitForLanding() {
    // Gives the animator the rest of the frame to enter the state that RaiseFlag asked for.
    co_await EndOfFrame();
    if (!animator || animator->State().name != "jump") co_return;
    const float length = animator->State().length;
    // For a jump of 2 seconds, the pose starts at 2, the step aside at 2.5, and the turning again
    // at 2.8, just after the step has ended at 2.7.
    CallAfter(length, &DisplayModel::PlayAnimation);
    CallAfter(length + kAsideDelay, &DisplayModel::PlayPlatformAnim);
}

void DisplayModel::PlayPlatformAnim() {
    OvrenEventManager::SendMessage(EventName::HeroGotAnim);
    platformTweener.Kill();
    platformMoveTweener.Kill();
    // AimCamera may have shifted the camera sideways, so the stage is shifted by the same x first.
    // With a default x of 0 and a camera x of 0.5, a hero ends at 0.5 - 1.7 = -1.2.
    const Vector3 beforeCamera = defaultPlatformPos + Vector3(modelShow->GetCameraX(), 0, 0);
    // The settings may be those of a skin, so ids above TITANID count as well.
    const bool isTitan = modelShow->GetID() >= TitanModel::TITANID;
    platformMoveTweener =
        Tweener::MoveLocal(stage, beforeCamera + (isTitan ? kTitanAside : kAside), kAsideTime).SetEase(Ease::Linear);
    CallAfter(kSpinDelay, &DisplayModel::StartRatotion);
}

void DisplayModel::ResetPos() {
    // A step that is still running would move the stage away again.
    platformMoveTweener.Kill();
    stage->SetLocalPosition(defaultPlatformPos);
}

void DisplayModel::PlayEffectOnModel(const Ref<Template>& effect, bool fit) {
    if (!effect || !modelGo) return;
    // As a child of the model, the effect moves with it.
    const auto shown = effect->Instantiate(modelGo);
    if (fit) shown->SetLocalScale(Vector3(modelShow->GetEffectSize() / kUsualEffectSize));
    shown->DestroyAfter(kEffectTime);
}
