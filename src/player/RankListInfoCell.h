#pragma once
#include "player/RankingListUI.h"
#include "ui/widgets/BaseItemData.h"

class AllianceLogoImageGroup;

// A line of a ranking: a player, or an alliance with its leader. A tap shows who it is.
class RankListInfoCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OpenPlayerInfo();

private:
    BOUND(RankListInfoCell)
    Handle<SceneObject> Rank1, Rank2, Rank3;  // medals
    Handle<Text> Number;
    Handle<SceneObject> PlayerList;
    Handle<AllianceLogoImageGroup> AllianceList;  // the portrait, or the flag
    Handle<Image> Icon;
    Handle<Text> PlayName, AllianceName, Fighting;
    Rank rank;
};
