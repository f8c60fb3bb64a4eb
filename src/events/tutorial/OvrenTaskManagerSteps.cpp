// Carries out each kind of step. The step decides how the guidance run goes on: at once, after a time, or when the
// player has used its target.
#include "app/SceneName.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/random/RandomEventModel.h"
#include "city/screen/City.h"
#include "core/AppState.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/Army.h"
#include "gds/LibiaryTech.h"
#include "gds/TaskTypeNew.h"
#include "gds/UnitType.h"
#include "net/ModelManager.h"
#include "rules/TaskKindId.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"

namespace {

// Turns the kind of a step into action by offering it to seven groups of cases until one accepts
// it. The cases read their details from ButtonEntry and BuildingEntry, as a number or a name, and
// many fall back on the task's first parameter. Steps that point at something store its name in
// findBtnName and start a finder, which points the hand at the target or gives up. hold_ outlives
// a single step: one step blocks touches and a later one lets them through. isScreenCleared_
// likewise stays set until the step ShowScreen.
bool IsResource(int number) { return number >= 1 && number <= 4; }

}  // namespace

void OvrenTaskManager::Perform(GuidanceStep kind) {
    // The chain stops at the first group that returns true, which means that the kind is known,
    // not that the step succeeded. PerformOnScreen comes first and so sees each step, which is why
    // it may release the holds only for the kinds it lists.
    const bool isKnown = PerformOnScreen(kind) || PerformTravel(kind) || PerformOnControl(kind) ||
                         PerformOnPlot(kind) || PerformForPlayer(kind) || PerformRaid(kind) || PerformInCity(kind);
    if (isKnown) return;
    OvrenDebug::LogError(
        fmt::format("the guidance {} has a step of unknown kind {}", taskType->GetID(), static_cast<int>(kind)));
    // No group has arranged for the run to go on, so without this it would stand still at the
    // unknown step.
    EndRun();
}

// ---- Steps that change the screen, or show something over it

bool OvrenTaskManager::PerformOnScreen(GuidanceStep kind) {
    const std::optional<int> film = NumberIn(ButtonEntry());
    // Lets touches through again, because these steps open something that the player has to touch.
    if (kind == GuidanceStep::FilmBehind || kind == GuidanceStep::Film || kind == GuidanceStep::Dialogue ||
        kind == GuidanceStep::OpenWindow || kind == GuidanceStep::OpenEvent) {
        hold_.reset();
        goHold_.reset();
    }
    switch (kind) {
        case GuidanceStep::ShowScreen:
            ShowScreen();
            GuideTaskProcess();
            break;
        case GuidanceStep::ClearScreen:
            ClearScreen();
            GuideTaskProcess();
            break;
        case GuidanceStep::CloseWindows:
            UIManager::CloseAllUi();
            hold_.emplace();
            ResumeAfter(0.5);
            break;
        case GuidanceStep::Wait: ResumeAfter(2); break;
        case GuidanceStep::Unlock:
            // Takes back what Lock has set. Clearing IsGuideForAnimation also lets GoToCity close
            // open windows again.
            SetCanNotStopBeforeEnd(false);
            IsGuideForAnimation = false;
            hold_.reset();
            GuideTaskProcess();
            break;
        case GuidanceStep::Lock:
            SetCanNotStopBeforeEnd(true);
            hold_.emplace();
            if (const auto city = CityManager::GetInstance(); city && city->GetFanPopup())
                city->GetFanPopup()->Owner().SetActive(false);
            GuideTaskProcess();
            break;
        case GuidanceStep::FilmBehind:
            // The film's end is ignored here: the run goes on after half a second while the film
            // plays. The step Film, in contrast, waits for the film to finish.
            if (film)
                OvrenUtils::OpenVideo(
                    *film, [] {}, NumberIn(BuildingEntry()).value_or(0));
            film ? CallAfter(0.5, &OvrenTaskManager::FinishCurrentDialog) : GuideTaskProcess();
            break;
        case GuidanceStep::Film:
            if (film) OvrenUtils::OpenVideo(*film, {this, &OvrenTaskManager::FinishCurrentDialog}, FirstParameter());
            // Without a film no callback would ever come, so the step is skipped.
            if (!film) GuideTaskProcess();
            break;
        case GuidanceStep::Dialogue: OpenDialogue(); break;
        case GuidanceStep::OpenWindow: {
            // stepIndex already counts the step being carried out, so it is 1 during the first
            // step. SelectScrollIndex relies on the same rule when it lowers stepIndex to have a
            // step repeated.
            const bool isFirst = stepIndex == 1;
            if (isFirst && !_canNotstop && UIManager::GetCurrentUIName() == UIName::UI_BaseLevelUp_fulltips) {
                ShowNewLandFirst();
                break;
            }
            const auto page = NumberIn(BuildingEntry());
            UIManager::OpenMenuUI(ButtonEntry(), page ? Values{*page} : Values());
            ResumeAfter(0.5);
            break;
        }
        case GuidanceStep::Notice: ShowTips(ButtonEntry()); break;
        case GuidanceStep::OpenEvent:
            // If no event is waiting, ButtonEntry serves as the key of a notice, and the run goes
            // on at once.
            if (Model<RandomEventModel>()->IsWaiting()) {
                Model<RandomEventModel>()->OpenEvent();
                ResumeAfter(0.5);
            } else {
                ShowTips(ButtonEntry());
            }
            break;
        default: return false;
    }
    return true;
}

// Brings back what ClearScreen or PointAtSceneButton has hidden. It doesn't release hold_, so
// after ClearScreen touches stay blocked until another step, such as Unlock, lets them through.
// Outside the city there is no city screen, and only the common parts are shown.
void OvrenTaskManager::ShowScreen() {
    isScreenCleared_ = false;
    UIManager::GetTopRoot()->SetActive(true);
    OvrenUtils::HideHudRoot(/*isShown=*/true);
    const auto city = GetCity();
    if (!city) return;
    city->CheckGuideAction(nullptr);
    city->PlayEnterAnimation();
}

void OvrenTaskManager::ClearScreen() {
    isScreenCleared_ = true;
    hold_.emplace();
    UIManager::GetTopRoot()->SetActive(false);
    OvrenUtils::HideHudRoot(/*isShown=*/false);
    UIManager::CloseAllUi();
    GetCity()->PlayLeaveAnimation();
    GetCity()->HideAllGuideBtton();
}

void OvrenTaskManager::OpenDialogue() {
    // Set before the window opens, so that the run already expects this window when it appears.
    checkUIName = UIName::UI_ExpeditionPlot;
    const auto id = NumberIn(ButtonEntry());
    const auto talk = id ? UIManager::OpenMenuUI(UIName::UI_ExpeditionPlot, {*id, false, 0}) : nullptr;
    // A missing number or a window that didn't open skips the dialogue instead of stopping the
    // run.
    if (!talk) return GuideTaskProcess();
    Cast<ExpeditionPlotUI>(talk)->DialogFinishHandler = {this, &OvrenTaskManager::FinishCurrentDialog};
    StartRoutine(AdvanceWithout(talk));
}

// Goes on to the next step when the window has been closed. Checks that in each frame, because no event is sent if
// other code closes the window.
Routine OvrenTaskManager::AdvanceWithout(Handle<BaseUI> window) {
    while (window) co_await NextFrame();
    GuideTaskProcess();
}

// ---- Steps that lead to another scene

bool OvrenTaskManager::PerformTravel(GuidanceStep kind) {
    switch (kind) {
        case GuidanceStep::PointAtWorldButton: PointAtSceneButton(/*isToWorld=*/true); break;
        case GuidanceStep::PointAtCityButton: PointAtSceneButton(/*isToWorld=*/false); break;
        case GuidanceStep::PointAtWayToWorld:
            findBtnName = ButtonEntry();
            MoveToWorldMapNotMonster();
            break;
        case GuidanceStep::GoToWorld:
            if (AppState::GetGameMode() == GameMode::World) {
                GuideTaskProcess();
                break;
            }
            // The world has to be entered before the next step looks for anything on the map, so
            // the run resumes only from this callback, 0.3 seconds later.
            UIManager::LoadSceneForName(SceneName::StarMap, [this] {
                WorldMapManager::Instance()->EnterWorld();
                ResumeAfter(0.3);
            });
            break;
        case GuidanceStep::GoToCity:
            InCityBeforeEnd = true;
            // Windows stay open during a guidance for an animation, and also when the player is
            // still elsewhere, since InCity then changes the scene.
            if (AppState::GetGameMode() == GameMode::City && !IsGuideForAnimation) UIManager::CloseAllUi();
            InCity([this] { GuideTaskProcess(); });
            break;
        default: return false;
    }
    return true;
}

// Runs the step immediately if the player is in the city, and otherwise once the scene has
// changed. The action is registered before loading starts, so that the change can't be missed.
void OvrenTaskManager::InCity(const Delegate<void()>& step) {
    if (AppState::GetGameMode() == GameMode::City) return step();
    WorldMapManager::LevelWorld();
    SetSceneChangedAction(step);
    UIManager::LoadSceneForName(SceneName::MainPlain);
}

void OvrenTaskManager::PointAtSceneButton(bool isToWorld) {
    if (isToWorld) InCityBeforeEnd = false;
    UIManager::CloseAllUi();
    if (const auto city = GetCity()) {
        isScreenCleared_ = true;  // the other buttons of the main screen stay hidden until the step ShowScreen
        isToWorld ? city->ShowWorldMapBtns() : city->ShowCityMapBtns();
        city->PlayEnterAnimation();
    }
    findBtnName = isToWorld ? "StarMapBtn" : "CityMapBtn";
    // The player has to tap the button, which a hold left by an earlier step would prevent.
    hold_.reset();
    // With isChangeScene set, the finder makes the run advance when the new scene is there, so the
    // next step doesn't start in the old one. The half second gives the buttons time to enter.
    StartRoutine(FindBuildingCityBtn(/*isChangeScene=*/true, 0.5));
}

// ---- Steps that point at a control

bool OvrenTaskManager::PerformOnControl(GuidanceStep kind) {
    // Finders such as FindButtonInUI read findBtnName while they run, so the name has to be stored
    // before StartRoutine.
    const auto named = [this](std::string name, Routine finder) {
        findBtnName = std::move(name);
        StartRoutine(std::move(finder));
    };
    const int first = FirstParameter();
    switch (kind) {
        case GuidanceStep::PointInWindow: named(ButtonEntry(), FindButtonInUI()); break;
        case GuidanceStep::PointOnMainScreen: named(ButtonEntry(), FindBuildingCityBtn(false, 0)); break;
        case GuidanceStep::PointInRing: named(ButtonEntry(), FindBuildingButton(0.2)); break;
        case GuidanceStep::PointInMapMenu: named(ButtonEntry(), FindWorldMapHudButton(0.3)); break;
        case GuidanceStep::PointAtSeat: named("", FindAppoint(NumberIn(ButtonEntry()).value_or(0))); break;
        case GuidanceStep::PointAtResource:
            // A first parameter of 3 looks for R3. The range here ends at 5, one more than
            // IsResource accepts.
            named(first >= 1 && first <= 5 ? fmt::format("R{}", first) : "", FindButtonInUI());
            break;
        case GuidanceStep::PointAtTechnology: {
            const auto technology = NumberOrParameter(ButtonEntry());
            // Without a building of type Library the run gives up at once, instead of searching
            // the window for an icon.
            const bool hasLaboratory = Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Library) > 0;
            (technology && hasLaboratory) ? named("", FindBuildIco(*technology)) : GiveUp();
            break;
        }
        case GuidanceStep::PointInList:
            checkUIName = WindowEntry();
            // The delay gives the list time to fill. If the cell still isn't there,
            // SelectScrollIndex scrolls and calls itself again a few times.
            CallAfter(0.5, &OvrenTaskManager::SelectScrollIndex);
            break;
        case GuidanceStep::PointAtBack:
            findBtnName = ButtonEntry();
            FindUiBack();
            break;
        case GuidanceStep::FrameArea:
            findBtnName = ButtonEntry();
            SelectAreaAction();
            break;
        default: return false;
    }
    return true;
}

// ---- Steps that point at a plot of the city

int OvrenTaskManager::StepBuildingType() const { return NumberIn(BuildingEntry()).value_or(FirstParameter()); }
// The building type comes from the step's own BuildingEntry if that holds a number, and otherwise
// from the task's first parameter. A negative block means that the player has no such building,
// which FindCityBuildForType relies on too.
int OvrenTaskManager::StepBlock() const { return Model<BuildingInfoModel>()->GetBlockIdByType(StepBuildingType()); }

bool OvrenTaskManager::PerformOnPlot(GuidanceStep kind) {
    const auto buildings = Model<BuildingInfoModel>();
    const int first = FirstParameter();
    const std::optional<int> type = NumberOrParameter(BuildingEntry());
    switch (kind) {
        case GuidanceStep::PointAtBuilding: type ? FindCityBuildForType(*type) : GiveUp(); break;
        case GuidanceStep::PointAtOpenBuilding:
            // The check for the unlock has to come before FindCityBuildForType, which would
            // otherwise lead the player to construct a building that isn't available yet.
            if (!type)
                GiveUp();
            else
                IsBuildTypeUnlock(*type) ? FindCityBuildForType(*type) : StopWithNotice("ErrorCode723");
            break;
        case GuidanceStep::PointAtLockedBuilding:
            // On the world map FindBuildByLockId only loads the city and gives up, so the hand
            // appears only if the step runs in the city.
            FindBuildByLockId(buildings->GetMaxSameBuildBlockId(StepBlock()));
            break;
        case GuidanceStep::PointAtWeakest: PointAtWeakest(); break;
        case GuidanceStep::PointAtUpgrading: FindUpgradingBuild(); break;
        case GuidanceStep::PointAtLockedLand: PointAtLockedLand(); break;
        case GuidanceStep::PointAtFreePlot: PointAtFreePlot(); break;
        case GuidanceStep::PointAtProducer: FindCityBuildForType(OvrenUtils::ResourcesTypeToBuildType(first)); break;
        case GuidanceStep::PointAtBarracks: PointAtBarracks(); break;
        case GuidanceStep::PointAtMine: {
            constexpr int kBeforeFirstMine = 19;
            // SelectBlockId gives up for a block below 1 before it reaches SelectBuilding, so the
            // ring is hidden here for that case as well.
            HideRing();
            // Resource 1 becomes building type 20 and resource 4 becomes type 23. Any other number
            // looks up type 0.
            SelectBlockId(buildings->GetBlockIdByType(IsResource(first) ? kBeforeFirstMine + first : 0));
            break;
        }
        default: return false;
    }
    return true;
}

void OvrenTaskManager::PointAtWeakest() {
    constexpr int kHighestLevel = 40;
    const auto buildings = Model<BuildingInfoModel>();
    const int block = buildings->GetMinLevelBuild();
    const auto weakest = buildings->GetBuildingDataForBlockId(block);
    // The block is that of the lowest building, so if even this one has level 40, none can be
    // upgraded further and an empty plot is the next best target. At level 39 the building itself
    // is still chosen.
    if (weakest && weakest->GetLevel() < kHighestLevel) return SelectBuilding(block);
    const int empty = buildings->GetEmptyBlockId();
    empty < 1 ? StopWithNotice("Tips.BuildingFullScale") : SelectBuilding(empty);
}

// Points at a locked land that the player can open. If there is none, a notice names the level of the main ship that
// the next land needs, or says that all land is open.
void OvrenTaskManager::PointAtLockedLand() {
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    const int block = Model<BlockButtonModel>()->GetLockedLandBlockIdBy(ship);
    if (block > 0) return SelectBuilding(block);
    const int level = BlockButtonModel::GetLevelOfNextLand(ship);
    level > 0 ? StopWithNotice("Tips.UnLockShipLevel", {level}) : StopWithNotice("Tips.AllLandIsOpen");
}

void OvrenTaskManager::PointAtFreePlot() {
    const auto buildings = Model<BuildingInfoModel>();
    // FillPlots accepts any empty plot, whereas other tasks need one that is open for the building
    // type in the first parameter.
    const int block = taskType->GetID() == TaskKindId::FillPlots
                          ? buildings->GetEmptyBlockId()
                          : buildings->GetUnlockBlockIdForBuildType(FirstParameter());
    // A negative block shows a notice and lets the run go on, while 0 gives up. Only a positive
    // block is pointed at.
    if (block < 0) return ShowTips("Errorcode_BlockFULL");
    block == 0 ? GiveUp() : SelectBlockId(block);
}

void OvrenTaskManager::PointAtBarracks() {
    // Values of the column DescriptionType in TaskTypeNew: the task's parameter is a kind of troops, or a unit.
    constexpr int kKindOfTroops = 6, kUnit = 7;
    // Local lists, because FindCityBuildForType can replace taskVal through SetTaskGroup while the
    // loop is still going.
    const Parameters meanings = taskType->GetDescriptionType(), parameters = taskVal;
    bool isFound = false;
    // Meanings and parameters belong together by position, so the loop ends with the shorter list.
    // With meanings 1, 6 and parameters 10, 3, the second pair makes 3 a kind of troops. It also
    // ends when a call inside it has stopped the run.
    for (size_t i = 0; i < std::min(meanings.size(), parameters.size()) && startGuide; ++i) {
        const auto troops =
            meanings[i] == kKindOfTroops ? UnitTypeManager::Instance()->GetDataByID(parameters[i]) : nullptr;
        const auto unit = meanings[i] == kUnit ? ArmyManager::Instance()->GetDataByID(parameters[i]) : nullptr;
        if (!troops && !unit) continue;
        // A meaning can't be both values, so at most one of the two pointers is set, and the check
        // above guarantees one.
        FindCityBuildForType(troops ? troops->GetRelationBuildingTypeId() : unit->GetBuildId());
        isFound = true;
    }
    if (!isFound) GiveUp();
}

// ---- Steps that the game carries out for the player

bool OvrenTaskManager::PerformForPlayer(GuidanceStep kind) {
    const int first = FirstParameter();
    switch (kind) {
        case GuidanceStep::TapForPlayer: GuideTaskProcess(); break;  // changes how the next steps are done
        case GuidanceStep::NeedResearch: FindUpgradingTech(); break;
        // The search counts its types one higher than the resources: resource 1 selects type 2,
        // and resource 4 selects type 5. Other numbers select type 0.
        case GuidanceStep::SearchDeposit: SelectMapQuickFindByType(IsResource(first) ? first + 1 : 0); break;
        case GuidanceStep::SearchMetal: SelectMapQuickFindByType(QuickFindType_R1); break;
        case GuidanceStep::SearchMonster: SelectMapQuickFindByType(QuickFindType_Monster); break;
        case GuidanceStep::SearchBoss: SelectMapQuickFindByType(QuickFindType_Boss); break;
        case GuidanceStep::SearchLevel: SelectMapQuickFindLev(first); break;
        case GuidanceStep::OpenTechnology: OpenTechnology(); break;
        default: return false;
    }
    return true;
}

void OvrenTaskManager::OpenTechnology() {
    // Nothing can be researched without this building, so the run leads to it, or to constructing
    // it if the player has none.
    if (Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Library) < 1)
        return FindCityBuildForType(BuildType::Library);
    const auto tech = LibiaryTechManager::Instance()->GetDataByID(NumberOrParameter(ButtonEntry()).value_or(0));
    if (!tech) return GiveUp();
    UIManager::OpenMenuUI(UIName::UI_TechTree, {tech->GetType()});
    // Scrolls by the first parameter, because OpenTechUpgradeUI looks up its cell by the same
    // number.
    UIManager::GetCurrentUI()->ScrollToCell(FirstParameter());
    // OpenTechUpgradeUI makes a single attempt and gives up if the cell is missing, so the window
    // gets a second to open and scroll first.
    CallAfter(1, &OvrenTaskManager::OpenTechUpgradeUI);
}
