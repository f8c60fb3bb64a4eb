#include "events/tutorial/OvrenTaskManager.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/MainGround.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/plain/MainPlainExpandAni.h"
#include "city/screen/City.h"
#include "city/tech/SkillShow.h"
#include "city/tech/TechGroupInfo.h"
#include "city/tech/TechModel.h"
#include "content/AssetManager.h"
#include "core/AppState.h"
#include "core/EntityTouchController.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/data/WholeNumber.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/GuideStage.h"
#include "gds/BuildingLevel.h"
#include "gds/BuildingType.h"
#include "gds/LibiaryTech.h"
#include "gds/TaskTypeNew.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/BuildType.h"
#include "rules/MissionRules.h"
#include "rules/TaskKindId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"

BIND(OvrenTaskManager)

namespace {

constexpr double kGuidanceStepInterval = 0.02, kAfterTargetUsed = 0.2;
constexpr int kNotWorthSpeedUp = 30;  // seconds; work that ends so soon isn't worth a speed-up, which saves minutes

std::optional<Vector2> NewTouch() {
    const auto touches = Input::Current().Touches();
    const bool isNew = !touches.empty() && touches[0].phase == TouchPhase::Began;
    return isNew && !TapHold::IsAt(touches[0].position) ? std::optional(touches[0].position) : std::nullopt;
}

bool IsDragging() {
    return std::ranges::any_of(Input::Current().Touches(), [](const Touch& touch) { return !touch.IsStill(); });
}

bool IsGray(const SceneObject& button) {
    const auto face = button.GetComponent<Graphic>();
    return face && face->GetMaterial() == AssetManager::Instance()->LoadGrayMat();
}

// Returns whether the player has to upgrade the laboratory for this task: it can't research more at its level, or
// hasn't unlocked the field of the demanded research. Returns false if the upgrade is already running.
bool IsLaboratoryTooSmall(int kind, const OvrenTaskManager::Parameters& parameters) {
    const auto research = Model<TechModel>();
    const int level = TechModel::GetLibraryLevel();
    if (level < 1 || TechModel::GetLibraryJob()) return false;
    if (kind == TaskKindId::Research && !parameters.empty()) {
        const auto wanted = LibiaryTechManager::Instance()->GetDataByID(parameters[0]);
        return wanted && level < TechGroupInfo::GetOpenLevel(wanted->GetType());
    }
    if (kind != TaskKindId::ResearchAny || research->IsAllResearched()) return false;
    research->CalculationCanUpgrade();
    return research->GetCanUpgrade().empty();
}

// Returns the notice that this work has to be done before the building can grow.
std::string DescribeWorkFirst(const Ovren::GDS::BuildingLevel& work, int building) {
    const auto nameOf = [](int type) { return Word(BuildingInfoModel::GetBuildingTypeForId(type)->GetName()); };
    return Word("Tips.WorkFirst", {nameOf(work.GetType()), work.GetLevel(), nameOf(building)});
}

std::string EntryBefore(size_t next, const std::vector<std::string>& entries) {
    return next > 0 && next <= entries.size() ? entries[next - 1] : "";
}

}  // namespace

Handle<City> OvrenTaskManager::GetCity() {
    if (const auto scene = CityManager::GetInstance()) return scene->GetCityObject();
    if (const auto map = WorldMapManager::Instance()) return map->CityUI;
    return Cast<City>(UIManager::GetCityUI());
}

bool OvrenTaskManager::IsInGuide() { return Instance() && Instance()->startGuide; }
bool OvrenTaskManager::IsStartTaskGuide() { return Instance() && Instance()->taskType; }
int OvrenTaskManager::TaskId() { return Instance() ? Instance()->taskId : 0; }
bool OvrenTaskManager::CanNotShowCity() { return Instance() && Instance()->_canNotstop; }
bool OvrenTaskManager::MustBeInCityBeforeEnd() { return CanNotShowCity() && Instance()->InCityBeforeEnd; }

// Creates the GuideStage, which plays staged scenes. Also arranges that touches are no longer blocked once the game
// leaves a scene; the guidance run goes on.
void OvrenTaskManager::OnCreate() {
    Singleton::OnCreate();
    if (!IsInstance()) return;
    stage_ = Owner().GetOrAddComponent<GuideStage>();
    if (UIManager::Instance()) UIManager::Instance()->onLeavingScene.Add({this, [this] { hold_.reset(); }});
}

// ---- Going from step to step

void OvrenTaskManager::StarGuideTask(const Parameters& parameters, int taskTypeId, int id) {
    if (Model<PlayerInfoModel>()->GetFTE()) return;
    HoldTapsOnGo();
    StopTask();
    Unhook();  // StopTask doesn't end a locked run, so its listener is removed here
    interrupted_.reset();
    // Rematches share a place on the map. So the map has to know which one the task asks for.
    if (taskTypeId == TaskKindId::WinMission && IsRematch(parameters.at(0))) {
        UIManager::OpenMenuUI(UIName::UI_Expedition, {parameters.at(0)});
        return;
    }
    taskId = id;
    const bool needsLaboratory = IsLaboratoryTooSmall(taskTypeId, parameters);
    const int growing = needsLaboratory                                            ? int{BuildType::Library}
                        : taskTypeId == TaskKindId::Upgrade && !parameters.empty() ? parameters[0]
                                                                                   : 0;
    const auto first = growing > 0 ? TaskModel::FindWorkBefore(growing) : nullptr;
    noticeInCity_ = first ? DescribeWorkFirst(*first, growing) : "";
    const auto pupil = taskTypeId == TaskKindId::WinWithHero ? ChapterChooseHero::FindPupil() : nullptr;
    taskVal = first             ? Parameters{first->GetType(), first->GetLevel()}
              : needsLaboratory ? Parameters{BuildType::Library}
              : pupil           ? Parameters{1, pupil->level + 1, pupil->heroId}
                                : parameters;
    startGuide = true;
    const bool needsPromotion = taskTypeId == TaskKindId::TeachHeroes && parameters.size() > 1 &&
                                Model<HeroModel>()->FindForPromotion(parameters[1]);
    const int way = needsLaboratory  ? int{TaskKindId::Upgrade}
                    : pupil          ? int{TaskKindId::TeachHeroes}
                    : needsPromotion ? kPromotionGuidance
                                     : taskTypeId;
    SetGuideData(TaskTypeNewManager::Instance()->GetDataByID(way));
    Listen(true);
    OvrenEventManager::SendMessage(EventName::HideRecommendAlliance, 0);
    GuideTaskProcess();
}

void OvrenTaskManager::SetGuideData(const Ref<Ovren::GDS::TaskTypeNew>& row) {
    taskType = row;
    stepIndex = 0;
    typeGroup.clear();
    NeedBtn.clear();
    if (!row) return;
    for (const int kind : row->GetTypeGroup()) typeGroup.push_back(static_cast<GuidanceStep>(kind));
    NeedBtn = row->GetNeedBtn();
}

void OvrenTaskManager::Listen(bool isOn) {
    const std::pair<EventName, OvrenEventHandle> handlers[] = {
        {EventName::Click_Block, {this, &OvrenTaskManager::ClickBlock}},
        {EventName::Open_UI, {this, &OvrenTaskManager::OpenUI}},
        {EventName::Close_UI, {this, &OvrenTaskManager::CloseUI}},
        {EventName::EndDragScreen, {this, &OvrenTaskManager::DragScreen}},
        {EventName::Refresh_UnGetRewards, {this, &OvrenTaskManager::EndIfDone}},
    };
    for (const auto& [name, handler] : handlers) {
        OvrenEventManager::UnRegisterMessage(name, handler);
        if (isOn) OvrenEventManager::RegisterMessage(name, handler);
    }
}

void OvrenTaskManager::GuideTaskProcess() {
    StopAllRoutines();
    stage_->StopAllRoutines();
    ResumeAfter(kGuidanceStepInterval);
}

void OvrenTaskManager::FinishCurrentDialog() { GuideTaskProcess(); }
void OvrenTaskManager::ClickButton(const Value& /*message*/) { GuideTaskProcess(); }
void OvrenTaskManager::ResumeAfter(double seconds) { StartRoutine(GuideTaskAction(seconds)); }
void OvrenTaskManager::AdvanceAfter(double seconds) { CallAfter(seconds, &OvrenTaskManager::GuideTaskProcess); }

Routine OvrenTaskManager::GuideTaskAction(double wait) {
    checkBlockId = 0;
    checkUIName.clear();
    // Waits until the forced tutorial is over, because its last tap may have started this guidance run, and until the
    // game has changed to the new scene.
    const auto isScenePending = [this] {
        return stepIndex < typeGroup.size() && AppState::GetGameMode() == GameMode::SwitchLoading;
    };
    do {
        while (GuideManager::IsInNewPlayerGuide() || isScenePending()) co_await NextFrame();
        if (!UIManager::GetGuideManager()) co_return;
        if (stepIndex < typeGroup.size()) {
            if (_canNotstop) {
                hold_.emplace();
                OvrenUtils::HideHudRoot(/*isShown=*/false);
            }
            co_await Seconds(wait);
        }
    } while (isScenePending());  // the scene may have changed during the wait
    if (stepIndex >= typeGroup.size()) {
        // Tasks that ask for a victory with a hero add this hero as a third parameter, and only need one training.
        const bool hasMorePupils =
            taskType && taskType->GetID() == TaskKindId::TeachHeroes && taskVal.size() == 2 && taskVal[0] > 1;
        if (!hasMorePupils) co_return EndRun();
        co_await PointAtNextPupil();
        co_return;
    }
    // The notice about new land may have closed just after the player's tap on "Go".
    if (stepIndex == 0 && !_canNotstop && MainPlainExpandAni::IsFlying()) co_return ShowNewLandFirst();
    ClearAllEffect();
    if (stepIndex > 0 && !noticeInCity_.empty()) UIManager::ShowNotice(std::exchange(noticeInCity_, ""));
    const GuidanceStep kind = typeGroup[stepIndex++];
    try {
        Perform(kind);
    } catch (const std::exception& failure) {
        OvrenDebug::LogError(fmt::format("the guidance step {} failed: {}", static_cast<int>(kind), failure.what()));
        EndRun();
    }
}

// ---- The end of a run

void OvrenTaskManager::StopTask() {
    if (_canNotstop) return;
    AfterSceneChangedAction = nullptr;
    interrupted_.reset();
    InCityBeforeEnd = false;
    StopAllRoutines();
    stage_->StopAllRoutines();
    SkillShow::Stop();
    Listen(false);
    // If the guidance run ends early, the step that removes the staged raid may not have run.
    if (stepIndex < typeGroup.size()) stage_->RemoveRaid();
    SetGuideData(nullptr);
    taskId = checkBlockId = RepeatCheckTimes = 0;
    startGuide = false;
    usedRect_ = nullptr;
    checkUIName.clear();
    ClearAllEffect();
    Unhook();
    if (isScreenCleared_) ShowScreen();
    if (std::exchange(isFocused_, false) && CityManager::GetInstance())
        CityManager::GetInstance()->SetFoucsBuilding(nullptr);
    hold_.reset();
    // The flight over new land hides the names and bars until its end.
    OvrenUtils::HideHudRoot(/*isShown=*/!MainPlainExpandAni::IsFlying());
    OvrenEventManager::SendMessage(EventName::HideRecommendAlliance, 1);
}

// Ends the guidance run, and continues the one that it has interrupted. Without an active run, the lock stays: other
// code has set it, and will release it.
void OvrenTaskManager::EndRun() {
    const auto way = std::exchange(interrupted_, std::nullopt);
    if (startGuide) SetCanNotStopBeforeEnd(false);
    StopTask();
    // The interrupted run only goes on if the main screen is on top, because otherwise the player has opened a window
    // meanwhile.
    if (way && UIManager::CurrentUI()) GoOn(*way);
}

// Ends the guidance run if its task is done. A tap on the way may have completed it, for example by taking trained
// soldiers.
void OvrenTaskManager::EndIfDone() {
    if (taskType && Model<TaskModel>()->IsTaskDone(taskId, {taskType->GetID(), taskVal})) EndRun();
}

void OvrenTaskManager::GoOn(const Way& way) {
    StarGuideTask(way.parameters, way.kind, way.taskId);
    stepIndex = way.step;
}

void OvrenTaskManager::GiveUp() {
    ReportMissing();
    EndRun();
}

// Logs that the step's target is missing. That is only a warning, because the player may have removed the target.
void OvrenTaskManager::ReportMissing() const {
    if (!taskType) return;
    OvrenDebug::LogWarning(fmt::format("step {} of the guidance {} finds no target", stepIndex, taskType->GetID()));
}

void OvrenTaskManager::SetCanNotStopBeforeEnd(bool isLocked) {
    _canNotstop = isLocked;
    if (isLocked == bool(RayCastImage)) return;
    if (!isLocked) return RayCastImage->DestroyNow();
    RayCastImage = SceneObject::Create("TaskRayCastImage", UIManager::GetWindowRoot());
    RayCastImage->GetOrAddComponent<UIRect>()->Stretch();
    RayCastImage->AddComponent<Image>()->SetAlpha(0);
}

void OvrenTaskManager::ClearAllEffect() {
    if (const auto guide = UIManager::GetGuideManager()) guide->HidePoint();
}

// ---- Entries in the run's table row

std::string OvrenTaskManager::ButtonEntry() const { return EntryBefore(stepIndex, NeedBtn); }
int OvrenTaskManager::FirstParameter() const { return taskVal.empty() ? 0 : taskVal[0]; }
bool OvrenTaskManager::TapsForPlayer() const { return std::ranges::count(typeGroup, GuidanceStep::TapForPlayer) > 0; }

std::string OvrenTaskManager::BuildingEntry() const { return EntryBefore(stepIndex, taskType->GetNeedBuildingType()); }

std::string OvrenTaskManager::WindowEntry() const { return EntryBefore(stepIndex, taskType->GetFollowUpUi()); }

std::optional<std::string> OvrenTaskManager::NextWindow() const {
    if (!taskType || stepIndex >= taskType->GetFollowUpUi().size()) return std::nullopt;
    return taskType->GetFollowUpUi()[stepIndex];
}

std::optional<int> OvrenTaskManager::NumberIn(const std::string& entry) { return ParseWhole(entry); }

std::optional<int> OvrenTaskManager::NumberOrParameter(const std::string& entry) const {
    return entry == "na" ? FirstParameter() : NumberIn(entry);
}

// ---- The player uses the control or plot that the hand points at

bool OvrenTaskManager::CheckButton(const Handle<SceneObject>& target) {
    Unhook();
    if (const auto button = target->GetComponent<Button>()) {
        // Ends the guidance run at a grey button, whose window shows the reason. If the button can be pressed and more
        // steps follow, the run goes on: the button leads to what is missing.
        const bool leadsOn = button->IsInteractable() && stepIndex < typeGroup.size();
        if (IsGray(*target) && !leadsOn) {
            EndRun();
            return false;
        }
        if (!IsChangeSceneBtn()) checkUIName = NextWindow().value_or(checkUIName);
        button->onClick.Add(this, &OvrenTaskManager::OnControlUsed);
        unhook_ = [this, button] {
            if (button) button->onClick.Remove(this, &OvrenTaskManager::OnControlUsed);
        };
    } else if (const auto toggle = target->GetComponent<Toggle>()) {
        const Delegate<void(bool)> listener(this, [this](bool isOn) {
            if (isOn) ButtonEvent();
        });
        // Unlocks the guidance run. While it is locked, no touch reaches a control; CheckButtonClick then presses
        // buttons itself, but not toggles.
        SetCanNotStopBeforeEnd(false);
        toggle->onChange.Add(listener);
        unhook_ = [toggle, listener] {
            if (toggle) toggle->onChange.Remove(listener);
        };
    } else {
        GiveUp();
        return false;
    }
    curRect = target->Rect();
    watch_ = Watch::Control;
    hold_.reset();
    return true;
}

void OvrenTaskManager::CheckUiArea() {
    SetCanNotStopBeforeEnd(false);  // unlocks the guidance run; otherwise no touch would reach the plot
    hold_.reset();
    OvrenUtils::HideHudRoot(/*isShown=*/true);
    plainLand->SetBlockEvent([this] {
        // If the tap has opened the ring of buttons around a building with a running job, the player is led to the
        // button that speeds it up. No ring opens if the tap has taken or finished something.
        const int block = plainLand->blockId;
        const auto job = CityManager::GetInstance()->GetFanPopup()->IsShownAround(block)
                             ? Model<JobModel>()->GetJobOperationByBlockId(block)
                             : nullptr;
        if (!job) return ButtonEvent();
        if (job->TimeLeft() > kNotWorthSpeedUp) return CheckSpeedUp();
        HideRing();
        StopWithNotice("Tips.NearlyDone");
    });
    unhook_ = [land = plainLand] {
        if (land) land->SetBlockEvent(nullptr);
    };
    watch_ = Watch::Plot;
}

void OvrenTaskManager::Unhook() {
    if (unhook_) std::exchange(unhook_, nullptr)();
    curRect = nullptr;
    watch_ = Watch::Nothing;
    if (selectionFrame_) std::exchange(selectionFrame_, nullptr)->Destroy();
}

// Goes on to the next step when the player has used the step's control. If that is a button that changes the scene, the
// guidance run goes on in the new scene.
void OvrenTaskManager::OnControlUsed() {
    if (!IsChangeSceneBtn()) return ButtonEvent();
    ClearAllEffect();
    Unhook();
}

void OvrenTaskManager::ButtonEvent() {
    if (!unhook_) return;  // the tap has opened a window which has ended the guidance run
    CloseStep();
    AdvanceAfter(kAfterTargetUsed);
}

void OvrenTaskManager::CloseStep() {
    ClearAllEffect();
    usedRect_ = curRect;
    OvrenLocalEventLogManager::RecordEventByGameServer(GameEventType::newstages,
                                                       fmt::format("7{}0{}", taskType->GetID(), stepIndex));
    Unhook();
}

// ---- The player does something else than the step asks for

// Blocks taps at the place where the player has just tapped "Go". An impatient player taps there again although the
// window has already closed. That second tap must neither end the guidance run nor open something in the city.
void OvrenTaskManager::HoldTapsOnGo() {
    const auto touches = Input::Current().Touches();
    if (startGuide || touches.empty() || touches[0].phase != TouchPhase::Ended || !touches[0].IsTap()) return;
    goHold_.emplace(touches[0].Aim());
    handSeen_ = Clock::RealTime();
}

void OvrenTaskManager::ReleaseTapsOnGo() {
    constexpr double kTimeToSee = 0.5;
    // The forced tutorial comes first, and may need a tap at this place.
    if (GuideManager::IsInNewPlayerGuide()) return goHold_.reset();
    const double now = Clock::RealTime();
    const auto guide = UIManager::GetGuideManager();
    if (startGuide && !(guide && guide->IsHaveFingerGuide())) handSeen_ = now;
    if (now - handSeen_ > kTimeToSee) goHold_.reset();
}

// Checks whether the player touches the target of the running step. That has to happen in every frame, because a touch
// reports its beginning in only one.
void OvrenTaskManager::OnFrame() {
    if (goHold_) ReleaseTapsOnGo();
    if (watch_ == Watch::Control || watch_ == Watch::TouchedControl) CheckButtonClick();
    if (watch_ == Watch::Plot) CheckUiClick();
}

void OvrenTaskManager::CheckButtonClick() {
    if (!curRect || !curRect->Owner().IsActiveInScene()) return EndRun();  // the window of the control has been closed
    if (watch_ == Watch::TouchedControl) return;
    // While the hand is still invisible, the player looks for the button, and may tap beside it. A drag ends the
    // guidance run, because it could scroll the button away.
    const bool isLooking = UIManager::GetGuideManager()->IsPointDelayed();
    if (isLooking && IsDragging()) return StopTask();
    const auto touch = NewTouch();
    if (!touch) return;
    if (!curRect->ContainsScreenPoint(*touch)) {
        const bool isSecondTap =
            usedRect_ && usedRect_->Owner().IsActiveInScene() && usedRect_->ContainsScreenPoint(*touch);
        if (!isLooking && !isSecondTap && !IsOnBuildingOfRing(*touch)) StopTask();
        return;
    }
    if (!_canNotstop)
        watch_ = Watch::TouchedControl;
    else if (const auto button = curRect->GetComponent<Button>())
        button->Click();  // touches don't reach a button while the guidance run is locked, so it is pressed here
}

bool OvrenTaskManager::PointsIntoRing() {
    const auto city = CityManager::GetInstance();
    const auto ring = city ? city->GetFanPopup() : nullptr;
    return ring && Instance() && Instance()->curRect && Instance()->curRect->GetComponentInParents<FanPopup>() == ring;
}

// Returns whether the touch hits the building to which the run has led, while its ring of buttons is open: then it is
// mostly a second tap.
bool OvrenTaskManager::IsOnBuildingOfRing(Vector2 touch) const {
    const auto city = CityManager::GetInstance();
    ZNFingerDownEvent finger;
    finger.Position = touch;
    return city && plainLand && city->GetFanPopup()->IsShownAround(plainLand->blockId) &&
           !UIManager::IsPointerOverUIObject() && EntityTouchController::GestureHitsObject(finger, plainLand->Owner());
}

void OvrenTaskManager::CheckUiClick() {
    if (checkBlockId > 0 && NewTouch() && UIManager::IsPointerOverUIObject()) StopTask();
}

void OvrenTaskManager::ClickBlock(const Value& touched) {
    const auto entity = touched.As<Handle<OvrenEntityRep>>();
    if (Cast<MainGround>(entity) || std::exchange(checkBlockId, 0) < 1) return;
    if (plainLand && entity && entity.Get() != plainLand.Get()) StopTask();
}

void OvrenTaskManager::OpenUI(const Value& name) {
    static constexpr std::string_view kAlwaysWelcome[] = {UIName::UI_ExpeditionPlot, UIName::UI_City, UIName::UI_TopBar,
                                                          UIName::UI_FanPopup};
    if (checkUIName.empty()) return;
    if (std::ranges::count(kAlwaysWelcome, name.As<std::string>())) return checkUIName.clear();
    const std::string top = UIManager::GetCurrentUIName();
    if (checkUIName != "na") return top.empty() || top == checkUIName ? checkUIName.clear() : StopTask();
    const std::string next = NextWindow().value_or("");
    const bool isExpected = checkBlockId > 0 || next.empty() || next == "na" || next == top;
    if (stepIndex >= typeGroup.size() || !isExpected) StopTask();
}
