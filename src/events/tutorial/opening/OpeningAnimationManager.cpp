/*
 * Plays the opening as a chain of steps from the guide tables. Init reads the list of ids,
 * StartStep looks up the current one and picks a method by the step's type. That method leads, at
 * once or after a timer, a tap, a film or a camera flight, to SaveCurrentId, which reports the
 * step and starts the next. So a step must get there exactly once: without the call the opening
 * stops, and a second call would skip a step. When SaveCurrentId returns, guide, currentId and
 * currentIndex may already belong to the next step.
 */
#include "events/tutorial/opening/OpeningAnimationManager.h"

#include "app/App.h"
#include "app/SceneName.h"
#include "app/VideoManager.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/FanPopup.h"
#include "city/scene/ZNRtsCameraController.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/Layers.h"
#include "engine/content/Scenes.h"
#include "engine/motion/Animator.h"
#include "engine/render/Camera.h"
#include "engine/render/ImageEffect.h"
#include "events/tutorial/GuideManager.h"
#include "gds/BuildingStatus.h"
#include "gds/BuildingType.h"
#include "gds/GuideType.h"
#include "gds/InitialGuide.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "platform/LocalSupportDesk.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/GuideId.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"
#include "ui/windows/UIName.h"

BIND(OpeningAnimationArtRes, OpeningAnimator)
BIND(OpeningAnimationManager, videoManager, artResRoot)

namespace {

constexpr int kReported = 1, kShortOpening = 1;
// A mask of one layer, the one after the UI layer. It also serves as the sign that the scene is
// hidden: HideScene and OpeningCGEndCallback compare the camera's mask with exactly this value.
constexpr uint32_t kNothingButFilms = 1u << (Layers::kUI + 1);
// Seconds between the end of the film and the start of the city's music. The film's last chord fills this pause
// (VideoManager::RingOn).
constexpr double kBeforeTheme = 1.2;
constexpr double kRises = 0.65;  // seconds until the last blows of the hammer, with which a new building stands

// These numbers must match the type groups in the guide table. The order of play comes from the
// step group, not from them. There is no 70009: a step of that type would be logged and skipped.
enum class OpeningStep {
    OpeningFilm = 70001,
    StartAnimators = 70002,
    Talk = 70003,
    PointAtObject = 70004,
    ShowRing = 70005,
    PointAtRing = 70006,
    Wait = 70007,
    SecondFilm = 70008,
    Follow = 70010,
    ShowObject = 70011,
    AnimateCamera = 70012,
    Build = 70013,
    FadeIn = 70014,
    Fly = 70015,
    FadeOut = 70016,
    FlyMeanwhile = 70017,
    ToCity = 70099,
};

void LogMissingTarget(const Ovren::GDS::InitialGuide& step) {
    OvrenDebug::LogError(fmt::format("{} target is null {}", step.GetID(), step.GetTargetBuildName()));
}

Handle<Animator> CameraAnimator() { return Camera::Main() ? Camera::Main()->GetComponent<Animator>() : nullptr; }

}  // namespace

// ---- Going from step to step

void OpeningAnimationManager::DelayStart() { CallAfter(0.1, &OpeningAnimationManager::Init); }

void OpeningAnimationManager::Init() {
    // The player may still be reading the help that the launch offers. The film waits for that.
    if (SceneObject::FindComponent<LocalSupportDesk>()) return DelayStart();
    App::SetGameMode(GameMode::OpeningAnimation);
    if (const auto art = artResRoot->GetComponentInChildren<OpeningAnimationArtRes>()) {
        OpeningAnimator = art->OpeningAnimator;
        artRes = &art->Owner();
    }
    ListenToTouches();
    // The mask has to catch the touches first. So it moves to a layer above the ring of buttons and the pointer.
    maskManager->Owner().SetParent(UIManager::GetGuideRoot());
    const auto ring = AssetManager::Instance()->LoadPrefab(UIName::UI_FanPopup);
    fanPopup = ring->Instantiate(UIManager::GetMenuRoot())->GetComponent<FanPopup>();
    fanPopup->Hide(/*instant=*/true);
    guideManager = UIManager::GetGuideManager();
    guideManager->HidePoint();
    HideScene();

    ids = GuideTypeManager::Instance()->GetDataByID(GuideId::Opening)->GetStepGroup();
    currentId = ids.at(currentIndex = 0);
    StartStep();
}

// Hides the scene until the first film is over.
void OpeningAnimationManager::HideScene() {
    const auto camera = Camera::Main();
    // exchange sets the mask and returns the old one. If the scene was hidden already, the method
    // stops here, or it would record the switched-off effect as the state to restore.
    if (!camera || std::exchange(camera->cullingMask, kNothingButFilms) == kNothingButFilms) return;
    const auto look = camera->GetComponent<ImageEffect>();
    postEffectOldState = look && look->IsEnabled();
    if (look) look->SetEnabled(false);
}

void OpeningAnimationManager::OnDestroy() {
    // Init has moved the mask under the guide root, so it would outlive this object if it weren't
    // destroyed here.
    if (maskManager) maskManager->Owner().Destroy();
}

void OpeningAnimationManager::StartStep() {
    guide = InitialGuideManager::Instance()->GetDataByID(currentId);
    Model<PlayerInfoModel>()->InOpeningFtue = true;
    using enum OpeningStep;
    // A missing table row counts as type 0, which no case has. Every case returns, so only missing
    // rows and unknown types reach the error below, and the opening then goes on with the next
    // step.
    switch (static_cast<OpeningStep>(guide ? guide->GetTypeGroup() : 0)) {
        case OpeningFilm: return PlayOpeningCG();
        case StartAnimators:
            for (const auto& animator : OpeningAnimator) animator->SetBool("start", true);
            return DelaySaveCurrentId();
        case Talk: return StartTalk();
        case PointAtObject: return ShowArrow();
        case ShowRing: return ClickBuildAction(guide->GetBuildingId());
        case PointAtRing: return ShowFanPop();
        case Wait: return DelaySaveCurrentId();
        case SecondFilm: return PlayTransformCG();
        case Follow:
            // The offset has to be stored before the first FollowCamera, which adds it to the
            // target's position.
            SetCameraDelta();
            CallEvery(0.02, &OpeningAnimationManager::FollowCamera);
            return CallAfter(guide->GetWaitingTime() / 1000, &OpeningAnimationManager::FollowCameraFinish);
        case ShowObject: return ShowPart();
        case AnimateCamera: return PlayCameraAnim();
        case Build: return PlayBuildAnim();
        case FadeIn: return PlayUIShadeTween();
        case Fly: return MoveCamera();
        case FadeOut: return PlayUIShadeTweenBack();
        case FlyMeanwhile: return MoveCameraSaveByTime();
        case ToCity: return EnterCity();
    }
    OvrenDebug::LogError(fmt::format("the opening cannot play step {}", currentId));
    SaveCurrentId();
}

// Ends the step after its waiting time. The table gives that in milliseconds, and it is rounded down to whole seconds.
void OpeningAnimationManager::DelaySaveCurrentId() {
    CallAfter(guide->GetWaitingTime() / 1000, &OpeningAnimationManager::SaveCurrentId);
}

void OpeningAnimationManager::SaveCurrentId() {
    EndStep();
    // The reports use currentId, so they have to come before the index moves on. For id 201 the
    // event is 32010.
    OvrenLocalEventLogManager::RecordEventByGameServer(GameEventType::newstages, fmt::format("3{}0", currentId));
    OvrenLocalEventLogManager::SendFteToDDNA(std::to_string(currentId));
    if (guide && guide->GetArchiveLocation() == kReported) {
        OvrenLocalEventLogManager::RecordEvent("100210");
        OvrenNetworkManager::Instance()->SendMessageByWebSocket(
            RouteName::SaveFrontFteStep, Msg::SaveFrontFteStep{.strpId = currentId}, [](const Msg::Result& answer) {
                if (answer.errorCode >= 1) OvrenUtils::ErrorCodeShow(answer.errorCode);
            });
    }
    const int last = static_cast<int>(ids.size()) - 1;
    if (++currentIndex > last) return FinishAllStep();
    // The short opening jumps from the first step to the last. With five steps, the index goes
    // from 0 to 4. After that step it becomes 5, and the line above ends the opening.
    if (Model<PlayerInfoModel>()->GuideTestType() == kShortOpening) currentIndex = last;
    currentId = ids[currentIndex];
    StartStep();
}

void OpeningAnimationManager::CompleteCurrentStep() { SaveCurrentId(); }
void OpeningAnimationManager::FinishAllStep() { Model<PlayerInfoModel>()->InOpeningFtue = false; }

void OpeningAnimationManager::Tapped() {
    // Hides the pointer first, because SaveCurrentId may start a step that shows it again.
    guideManager->HidePoint();
    SaveCurrentId();
}

// Ends the step only when the loading calls back. Without a UIManager there is no such call, so
// the scene is loaded directly and FinishAllStep clears the flag, without the reports of
// SaveCurrentId.
void OpeningAnimationManager::EnterCity() {
    if (UIManager::Instance())
        return UIManager::LoadOpeningSceneForName(SceneName::MainPlain,
                                                  {this, &OpeningAnimationManager::SaveCurrentId});
    Scenes::Current().Load(SceneName::MainPlain);
    OvrenDebug::LogError("70099 UIManager is null");
    FinishAllStep();
}

Handle<SceneObject> OpeningAnimationManager::FindTarget() const {
    return SceneObject::Find(guide->GetTargetBuildName());
}

// Returns `target` unchanged. If it is nothing, logs that the running step has no target, and ends the step.
Handle<SceneObject> OpeningAnimationManager::TargetOrSkip(const Handle<SceneObject>& target) {
    if (target) return target;
    // The log comes first, because SaveCurrentId changes guide. A caller that gets nothing back
    // must return at once, since the next step may already be running.
    LogMissingTarget(*guide);
    SaveCurrentId();
    return nullptr;
}

// ---- Films and conversations

void OpeningAnimationManager::ShowVideoPlayer() {
    maskManager->Owner().SetActive(false);
    videoManager->Owner().SetActive(true);
    videoManager->SetCallBack({this, &OpeningAnimationManager::OpeningCGEndCallback});
}

void OpeningAnimationManager::PlayOpeningCG() {
    ShowVideoPlayer();
    videoManager->InitOpeningCG();
}

void OpeningAnimationManager::PlayTransformCG() {
    ShowVideoPlayer();
    videoManager->InitTransformCG();
}

void OpeningAnimationManager::OpeningCGEndCallback() {
    // The mask comes back before SaveCurrentId, because the next step may be a film, which hides
    // the mask again.
    maskManager->Owner().SetActive(true);
    SaveCurrentId();
    // Holds only while the mask from HideScene is still set, so a later film leaves the camera and
    // its effect alone.
    if (const auto camera = Camera::Main(); camera && camera->cullingMask == kNothingButFilms) {
        camera->cullingMask = Layers::kAll;
        if (const auto look = camera->GetComponent<ImageEffect>()) look->SetEnabled(postEffectOldState);
    }
    if (Model<PlayerInfoModel>()->GetFTE()) {
        AudioManager::SetHigherBgm(AudioManager::CityOneBGM, -kBeforeTheme);
        return AudioManager::PlayAmbience("ambience_map");  // the ship lands on a plain where nothing is built yet
    }
    AudioManager::StartPlayCityBGM();
    App::hasInOpeningAnimScene = true;
}

void OpeningAnimationManager::StartTalk() {
    ExpeditionPlotUI::ShowOverAll(guide->GetDialogGroup(), {this, &OpeningAnimationManager::CompleteCurrentStep});
}

// ---- Steps that need a tap

void OpeningAnimationManager::ShowArrow() {
    constexpr float kCalmly = 0.6f;
    // The camera flies at 0.6 of the speed that the other flights use, and the tap is offered only
    // on arrival. The position is read again then, in case the target has moved.
    if (const auto target = TargetOrSkip(FindTarget()))
        GuideClickBlock(target->Position(), InThisStep([this, target] { OfferTapAt(target->Position()); }), kCalmly);
}

// Opens the ring of buttons and ends the step at once, as PointAtRing expects to find the ring
// open. If the building's type or its buttons are missing, no ring opens here.
void OpeningAnimationManager::ClickBuildAction(int buildType) {
    constexpr int kAnyPlot = 1;
    guideManager->HidePoint();
    const auto type = BuildingInfoModel::GetBuildingTypeForId(buildType);
    const auto buttons = Model<BlockButtonModel>()->GetBuildButtonForType(buildType, BuildStatusType::Normal, kAnyPlot);
    if (type && !buttons.empty()) {
        FanPopup::InitInfo info{kAnyPlot, type->GetName(), type->GetSmallIcon(), {}};
        for (const auto& button : buttons)
            info.buttons.push_back(
                {button->GetID(), button->GetName(), button->GetIcon(), GetClickBuildButton(button->GetID())});
        fanPopup->RegisterFollowTarget(FindTarget(), Vector3(0));
        fanPopup->Init(info);
        AudioManager::PlayFrequent(type->GetClickMedia());
        fanPopup->Show();
    }
    SaveCurrentId();
}

// Returns an action that does nothing: in the opening, the mask over the building's ring of buttons handles the taps.
std::function<void()> OpeningAnimationManager::GetClickBuildButton(int /*buttonId*/) {
    return [] {};
}

void OpeningAnimationManager::ShowFanPop() {
    constexpr double kRingOpens = 0.2;
    // There is a button only if the ring is open and holds the one that the step names. Then the
    // step doesn't end here but with the tap.
    if (const auto button = fanPopup->IsShow() ? fanPopup->FindButton(guide->GetUseButton()) : nullptr) {
        StartRoutine(InitUIEffect(Vector3(0), &button->btn->Owner(), button->contentTF, kRingOpens));
        return;
    }
    OvrenDebug::LogError(fmt::format("{} target is null {}", currentId, guide->GetUseButton()));
    fanPopup->Hide(/*instant=*/true);
    SaveCurrentId();
}

// ---- Steps that change the scene

void OpeningAnimationManager::ShowPart() {
    const auto part = TargetOrSkip(artRes ? artRes->FindChild(guide->GetTargetBuildName()) : nullptr);
    if (!part) return;
    part->SetActive(true);
    DelaySaveCurrentId();
}

void OpeningAnimationManager::PlayBuildAnim() {
    const auto site = TargetOrSkip(FindTarget());
    if (!site) return;
    if (const auto building = site->FindChild(site->Name())) building->SetActive(true);
    if (const auto animator = site->GetComponent<Animator>()) animator->SetBool("create", true);
    AudioManager::PlaySfx(AudioManager::WallUpgrade);
    CallAfter(kRises, [] { AudioManager::PlaySfx(AudioManager::BuildingFinished); });
    DelaySaveCurrentId();
}

// Alpha 0 clears the shade in 3 seconds, and alpha 1 makes it black in 1. The step's length comes
// from the table instead: with a waiting time of 2000, the next step starts before the 3 seconds
// are over.
void OpeningAnimationManager::PlayUIShadeTween() { FadeShade(0, 3); }
void OpeningAnimationManager::PlayUIShadeTweenBack() { FadeShade(1, 1); }

void OpeningAnimationManager::FadeShade(float alpha, float seconds) {
    const auto shade = TargetOrSkip(FindTarget());
    if (!shade) return;
    Tweener::Tint(shade->GetComponent<Image>(), Color(0, 0, 0, alpha), seconds);
    DelaySaveCurrentId();
}

// ---- Steps that move the camera

void OpeningAnimationManager::GuideClickBlock(Vector3 position, std::function<void()> callback, float speed) {
    ZNRtsCameraController::Instance()->FocusAtLocation(position, static_cast<float>(guide->GetCameraDistance()),
                                                       std::move(callback), /*delayCallback=*/true, speed);
}

void OpeningAnimationManager::MoveCamera() {
    if (const auto target = TargetOrSkip(FindTarget()))
        GuideClickBlock(target->Position(), InThisStep([this] { SaveCurrentId(); }), 1);
}

void OpeningAnimationManager::MoveCameraSaveByTime() {
    const auto target = TargetOrSkip(FindTarget());
    if (!target) return;
    // Passes no callback, because the table's time ends this step. With a waiting time of 1000,
    // the next step starts after one second, even if the camera is still on its way.
    GuideClickBlock(target->Position(), nullptr, 1);
    DelaySaveCurrentId();
}

void OpeningAnimationManager::SetCameraDelta() {
    // With the camera at (10, 20, -5) and the target at (4, 0, 3), the offset is (6, 20, -8). When
    // the target reaches (5, 0, 3), FollowCamera puts the camera at (11, 20, -5).
    if (const auto target = FindTarget())
        deltaCameraPos = ZNRtsCameraController::Instance()->getTransformPosition() - target->Position();
}

void OpeningAnimationManager::FollowCamera() {
    const auto target = FindTarget();
    if (!target) return LogMissingTarget(*guide);
    ZNRtsCameraController::Instance()->setTransformPosition(target->Position() + deltaCameraPos);
}

void OpeningAnimationManager::FollowCameraFinish() {
    // The repeated call has to stop before SaveCurrentId changes guide, or it could pull the
    // camera after the next step's target.
    CancelCall(&OpeningAnimationManager::FollowCamera);
    deltaCameraPos = Vector3(0);
    SaveCurrentId();
}

void OpeningAnimationManager::PlayCameraAnim() {
    const auto animator = CameraAnimator();
    if (!TargetOrSkip(animator ? &animator->Owner() : nullptr)) return;
    animator->SetEnabled(true);
    // Two separate timers: the table's waiting time ends the step, and the length of the animation
    // switches the animator off.
    DelaySaveCurrentId();
    CallAfter(animator->State().length, &OpeningAnimationManager::CloseCameraAnim);
}

void OpeningAnimationManager::CloseCameraAnim() {
    if (const auto animator = CameraAnimator()) animator->SetEnabled(false);
}
