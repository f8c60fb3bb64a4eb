#pragma once
#include "core/OvrenTimeManager.h"
#include "ui/windows/BaseUI.h"

class CanGetHeroTip;
class CityEntry;
class CityQueue;
class RecommendAllianceUI;
class RedTipShow;
struct JobOperation;
struct TaskGoal;
namespace Msg {
struct WPoint;
}
namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// The main screen: who the player is, what the crews of the city do, and the ways to everything else. It lies over the
// city, whose middle it leaves free.
class City : public BaseUI, public IOvrenTimeListener {
public:
    void InitUIData(const Values& parameters) override;
    void OnPause(const PrefabUiInfo& newUI, const std::string& uiName) override;
    void OnResume() override;
    void OnDestroy() override;
    void OvrenUpdate(float delta) override;
    void OpenVipUI();

    // ---- The crews (CityQueues.cpp). A tap leads to where one works, or to something that it could do.

    void ClickBuildJob();
    void ClickVIPBuildJob();
    void ClickTechJob();

    // ---- What to do next (CityTask.cpp)

    void ClickTaskTips();  // takes the reward, or leads to where the task is done
    static void GoToTask(const TaskGoal& goal);

    // ---- Between the city and the world map (CityWorld.cpp)
    void ChangeWorldMap();
    void ChangeCityScene();
    void ShowMiniMap();  // in place of the entries, from afar
    void ShowActivityArea();
    void SetPoint(const Msg::WPoint& point);

    void OnEnable() override { ShowWhatFloats(true); }
    void OnDisable() override { ShowWhatFloats(false); }

    // ---- What opens by itself (CityPopups.cpp)

    void RefreshPopHint();  // something may have happened that the player should be told

private:
    BOUND(City)
    void HideButtonsToNowhere();
    void ShowPositions();
    void ReportLanguage() const;
    void PlayBGM();

    void ShowPlayer();
    void PlayPowerTween();
    void ShowPower(double power);

    void ShowJobData();
    void ShowSecondCrew(const Ref<JobOperation>& job);
    void InitCanBuildJobNum();
    bool IsSecondCrewThere() const;
    static bool IsLaboratoryOpen();
    static void ClickJobBuildJobs(int blockId);
    static void CheckBuildCanUpgrade();

    void InitWorldSide();
    void OnCenterChange(const Value& tile);
    static void ShowWhatFloats(bool isShown);

    void ExpectPopups();
    void LateShowPopup();
    void ShowRecommendAlliance();

    void InitTaskTips();
    void CheckWaitForClickCityUi() {}  // while this is due, taps on the task do nothing
    void IsShowTaskGuide();
    void ShowTaskGuide();
    void HideTaskGuide();
    void ReceiveEndCameraMove();

    // The gifts, offers and news that wait (CityEntries.cpp)
    void InitEntries();
    void ShowEntries();
    void ShopGigtIco();
    void CheckSecDayHero();
    void NoticeIco();
    void RefreshShipGrowth();
    void RefreshOnlineReward();
    void RefreshOnlineRewardTime();
    void ShowCanGetHeroTip(const Value& item);

    Handle<SceneObject> playerGo, vipGo, bagGo;  // rewards fly there
    Handle<Image> PlayerIcon;
    Handle<Text> PlayerLevel, Fighting, vipTxt;
    Handle<Slider> exp, Limit;                           // experience and action points
    Handle<SceneObject> playerHeadRedPoint, vipNewTips;  // something waits there
    Handle<SceneObject> powerIcon;
    int64_t shownPower_ = 0;

    Handle<CityQueue> freeBuild, payBuild, research;
    Handle<RedTipShow> buildJobGo;  // how many new buildings can be placed

    Handle<CityEntry> onlineGo, Activity2, SecHeroNew, Activity4;  // supplies, an offer, the second day, news
    Handle<CityEntry> shipGrowthBtn, btnWarPass, activity, activityWeal;
    Handle<CanGetHeroTip> CanGetHeroArea;

    Handle<SceneObject> taskTipsGo, doneTaskGo;  // what to do next, and the mark that it is done
    Handle<Image> taskIcon;
    Handle<Text> taskTips;

    Handle<SceneObject> activityArea, miniMap;
    Handle<Text> worldPos;

    Handle<RecommendAllianceUI> recommendAlliance;  // nothing while there is none to show

    int lastDay = -1;
};
