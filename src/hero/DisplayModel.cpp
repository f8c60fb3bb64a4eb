/*
 * Presents a hero or an army on a turning platform, in front of a camera of its own. Messages
 * registered in OnCreate drive it: Display_Model clears the stage, looks up the row of display
 * parameters and loads the model. A hero whose model can't be loaded appears as an animated figure
 * instead. PrepareStage has to succeed before LoadModel, which reads the `modelShow` that it sets.
 * RootObject switches the whole view on and off.
 */
#include "hero/DisplayModel.h"

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/ZNGameState.h"
#include "engine/content/Assets.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "engine/render/Camera.h"
#include "gds/Army.h"
#include "gds/HeroNew.h"
#include "gds/ModelShowParameter.h"
#include "gds/ServerConfig.h"
#include "ui/UIManager.h"

BIND(DisplayModel, RootObject, DisplayCamera, stage, Platform, HeroEffects, heroFigure)

namespace {

constexpr int kFirstWithEffect = 4;  // the rarity of the heroes who have one
constexpr float kFlagTime = 0.3f, kEffectTime = 3;
constexpr Vector3 kAside{-1.5f, 0, 3};  // where he makes room for what is told of him
const char *const kIdle = "idle", *const kGreets = "greet";

// Until somebody has drawn him, a hero looks like others of his duty.
Ref<FigureModel> FigureOf(const Ovren::GDS::HeroNew& hero) {
    static constexpr const char* kByDuty[] = {"human", "human", "scout", "elder", "human"};
    const auto own = Assets::Current().Find<FigureModel>(hero.GetSkeletonName());
    // The clamp keeps the index inside the five entries: a growth type of 7 counts as 4 and gives
    // "human", and 2 gives "scout".
    return own ? own : Assets::Current().Find<FigureModel>(kByDuty[std::clamp(hero.GetGrowthType(), 0, 4)]);
}

void SetTouchesOfScene(bool isOn) {
    if (const auto& game = ZNGameState::Instance()) game->SetTouchEnable(isOn);
}

}  // namespace

void DisplayModel::OnCreate() {
    UIManager::SetDisplayModelObject(Handle(this));
    // Has to be read before ChangeShowPosition can move the stage, because ResetPos returns the
    // stage to this place.
    defaultPlatformPos = stage->LocalPosition();
    OvrenEventManager::RegisterMessage(EventName::Display_Model, this, &DisplayModel::DisplayModelForName);
    OvrenEventManager::RegisterMessage(EventName::Disable_Model, this, &DisplayModel::DisableModel);
    OvrenEventManager::RegisterMessage(EventName::Destory_Model, this, &DisplayModel::DestroyModel);
    OvrenEventManager::RegisterMessage(EventName::ShowModelViewCamera, this, &DisplayModel::ShowModelViewCamera);
    OvrenEventManager::RegisterMessage(EventName::ModelPosRefresh, this, &DisplayModel::ChangeShowPosition);
    OvrenEventManager::RegisterMessage(EventName::ModelPosReset, this, &DisplayModel::ResetPos);
    OvrenEventManager::RegisterMessage(EventName::ModelAnim, this, &DisplayModel::PlayAnimation);
}

Handle<SceneObject> DisplayModel::GetModelObject() const {
    return heroFigure->Owner().IsActive() ? &heroFigure->Owner() : modelGo;
}

// ---- Showing

void DisplayModel::DisplayModelForName(const Value& row) {
    // Rows of other types are ignored. An army has no figure to fall back on, and doesn't send
    // Init_Model_Finish.
    if (row.Is<Ref<Ovren::GDS::HeroNew>>())
        ShowHero(*row.As<Ref<Ovren::GDS::HeroNew>>());
    else if (row.Is<Ref<Ovren::GDS::Army>>() && PrepareStage(row.As<Ref<Ovren::GDS::Army>>()->GetModelID()))
        LoadModel();
}

void DisplayModel::ShowModelViewCamera() {
    RootObject->SetActive(true);
    SetTouchesOfScene(false);
}

void DisplayModel::DisableModel() { RootObject->SetActive(false); }

void DisplayModel::ShowHero(const Ovren::GDS::HeroNew& hero) {
    if (!PrepareStage(hero.GetModelID())) return;
    // The effects stand in order of rarity, starting at 4. A hero of quality 5 switches on the
    // second one and switches off the others; below 4, all stay off.
    for (int rarity = kFirstWithEffect; const auto& effect : HeroEffects)
        effect->SetActive(hero.GetQuality() == rarity++);
    LoadModel();
    // Relies on PrepareStage having destroyed the previous model, so that `modelGo` is set only if
    // LoadModel has just made a new one.
    if (!modelGo) ShowFigure(hero);
    OvrenEventManager::SendMessage(EventName::Init_Model_Finish);
}

bool DisplayModel::PrepareStage(int modelId) {
    // The order matters: DestroyModel hides the view and gives the scene its touches back, and
    // ShowModelViewCamera then reverses both.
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
    // The delay is converted to float before the division, so 1500 becomes 1.5 and not 1.
    if (!modelShow->GetInterMusic().empty())
        AudioManager::PlaySfx(modelShow->GetInterMusic(), static_cast<float>(modelShow->GetInterDelay()) / 1000, false);
    return true;
}

void DisplayModel::ShowFigure(const Ovren::GDS::HeroNew& hero) {
    heroFigure->Owner().SetActive(true);
    heroFigure->SetMirrored(false);
    heroFigure->SetModel(FigureOf(hero));
    heroFigure->Owner().SetLocalScale(Vector3(0.8f));
    // OutBack grows him slightly beyond full size before he settles at 1.
    Tweener::Scale(&heroFigure->Owner(), 1, 0.4f).SetEase(Ease::OutBack);
    PlayAnimation();
}

void DisplayModel::LoadModel() {
    const auto model = AssetManager::Instance()->LoadPrefab(modelShow->GetModel(), AssetManager::Lanceguard_Model_Path);
    if (!model) return;
    modelGo = model->Instantiate(stage);
    modelGo->SetLocalPosition(Vector3(0));
    modelGo->SetLocalAngles({modelShow->GetAngle(), 180, 0});  // it looks at the player
    modelGo->SetLocalScale(Vector3(modelShow->GetZoom()));
    // PrepareStage could start only the platform, since there was no model yet. This call starts
    // both turns anew, at the same moment and speed.
    StartRatotion();
    const auto animators = modelGo->GetComponentsInChildren<Animator>();
    animator = animators.empty() ? nullptr : animators.front();
    RaiseFlag("jump");
}

void DisplayModel::DestroyModel() {
    // A call still pending from the old model could otherwise lower the first flag of the next
    // model too early.
    CancelCall(&DisplayModel::LowerFlag);
    RootObject->SetActive(false);
    SetTouchesOfScene(true);
    ResetPos();
    if (modelGo) modelGo->DestroyNow();
    heroFigure->Owner().SetActive(false);
    for (const auto& effect : HeroEffects) effect->SetActive(false);
}

// ---- Moving

void DisplayModel::PlayAnimation() {
    // Serves both kinds of display: the flag moves a loaded model, and the rest applies to the
    // figure only.
    RaiseFlag("go");
    if (!heroFigure->Owner().IsActive()) return;
    heroFigure->isLoop = false;
    heroFigure->Play(kGreets);
    // Clearing first keeps repeated calls from adding the handler twice. When the greeting ends,
    // StandStill takes over with the idle loop.
    heroFigure->onClipEnd.Clear();
    heroFigure->onClipEnd.Add(this, &DisplayModel::StandStill);
}

void DisplayModel::StandStill() {
    heroFigure->onClipEnd.Clear();
    heroFigure->isLoop = true;
    heroFigure->Play(kIdle);
}

// A flag that stays up would begin the movement again and again.
void DisplayModel::RaiseFlag(const std::string& flag) {
    if (!animator) return;
    // Lowers the previous flag while `conditionName` still holds its name. Otherwise "jump" would
    // stay up if "go" followed within 0.3 seconds.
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
        // The setting is the time for a quarter turn, so a value of 10 means 40 seconds for a full
        // circle. Each loop continues from the angle the last one reached, and the linear easing
        // hides the seams.
        tween = Tweener::RotateLocal(object, object->LocalAngles() + Vector3(0, 90, 0), seconds, engine::Turn::Whole);
        tween.SetEase(Ease::Linear).SetLoops(-1, LoopKind::Continue);
    };
    turn(platformTweener, Platform);
    turn(heroTweener, modelGo);
}

void DisplayModel::Turn(const Quaternion& rotation) {
    // The automatic turn would work against the rotation given here. It stays paused until
    // StartRatotion makes new tweens.
    platformTweener.Pause();
    heroTweener.Pause();
    for (const auto& object : {Platform, modelGo})
        if (object) object->SetLocalRotation(rotation * object->LocalRotation());
    heroFigure->SetMirrored(rotation.y < 0);  // he looks where the finger goes
}

void DisplayModel::ChangeShowPosition() {
    OvrenEventManager::SendMessage(EventName::HeroGotAnim);
    // The target is counted from the default place and not from the current one, so a repeated
    // message doesn't push the stage further.
    Tweener::MoveLocal(stage, defaultPlatformPos + kAside, 0.2f).SetEase(Ease::Linear);
}

void DisplayModel::ResetPos() { stage->SetLocalPosition(defaultPlatformPos); }

void DisplayModel::PlayEffectOnModel(const Ref<Template>& effect) {
    // The effect belongs to the stage, so it follows the stage aside but doesn't turn with the
    // model.
    if (effect && RootObject->IsActive()) effect->Instantiate(stage)->DestroyAfter(kEffectTime);
}
