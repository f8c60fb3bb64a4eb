#pragma once
#include "core/OvrenTimeManager.h"
#include "engine/motion/Tweener.h"
#include "ui/windows/BaseUI.h"

class CityQueue;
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
// city and over the world map, whose middle it leaves free. What waits beside it is told by CityEntries.
class City : public BaseUI, public IOvrenTimeListener {
public:
    void InitUIData(const Values& parameters) override;
    void OnPause(const PrefabUiInfo& newUI, const std::string& uiName) override;
    void OnResume() override;
    void OnEnable() override { ShowWhatFloats(true); }
    void OnDisable() override;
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

    // ---- What to do next (CityTask.cpp)

    void ClickTaskTips();  // takes the reward, or leads to where the task is done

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
    static void ShowWhatFloats(bool isShown);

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

    void InitTaskTips();
    void ShowTaskText(int taskId);
    void CheckWaitForClickCityUi() {}  // while this is due, no further guidance begins
    void IsShowTaskGuide();
    void ShowTaskGuide();
    void HideTaskGuide(bool isInMove);
    void HideGuide();
    void WaitToHideGuide();
    void StorytaskFinish() { HideTaskGuide(false); }
    void ReceiveEndCameraMove();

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

    Handle<SceneObject> taskTipsGo, doneTaskGo;  // what to do next, and the mark that it is done
    Handle<Image> taskIcon, taskBg;
    Handle<Text> taskTips;

    Handle<RecommendAllianceUI> recommendAllianceUI;
    bool isFirstPop = true;
    int lastDay = -1;
};
