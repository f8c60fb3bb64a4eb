#pragma once
#include "events/activities/ActivityModel.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class RankBadge;

// The window with the ranking of a contest's running stage, or of all its stages. The player's own line stands below
// it.
class LoopDoingRankUI : public BaseUI {
public:
    enum Ranking { OfAll = 0, OfStage = 1 };
    static void RequestRanking(int activityId, Ranking ranking, std::function<void(const Ref<Msg::ActRankInfo>&)> then);

    // `parameters`: [the stage's Ref<Msg::ActRankInfo>, Ref<Msg::ActivityInfo>]
    void InitUIData(const Values& parameters) override;
    void ClickStageRank();
    void ClickTotalRank();

private:
    BOUND(LoopDoingRankUI)
    void LateShowRankList();
    void InitMyCommonData();
    void InitMyRankData();
    void InitScrollViewData(const std::vector<Ref<Msg::RankInfo>>& infoList);
    void RequestTotalRankData();
    void FollowContest();
    void ShowTime();
    int ShownStage() const;  // number of the stage whose ranking is shown; 0 means the ranking over all stages

    Handle<Toggle> stageToggle, totalToggle;
    Handle<LoopScrollRect> scrollRect;
    Handle<UIMaskManager> maskManager;
    Handle<RankBadge> badge;
    Handle<Image> playerPic;
    Handle<Text> name, allianceName, score, rewardsTime;
    Handle<SceneObject> rewardsRoot;
    OvrenUtils::Cells cellGos;

    Ref<Msg::ActivityInfo> activityInfo;
    Ref<Msg::ActRankInfo> stageRankInfo, totalRankInfo;
};

// The window with the rules of contests. All its texts stand in the template.
class LoopActivityRuleUI : public BaseUI {
public:
    void InitUIData(const Values& /*parameters*/) override {}

private:
    BOUND(LoopActivityRuleUI)
};
