#pragma once
#include "events/activities/milestones/MilestoneModel.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class AllianceLogoImageGroup;
class LoopScrollRect;

// Shows the reward for a rank in the ranking of a milestone; hidden if the rank has none.
class MilestonePrize : public Component {
public:
    void Show(const Ovren::GDS::Milepost& milepost, int rank);

private:
    BOUND(MilestonePrize)
    Handle<Image> iconImage, iconBgImage;
    Handle<Text> itemCount;
};

// A list cell that shows an alliance in the ranking of a milestone. Its value is a Ref<Msg::MilestoneRankData>.
// Whenever the cell has been filled, the window adds the reward for its rank.
class MilestoneRankCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OnShowAllianceInfo();

    Handle<MilestonePrize> prize;

private:
    BOUND(MilestoneRankCell)
    Handle<SceneObject> Rank1, Rank2, Rank3;
    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> rankText, PlayName, AllianceName, scoreText;
    Ref<Msg::MilestoneRankData> _rankInfo;
};

// The window that lists the alliances that have done most for a milestone.
class ServerMilestoneRankUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [row of Milepost]

private:
    BOUND(ServerMilestoneRankUIInfo)
    void ShowRanking(const Msg::MilestoneRankList& ranking);
    void ShowOwnRow(const Msg::MilestoneRankData& MyRank);
    void OnBaseItem(Handle<BaseItemData> cell);

    Handle<LoopScrollRect> loopScrollRect;
    Handle<Text> rankTitleText, rankTxt, allianceText, nameText;
    Handle<Image> icoImag;
    Handle<MilestonePrize> awardGo;
    Handle<SceneObject> noRankGo, noRankIndexGo, ownRow;
    Ref<Ovren::GDS::Milepost> milepost;
};
