/*
 * Lists the rewards of an event by rank, one line for each reward in the server's answer, and
 * leads to the ranking window UI_GMTRank.
 */
#include "events/activities/CommonRewardRank.h"

#include "events/activities/LoopActivityRankEntity.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIName.h"

BIND(CommonRewardRank, OnShowRank)

void CommonRewardRank::ShowActRank(const Msg::ActRankInfo& answer) {
    std::vector<LoopActivityRankEntity> lines;
    // The lines have no rankInfo, because they stand for ranges of ranks and not for holders.
    for (const auto& reward : answer.reward) lines.push_back({nullptr, reward, IsAllianceRank()});
    FillCells(loopScrollRect, lines);
}

void CommonRewardRank::OnShowRank() { Change(UIName::UI_GMTRank); }
