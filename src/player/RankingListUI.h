#pragma once
#include "rules/RankingKind.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// A row of a ranking.
struct Rank {
    Ref<Msg::RankInfo> rankinfo;
    RankingKind::Id Type = RankingKind::PlayerPower;
};

// The window with a ranking of the kingdom: the first hundred players or alliances, and the player's own place below
// them.
class RankingListUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [RankingKind::Id]
    void CapabilityRank(bool on);
    void KillRank(bool on);
    void CityRank(bool on);

private:
    BOUND(RankingListUI)
    void ShowOwnName();
    void ShowTab(int tab);
    void LateShowRankList();
    void RankListS2CInfo(const Ref<Msg::RankS2C>& answer);

    Handle<Toggle> PlayerTog1, PlayerTog2, PlayerTog3;
    Handle<Text> Rank1Text, Rank2Text, Rank3Text;  // titles of the tabs
    Handle<Text> Power;                            // title of the column of values
    Handle<LoopScrollRect> loopScrollRect;
    Handle<SceneObject> NoRankData;
    Handle<SceneObject> HaveAlliance, NoAlliance;  // the player's own row, and the text for players without an alliance
    Handle<Image> PlayIco;
    Handle<Text> MyRank, PlayerRank, MyName, AllianceName, MyValue;

    RankingKind::Id Type = RankingKind::PlayerPower;  // the shown ranking
};
