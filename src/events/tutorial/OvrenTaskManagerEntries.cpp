/*
 * Turns a task or a guide number into a guidance run, or takes the player straight to a window.
 * The task entry points read a guide number from the task's row and pass it to StartGuide, which
 * either hands a forced guide to the guide manager or starts a run through StarGuideTask. The trip
 * to the laboratory from outside the city and the change of language set the lock before they
 * wait, and the function that runs after the wait has to release it.
 */
#include "app/SceneName.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/ChooseBuildingUI.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainPlainLand.h"
#include "city/screen/City.h"
#include "core/AppState.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/GuideType.h"
#include "gds/LibiaryTech.h"
#include "gds/MainTask.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/TaskKindId.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"

// ---- Starting the guides of tasks

void OvrenTaskManager::StartTaskNormalGuide(int mainTaskId) {
    StartTaskNormalGuide(MainTaskManager::Instance()->GetDataByID(mainTaskId));
}

void OvrenTaskManager::StartTaskNormalGuide(const TaskRow& task) {
    // A guide that is refused isn't the end: StartGuide returns false, and the guide for the
    // task's kind of goal gets its turn below.
    if (!task || (task->GetButtonTrigger() > 0 && StartGuide(task, task->GetButtonTrigger()))) return;
    const auto& parameters = task->GetTaskTargetParameter();
    if (task->GetTaskTarget() == TaskKindId::WinMission && ChapterChooseHero::OpenFor(parameters.at(0))) return;
    StarGuideTask(parameters, task->GetTaskTarget(), task->GetID());
}

void OvrenTaskManager::StartTaskCompleteGuide(const TaskRow& task) {
    if (task && task->GetCompleteTrigger() > 0) StartGuide(task, task->GetCompleteTrigger());
}

void OvrenTaskManager::StartAfterRewardGuide(const TaskRow& task) {
    if (task && task->GetRewardTrigger() > 0) StartGuide(task, task->GetRewardTrigger());
}

// Dereferences the row at once, so callers check it for null first.
bool OvrenTaskManager::StartGuide(const TaskRow& task, int guideId) {
    return StartGuide(task->GetTaskTargetParameter(), guideId, task->GetID());
}

bool OvrenTaskManager::StartGuide(const Parameters& parameters, int guideId, int id) {
    const auto player = Model<PlayerInfoModel>();
    const auto guide = GuideTypeManager::Instance()->GetDataByID(guideId);
    if (!guide || !player->IsDoGuide(guideId)) return false;
    // Both answers are taken before AddGuideTypeData records the guide below, so they describe the
    // state without it.
    const bool isRelatedDone = player->IsDoRelationGuide(guide), isForced = player->IsDoInitialGuide(*guide);
    // During the tutorial the guide would be refused, so it must not count as shown.
    if (!isForced && player->GetFTE()) return false;
    player->AddGuideTypeData(guideId);
    if (isForced) {
        UIManager::GetGuideManager()->CheckGuide(guideId, /*isInit=*/true, nullptr);
        return true;
    }
    // The guide is already recorded here, so it counts as shown although no run starts.
    if (isRelatedDone || guide->GetStepGroup().empty()) return false;
    StarGuideTask(parameters, guide->GetStepGroup()[0], id);
    return true;
}

bool OvrenTaskManager::CheckOnceGuide(const Parameters& parameters, int guideId, int id) {
    return !Model<PlayerInfoModel>()->IsHaveGuide(guideId) && StartGuide(parameters, guideId, id);
}

bool OvrenTaskManager::StartOpeningGuide(int guideId) {
    // Copied before StartGuide can replace the run's state. `stepIndex` is already that of the
    // next step, so one is taken off to repeat the step that was running: 3 is kept as 2. The
    // std::min keeps 0 at 0, where the unsigned subtraction would wrap.
    const Way way{taskVal, taskType ? taskType->GetID() : 0, taskId, stepIndex - std::min<size_t>(stepIndex, 1)};
    if (!StartGuide({0}, guideId, 0)) return false;
    // A kind of 0 means that no row was loaded, so there is nothing to return to.
    if (way.kind > 0) interrupted_ = way;
    return true;
}

// ---- Leading to the laboratory

void OvrenTaskManager::GuideForMarchQueue(int technology) {
    if (AppState::GetGameMode() == GameMode::City) return ShowLibrary(technology);
    // While the scene changes, nothing would release the lock that follows, because no city opens.
    if (AppState::GetGameMode() == GameMode::SwitchLoading) return;
    SetCanNotStopBeforeEnd(true);
    InCity([this, technology] { ShowLibrary(technology); });
}

void OvrenTaskManager::ShowLibrary(int technology) {
    // Released before anything else, because each of the paths below can return early.
    SetCanNotStopBeforeEnd(false);
    const auto buildings = Model<BuildingInfoModel>();
    if (buildings->GetBuildingDataForType(BuildType::Library)) {
        UIManager::OpenMenuUI(UIName::UI_TechlabResearching);
        if (const auto tech = LibiaryTechManager::Instance()->GetDataByID(technology))
            UIManager::OpenMenuUI(UIName::UI_TechTree, {tech->GetType(), tech->GetID()});
        return;
    }
    // The laboratory is still under construction, so the tap goes to its plot instead of opening a
    // window.
    if (const auto job = buildings->GetCreatingJob(BuildType::Library)) {
        plainLand = CityManager::FindLand(job->blockId);
        if (plainLand) plainLand->ClickBlockBuild();
        return;
    }
    const int block = buildings->GetUnlockBlockIdForBuildType(BuildType::Library);
    if (block < 0) return ShowTips("Errorcode_BlockFULL");
    if (!(plainLand = CityManager::FindLand(block))) return;
    const auto plot = MakeRef<CreateBuildingUIEntity>(block, BuildType::Library, plainLand->Owner().Position());
    // The lambda holds its own reference to `plot`, which keeps the entity alive after this
    // function has returned.
    plainLand->GuideClickBlock(
        plainLand->GetObjectPosition(), [plot] { UIManager::OpenMenuUI(UIName::UI_ChooseBuilding_win, {plot}); }, 1);
}

// ---- Other ways to start a run. They wait with timers, because a run that moves on or stops ends all routines.

void OvrenTaskManager::OpenExpedition() {
    constexpr double kQuestionLeaves = 0.3;
    CallAfter(kQuestionLeaves, [] {
        // Has to come before OpenMenuUI, or it would close the campaign's map as well.
        UIManager::CloseAllUi(/*closeNow=*/true);
        OvrenUtils::HideHudRoot(/*isShown=*/false);
        UIManager::OpenMenuUI(UIName::UI_Expedition);
    });
}

void OvrenTaskManager::ChangeLanguage() {
    constexpr double kWithoutMainScreen = 0.7;
    // Stays locked for the 0.7 seconds without a main screen, until OpenCityUi releases it.
    SetCanNotStopBeforeEnd(true);
    UIManager::CloseAllUi(/*closeNow=*/true);  // open windows still show the old language
    if (const auto city = GetCity()) city->CloseImmediate(/*closeNow=*/true);
    CallAfter(kWithoutMainScreen, &OvrenTaskManager::OpenCityUi);
}

void OvrenTaskManager::OpenCityUi() {
    SetCanNotStopBeforeEnd(false);
    // Each manager is asked only if it exists, so this works from the city and from the world map.
    if (const auto city = CityManager::GetInstance()) city->SetCityObject();
    if (const auto world = WorldMapManager::Instance()) world->RenewMainScreen();
}
