/*
 * Parts the mist over the plain and flies the camera over newly opened land. PlayExpandAnimation
 * either just restores the look of the land or calls PlayAnimation, which starts the flight, an
 * effect and the mist. Then two things run side by side: the tween sequence calls ShowBuildings
 * after its first leg and EndFlight at its end, while OnFrame drives the fog until the mist has
 * parted. A story may come between EndFlight and FinishFlight. GiveControlBack undoes what
 * CreateCameraTimeline has hidden or disabled for the flight.
 */
#include "city/scene/plain/MainPlainExpandAni.h"

#include "battle/screen/ExpeditionPlotUI.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/scene/plain/PlainStage.h"
#include "city/screen/City.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "events/tutorial/GuideManager.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(MainPlainExpandAni, ExpandAnimations, FogDenistyAni, FogDenistyObj)

namespace {

constexpr const char* kParted = "idle03";

// Returns whether the player can see new land now: the top screen must be the main screen or the notice about new land.
// If no screen is open, the land can be shown, but not the flight over it (`playExpand`).
bool IsCityInView(bool playExpand) {
    const std::string window = UIManager::GetCurrentUIName();
    if (window.empty()) return !playExpand;
    return window == UIName::UI_City || window == UIName::UI_BaseLevelUp_fulltips;
}

}  // namespace

void MainPlainExpandAni::OnStart() {
    // Must be read before any mist parts, since OnFrame overwrites the scene's density and later
    // returns to this value.
    defaultFogDenisty = Environment::Current().fogDensity;
    OvrenEventManager::RegisterMessage(EventName::MainPlainExpandPlay, this, &MainPlainExpandAni::PlayExpandAnimation);
    PlayExpandAnimation(false);
}

// ---- Which land is open

void MainPlainExpandAni::ShowExpandUI() { UIManager::OpenMenuUI(UIName::UI_BaseLevelUp_fulltips); }

// Stages count from 1, animators from 0. With 3 stages reached, animators 0 and 1 are set to
// parted at once; stage 3 either gets its flight or is set to parted if it has been seen. During
// the guide, or with another screen on top, nothing changes and no message is sent.
void MainPlainExpandAni::PlayExpandAnimation(const Value& playExpand) {
    const bool isPlayed = playExpand.As<bool>();
    if (GuideManager::IsInNewPlayerGuide() || !IsCityInView(isPlayed)) return;
    const int reached = PlainStage::Reached();
    for (int stage = 1; stage < reached; ++stage) SetAnimatorExpandFinish(stage - 1);
    if (reached > 0 && isPlayed && PlainStage::Row(reached)->GetIsOpen()) {
        if (reached == 2) OvrenEventManager::SendMessage(EventName::MainPlainExpandHideObjs);
        return PlayAnimation(reached - 1);
    }
    // If the last stage has been reached, marks it as seen, even if its flight was never shown.
    if (reached == PlainStage::kCount && PlainStage::Seen() < PlainStage::kCount)
        PlainStage::SaveSeen(PlainStage::kCount);
    if (reached > 0 && PlainStage::Seen() >= reached) SetAnimatorExpandFinish(reached - 1);
    // The value false tells listeners that no flight has taken place; FinishFlight sends true.
    // While mist is still parting, nothing is sent here.
    if (expandState < 0) OvrenEventManager::SendMessage(EventName::MainPlainExpandFinish, false);
}

void MainPlainExpandAni::SetAnimatorExpandFinish(int index) {
    ExpandAnimations.at(index)->SetBool("expand", true);
    ExpandAnimations.at(index)->Play(kParted);
}

// ---- The flight over new land

void MainPlainExpandAni::PlayAnimation(int index) {
    const auto stage = PlainStage::Row(index + 1);
    CreateCameraTimeline(*stage);
    CreateEffect(*stage);
    expandState = index;
    ExpandAnimations.at(index)->SetBool("expand", true);
    FogDenistyAni->Play();
    // Saved when the flight starts, not when it ends: if the scene ends midway, the next start can
    // show the land as open. EndFlight also finds the stage's row through Seen.
    PlainStage::SaveSeen(index + 1);
}

void MainPlainExpandAni::CreateEffect(const Ovren::GDS::MainPlainExpand& stage) {
    const auto effect = AssetManager::Instance()->LoadPrefab(stage.GetEffect(), AssetManager::Art_ModelEffect_Path);
    if (effect) effectObject = effect->Instantiate(&Owner());
}

void MainPlainExpandAni::CreateCameraTimeline(const Ovren::GDS::MainPlainExpand& stage) {
    const Handle<SceneObject> camera(&Camera::Main()->Owner());
    const auto& track = stage.GetCameraTrack();
    const auto& times = stage.GetCameraTimeline();
    const size_t count = std::min(track.size(), times.size());
    TweenSequence flight;
    for (size_t i = 0; i < count; ++i) {
        const Vector3 place(track[i].at(0), track[i].at(1), track[i].at(2));
        // The first leg starts fast and slows down, the last one gathers speed, and those between
        // do both. A single leg counts as the first.
        const Ease ease = i == 0 ? Ease::OutQuint : i + 1 == count ? Ease::InQuad : Ease::InOutCubic;
        flight.Then(Tweener::MoveLocal(camera, place, times[i]).SetEase(ease));
        if (i == 0) flight.ThenCall(this, &MainPlainExpandAni::ShowBuildings);
    }
    flight.ThenCall(this, &MainPlainExpandAni::EndFlight);
    isFlying_ = true;
    hold_.emplace();
    UIManager::GetHUDRoot()->SetActive(false);
    CityManager::GetInstance()->GetFanPopup()->Hide(/*instant=*/false);
    if (const auto screen = SceneObject::FindComponent<City>()) screen->HideCanvasGroup();
    // Disables the city's camera during the flight. If it is still moving back to the player's earlier view, this
    // movement pauses, too.
    if (const auto view = ZNRtsCameraController::Instance()) view->SetEnabled(false);
}

void MainPlainExpandAni::ShowBuildings() {
    Model<BuildingInfoModel>()->FixBuildingModels();
    OvrenEventManager::SendMessage(EventName::MainPlainExpandShowBuilding, true);
}

void MainPlainExpandAni::EndFlight() {
    OvrenDebug::Log("camera timeline end");
    // Touches are released before the story opens, because FinishFlight then waits for the player
    // to get through the dialogue.
    hold_.reset();
    if (effectObject) effectObject->Destroy();
    const int story = PlainStage::Row(PlainStage::Seen())->GetGroupId();
    const auto told =
        story < 1
            ? nullptr
            : Cast<ExpeditionPlotUI>(UIManager::OpenMenuUI(UIName::UI_ExpeditionPlot, {story, /*isStart=*/false, 0}));
    // Without a story, or if its window didn't open, no handler would call FinishFlight later.
    if (!told) return FinishFlight();
    told->DialogFinishHandler = {this, &MainPlainExpandAni::FinishFlight};
}

void MainPlainExpandAni::FinishFlight() {
    GiveControlBack();
    OvrenEventManager::SendMessage(EventName::MainPlainExpandCloseUI);
    OvrenEventManager::SendMessage(EventName::MainPlainExpandFinish, true);
}

void MainPlainExpandAni::GiveControlBack() {
    isFlying_ = false;
    if (const auto view = ZNRtsCameraController::Instance()) view->SetEnabled(true);
    hold_.reset();
    if (const auto hud = UIManager::GetHUDRoot()) hud->SetActive(true);
    if (const auto screen = SceneObject::FindComponent<City>()) screen->ShowCanvasGroup();
}

void MainPlainExpandAni::OnFrame() {
    if (expandState < 0) return;
    const AnimatorStateInfo state = ExpandAnimations.at(expandState)->State();
    // The mist is done when its final state has played through once. The density must be restored
    // in this same frame, because the next call returns at the top.
    if (state.name == kParted && state.normalisedTime >= 1) expandState = -1;
    Environment::Current().fogDensity = expandState < 0 ? defaultFogDenisty : FogDenistyObj->LocalScale().x;
}

// Gives control back to the player if the scene ends during the flight.
void MainPlainExpandAni::OnDestroy() {
    // `isFlying_` is static and outlives this object, so it is cleared even if the UI is already
    // gone.
    if (std::exchange(isFlying_, false) && UIManager::Instance()) GiveControlBack();
}
