// Carries out each kind of step; also contains the kinds that play by themselves.
#include "app/SceneName.h"
#include "app/VideoViewBase.h"
#include "battle/screen/BattlePace.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/scene/props/TroopShipAnimator.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/forced/GuideStepKind.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "events/tutorial/opening/FirstNight.h"
#include "gds/ExpeditionMission.h"
#include "gds/InitialGuide.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/ExpeditionUIChapterMap.h"
#include "hero/recruit/DrawCardGroupList.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/features/RaderModel.h"

namespace {

// Instantiating the prefab yields an object named with the suffix "(Clone)". BringShip loads by
// the first name, while SendShipAway and EndInterlude search by the second, so both must change
// together.
constexpr const char *kInterlude = "interlude_ToPVE_ShipandCam", *kShownInterlude = "interlude_ToPVE_ShipandCam(Clone)";
constexpr std::string_view kCampaignMusic = "bgm_war_2_calm";  // music of the first chapter's map
// Seconds before FindWorldMapHudButton starts its search, and seconds between two calls of
// AwaitTeam.
constexpr double kMapMenuOpens = 0.5, kTeamCheck = 0.1;

// Removes the interlude with the ship, if it is shown. Then the main screen is visible again.
void EndInterlude() {
    // Ends the music that BringShip has set. This happens even if no interlude is found.
    AudioManager::ClearHigherBgm();
    if (const auto interlude = SceneObject::Find(kShownInterlude)) interlude->DestroyNow();
}

// Passed to SendOrder by StartFirstMission. It uses nothing of NewPlayerGuide, so it still works
// when the tutorial has moved on or is gone. The battle data is filled in before the mission's
// scene is loaded.
void BeginGuidedMission() {
    const auto campaign = Model<ChapterModel>();
    campaign->InitBattleData(campaign->GetGuideMission());
    Model<RaderModel>()->SilenceForBattle();
    UIManager::LoadSceneForName(campaign->GetGuideMission()->GetScene());
}

}  // namespace

// Tries to carry out the step. It is called each second until the step has found what it needs.
void NewPlayerGuide::GuideAction() {
    // Only a first value: FindBuildByLockId replaces it once the camera has reached the plot.
    currentUIName = guide->GetNeedUi();
    GetWaitTime();
    // PointInSky switches this off for its own step, so each attempt has to switch it on again.
    isShowHighLight = true;
    // Returns before any kind is tried, so time spent waiting for the game doesn't count as failed
    // searches.
    if (IsWaitingForGame()) {
        StopCheckAuto();
        return CallEvery(1, &NewPlayerGuide::GuideAction);  // tries again in the next frame, then each second
    }
    const auto kind = static_cast<GuideStepKind>(guide->GetTypeGroup());
    // Each group returns true if the kind belongs to it, even if the target wasn't found this
    // time. The first such group ends the chain. A number without a matching kind passes through
    // every switch and reaches the warning below, where the step is ended so that the tutorial
    // doesn't get stuck on it.
    if (PlayByItself(kind) || PointAtControl(kind) || GuideInCity(kind) || GuideOnMap(kind) || GuideIntoBattle(kind) ||
        GuideInBattle(kind))
        return;
    OvrenDebug::LogWarning(fmt::format("step {} is of the unknown kind {}", guide->GetID(), guide->GetTypeGroup()));
    ClickButtonFinish();
}

// After LeaveFor, this object has been destroyed. The code from there back through GuideAction
// must therefore not touch any member, and it only returns.
bool NewPlayerGuide::PlayByItself(GuideStepKind kind) {
    using enum GuideStepKind;
    switch (kind) {
        case OpeningBattle:
            FirstNight::BeginBattle();
            LeaveFor(SceneName::VIDEO_NAME);
            break;
        case Opening: LeaveFor(SceneName::OpeningAnimation); break;
        case Film: PlayFilm(); break;
        case Wait: SaveStep(waitClickTime); break;
        case LiftDialogue: OpenExpedUi(); break;
        // Starts from the overlay's present opacity, whereas the next two kinds first make the
        // picture transparent so that the darkening is visible from its beginning.
        case FadeIn: FadeOverlay({{0, 0.7f}}); break;
        case FadeOut:
            img->SetAlpha(0);
            FadeOverlay({{1, 0.5f}});
            break;
        case Blink:
            img->SetAlpha(0);
            // The fades run one after the other: up to 1 in 0.5 seconds, then back to 0 in 0.5
            // seconds, so the step ends after about one second.
            FadeOverlay({{1, 0.5f}, {0, 0.5f}});
            break;
        case OpenWindow:
            UIManager::OpenMenuUI(guide->GetNeedUi());
            // Doesn't wait for the window to be closed, so the following step can point at
            // something inside it.
            CompleteCurrentStep();
            break;
        case Notice:
            // The routine belongs to guideManager, not to this object, and the step completes
            // without waiting for the notice to end.
            guideManager->StartRoutine(GuideManager::ShowNotice(guide->GetPromptText()));
            CompleteCurrentStep();
            break;
        case Pause:
            guideManager->PausePlayerGuide();
            SaveStep(waitClickTime);
            break;
        case FallingBuilding: DropBuilding(); break;
        default: return false;
    }
    return true;
}

bool NewPlayerGuide::PointAtControl(GuideStepKind kind) {
    using enum GuideStepKind;
    switch (kind) {
        case TopBarButton:
            FindUIBack();
            FinishOnTap();
            break;
        case Area: SelectAreaAction(); break;
        case AreaInBattle:
            SelectAreaAction();
            // SelectAreaAction has just stored a handler that removes the frame and ends the step.
            // The capture copies it before the assignment replaces it, so the new handler wraps
            // the old one and doesn't call itself. The copy may be empty, because SelectAreaAction
            // stores nothing if it doesn't find its element.
            clickFinishHandler = [finish = clickFinishHandler] {
                if (finish) finish();
                BattlePace::Normal();
            };
            break;
        case MoveArea: SelectMoveAreaAction(); break;
        case Cell: SelectTheItemdataInBaseUi(); break;
        case MainScreenButton:
            FindBuildingCityBtn();
            FinishOnTap();
            break;
        case WindowButton:
            // With false, a missing target counts as a failed search, so the step can't wait for
            // it forever.
            FindUIObject(false);
            FinishOnTap();
            break;
        case BuildButton: BuildOneBuilding(); break;
        case RescueButton: PointInSky(); break;
        case ShowPools:
            // If another window is open, the cast gives null, and the step merely waits its time.
            if (const auto hall = Cast<DrawCardGroupList>(UIManager::GetCurrentUI())) hall->ShowPanels();
            SaveStep(WholeSecondsToWait());
            break;
        case SearchSky: ShowHowToSearchSky(); break;
        default: return false;
    }
    return true;
}

bool NewPlayerGuide::GuideInCity(GuideStepKind kind) {
    // The meaning of this value depends on the kind of step: here it is a building type, but
    // SelectScrollIndex uses it as the key of a cell.
    const int type = guide->GetBuildingId();
    const auto buildings = Model<BuildingInfoModel>();
    using enum GuideStepKind;
    switch (kind) {
        case Building: FindBuilding(type, std::string(UIName::UI_FanPopup)); break;
        // If the ring is hidden, the first attempt only shows it. A later attempt then finds the
        // button.
        case RingButton: FindBuildingButton(guide->GetUseButton(), buildings->GetBlockIdByType(type)); break;
        case LowestBuilding: FindBuildByLockId("", buildings->GetMinLevelBuild()); break;
        case ToCity: MoveToCityMap(); break;
        case LockedLand:
            SelectBlock(Model<BlockButtonModel>()->GetLockedLandBlockIdBy(buildings->GetShipLevel()),
                        guide->GetNeedUi());
            break;
        case FreePlot: SelectBlock(buildings->GetUnlockBlockIdForBuildType(type), guide->GetNeedUi()); break;
        case Collect:
            CollectResource(type);
            FinishOnTap();
            break;
        // Needs no FinishOnTap here, unlike its neighbours: once the camera has arrived,
        // ClickBuildingTips calls CheckJobOnBuild without an action, and that calls FinishOnTap.
        case FinishForFree: ClickBuildingTips(type); break;
        case FetchTroops:
            ClickTipsForTrainTroop(type);
            FinishOnTap();
            break;
        default: return false;
    }
    return true;
}

bool NewPlayerGuide::GuideOnMap(GuideStepKind kind) {
    using enum GuideStepKind;
    switch (kind) {
        case ToMap: MoveToWorldMapNotMonster(); break;
        // Asks the server for the monster's position first and then continues like ToMap, which
        // goes to the button directly.
        case ToMapForMonster: MoveToWorldMap(); break;
        case Monster: SelectOneMonsterInWorldMap(); break;
        case HeroForMarch: SelectHeroForMarch(); break;
        case ArmyForMarch: SelectArmyForMarch(); break;
        // The routine calls FinishOnTap itself, but only after it has found the button.
        case MapMenuButton: StartRoutine(FindWorldMapHudButton(kMapMenuOpens)); break;
        default: return false;
    }
    return true;
}

bool NewPlayerGuide::GuideIntoBattle(GuideStepKind kind) {
    using enum GuideStepKind;
    switch (kind) {
        case ShipComes: BringShip(); break;
        case ShipLeaves: SendShipAway(); break;
        case StartMission: StartFirstMission(); break;
        case ShowMissions:
            for (const auto& map : SceneObject::FindComponents<ExpeditionUIChapterMap>()) map->ShowDetail();
            SaveStep(WholeSecondsToWait());
            break;
        case ChooseTeam: LetPlayerChooseTeam(); break;
        default: return false;
    }
    return true;
}

bool NewPlayerGuide::GuideInBattle(GuideStepKind kind) {
    using enum GuideStepKind;
    switch (kind) {
        case WaitForTroops: Poll(&NewPlayerGuide::CheckEngryForArmy); break;
        case WaitForSkill:
            // Lets touches through the overlay while this step waits.
            img->SetCatchesTouches(false);
            Poll(&NewPlayerGuide::CheckEngryForSkill);
            break;
        case TapTroops: HighLightSelectSolider(); break;
        case LandingArea: HighLightCandropArea(); break;
        case DragTroops: DropTheFirstSolider(); break;
        case DragSkill: DropTheFirstSkill(); break;
        case EnemyWave: AwaitWave(); break;
        case SpecialTroops: AwaitSpecialTroops(); break;
        default: return false;
    }
    return true;
}

// Waits for an event instead of searching again. Without StopCheckAuto, GuideAction would run each
// second and register the listener anew. A step without a number of troops has nothing to wait for
// and ends at once.
void NewPlayerGuide::AwaitWave() {
    if (guide->GetWaveTroops() < 1) return ClickButtonFinish();
    img->SetCatchesTouches(true);
    guideManager->SetGuideActionOnce({this, &NewPlayerGuide::EnemyCountListener});
    StopCheckAuto();
}

void NewPlayerGuide::AwaitSpecialTroops() {
    if (guide->GetBuildingId() < 1) return ClickButtonFinish();
    img->SetCatchesTouches(true);
    StartRoutine(FindSpecalSoider());
}

// Ends the step, removes the tutorial, and loads another scene. When the player is back in the city, the main screen
// continues the tutorial.
void NewPlayerGuide::LeaveFor(const char* scene) {
    // The step has to be saved while this object still exists. After DestroyNow, only the
    // parameter may be used.
    SaveStep(0);
    Owner().DestroyNow();
    UIManager::LoadSceneForName(scene);
}

void NewPlayerGuide::PlayFilm() {
    // Another attempt would open the film a second time. From here on, the step ends through the
    // callback given to OpenVideo.
    StopCheckAuto();
    OvrenUtils::OpenVideo(guide->GetDialogGroup(), {this, &NewPlayerGuide::CompleteCurrentStep});
    img->SetCatchesTouches(false);
    if (const auto film = Cast<VideoViewBase>(UIManager::GetCurrentUI())) film->Owner().SetParent(&Owner());
}

// Fades the overlay's picture to each opacity in turn, within the given seconds. Then ends the step.
void NewPlayerGuide::FadeOverlay(std::initializer_list<std::pair<float, float>> fades) {
    // Another attempt would start a second sequence on the same picture while the first is still
    // running.
    StopCheckAuto();
    TweenSequence sequence;
    for (const auto& [alpha, seconds] : fades) sequence.Then(Tweener::Fade(img, alpha, seconds));
    sequence.ThenCall(this, &NewPlayerGuide::CompleteCurrentStep);
}

void NewPlayerGuide::DropBuilding() {
    constexpr Vector3 kInTheAir{0, 0, -40};
    constexpr float kFallTime = 5, kDistance = 50, kCameraSpeed = 0.15f;
    const auto building = SceneObject::Find(guide->GetTargetBuildName());
    if (!building) {
        OvrenDebug::LogError(fmt::format("{} target is null {}", currentStepNum, guide->GetTargetBuildName()));
        // A missing building ends the step at once instead of being searched for again.
        return SaveStep(0);
    }
    building->SetLocalPosition(kInTheAir);
    Tweener::MoveLocal(building, Vector3(0), kFallTime).SetEase(Ease::InOutSine);
    // The building has just been moved into the air, so its own position is no use to the camera.
    // It lands at its parent's origin, or at the world's origin if it has no parent.
    const Vector3 place = building->Parent() ? building->Parent()->Position() : Vector3(0);
    ZNRtsCameraController::Instance()->FocusAtLocation(place, kDistance, {}, /*delayCallback=*/true, kCameraSpeed);
    // The step's length comes from its own waiting time, not from kFallTime. If it is shorter than
    // 5 seconds, the next step begins while the building is still falling.
    SaveStep(WholeSecondsToWait());
}

// ---- A ship takes the heroes to their first mission

// The player has chosen the first hero. The others join by themselves, and the player starts the battle.
void NewPlayerGuide::LetPlayerChooseTeam() {
    const auto window = SceneObject::FindComponent<ChapterChooseHero>();
    if (!window) return CheckFindNullTimes();
    window->FillTeam();
    // Ends the repeated attempts, so that the team isn't filled again while the player is changing
    // it. AwaitTeam takes over the checking.
    StopCheckAuto();
    CallEvery(kTeamCheck, &NewPlayerGuide::AwaitTeam);
    img->SetCatchesTouches(false);
}

// Ends the step once the player has chosen the team. Players who close the window instead are free to go.
void NewPlayerGuide::AwaitTeam() {
    // The flag is checked before the window, so a window that closes because the team was chosen
    // doesn't count as the player leaving.
    const bool isChosen = Model<PlayerInfoModel>()->InExpeditionGuide;
    if (!isChosen && SceneObject::FindComponent<ChapterChooseHero>()) return;
    // Has to stop before the step ends, or the next call would end the following step as well.
    CancelCall(&NewPlayerGuide::AwaitTeam);
    isChosen ? CompleteCurrentStep() : End();
}

void NewPlayerGuide::BringShip() {
    UIManager::CloseAllUi(false);
    AudioManager::SetHigherBgm(kCampaignMusic);  // closing the campaign's map has ended it
    // The object stays in the scene after this step, because SendShipAway needs it for the
    // departure.
    AssetManager::Instance()->LoadPrefab(kInterlude, AssetManager::ArtResDelayLoading_Path)->Instantiate();
    AudioManager::PlaySfx("ship_fetches");
    SaveStep(WholeSecondsToWait());
}

void NewPlayerGuide::SendShipAway() {
    // Without an interlude, only the sound and the waiting remain. The prefab must contain a
    // TroopShipAnimator, since the result isn't checked.
    if (const auto interlude = SceneObject::Find(kShownInterlude))
        interlude->GetComponentInChildren<TroopShipAnimator>()->PlayOut();
    AudioManager::PlaySfx("ship_departs");
    SaveStep(WholeSecondsToWait());
}

void NewPlayerGuide::StartFirstMission() {
    // Without a stored request there is no battle to start, so the interlude is removed at once to
    // uncover the main screen.
    if (const auto& request = Model<ChapterModel>()->GetGuideSp())
        SendOrder({RouteName::StartPve, *request}, &BeginGuidedMission, &EndInterlude);
    else
        EndInterlude();
    // Doesn't wait for the server's answer: the step ends now, and one of the two callbacks deals
    // with the outcome later.
    SaveStep(0);
}
