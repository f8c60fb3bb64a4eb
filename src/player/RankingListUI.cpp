/*
 * Shows one ranking at a time, of players or of alliances, with three tabs to switch within that
 * group. Type holds the shown ranking: InitUIData takes it from the parameter, and ShowTab changes
 * it. Both lead to LateShowRankList, which sends the request, and RankListS2CInfo then fills the
 * rows and the player's own place.
 */
#include "player/RankingListUI.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RankModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(RankingListUI, PlayerTog1, PlayerTog2, PlayerTog3, Rank1Text, Rank2Text, Rank3Text, Power, loopScrollRect,
     NoRankData, HaveAlliance, NoAlliance, PlayIco, MyRank, PlayerRank, MyName, AllianceName, MyValue, CapabilityRank,
     KillRank, CityRank)

namespace {

constexpr int kLast = 100;
// Seconds between the opening of the window and the request for its ranking, so that the window appears first.
constexpr double kOpeningTime = 0.1;

struct Tab {
    const char *title, *value;
};
constexpr Tab kPlayerTabs[] = {{"UI.SinglePowerRanking", "UI.Power"},
                               {"UI.SingleKillRanking", "UI.KillNumber"},
                               {"UI.SingleCityRanking", "UI.BaseGrade"}};
constexpr Tab kAllianceTabs[] = {{"UI.AlliancePowerRanking", "UI.Power"},
                                 {"UI.AllianceKillRanking", "UI.KillNumber"},
                                 {"UI.AllianceTerritoryRanking", "UI.TerritorySize"}};

// `tab` has to be 0 to 2, because it indexes a table of three entries directly.
const Tab& TabOf(RankingKind::Id kind, int tab) {
    return (RankingKind::IsOfAlliances(kind) ? kAllianceTabs : kPlayerTabs)[tab];
}

}  // namespace

void RankingListUI::InitUIData(const Values& parameters) {
    Type = parameters[0].As<RankingKind::Id>();
    int tab = 0;
    for (const auto& title : {Rank1Text, Rank2Text, Rank3Text})
        title->SetText(LocalizationMgr::GetTextForKey(TabOf(Type, tab++).title));
    ShowOwnName();
    NoRankData->SetActive(false);
    // Turns the kind into the index of its tab. A kind numbered 2 gives (2 - 1) % 100 = 1, and one
    // numbered 102 gives 101 % 100 = 1, so both select the middle tab.
    const int open = (static_cast<int>(Type) - 1) % 100;
    Power->SetText(LocalizationMgr::GetTextForKey(TabOf(Type, open).value));
    // Type is already set here, so if the toggle reports this change, ShowTab finds the same kind
    // and sends no request of its own.
    std::array{PlayerTog1, PlayerTog2, PlayerTog3}[open]->SetOn(true);
    CallAfter(kOpeningTime, &RankingListUI::LateShowRankList);
}

void RankingListUI::ShowOwnName() {
    const auto& player = *Model<PlayerInfoModel>()->GetPlayerInfo();
    const auto alliance = Model<AllianceModel>();
    RoleModel::SetHeadImage(PlayIco, player.HeadId);
    MyRank->SetText(LocalizationMgr::GetTextForKey("UI.MyRanking"));
    MyName->SetText(OvrenUtils::CovrtToALlName(alliance->GetAllianceInfo()->shortName, player.name));
    AllianceName->SetText(alliance->GetAllianceAllName());
    AllianceName->Owner().SetActive(alliance->IsInAlliance());
    // The place and the value stay blank until RankListS2CInfo fills them from the response.
    PlayerRank->SetText("");
    MyValue->SetText("");
    // The player's own row gives way to the text only in a ranking of alliances; in a ranking of
    // players it is shown even without an alliance.
    const bool isOutside = RankingKind::IsOfAlliances(Type) && !alliance->IsInAlliance();
    NoAlliance->SetActive(isOutside);
    HaveAlliance->SetActive(!isOutside);
}

void RankingListUI::CapabilityRank(bool on) {
    if (on) ShowTab(0);
}
void RankingListUI::KillRank(bool on) {
    if (on) ShowTab(1);
}
void RankingListUI::CityRank(bool on) {
    if (on) ShowTab(2);
}

void RankingListUI::ShowTab(int tab) {
    // The tab is added to the first kind of the group, so the three kinds of a group need
    // consecutive numbers in the order of the tabs: tab 2 among players means PlayerPower + 2.
    const auto first = RankingKind::IsOfAlliances(Type) ? RankingKind::AlliancePower : RankingKind::PlayerPower;
    const auto kind = static_cast<RankingKind::Id>(first + tab);
    if (kind == Type) return;  // the window has opened with this tab, so the tab's ranking is already shown
    Type = kind;
    Power->SetText(LocalizationMgr::GetTextForKey(TabOf(kind, tab).value));
    LateShowRankList();
}

void RankingListUI::LateShowRankList() {
    // `asked` is a copy of Type from the moment of the request, while `Type` inside the callback
    // is read when the response arrives.
    const auto show = [this, asked = Type](const Ref<Msg::RankS2C>& answer) {
        // Ignores the response if the player has opened another tab meanwhile.
        if (asked == Type) RankListS2CInfo(answer);
    };
    RankModel::GetRankC2SData(static_cast<int>(Type), 1, kLast, {this, show});
}

void RankingListUI::RankListS2CInfo(const Ref<Msg::RankS2C>& answer) {
    MyValue->SetText(OvrenUtils::GetStrForNumber(answer->myValue));
    // A place of 0 means that the player is outside the ranking, so a text replaces the number.
    PlayerRank->SetText(answer->myRank == 0 ? LocalizationMgr::GetTextForKey("UI.ExceedLimit")
                                            : std::to_string(answer->myRank));
    std::vector<Rank> lines;
    for (const auto& info : answer->ranks) lines.push_back({info, Type});
    NoRankData->SetActive(lines.empty());
    // Runs for an empty ranking too, so that no rows of the previous tab remain beside NoRankData.
    loopScrollRect->ClearCells();
    FillCells(loopScrollRect, lines);
}
