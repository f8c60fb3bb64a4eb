#pragma once
#include "core/OvrenTimeManager.h"
#include "ui/windows/BaseUI.h"

class CityQueue;
class CityTask;
class NewPlayerGuide;
class OUIAnimation;
class RecommendAllianceUI;
class RedTipShow;
struct JobOperation;
namespace Ovren::GDS {
class InitialGuide;
}

// The main screen: the player's portrait, the crews of the city, and buttons to everything else. It is shown over the
// city and the world map and leaves the middle of the screen free. CityEntries on the same object shows news and gifts,
// CityTask the current task.
class City : public BaseUI, public IOvrenTimeListener {
public:
    void InitUIData(const Values& parameters) override;
    void OnPause(const PrefabUiInfo& newUI, const std::string& uiName) override;
    void OnResume() override;
    void OnEnable() override { SetHudsVisible(true); }
    void OnDisable() override { SetHudsVisible(false); }
    void OnDestroy() override;
    void OvrenUpdate(float delta) override;

    void BottomTween(bool bShow);    // slides the panels along the edges in or out
    void PlayBottomHideAnimation();  // slides only the bottom row of buttons out
    void PlayBottomShowAnimation();
    void ShowAttackedEffect(bool isShow);  // lets the edges of the screen glow during an attack
    void OpenVipUI();

    // ---- Between the city and the world map (CityWorld.cpp)

    // Switches to the world map, unless a guide needs the city or the player has just tapped the task.
    void ChangeWorldMap();
    void ChangeWorldMapThen(Delegate<void()> callBack);
    void ChangeWorldMapToGarrison(const Ref<Msg::WPoint>& point);
    void ChangeWorldMapToRally(const std::string& marchId);
    void ChangeWorldMapToPoint(const Msg::WPoint& point);
    void ChangeCityScene();
    void ShowMiniMap();  // shows the small map in place of the entries, while the world map is zoomed out
    void ShowActivityArea();
    void SetPoint(const Msg::WPoint& point);
    void OnJump();  // opens the window in which the player enters coordinates of the map
    void OpenChangeServer();

    // ---- The crews (CityQueues.cpp). A tap on a crew leads to its job, or to something that an idle crew could do.

    void ClickBuildJob();
    void ClickVIPBuildJob();
    void ClickTechJob();

    // ---- The forced tutorial (CityGuide.cpp)
    void CheckNewPlayerGuide();  // starts or continues a new player's tutorial; for others, shows all buttons
    Handle<NewPlayerGuide> GetNewPlayerGuide() const;
    // Shows only the buttons of this step; all buttons if the step is nothing.
    void CheckGuideAction(const Ref<Ovren::GDS::InitialGuide>& guide);
    void HideAllGuideBtton();
    void ShowWorldMapBtns();  // shows WorldBtns and hides the other buttons that guides control
    void ShowCityMapBtns();   // shows CityBtns and hides the other buttons that guides control

    // ---- Popups that open automatically (CityPopups.cpp)

    void RefreshPopHint();  // looks for new levels and other news, and announces them
    void ExpectHints();     // calls RefreshPopHint a moment later

private:
    BOUND(City)
    void ListenToEvents();
    void ShowPositions();
    static Routine FirstEntry();
    void ReportLanguage() const;
    void FollowAttack();
    void PlayBGM();
    static void PlayCityNormalBGM();
    void OnBottomControll(const Value& isShown) { BottomTween(isShown.As<bool>()); }
    void ReceiveStartCameraMove(const Value& endsDrag);

    void ShowPlayer();
    void PlayerHeadIcon(const Value& head);
    void PlayPowerTween();
    void ShowPower(double power);

    void SetButtonActive();
    void OnCenterChange(const Value& tile);
    static void SetHudsVisible(bool isShown);

    void ShowJobData();
    void ShowSecondCrew(const Ref<JobOperation>& job);
    void InitCanBuildJobNum();
    static bool IsLaboratoryOpen();
    static void ClickJobBuildJobs(int blockId);
    static void CheckBuildCanUpgrade();

    void ExpectPopups();
    void CheckDamgeGift();
    void CityFirstIn();
    void CheckAutomaticPopup();
    void LateShowPopup();
    Routine FinishShip();
    void InitRecommendAlliance();
    void ShowRecommendAlliance();
    void HideRecommendAlliance(const Value& hasGuideEnded);

    Handle<SceneObject> playerGo, vipGo, bagGo;  // elements to which the icons of rewards fly
    Handle<Image> PlayerIcon;
    Handle<Text> PlayerLevel, Fighting, vipTxt;
    Handle<Slider> exp, Limit;  // bars with the player's experience and action points
    Handle<SceneObject> powerIcon;
    Tweener mScoreSequence;
    Handle<SceneObject> playerHeadRedPoint, vipNewTips;  // red points at the portrait and at the VIP level

    std::vector<Handle<OUIAnimation>> buiAnimations;  // the panels along the edges
    Handle<Tween> bottomTweens;
    bool isBottomHidden_ = false;
    Handle<SceneObject> AttackEffectMask;

    Handle<SceneObject> activityArea, miniMap, ServerListObj;
    Handle<Text> worldPos;
    // ShowWorldMapBtns shows only the first of these two sets of buttons, ShowCityMapBtns only the second.
    std::vector<Handle<SceneObject>> WorldBtns, CityBtns;

    Handle<CityQueue> freeBuild, payBuild, research;
    Handle<RedTipShow> buildJobGo;         // badge with the number of buildings that can be placed
    bool VipLevel = false;                 // whether the VIP level includes the second crew
    static constexpr int kFirstGifts = 4;  // level of the main ship from which a newcomer sees daily gifts

    Handle<RecommendAllianceUI> recommendAllianceUI;
    Handle<CityTask> task;
    bool isHeroArriving = false;  // whether the hero of the second day greets the player before any popup opens
    bool hasFinishedShip = false;  // whether the ship's growth in the night before has been celebrated
    bool isFirstPop = true;
    int lastDay = -1;
};
