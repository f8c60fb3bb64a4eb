#include "events/tutorial/forced/NewPlayerGuide.h"

#include "app/App.h"
#include "app/ConnectServerManager.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/screen/Battle.h"
#include "battle/screen/CameraController.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainPlainLand.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/ZNGameState.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/opening/FirstNight.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "gds/GuideType.h"
#include "gds/InitialGuide.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "platform/DataStatisticsManager.h"
#include "platform/OvrenAppsFlyerManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "ui/widgets/EventTriggerListener.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"
#include "ui/windows/UIName.h"

BIND(NewPlayerGuide, img, dialog)

namespace {

constexpr int kDialogueStep = 2, kSavePoint = 1, kVeryLastStep = 1;
constexpr int kSpareSearches = 3;
// Seconds from the player's tap to the next step: after a tap on a control; after a tap on a plot of the city.
constexpr double kAfterTap = 0.002, kAfterPlotTap = 0.2;
// A step is skipped after the player has been unable to do anything for kLongestDeadEnd seconds. A single frame adds at
// most kLongestFrame seconds to that time, because the game may have been asleep.
constexpr float kLongestDeadEnd = 20, kLongestFrame = 0.25f;

// Returns the steps of `all` after `saved`, the last one that the server has saved. If the table names a step with
// which to continue after `saved`, the result begins with that one.
std::vector<int> StepsAfter(int saved, const std::vector<int>& all) {
    if (const auto row = InitialGuideManager::Instance()->GetDataByID(saved); row && row->GetJumpStepId() > 0)
        saved = row->GetJumpStepId() - 1;
    return {std::find(all.rbegin(), all.rend(), saved).base(), all.end()};
}

// Returns whether the connection is lost, even if the reconnect hasn't begun yet.
bool IsReconnecting() {
    return ConnectServerManager::Instance()->CurConnectState() != ConnectState::ConnectState_None ||
           !OvrenNetworkManager::Instance()->IsNetWork();
}

}  // namespace

// ---- Beginning and end of the tutorial

Handle<NewPlayerGuide> NewPlayerGuide::Running() {
    const auto manager = UIManager::GetGuideManager();
    return manager ? manager->PlayerGuide() : nullptr;
}

void NewPlayerGuide::InitData(int guideTypeId) {
    maskManager = Owner().GetOrAddComponent<UIMaskManager>();
    img = Owner().GetOrAddComponent<Image>();
    trigger = EventTriggerListener::GetListener(&Owner());
    guideManager = UIManager::GetGuideManager();
    ClearAllStatus();

    const auto type = GuideTypeManager::Instance()->GetDataByID(guideTypeId);
    if (!type) {
        OvrenDebug::LogError(fmt::format("{}不存在于：GuideType中", guideTypeId));
        if (!guideType) Owner().Destroy();  // without a tutorial, this overlay would only block touches
        return;
    }
    guideType = type;
    const int saved = Model<PlayerInfoModel>()->GetPlayerInfo()->fteStep;
    stepArray = FirstNight::IsToCome() ? type->GetStepGroup() : StepsAfter(saved, type->GetStepGroup());
    if (saved == 0) DataStatisticsManager::StartFirstFTUEEvent();
    UIManager::Instance()->openUIHandle = {this, &NewPlayerGuide::IsOpenUI};
    StarGuide();
}

void NewPlayerGuide::OnDestroy() {
    if (const auto& camera = CameraController::Instance(); battle && camera) {
        camera->SetFollowTarget(nullptr);
        camera->StopFingerCtrl = false;
    }
    if (DragSlider) DragSlider->Owner().Destroy();
    if (!guideManager) return;
    guideManager->WaitEventHandler = nullptr;
    guideManager->CheckGuideAction(nullptr);
}

// ---- A step begins

void NewPlayerGuide::ClearAllStatus() {
    EndStep();
    if (dialog) dialog->SetActive(false);
    plainLand = nullptr;
    maskManager->ClearAllClickArea();
    img->SetCatchesTouches(true);
    ListenToDrags(false);
    waitClickTime = 0;
    clickFinishHandler = nullptr;
    currentUIName.clear();
    CloseGuideGo();
    guideManager->CheckMaskHight();
    guideManager->CutBlockId = -1;
    StopCheckAuto();
    CancelCall(&NewPlayerGuide::ShowDialogue);
    _findNullTimes = 0;
    isInScroll = isFlying_ = false;
}

void NewPlayerGuide::StarGuide() {
    ClearAllStatus();
    if (!IsInGuide()) {
        // Doesn't end the tutorial before the server has stored its last step. Otherwise the main screen would start
        // the last steps again.
        if (IsSaving()) return CallAfter(0, &NewPlayerGuide::StarGuide);
        if (const auto& counter = OvrenAppsFlyerManager::Instance();
            counter && guide && guide->GetID() == kVeryLastStep)
            counter->FinishAllFTUE();
        return End();
    }
    const auto row = InitialGuideManager::Instance()->GetDataByID(stepArray[currentStepNum]);
    if (!row) {
        OvrenDebug::LogError(fmt::format("there is no step {} of a guide", stepArray[currentStepNum]));
        return StartNextStep();
    }
    guide = row;
    guideManager->CurFteStep = guide->GetID();
    guideManager->CheckGuideAction(guide);
    if (guide->GetGuideType() == kDialogueStep) return ShowDialogue();
    CallEvery(1, &NewPlayerGuide::GuideAction);
}

void NewPlayerGuide::StartNextStep() {
    ++currentStepNum;
    StarGuide();
}

void NewPlayerGuide::ContinueGuide() {
    IsPause = false;
    StartNextStep();
}

void NewPlayerGuide::ShowDialogue() {
    // Nobody talks before the city can be seen.
    if (const CityManager* city = CityManager::GetInstance(); city && !city->IsFilled())
        return CallAfter(0, &NewPlayerGuide::ShowDialogue);
    GetWaitTime();
    if (battle) battle->PauseGame();
    const auto finished = [this] {
        if (battle) battle->NormalSpeedGame();
        CompleteCurrentStep();
    };
    dialogUI =
        ExpeditionPlotUI::ShowOverAll(guide->GetDialogGroup(), InThisStep(finished))->GetComponent<ExpeditionPlotUI>();
}

void NewPlayerGuide::GetWaitTime() { waitClickTime = guide->GetWaitingTime() / 1000.0; }
int NewPlayerGuide::WholeSecondsToWait() const { return guide->GetWaitingTime() / 1000; }
void NewPlayerGuide::StopCheckAuto() { CancelCall(&NewPlayerGuide::GuideAction); }

// ---- The end of a step

void NewPlayerGuide::SaveStep(double delay) {
    CancelCall(&NewPlayerGuide::WaitCloseGuide);
    StopCheckAuto();
    EndStep();
    isHadSave = true;
    OvrenLocalEventLogManager::RecordEventByGameServer(GameEventType::newstages, fmt::format("4{}0", guide->GetID()));
    OvrenLocalEventLogManager::SendFteToDDNA(std::to_string(guide->GetID()));
    if (guide->GetArchiveLocation() == kSavePoint) ReportSavePoint();
    if (!IsPause) CallAfter(delay, &NewPlayerGuide::StartNextStep);
}

// Ends the tutorial. If it teaches a battle, it is marked as shown only here, so that it is repeated if the game is
// closed in the middle of it.
void NewPlayerGuide::End() {
    if (guideType->GetCheckPoint() > 0) Model<PlayerInfoModel>()->AddGuideTypeData(guideType->GetId());
    Owner().DestroyNow();
}

// Reports the step to the server. The next step waits for the response, but it also begins if the server refuses.
void NewPlayerGuide::ReportSavePoint() {
    const bool isLast = !stepArray.empty() && stepArray.back() == guide->GetID();
    // The music of the opening ends. The campaign's map, to which the last step can lead, has music of its own.
    if (isLast && UIManager::GetCurrentUIName() != UIName::UI_Expedition) AudioManager::ClearHigherBgm();
    DataStatisticsManager::FinishFTUE(guide->GetID(), isLast);
    savePoint_ = guide->GetID();
    SendOrder(Msg::GuideStep{.guideId = savePoint_}, {});
}

bool NewPlayerGuide::IsSaving() const {
    return OvrenNetworkManager::Instance()->IsAsking(RouteName::GuideStep, Msg::GuideStep{.guideId = savePoint_});
}

void NewPlayerGuide::CompleteCurrentStep() { SaveStep(0); }

void NewPlayerGuide::ClickButtonFinish() {
    CloseGuideGo();
    SaveStep(waitClickTime + kAfterTap);
}

void NewPlayerGuide::FinishOnTap() {
    clickFinishHandler = [this] { ClickButtonFinish(); };
}

void NewPlayerGuide::CloseGuideGo() { guideManager->HidePoint(); }

// Ends the step by itself after its waiting time plus `extra` seconds, unless the player ends it earlier.
void NewPlayerGuide::ButtonFinish(double extra) {
    if (!isHadSave && !IsCallPending(&NewPlayerGuide::WaitCloseGuide))
        CallAfter(waitClickTime + extra + kAfterTap, &NewPlayerGuide::WaitCloseGuide);
}

void NewPlayerGuide::WaitCloseGuide() {
    SaveStep(0);
    CloseGuideGo();
}

// Counts a failed search for the step's target. After some attempts the step is skipped.
void NewPlayerGuide::CheckFindNullTimes() {
    if (_findNullTimes++ < waitClickTime + kSpareSearches) return;
    _findNullTimes = 0;
    CompleteCurrentStep();
}

// ---- Touches that the step allows

void NewPlayerGuide::ClickAction() {
    // Without a message, the control that the hand points at would seem broken until the game has reconnected.
    if (IsReconnecting()) return void(TellWithoutConnection());
    GuideOverlay::ClickAction();
}

void NewPlayerGuide::Tapped() {
    if (const Action finish = std::exchange(clickFinishHandler, nullptr)) finish();
}

void NewPlayerGuide::ShowHighlight(Vector3 position, Vector2 size) {
    if (isShowHighLight) GuideOverlay::ShowHighlight(position, size);
}

// Returns whether this window may open now. A confirmation window always may: it may be the only way on for a player
// whom the server has thrown out.
bool NewPlayerGuide::IsOpenUI(std::string_view uiName) const {
    return uiName == currentUIName || currentUIName == "na" || currentUIName.empty() ||
           uiName == UIName::UI_ConfirmPopup;
}

Delegate<bool(int)> NewPlayerGuide::GetBlockHandle() { return {this, &NewPlayerGuide::ClickBlock}; }

bool NewPlayerGuide::ClickBlock(int blockId) {
    if (!plainLand) return false;
    if (blockId != plainLand->blockId) {
        ShowHighlight(Vector3(Vector2(TransformUiPosition(plainLand->Owner().Position())), 0));
        return false;
    }
    CloseGuideGo();
    img->SetCatchesTouches(true);
    guideManager->CheckMaskHight();
    SaveStep(kAfterPlotTap);
    return true;
}

// ---- Making sure that the player can always go on

// Returns whether a confirmation window is open that doesn't belong to the step.
bool NewPlayerGuide::IsPlayerAsked() const {
    return UIManager::GetCurrentUIName() == UIName::UI_ConfirmPopup &&
           !(guide && UIManager::GetCurrentUI()->Owner().FindInside(guide->GetUseButton()));
}

// Returns whether the player can't go on yet, because the game loads a scene, waits for the server, or asks a question.
// During that time, a missing target of the step doesn't count as a failed search.
bool NewPlayerGuide::IsWaitingForGame() const {
    const CityManager* city = CityManager::GetInstance();
    return App::GetGameMode() == GameMode::SwitchLoading || (city && !city->IsFilled()) || IsReconnecting() ||
           IsSaving() || IsPlayerAsked();
}

bool NewPlayerGuide::HasWayOn() const {
    const auto isSeen = [](const Handle<UIRect>& area) { return area->Owner().IsActiveInScene(); };
    const bool canAct =
        !img->CatchesTouches() || dialogUI || DragSlider || std::ranges::any_of(maskManager->LiveAreas(), isSeen);
    return canAct || battle || IsCallPending(&NewPlayerGuide::StartNextStep) || IsWaitingForGame();
}

// Hides the mask and the hand while the game asks a question: they must not lie on its buttons.
void NewPlayerGuide::MakeRoomForQuestion() {
    const bool isAsked = IsPlayerAsked();
    if (img->IsEnabled() != isAsked) return;
    img->SetEnabled(!isAsked);
    if (isAsked) hidesHand_ = guideManager->IsHaveFingerGuide();
    if (hidesHand_) guideManager->GetGuideTextDesc()->Owner().SetActive(!isAsked);
}

void NewPlayerGuide::OnFrame() {
    if (!guideType) return;
    // If the battle ends before the lessons about it, the tutorial ends, too.
    if (battle && battle->RTSManager && battle->RTSManager->EndBattle) {
        ClearAllStatus();
        return End();
    }
    MakeRoomForQuestion();
    stuckFor_ = HasWayOn() ? 0 : stuckFor_ + std::min(Clock::RealDeltaTime(), kLongestFrame);
    if (stuckFor_ < kLongestDeadEnd) return;
    stuckFor_ = 0;
    OvrenDebug::LogError(fmt::format("step {} of the guide leads nowhere", guideManager->CurFteStep));
    IsPause ? guideManager->ContinueGuide() : CompleteCurrentStep();
}
