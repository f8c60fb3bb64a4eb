#include "app/SceneName.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/BuildingUpgradeUI.h"
#include "city/scene/BuildingLockIcon.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/MainPlainLand.h"
#include "city/scene/plain/MainPlainExpandAni.h"
#include "city/scene/plain/PlainStage.h"
#include "city/screen/TopBar.h"
#include "city/tech/TechUpgradeDetailUi.h"
#include "core/AppState.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/extensions/CommonExtensions.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "gds/BuildingStatus.h"
#include "gds/TaskTypeNew.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/offices/AppointmentCellInfo.h"
#include "hero/recruit/GachaModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/growth/ExpsItem.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/TaskKindId.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/UIManager.h"
#include "world/features/search/QuickFindUiInfo.h"
#include "world/map/WorldMapManager.h"
#include "world/menus/CityMenu.h"

namespace {

constexpr int minTiemFrame = 10;  // number of attempts to find a step's target before the search gives up
constexpr double kFinderInterval = 0.2, kSearchIsSet = 0.2;
constexpr int kSpeedUpGuidance = 4000;

Handle<SceneObject> SeenInside(const SceneObject& root, std::string_view name) {
    return root.FindInside(name, /*inactiveToo=*/false);
}

Handle<SceneObject> FirstButtonIn(const SceneObject& root) {
    const auto button = root.GetComponentInChildren<Button>();
    return button ? &button->Owner() : nullptr;
}

// If a building or research needs others first, its window shows buttons that lead to these, instead of the usual
// button. Returns the first of them; nothing if the building or research can begin.
Handle<SceneObject> WayToWhatIsMissing(const SceneObject& window) {
    for (const std::string_view needs : {"preBuildingRoot", "ConditionObj"})
        if (const auto rows = SeenInside(window, needs)) return FirstButtonIn(*rows);
    return nullptr;
}

}  // namespace

// ---- Searches that are repeated until the target appears

Routine OvrenTaskManager::FindIn(Handle<BaseUI> window, Look look, std::string noticeIfMissing) {
    for (int tries = 0; tries < minTiemFrame; ++tries) {
        if (!startGuide) co_return;
        if (const auto target = window && window->IsDoneInit() ? look(*window) : nullptr) {
            if (CheckButton(target)) InitEffect(target);
            co_return;
        }
        co_await Seconds(kFinderInterval);
    }
    if (!noticeIfMissing.empty()) UIManager::ShowNoticeByLangueKey(noticeIfMissing);
    GiveUp();
}

Routine OvrenTaskManager::FindButtonInUI() {
    // If the hero wears all equipment already, the run goes on to the promotion.
    const auto& hero = Model<HeroModel>()->GetCurrentHeroData();
    if (findBtnName == "OneKeyEquipment" && hero && !Model<HeroModel>()->IsCanEquipment(*hero))
        co_return GuideTaskProcess();
    co_await FindIn(UIManager::GetCurrentUI(), [this](BaseUI& window) {
        // While finishing at once is free, there is no reason to wait for the building or research.
        const auto upgrade = window.GetComponent<BuildingUpgradeUI>();
        const auto research = window.GetComponent<TechUpgradeDetailUi>();
        if (upgrade && upgrade->IsFinishingFree())
            if (const auto finish = SeenInside(window.Owner(), "finishNowBtn")) return finish;
        if (research && research->IsFinishingFree()) return SeenInside(window.Owner(), "finishNow");
        const auto button = SeenInside(window.Owner(), findBtnName);
        return button ? button : WayToWhatIsMissing(window.Owner());
    });
}

Routine OvrenTaskManager::FindBuildingCityBtn(bool isChangeScene, double wait) {
    if (!UIManager::CurrentUI()) {
        UIManager::CloseAllUi();
        co_await NextFrame();
    }
    const auto city = UIManager::GetCityUI();
    co_await Seconds(wait);
    if (!city || !GuideManager::IsGiven(findBtnName)) co_return GiveUp();
    co_await FindIn(city, [=, this](BaseUI& window) {
        constexpr double kSceneSettles = 0.3;
        const auto target = SeenInside(window.Owner(), findBtnName);
        if (target && isChangeScene && IsChangeSceneBtn())
            SetSceneChangedAction([this] { AdvanceAfter(kSceneSettles); });
        return target;
    });
}

bool OvrenTaskManager::IsChangeSceneBtn() const { return findBtnName == "CityMapBtn" || findBtnName == "StarMapBtn"; }

Routine OvrenTaskManager::FindBuildIco(int technology) {
    const auto icon = [technology](BaseUI& window) {
        const auto cell = window.GetCellObject(technology);
        return cell ? SeenInside(cell->Owner(), "ico") : nullptr;
    };
    return FindIn(UIManager::GetCurrentUI(), icon, "Tips.TechBuildNotBuild");
}

// Called when the player has trained a hero for a task that asks for several. Points at the arrow that leads from the
// hero's page to the next one, until that hero's page is open, and then at the training. Ends the guidance run if the
// task is done, or if nobody else can learn now.
Routine OvrenTaskManager::PointAtNextPupil() {
    constexpr size_t kTrainingSteps = 2;
    const auto isOnPage = [] { return UIManager::GetCurrentUIName() == UIName::UI_HeroInfo; };
    // The window of the training closes when the server has answered.
    for (int tries = 0; tries < minTiemFrame && !isOnPage(); ++tries) co_await Seconds(kFinderInterval);
    const auto heroes = Model<HeroModel>();
    const auto taught = std::ranges::count_if(
        heroes->GetOwnHeroDatas(), [this](const auto& entry) { return entry.second->level >= taskVal.at(1); });
    const auto pupil = isOnPage() && taught < taskVal[0] ? FindPupil(taskVal.at(1)) : nullptr;
    if (!pupil) co_return EndRun();
    const int shown = heroes->GetCurrentHeroData()->heroId;
    if (shown == pupil->heroId) {
        stepIndex = typeGroup.size() - kTrainingSteps;
        co_return GuideTaskProcess();
    }
    const auto isAt = [&](int offset) { return heroes->GetHeroBeside(shown, offset)->heroId == pupil->heroId; };
    const int count = static_cast<int>(heroes->GetOwnHeroDatas().size());
    int way = 1;
    while (way < count && !isAt(way) && !isAt(-way)) ++way;
    const auto arrow = SeenInside(UIManager::GetCurrentUI()->Owner(), isAt(-way) ? "left" : "right");
    if (!arrow || way >= count) co_return EndRun();
    if (CheckButton(arrow)) InitEffect(arrow);
}

// Points at a hero's seat in the window of offices. `office` is the id of the office; 0 means any free seat. Each state
// of a seat has its own button.
Routine OvrenTaskManager::FindAppoint(int office) {
    return FindIn(UIManager::GetCurrentUI(), [office](BaseUI& window) {
        if (office < 1) {
            window.ScrollToCell(0);
            if (const auto freeSeat = SeenInside(window.Owner(), "emptyGo")) return freeSeat;
        }
        const auto cell = window.GetCellObject(office);
        const auto seat = cell ? cell->GetComponentInChildren<AppointmentCellHeroInfo>() : nullptr;
        return seat ? FirstButtonIn(seat->Owner()) : nullptr;
    });
}

// ---- Searches that are made once

void OvrenTaskManager::FindButtonUI() {
    const auto target = SeenInside(UIManager::GetCurrentUI()->Owner(), findBtnName);
    if (!target) return GiveUp();
    if (CheckButton(target)) InitEffectForPos(target);
}

Routine OvrenTaskManager::FindWorldMapHudButton(double wait) {
    co_await Seconds(wait);
    const auto menu = SceneObject::FindComponent<CityMenu>();
    const auto target = menu && GuideManager::IsGiven(findBtnName) ? SeenInside(menu->Owner(), findBtnName) : nullptr;
    if (!target) co_return GiveUp();
    if (CheckButton(target)) InitEffectForPos(target);
}

Routine OvrenTaskManager::FindBuildingButton(double wait) {
    co_await Seconds(wait);
    // The tap on the plot may have collected or finished something instead of opening the ring of buttons. Until the
    // server has confirmed that, the job on the plot seems to be running.
    const auto isAtWork = [this] {
        const auto city = CityManager::GetInstance();
        return city && !city->GetFanPopup()->IsShow() && plainLand &&
               Model<JobModel>()->GetJobOperationByBlockId(plainLand->blockId);
    };
    for (int tries = 0; tries < minTiemFrame && isAtWork(); ++tries) co_await Seconds(kFinderInterval);
    const auto city = CityManager::GetInstance();
    if (!city) co_return GiveUp();
    if (!city->GetFanPopup()->IsShow() && plainLand && !isAtWork()) plainLand->ClickBlockBuild();
    if (!city->GetFanPopup()->IsShow()) co_return GiveUp();
    const auto button = city->GetFanPopup()->FindButton(ButtonEntry());
    if (!button) co_return GiveUp();
    const Handle<SceneObject> content = button->contentTF;
    if (content->Child(0) && !CheckButton(content->Child(0))) co_return;
    TapsForPlayer() ? button->btn->Click() : InitEffectForPos(content);
}

void OvrenTaskManager::FindUiBack() {
    const auto bar = TopBar::Current();
    const auto first = UIManager::GetTopRootUI();
    const Handle<SceneObject> target = bar     ? Handle(&bar->BackBtn()->Owner())
                                       : first ? SeenInside(*first, findBtnName)
                                               : nullptr;
    if (!target) return GiveUp();
    if (CheckButton(target)) InitEffect(target);
}

// ---- Pointing at cells of lists

void OvrenTaskManager::SelectScrollIndex() {
    constexpr int kMaxScrolls = 5;
    constexpr double kListMoves = 0.05;
    if (taskVal.empty() || !taskType) return;
    ++RepeatCheckTimes;
    int id = NumberIn(BuildingEntry()).value_or(0);
    if (id < 1) id = NumberIn(ButtonEntry()).value_or(0);
    if (id < 1) id = FirstParameter();

    const auto window = UIManager::GetCurrentUI();
    // Missions open one after the other, so the hand points no farther than at the current one.
    if (window && window->uiName == UIName::UI_Expedition) {
        id = taskType->GetID() == TaskKindId::WinWithHero
                 ? ChapterChooseHero::FindMissionForTeam()
                 : std::min(id, Model<ChapterModel>()->GetCurrentExpeditionId());
        window->ScrollToCell(id);  // the mission exists, but may lie beside the screen
    }
    if (window && window->uiName == UIName::UI_Gacha) id = GachaModel::GetBestPool();
    // The task demands that a hero reaches a level. Chooses the hero from the third parameter, or else the one who can
    // reach the level most easily.
    if (taskType->GetID() == TaskKindId::TeachHeroes && taskVal.size() > 2) {
        id = taskVal[2];
    } else if (taskType->GetID() == TaskKindId::TeachHeroes) {
        HeroModel::Heroes pupils = Model<HeroModel>()->GetOwnHeroDatasByDuty(0);
        std::erase_if(pupils, [&](const auto& hero) { return hero->level >= taskVal.at(1); });
        // Heroes who can learn without a promotion come first. One of them is chosen if FindPupil finds no hero.
        std::ranges::stable_partition(pupils, [this](const auto& hero) {
            return hero->level < hero->GetMaxLevel() && IsWorthRaising(*hero, taskVal.at(1));
        });
        if (const auto pupil = FindPupil(taskVal.at(1)))
            id = pupil->heroId;
        else if (!pupils.empty())
            id = pupils.front()->heroId;
    }
    if (taskType->GetID() == kPromotionGuidance)
        if (const auto hero = Model<HeroModel>()->FindForPromotion(taskVal.at(1))) id = hero->heroId;
    const auto cell = window ? window->GetCellObject(id) : nullptr;
    if (window && !cell && RepeatCheckTimes < kMaxScrolls) {
        window->ScrollToCell(id);
        return CallAfter(kListMoves, &OvrenTaskManager::SelectScrollIndex);
    }
    // If the player has no team for any of the explorations, the hand points at the button that replaces them, and then
    // at one of the new ones.
    if (!cell && window && window->uiName == UIName::UI_HeroExplore && Model<HeroModel>()->CanFindOthersForFree())
        if (const auto others = SeenInside(window->Owner(), "reset")) {
            --stepIndex;
            if (CheckButton(others)) InitEffectForPos(others);
            return;
        }
    if (!cell || cell->Owner().Position() == Vector3(0)) return GiveUp();
    findBtnName = ButtonEntry() == "na" ? "Build_btn" : ButtonEntry();
    auto target = SeenInside(cell->Owner(), findBtnName);
    if (!target) target = FirstButtonIn(cell->Owner());
    if (!target) return GiveUp();
    if (CheckButton(target)) InitEffectForPos(target);
}

void OvrenTaskManager::OpenTechUpgradeUI() {
    constexpr double kResearchOpens = 0.3;
    if (taskVal.empty() || !taskType) return;
    const auto cell = UIManager::GetCurrentUI()->GetCellObject(FirstParameter());
    if (!cell) return GiveUp();
    cell->GetComponentInChildren<Button>(/*inactiveToo=*/true)->Click();
    AdvanceAfter(kResearchOpens);
}

// ---- Pointing at an area with a frame

Handle<UIRect> OvrenTaskManager::FindUiRectTransform() {
    const auto area =
        GuideManager::IsGiven(findBtnName) ? SeenInside(UIManager::GetCurrentUI()->Owner(), findBtnName) : nullptr;
    if (area) {
        UIManager::GetGuideManager()->InitUiEffect(0, area, /*isWorldPosition=*/false);
        return area->Rect();
    }
    ReportMissing();
    GuideTaskProcess();
    return nullptr;
}

void OvrenTaskManager::SelectAreaAction() {
    constexpr float kMargin = 50;
    const auto area = FindUiRectTransform();
    if (!area) return;
    const auto frame = GuideManager::FrameAround(&area->Owner(), kMargin);
    if (CheckButton(frame)) selectionFrame_ = frame;
}

// ---- Pointing at plots of the city

bool OvrenTaskManager::IsBuildTypeUnlock(int type) {
    return Model<BuildingInfoModel>()->GetUnlockStateByBuildType(type);
}

void OvrenTaskManager::FindCityBuildForType(int type) {
    const int block = Model<BuildingInfoModel>()->GetBlockIdByType(type);
    block < 0 ? SetTaskGroup(type) : SelectBuilding(block);
}

// Restarts the guidance run so that it leads to constructing a building of this type, because the player has none. If
// the table TaskTypeNew has no row for constructing, the run gets three steps that are set here.
void OvrenTaskManager::SetTaskGroup(int type) {
    if (TaskTypeNewManager::Instance()->GetDataByID(TaskKindId::Build))
        return StarGuideTask({type}, TaskKindId::Build, taskId);
    GuidanceStep scene = GuidanceStep::None;
    for (const int number : taskType->GetTypeGroup())
        if (const GuidanceStep kind{number}; kind == GuidanceStep::GoToCity || kind == GuidanceStep::GoToWorld)
            scene = kind;
    typeGroup = {scene, GuidanceStep::PointAtFreePlot, GuidanceStep::PointInList};
    NeedBtn.assign(typeGroup.size(), "na");
    stepIndex = 0;
    taskVal.assign(std::max<size_t>(taskVal.size(), 1), 0);
    taskVal[0] = type;
    GuideTaskProcess();
}

void OvrenTaskManager::HideRing() {
    const auto city = CityManager::GetInstance();
    if (city && city->GetFanPopup()->IsShow()) city->GetFanPopup()->Hide(/*instant=*/false);
}

void OvrenTaskManager::SelectBlockId(int block) { block >= 1 ? SelectBuilding(block) : GiveUp(); }

// Ends the guidance run for the flight over new land. The run begins again afterwards.
void OvrenTaskManager::ShowNewLandFirst() {
    Model<PlayerInfoModel>()->AddGuideBelowStack({.id = taskId, .type = taskType->GetID(), .val = taskVal});
    StopTask();
    if (MainPlainExpandAni::IsFlying()) return;
    UIManager::CloseAllUi();
    OvrenEventManager::SendMessage(EventName::MainPlainExpandPlay, true);
}

void OvrenTaskManager::SelectBuilding(int block) {
    if (AppState::GetGameMode() != GameMode::City) return GiveUp();
    // The plot may still lie in the mist. The notice about new land may have been closed by this guidance run.
    if (!_canNotstop && PlainStage::IsNextDue()) return ShowNewLandFirst();
    // If the building belongs on land that isn't opened yet, a notice says what opens it.
    const auto building = Model<BuildingInfoModel>()->GetBuildingDataForBlockId(block);
    if (building && BuildingLockIcon::TellWhatOpens(building->GetType())) return EndRun();
    Unhook();
    checkBlockId = block;
    HideRing();
    if (!(plainLand = CityManager::FindLand(block))) return GiveUp();
    checkUIName = NextWindow().value_or(checkUIName);
    CheckUiArea();
    if (!plainLand->Owner().IsActive()) return GiveUp();

    // Blocks touches until the camera has arrived and the hand appears, because no tap would reach the target.
    hold_.emplace();
    const auto arrived = [this, land = plainLand] {
        UIManager::CloseAllUi();
        const bool isTarget = watch_ == Watch::Plot && plainLand == land;
        // Players unlock a building themselves. Touches stay blocked until the run has tapped a button of the ring.
        if (isTarget && TapsForPlayer() && !land->IsLockedState()) return land->OnClickBlock();
        hold_.reset();
        if (isTarget) InitEffect(&land->Owner());
    };
    plainLand->GuideClickBlock(plainLand->GetObjectPosition(), arrived, /*speed=*/1);
}

void OvrenTaskManager::CheckSpeedUp() {
    CloseStep();
    StarGuideTask({}, kSpeedUpGuidance, 0);
}

void OvrenTaskManager::FindBuildByLockId(int block) {
    if (AppState::GetGameMode() == GameMode::World) {
        UIManager::LoadSceneForName(SceneName::MainPlain, &WorldMapManager::LevelWorld);
        return GiveUp();
    }
    if (!(plainLand = CityManager::FindLand(block))) return GiveUp();
    if (!InitEffect(&plainLand->Owner())) return;
    const auto pointer = UIManager::GetGuideManager()->GetGuideTextDesc();
    pointer->UseUiButton();
    findBtnName = pointer->EventButton->Name();
    CheckButton(&pointer->EventButton->Owner());
}

void OvrenTaskManager::FindUpgradingBuild() {
    const auto jobs = Model<JobModel>()->GetJobOperationByType(JobType::Upgrading_Build);
    jobs.empty() ? StopWithNotice("Tips.Task2402") : SelectBuilding(jobs[0]->blockId);
}

void OvrenTaskManager::FindUpgradingTech() {
    const bool isIdle = Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Library) > 0 &&
                        Model<JobModel>()->GetJobOperationByType(JobType::Upgrading_Tech).empty();
    isIdle ? StopWithNotice("Tips.Task2403") : GuideTaskProcess();
}

void OvrenTaskManager::ClickBuildAction(int type, int buttonId) {
    const auto button = BuildingStatusManager::Instance()->GetDataByID(buttonId);
    const auto building = BuildingInfoModel::GetBuildingTypeForId(type);
    if (!button || !building || !plainLand) return;
    const auto ring = CityManager::GetInstance()->GetFanPopup();
    ring->RegisterFollowTarget(&plainLand->Owner(), Vector3(0));
    ring->Init({kShipBlock,
                building->GetName(),
                building->GetSmallIcon(),
                {{button->GetID(), button->GetName(), button->GetIcon(), &OvrenTaskManager::HideRing}}});
    AudioManager::PlayFrequent(building->GetClickMedia());
    ring->Show();
    hold_.reset();
}

// ---- Steps on the world map

void OvrenTaskManager::MoveToWorldMapNotMonster() {
    if (AppState::GetGameMode() == GameMode::World) return GuideTaskProcess();
    StartRoutine(FindBuildingCityBtn(/*isChangeScene=*/true, 0));
}

void OvrenTaskManager::SelectMapQuickFindByType(int type) {
    if (const auto search = Cast<QuickFindUiInfo>(UIManager::GetCurrentUI())) search->OnSelectType(type);
    AdvanceAfter(kSearchIsSet);
}

void OvrenTaskManager::SelectMapQuickFindLev(int level) {
    if (const auto search = Cast<QuickFindUiInfo>(UIManager::GetCurrentUI()))
        search->OnValueChange(search->AttackableLevel(level));
    AdvanceAfter(kSearchIsSet);
}

// ---- Notices and the pointer

void OvrenTaskManager::ShowTips(const std::string& key) {
    UIManager::ShowNoticeByLangueKey(key);
    GuideTaskProcess();
}

void OvrenTaskManager::StopWithNotice(const std::string& key, const Values& parameters) {
    UIManager::ShowNoticeByLangueKey(key, parameters);
    EndRun();
}

bool OvrenTaskManager::InitEffect(const Handle<SceneObject>& target) {
    target->IsActive() ? InitEffectForPos(target) : GiveUp();
    return target->IsActive();
}

void OvrenTaskManager::InitEffectForPos(const Handle<SceneObject>& target) {
    // From the second chapter on, players find the buttons of a window themselves. The hand only helps those who
    // hesitate. If the run taps for the player, the hand shows at once why a window has opened.
    constexpr int kShipOfSecondChapter = 3;
    constexpr double kHesitation = 4;
    const auto window = target->GetComponentInParents<BaseUI>();
    const bool isInWindow = window && window->GetPrefabUiInfo().uiType != UIType::TypeScene;
    const bool isNewcomer = Model<BuildingInfoModel>()->GetShipLevel() < kShipOfSecondChapter;
    UIManager::GetGuideManager()->PointAt(target, isInWindow && !isNewcomer && !TapsForPlayer() ? kHesitation : 0);
}
