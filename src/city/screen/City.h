#pragma once
#include "core/OvrenTimeManager.h"
#include "engine/motion/Tweener.h"
#include "ui/windows/BaseUI.h"

class CityQueue;
class CityTask;
class NewPlayerGuide;
class OUIAnimation;
class RecommendAllianceUI;
class RedTipShow;
struct JobOperation;
namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine
namespace Ovren::GDS {
class InitialGuide;
}
namespace Msg {
struct WPoint;
}

// The main screen: who the player is, what the crews of the city do, and the ways to everything else. It lies over the
// city and over the world map, whose middle it leaves free. CityEntries and CityTask, on the same object, tell what
// waits for him.
class City : public BaseUI, public IOvrenTimeListener {
public:
    void InitUIData(const Values& parameters) override;
    void OnPause(const PrefabUiInfo& newUI, const std::string& uiName) override;
    void OnResume() override;
    void OnEnable() override { SetHudsVisible(true); }
    void OnDisable() override { SetHudsVisible(false); }
    void OnDestroy() override;
    void OvrenUpdate(float delta) override;

    void BottomTween(bool bShow);    // the panels along the edges slide in, or out
    void PlayBottomHideAnimation();  // the same for the row of buttons alone
    void PlayBottomShowAnimation();
    void ShowAttackedEffect(bool isShow);  // the edges of the screen glow
    void OpenVipUI();

    // ---- Between the city and the world map (CityWorld.cpp)

    void ChangeWorldMap();  // the button; it may have to wait
    void ChangeWorldMapThen(Delegate<void()> callBack);
    void ChangeWorldMapToGarrison(const Ref<Msg::WPoint>& point);
    void ChangeWorldMapToRally(const std::string& marchId);
    void ChangeWorldMapToPoint(const Msg::WPoint& point);
    void ChangeCityScene();
    void ShowMiniMap();  // in place of the entries, from afar
    void ShowActivityArea();
    void SetPoint(const Msg::WPoint& point);
    void OnJump();  // asks for a place on the map
    void OpenChangeServer();

    // ---- The crews (CityQueues.cpp). A tap leads to where one works, or to something that it could do.

    void ClickBuildJob();
    void ClickVIPBuildJob();
    void ClickTechJob();

    // ---- The forced tutorial (CityGuide.cpp)
    void CheckNewPlayerGuide();  // begins it for a new player, or joins the one that runs
    Handle<NewPlayerGuide> GetNewPlayerGuide() const;
    void CheckGuideAction(const Ref<Ovren::GDS::InitialGuide>& guide);  // the buttons of that step; nothing: all
    void HideAllGuideBtton();
    void ShowWorldMapBtns();  // only these
    void ShowCityMapBtns();

    // ---- What opens by itself (CityPopups.cpp)

    void RefreshPopHint();  // something may have happened that the player should be told

private:
    BOUND(City)
    void ListenToEvents();
    void ShowPositions();
    static Routine FirstEntry();
    void ReportLanguage() const;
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

    void ExpectHints();
    void ExpectPopups();
    void CheckDamgeGift();
    void CityFirstIn();
    void CheckAutomaticPopup();
    void LateShowPopup();
    void InitRecommendAlliance();
    void ShowRecommendAlliance();
    void HideRecommendAlliance(const Value& hasGuideEnded);

    Handle<SceneObject> playerGo, vipGo, bagGo;  // rewards fly there
    Handle<Image> PlayerIcon;
    Handle<Text> PlayerLevel, Fighting, vipTxt;
    Handle<Slider> exp, Limit;  // experience and action points
    Handle<SceneObject> powerIcon;
    Tweener mScoreSequence;
    Handle<SceneObject> playerHeadRedPoint, vipNewTips;  // something waits there

    std::vector<Handle<OUIAnimation>> buiAnimations;  // of the panels along the edges
    Handle<Tween> bottomTweens;
    bool isBottomHidden_ = false;
    Handle<SceneObject> AttackEffectMask;

    Handle<SceneObject> activityArea, miniMap, ServerListObj;
    Handle<Text> worldPos;
    std::vector<Handle<SceneObject>> WorldBtns, CityBtns;  // to which a guide can reduce the screen

    Handle<CityQueue> freeBuild, payBuild, research;
    Handle<RedTipShow> buildJobGo;  // how many new buildings can be placed
    bool VipLevel = false;          // has brought the second crew

    Handle<RecommendAllianceUI> recommendAllianceUI;
    Handle<CityTask> task_;
    bool isFirstPop = true;
    int lastDay = -1;
};
