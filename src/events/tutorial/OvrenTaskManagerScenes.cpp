// The part of OvrenTaskManager for steps with a staged scene, which GuideStage plays. When a building has been unlocked
// or a set of animated objects is done, GuideStage itself continues the guidance run.
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BlockButtonId.h"
#include "city/scene/CityManager.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/screen/City.h"
#include "core/AppState.h"
#include "events/tutorial/GuideStage.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/films/AnimationLogicForDefence.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

// Plays the staged moments of a guidance run: a raid, fights beside a building, camera focus, and
// animated sets. PerformRaid and PerformInCity return false for a kind they don't handle, so that
// Perform can try the next group. Their cases start something through stage_, the fighters or the
// camera, and then either go on at once with GuideTaskProcess, wait a fixed time with ResumeAfter,
// or leave it to a callback or GuideStage. Steps that must not be disturbed fill hold_, which
// blocks touches, and steps at a plot pass it on in plainLand.
bool OvrenTaskManager::PerformRaid(GuidanceStep kind) {
    const auto watchFor = [this](double seconds) {
        UIManager::CloseAllUi();
        hold_.emplace();
        ResumeAfter(seconds);
    };
    const auto showAlarm = [](bool isOn) {
        if (const auto screen = GetCity()) screen->ShowAttackedEffect(isOn);
    };
    switch (kind) {
        case GuidanceStep::Alarm:
            showAlarm(true);
            ResumeAfter(0.8);
            break;
        case GuidanceStep::RaidComes:
            if (AppState::GetGameMode() != GameMode::World) {  // the player turned back while the map was still opening
                // The alarm must be switched off here, because ending the run skips RaidEnds, the
                // step that would otherwise do it.
                showAlarm(false);
                EndRun();
                break;
            }
            stage_->InitPortalLine();
            ResumeAfter(2);
            break;
        case GuidanceStep::RaiseShield:
            stage_->ProtectiveMagetic();
            stage_->HaltRaid();
            watchFor(2);
            break;
        case GuidanceStep::RaidHalts:
            stage_->HaltRaid();
            GuideTaskProcess();
            break;
        case GuidanceStep::RaidGoesOn:
            stage_->LetRaidGoOn();
            watchFor(2);
            break;
        case GuidanceStep::RaidEnds:
            showAlarm(false);
            stage_->RemoveRaid();
            GuideTaskProcess();
            break;
        default: return false;
    }
    return true;
}

bool OvrenTaskManager::PerformInCity(GuidanceStep kind) {
    const auto tellFighters = [this](GuideStage::Order order) { GuideStage::TellFighters(ButtonEntry(), order); };
    const bool isInCity = AppState::GetGameMode() == GameMode::City;
    CityManager* city = CityManager::GetInstance();
    switch (kind) {
        case GuidanceStep::FocusBuilding:
            isFocused_ = true;
            hold_.emplace();
            if (city) city->SetFoucsBuilding(city->GetBuildingObj(BlockBeingUnlocked()));
            ResumeAfter(1);
            break;
        case GuidanceStep::EndFocus:
            isFocused_ = false;
            if (city) city->SetFoucsBuilding(nullptr);
            ResumeAfter(0.5);
            break;
        case GuidanceStep::ShowOneButton:
            // ClickBuildAction does nothing without plainLand, so the plot is looked up first. If
            // ButtonEntry holds no number, the ring shows the button Open.
            plainLand = CityManager::FindLand(Model<BuildingInfoModel>()->GetMaxSameBuildBlockId(StepBlock()));
            ClickBuildAction(StepBuildingType(), NumberIn(ButtonEntry()).value_or(int{BlockButtonId::Open}));
            ResumeAfter(0.7);
            break;
        case GuidanceStep::StageFightAtGate:
            // There is no ResumeAfter in this case. The callback waits half a second more, and
            // DelayHeroUnlockAnim then stages the fight and sets the time after which the run goes
            // on.
            ZNRtsCameraController::Instance()->FocusAtLocation(
                {21, 0.43f, 14.23f}, 26, [this] { CallAfter(0.5, &OvrenTaskManager::DelayHeroUnlockAnim); },
                /*delayCallback=*/true, 1, /*isRecord=*/false);
            break;
        case GuidanceStep::StageFight: StageFight(7); break;
        case GuidanceStep::StageLongFight: StageFight(13); break;
        case GuidanceStep::StageShortFight: StageFight(4); break;
        case GuidanceStep::FightersWalk:
            tellFighters(&AnimationLogicForDefence::PlayWalk);
            ResumeAfter(5);
            break;
        case GuidanceStep::HeroGoes:
            tellFighters(&AnimationLogicForDefence::PlayHeroGo);
            ResumeAfter(4);
            break;
        case GuidanceStep::RemoveFight:
            tellFighters(&AnimationLogicForDefence::DestoryAni);
            GuideTaskProcess();
            break;
        case GuidanceStep::ShowAtPlot:
        case GuidanceStep::PrepareAtPlot:
        case GuidanceStep::Show: isInCity ? ShowSet(kind) : EndRun(); break;
        case GuidanceStep::UnlockBuilding: isInCity ? WakeBuilding() : EndRun(); break;
        default: return false;
    }
    return true;
}

// Prefers the plot whose building is being unlocked. If that id is below 1, the block of the
// step's building type is used instead. FocusBuilding and WakeBuilding both choose their plot this
// way.
int OvrenTaskManager::BlockBeingUnlocked() const {
    const auto buildings = Model<BuildingInfoModel>();
    const int block = buildings->BlockIdUnlocking();
    return buildings->GetMaxSameBuildBlockId(block < 1 ? StepBlock() : block);
}

void OvrenTaskManager::StageFight(double seconds) {
    stage_->StageFight(ButtonEntry());
    ResumeAfter(seconds);
}

void OvrenTaskManager::DelayHeroUnlockAnim() {
    // The run may have ended during the camera's flight and the delay. Without taskType there is
    // no step left to stage a fight for.
    if (taskType) StageFight(8);
}

void OvrenTaskManager::ShowSet(GuidanceStep kind) {
    if (kind != GuidanceStep::Show) plainLand = CityManager::FindLand(StepBlock());
    const std::optional<int> set = NumberIn(ButtonEntry());
    const bool isAtPlot = kind == GuidanceStep::ShowAtPlot;
    // Only ShowAtPlot depends on the plot. PrepareAtPlot plays its set even if no land was found,
    // and Show leaves plainLand as an earlier step set it.
    if (!set || (isAtPlot && !plainLand)) return GuideTaskProcess();
    if (!isAtPlot) hold_.emplace();
    stage_->CreateAnimation(*set, /*isPlayPrepare=*/kind == GuidanceStep::PrepareAtPlot);
}

void OvrenTaskManager::WakeBuilding() {
    plainLand = CityManager::FindLand(BlockBeingUnlocked());
    // A plot without a building has nothing to wake, so the step is skipped before touches are
    // blocked.
    if (!plainLand || !plainLand->baseBuilding) return GuideTaskProcess();
    hold_.emplace();
    stage_->WakeBuilding(plainLand);
    if (const auto set = NumberIn(ButtonEntry())) stage_->CreateAnimation(*set, /*isPlayPrepare=*/true);
}
