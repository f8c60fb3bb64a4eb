/*
 * Turns the rewards of a ranking into the lines of a scroll list, and leads on to the ranking
 * window.
 */
#include "events/CommonRewardRank.h"

#include "events/LoopActivityRankEntity.h"
#include "ui/LoopScrollRect.h"
#include "ui/UIName.h"

BIND(CommonRewardRank, OnShowRank)
TEMPLATES(CommonRewardRank, "ActivityCommonRankingReward_win")

void CommonRewardRank::ShowActRank(const Msg::ActRankInfo& answer) {
    std::vector<LoopActivityRankEntity> lines;
    // Each line carries the alliance flag, because the cell picks its title by it.
    for (const auto& reward : answer.reward) lines.push_back({nullptr, reward, IsAllianceRank()});
    FillCells(loopScrollRect, lines);
}

void CommonRewardRank::OnShowRank() { Change(UIName::UI_GMTRank); }
