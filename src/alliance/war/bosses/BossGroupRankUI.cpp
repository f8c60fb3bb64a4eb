/*
 * Shows the ranking of the alliances and, apart from it, the place, score and prize of the
 * player's own alliance. InitUIData fills in the player's details at once and keeps the ranking in
 * rankInfos, which LateShowRankList reads shortly afterwards to build the rows. On its way through
 * the rows it picks out the player's alliance and passes it to ShowOwnPlace.
 */
#include "alliance/war/bosses/BossGroupRankUI.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/ActivityRewards.h"
#include "events/activities/LoopActivityRankEntity.h"
#include "gds/ActivityTaskRank.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"

BIND(BossGroupRankUI, headImage, nameText, allianceText, scoreText, badge, inAllianceGo, noAllianceGo, noDataGo,
     rewardRoot, rankScroll, maskManager, OpenHelpDetail)

// kBossPrizes: the group of this event's prizes in the table ActivityTaskRank. kWholeEvent: TaskId of the prizes for
// the ranks over the whole event.
static constexpr int kBossPrizes = 7, kWholeEvent = 0;

void BossGroupRankUI::InitUIData(const Values& parameters) {
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    const auto alliance = Model<AllianceModel>()->GetAllianceInfo();
    RoleModel::SetHeadImage(headImage, player->HeadId);
    nameText->SetText(OvrenUtils::CovrtToALlName(alliance->shortName, player->name));
    allianceText->SetText(Model<AllianceModel>()->GetAllianceAllName());
    rankInfos = parameters[0].As<Ref<Msg::ActRankInfo>>();
    // An empty alliance name stands for a player without an alliance. Exactly one of the two
    // objects is active.
    noAllianceGo->SetActive(alliance->name.empty());
    inAllianceGo->SetActive(!alliance->name.empty());
    CallAfter(0.1, &BossGroupRankUI::LateShowRankList);
}

// Fills the ranking. Ranks with a prize are listed even if no alliance holds them yet.
void BossGroupRankUI::LateShowRankList() {
    std::vector<LoopActivityRankEntity> lines;
    Ref<Msg::RankInfo> own;
    for (const auto& info : rankInfos->ranks) {
        lines.push_back(
            {.rankInfo = info, .IsAllianceRank = true, .activityId = kBossPrizes, .maskManager = maskManager});
        // The own alliance is recognised by its short name. If it isn't in the ranking, own stays
        // null, which ShowOwnPlace accepts.
        if (info->allianceShortName == Model<AllianceModel>()->GetAllianceInfo()->shortName) own = info;
    }
    // Adds rows without rankInfo until the last rank with a prize is reached. With 3 ranked
    // alliances and prizes that end at ranks 1, 3 and 10, the first two add nothing and the third
    // adds ranks 4 to 10. The new rank is the number of rows plus one, so the rows before it must
    // start at rank 1 and have no gaps.
    for (const auto& prize : Model<ActivityModel>()->GetTaskRewardsForRank(kBossPrizes, kWholeEvent))
        while (std::ssize(lines) < prize->GetEndRank())
            lines.push_back({.activityId = kBossPrizes, .rankIndex = static_cast<int>(lines.size()) + 1});
    noDataGo->SetActive(lines.empty());
    FillCells(rankScroll, lines);
    ShowOwnPlace(own);
}

void BossGroupRankUI::ShowOwnPlace(const Ref<Msg::RankInfo>& own) {
    // Rank 0 stands for an alliance that isn't ranked: its score is shown as 0 and the badge as
    // unranked.
    const int rank = own ? own->rank : 0;
    const auto prize = Model<ActivityModel>()->GetTaskRewardsForRank(kBossPrizes, kWholeEvent, rank);
    scoreText->SetText(OvrenUtils::GetStrForNumber(own ? own->rankValue : 0));
    ActivityRewards::Show(ActivityModel::RewardsOf(prize), rewardRoot, cellGos);
    rank == 0 ? badge->ShowUnranked() : badge->InitRankTitle(rank);
}

void BossGroupRankUI::OpenHelpDetail() {
    static constexpr int kRankingsHelp = 28;
    OpenHelp(kRankingsHelp);
}
