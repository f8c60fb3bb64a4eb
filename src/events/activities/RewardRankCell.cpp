/*
 * Shows one line of the reward list, with the ranks as the title and the items below. The line
 * must have its reward set, as CommonRewardRank does for its lines.
 */
#include "events/activities/RewardRankCell.h"

#include "city/bag/ItemInfoEntity.h"
#include "events/activities/LoopActivityRankEntity.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"

BIND(RewardRankCell, titleText, parent)

void RewardRankCell::ChangeData(int, const Value& item) {
    const auto line = item.As<LoopActivityRankEntity>();
    const int start = line.reward->start, end = line.reward->end;
    // A range of 1 to 1 becomes "1", and one of 4 to 10 becomes "4-10".
    const std::string places = start == end ? std::to_string(start) : fmt::format("{}-{}", start, end);
    titleText->SetText(LocalizationMgr::GetTextForKey(
        line.IsAllianceRank ? "UI.ActivityAllianceRanking" : "UI.ActivityRanking", {places}));
    OvrenUtils::AddItems(line.ListRewards(), parent, cellGos, CellName::NoItemName_cell);
}
