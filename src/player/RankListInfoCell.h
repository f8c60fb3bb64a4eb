#pragma once
#include "player/RankingListUI.h"
#include "ui/widgets/BaseItemData.h"

class AllianceLogoImageGroup;

// A line of a ranking: a player, or an alliance with its leader. A tap opens the window about the player or the
// alliance.
class RankListInfoCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OpenPlayerInfo();

private:
    BOUND(RankListInfoCell)
    Handle<SceneObject> Rank1, Rank2, Rank3;  // medals of the first three places
    Handle<Text> Number;
    Handle<SceneObject> PlayerList;
    // Flag of the row's alliance; in rankings of alliances, it is shown instead of PlayerList.
    Handle<AllianceLogoImageGroup> AllianceList;
    Handle<Image> Icon;
    Handle<Text> PlayName, AllianceName, Fighting;
    Rank rank;
};
