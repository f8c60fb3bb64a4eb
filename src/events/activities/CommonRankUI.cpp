/*
 * Fills the ranking window from the server's answer. ShowActRank turns each ranked player or
 * alliance into a line for the scroll list and picks out the player's own line on the way. That
 * line then supplies the score, the reward cells and the rank stored in serverActivity.
 */
#include "events/activities/CommonRankUI.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "events/activities/LoopActivityRankEntity.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(CommonRankUI, score, parent, OnShowRewardRank)

// Returns the first element of `rewards` whose ranks include `rank`, or nothing.
static Ref<Msg::RankReward> RewardFor(int rank, const auto& rewards) {
    // Both ends belong to the range: start 4 and end 10 cover ranks 4 and 10. If ranges overlap,
    // the order of the rewards decides.
    for (const Ref<Msg::RankReward>& reward : rewards)
        if (reward->start <= rank && rank <= reward->end) return reward;
    return nullptr;
}

void CommonRankUI::ShowActRank(const Msg::ActRankInfo& answer) {
    // The ids in the answer belong to alliances or to players, depending on the kind of ranking,
    // so the own id has to be of the same kind.
    const int64_t own = IsAllianceRank() ? Model<AllianceModel>()->GetAllianceInfo()->allianceId
                                         : Model<PlayerInfoModel>()->GetPlayerInfo()->uid;
    std::vector<LoopActivityRankEntity> lines;
    LoopActivityRankEntity mine;
    for (const auto& info : answer.ranks) {
        lines.push_back({.rankInfo = info,
                         .reward = RewardFor(info->rank, std::views::reverse(answer.reward)),
                         .IsAllianceRank = IsAllianceRank(),
                         .activityId = serverActivity->id});
        if (info->id == own) mine = {info, RewardFor(info->rank, answer.reward), IsAllianceRank()};
    }
    // If the answer doesn't contain the own id, mine stays empty: the rank becomes 0, the score
    // shows 0 and the rewards are hidden.
    serverActivity->rank = mine.rankInfo ? mine.rankInfo->rank : 0;
    FillCells(loopScrollRect, lines);

    score->Owner().SetActive(!IsOutside());
    score->SetText(
        LocalizationMgr::GetTextForKey(IsAllianceRank() ? "UI.ActivityAllianceNumber" : "UI.ActivityMyNumber",
                                       {mine.rankInfo ? mine.rankInfo->rankValue : 0}));
    parent->SetActive(bool(mine.reward));
    OvrenUtils::AddItems(mine.ListRewards(), parent, ItemCells, CellName::NoItemName_cell);
}

void CommonRankUI::OnShowRewardRank() { Change(UIName::UI_GMTRewardRank); }
