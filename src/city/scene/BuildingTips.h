#pragma once

// What the bubble over a building shows. XML files and guides refer to these numbers.
enum class BuildTipsStatus : int32_t {
    None = 0,
    FreeTime = 1,
    FinishTrain = 2,
    CollectResource = 3,
    FinishHealing = 4,
    AllianceHelp = 5,
    FreeResearch = 6,
    HelpOther = 7,
    NeedHelp = 8,
    CheckIn = 9,
    MonthlyCard = 10,
    EventAct = 11,
    WoundedSolider = 12,
    Notice = 13,
    FullCollectResource = 14,
    TimeProgress = 15,
    HeroArchaeology = 16,
    HeroOfficial = 17,
    HeroRecall = 18,
    OnlineRewardGain = 19,
    AidEventHelp = 20,
    Burning = 21,
};

// The bubble over a building. It can show an icon to tap, the progress of a job, or both, and the building's name.
// `position` is always that of the building.
class BuildingTips : public Component {
public:
    int blockId = 0;
    BuildTipsStatus TipsStatus = BuildTipsStatus::None;
    Handle<Image> tips;  // the icon; guides point at its first child
    Handle<Text> resourceNum;

    void ShowFreeUpTips();
    void ShowFinishTraining(int block, Vector3 position);
    void ShowFinishHealing(int block, Vector3 position) { ShowIcon(block, position, 1); }
    void ShowWoundSolider(int block, Vector3 position) { ShowIcon(block, position, 38); }
    void ShowHeroArchaeology(int block, Vector3 position) { ShowIcon(block, position, 39); }
    void ShowHeroOfficial(int block, Vector3 position) { ShowIcon(block, position, 40); }
    void ShowDrawCard(int block, Vector3 position) { ShowIcon(block, position, 42); }
    void ShowBurning(int block, Vector3 position) { ShowIcon(block, position, 43); }
    void ShowCollectTips(int block, Vector3 position) { ShowMineIcon(block, position, {6, 5, 7, 8}); }
    void ShowFullResTips(int block, Vector3 position) { ShowMineIcon(block, position, {10, 9, 11, 12}); }
    // Each of these three functions shows an icon without hiding the progress of a running job.
    void ShowAllianceHelpOtherTips(int block, Vector3 position) { AddIcon(block, position, 2); }
    void ShowAllianceNeedHelpTips(int block, Vector3 position) { AddIcon(block, position, 3); }
    void ShowAllianceEventHelpTips(int block, Vector3 position) { AddIcon(block, position, 41); }
    void ShowEventSquareTips(const std::string& icon, Vector3 position, int activity);
    void ShowOnlineRewardGainTips(Vector3 position);

    void InitProgressData(int block, Vector3 position, const std::string& icon, int seconds);
    void ShowOnlineRewardTime(Vector3 position, const std::string& icon);
    void ShowBuildName(bool isShown, int block, Vector3 position);
    void ShowAmount(int amount);  // shows the collected amount in place of the icon
    bool IsShowingAmount() const;

    void HideTipsImage();
    void HideProcessGo() { processGo->SetActive(false); }
    void Recycle();
    void ShowCityUI(bool isShown) { Owner().SetActive(isShown); }
    void ClickTips();

    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(BuildingTips)
    void ShowIcon(int block, Vector3 position, int picture);
    void ShowMineIcon(int block, Vector3 position, const std::array<int, 4>& pictures);
    void AddIcon(int block, Vector3 position, int picture);
    void SetIcon(const std::string& name);
    void StartProgress(Vector3 position, const std::string& icon, void (BuildingTips::*tick)());
    void CalTime();
    void CalOnlineTime();
    bool ShowTimeLeft(int64_t left, int whole);
    void Follow(Vector3 position);
    bool IsAtRing() const;
    void CalPos();
    void KeepAboveMenu();
    void ResizeIcon();
    bool IsIconInSight() const;
    bool IsShownByNeighbour() const;
    void OpenUpgradeUI();
    void CloseUpgradeUI();
    void RunAction();

    Handle<Text> buildName, timerTxt;
    Handle<Image> buildMiniIcon, timeProgress, timerIcon;
    Handle<SceneObject> nameGo, processGo, timePlate, workMark;
    Vector3 overBuilding{0}, beforeBuilding{0};  // offsets of the bubble and of the name from the building

    int activityId = 0, needTime = 0;
    Vector3 targetPosition{0};
    bool updatePositionFlag = false;
    float iconShare_ = 1;  // share of the icon's size; 0 while the icon of a neighbour stands for this one
};
