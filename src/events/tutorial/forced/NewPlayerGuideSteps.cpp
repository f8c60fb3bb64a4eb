// What each kind of step does, and the kinds that play by themselves.
#include "app/SceneName.h"
#include "app/VideoViewBase.h"
#include "battle/screen/BattlePace.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BlockButtonModel.h"
#include "city/scene/ZNRtsCameraController.h"
#include "city/scene/props/TroopShipAnimator.h"
#include "city/screen/TopBar.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/forced/GuideStepKind.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "gds/ExpeditionMission.h"
#include "gds/InitialGuide.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/campaign/ExpeditionUIChapterMap.h"
#include "hero/recruit/DrawCardGroupList.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/features/RaderModel.h"

namespace {

constexpr const char *kInterlude = "interlude_ToPVE_ShipandCam", *kShownInterlude = "interlude_ToPVE_ShipandCam(Clone)";
constexpr double kMapMenuOpens = 0.5;

// Nothing lies over the ship: neither the marks in the scene nor the main screen.
void ShowScreenOverCity(bool isShown) {
    OvrenUtils::HideHudRoot(isShown);
    if (const auto screen = UIManager::GetCityCurUI()) screen->SetActive(isShown);
    if (const auto bar = TopBar::Current()) bar->Owner().SetActive(isShown);
}

// The player has his city back when no battle follows.
void EndInterlude() {
    const auto interlude = SceneObject::Find(kShownInterlude);
    if (!interlude) return;
    interlude->DestroyNow();
    ShowScreenOverCity(true);
}

void BeginGuidedMission() {
    const auto campaign = Model<ChapterModel>();
    campaign->InitBattleData(campaign->GetGuideMission());
    Model<RaderModel>()->SilenceForBattle();
    UIManager::LoadSceneForName(campaign->GetGuideMission()->GetScene());
}

}  // namespace

// Stands on the interlude. The main screen comes back by itself when the windows over it have faded.
class InterludeStage : public Component {
public:
    void OnLateFrame() override {
        if (UIManager::CurrentUI()) ShowScreenOverCity(false);
    }

private:
    BOUND(InterludeStage)
};

BIND(InterludeStage)

// Runs each second, until the step has what it needs.
void NewPlayerGuide::GuideAction() {
    currentUIName = guide->GetNeedUi();
    GetWaitTime();
    isShowHighLight = true;
    if (IsWaitingForGame()) {
        StopCheckAuto();
        return CallEvery(1, &NewPlayerGuide::GuideAction);  // which is first in the next frame
    }

    const int subject = guide->GetBuildingId();
    const auto buildings = Model<BuildingInfoModel>();
    using enum GuideStepKind;
    switch (static_cast<GuideStepKind>(guide->GetTypeGroup())) {
        case OpeningBattle: return LeaveFor(SceneName::VIDEO_NAME);
        case Opening: return LeaveFor(SceneName::OpeningAnimation);
        case Film: return PlayFilm();
        case Wait: return SaveStep(waitClickTime);
        case LiftDialogue: return OpenExpedUi();
        case FadeIn: return FadeOverlay({{0, 0.7f}});
        case FadeOut: img->SetAlpha(0); return FadeOverlay({{1, 0.5f}});
        case Blink: img->SetAlpha(0); return FadeOverlay({{1, 0.5f}, {0, 0.5f}});
        case OpenWindow: UIManager::OpenMenuUI(guide->GetNeedUi()); return CompleteCurrentStep();
        case Notice: UIManager::ShowNoticeByLangueKey(guide->GetPromptText()); return CompleteCurrentStep();
        case Pause: guideManager->PausePlayerGuide(); return SaveStep(waitClickTime);
        case FallingBuilding: return DropBuilding();

        case TopBarButton: FindUIBack(); return FinishOnTap();
        case Area: return SelectAreaAction();
        case AreaInBattle:
            SelectAreaAction();
            clickFinishHandler = [finish = clickFinishHandler] {
                if (finish) finish();
                BattlePace::Normal();
            };
            return;
        case MoveArea: return SelectMoveAreaAction();
        case Cell: return SelectTheItemdataInBaseUi();
        case MainScreenButton: FindBuildingCityBtn(); return FinishOnTap();
        case WindowButton: FindUIObject(false); return FinishOnTap();
        case BuildButton: return BuildOneBuilding();
        case RescueButton: return PointInSky();
        case ShowPools:
            if (const auto hall = Cast<DrawCardGroupList>(UIManager::GetCurrentUI())) hall->ShowPanels();
            return SaveStep(WholeSecondsToWait());
        case SearchSky: return ShowHowToSearchSky();

        case Building: return FindBuilding(subject, std::string(UIName::UI_FanPopup));
        case RingButton: return FindBuildingButton(guide->GetUseButton(), buildings->GetBlockIdByType(subject));
        case LowestBuilding: return FindBuildByLockId("", buildings->GetMinLevelBuild());
        case ToCity: return MoveToCityMap();
        case LockedLand:
            return SelectBlock(Model<BlockButtonModel>()->GetLockedLandBlockIdBy(buildings->GetShipLevel()),
                               guide->GetNeedUi());
        case FreePlot: return SelectBlock(buildings->GetUnlockBlockIdForBuildType(subject), guide->GetNeedUi());
        case Collect: CollectResource(subject); return FinishOnTap();
        case FinishForFree: return ClickBuildingTips(subject);
        case FetchTroops: ClickTipsForTrainTroop(subject); return FinishOnTap();

        case ToMap: return MoveToWorldMapNotMonster();
        case ToMapForMonster: return MoveToWorldMap();
        case Monster: return SelectOneMonsterInWorldMap();
        case HeroForMarch: return SelectHeroForMarch();
        case ArmyForMarch: return SelectArmyForMarch();
        case MapMenuButton: StartRoutine(FindWorldMapHudButton(kMapMenuOpens)); return;

        case ShipComes: return BringShip();
        case ShipLeaves: return SendShipAway();
        case StartMission: return StartFirstMission();
        case ShowMissions:
            for (const auto& map : SceneObject::FindComponents<ExpeditionUIChapterMap>()) map->ShowDetail();
            return SaveStep(WholeSecondsToWait());
        case WaitForTroops: return Poll(&NewPlayerGuide::CheckEngryForArmy);
        case WaitForSkill: return Poll(&NewPlayerGuide::CheckEngryForSkill);
        case TapTroops: return HighLightSelectSolider();
        case LandingArea: return HighLightCandropArea();
        case DragTroops: return DropTheFirstSolider();
        case DragSkill: return DropTheFirstSkill();
        case EnemyWave:
            if (guide->GetWaveTroops() < 1) return ClickButtonFinish();
            img->SetCatchesTouches(true);
            guideManager->SetGuideActionOnce({this, &NewPlayerGuide::EnemyCountListener});
            return StopCheckAuto();
        case SpecialTroops:
            if (subject < 1) return ClickButtonFinish();
            img->SetCatchesTouches(true);
            StartRoutine(FindSpecalSoider());
            return;
    }
    OvrenDebug::LogWarning(fmt::format("step {} is of the unknown kind {}", guide->GetID(), guide->GetTypeGroup()));
    ClickButtonFinish();
}

// The main screen begins the tutorial again when the player is back.
void NewPlayerGuide::LeaveFor(const char* scene) {
    SaveStep(0);
    Owner().DestroyNow();
    OvrenUtils::SetTouchAnything(true);
    UIManager::LoadSceneForName(scene);
}

void NewPlayerGuide::PlayFilm() {
    StopCheckAuto();
    OvrenUtils::OpenVideo(guide->GetDialogGroup(), {this, &NewPlayerGuide::CompleteCurrentStep});
    img->SetCatchesTouches(false);
    if (const auto film = Cast<VideoViewBase>(UIManager::GetCurrentUI())) film->Owner().SetParent(&Owner());
}

// To each opacity in turn, in so many seconds.
void NewPlayerGuide::FadeOverlay(std::initializer_list<std::pair<float, float>> fades) {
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
        return SaveStep(0);
    }
    building->SetLocalPosition(kInTheAir);
    Tweener::MoveLocal(building, Vector3(0), kFallTime).SetEase(Ease::InOutSine);
    const Vector3 place = building->Parent() ? building->Parent()->Position() : Vector3(0);
    ZNRtsCameraController::Instance()->FocusAtLocation(place, kDistance, {}, /*delayCallback=*/true, kCameraSpeed);
    SaveStep(WholeSecondsToWait());
}

// ---- A ship takes the heroes to their first mission

void NewPlayerGuide::BringShip() {
    UIManager::CloseAllUi(false);
    ShowScreenOverCity(false);
    AssetManager::Instance()->LoadPrefab(kInterlude, AssetManager::ArtResDelayLoading_Path)->Instantiate();
    SaveStep(WholeSecondsToWait());
}

void NewPlayerGuide::SendShipAway() {
    if (const auto interlude = SceneObject::Find(kShownInterlude))
        interlude->GetComponentInChildren<TroopShipAnimator>()->PlayOut();
    SaveStep(WholeSecondsToWait());
}

void NewPlayerGuide::StartFirstMission() {
    if (const auto& request = Model<ChapterModel>()->GetGuideSp())
        AskServer(RouteName::StartPve, *request, &BeginGuidedMission, &EndInterlude);
    else
        EndInterlude();
    SaveStep(0);
}
