#pragma once
#include "events/activities/ActivityRewards.h"
#include "events/activities/LoopActivityRankEntity.h"
#include "ui/widgets/BaseItemData.h"

class AllianceLogoImageGroup;
class RankBadge;

// A cell that shows a player or an alliance in the ranking of an event, with the rewards that the server sends for the
// rank.
class ActivityType15InfoCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a LoopActivityRankEntity
    void OnClickPlayer();

protected:
    virtual ActivityRewards::Items RewardsFor(int rank) const;

    LoopActivityRankEntity entity;

private:
    BOUND(ActivityType15InfoCell)
    void InitRank();
    void InitEmptyRank();

    Handle<RankBadge> badge;
    Handle<SceneObject> rankGo, emptyRankGo, playerGo, rewardsRoot;
    Handle<Image> playerPic;
    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> name, allianceName, score;
    OvrenUtils::Cells cellGos;
};

// A row in the ranking of an event that shows the rewards from the tables.
class LoopActivityRankCell : public ActivityType15InfoCell {
public:
    void OpenPlayerInfoWin();

private:
    BOUND(LoopActivityRankCell)
    ActivityRewards::Items RewardsFor(int rank) const override;
};
