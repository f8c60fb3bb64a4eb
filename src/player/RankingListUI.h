#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class Image;
class Text;
class Toggle;
}  // namespace engine

// The rankings by their numbers. Each group has three, which are the tabs of the window.
enum class RankingKind : int32_t {
    PlayerPower = 1,
    PlayerKills = 2,
    PlayerCity = 3,
    AlliancePower = 101,
    AllianceKills = 102,
    AllianceTerritory = 103,
};
inline bool IsOfAlliances(RankingKind kind) { return kind >= RankingKind::AlliancePower; }

// A line of a ranking.
struct Rank {
    Ref<Msg::RankInfo> rankinfo;
    RankingKind Type = RankingKind::PlayerPower;
};

// The hundred best of the kingdom, and below them the player's own place.
class RankingListUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [kind]
    void CapabilityRank(bool on);
    void KillRank(bool on);
    void CityRank(bool on);
    void OpenHelpDetail();

private:
    BOUND(RankingListUI)
    void ShowOwnName();
    void ShowTab(int tab);
    void LateShowRankList();
    void RankListS2CInfo(const Ref<Msg::RankS2C>& answer);

    Handle<Toggle> PlayerTog1, PlayerTog2, PlayerTog3;
    Handle<Text> Rank1Text, Rank2Text, Rank3Text;  // on those tabs
    Handle<Text> Power;                            // over the values
    Handle<LoopScrollRect> loopScrollRect;
    Handle<SceneObject> NoRankData;
    Handle<SceneObject> HaveAlliance, NoAlliance;  // the own line, and what stands there when there is none
    Handle<Image> PlayIco;
    Handle<Text> MyRank, PlayerRank, MyName, AllianceName, MyValue;

    RankingKind Type = RankingKind::PlayerPower;  // that is shown
};
