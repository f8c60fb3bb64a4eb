/*
 * Shows one line of a ranking's rewards: the places that it is for, and the items that they earn.
 */
#include "events/RewardRankCell.h"

#include "engine/text/Text.h"
#include "events/LoopActivityRankEntity.h"
#include "player/ItemInfoEntity.h"
#include "ui/CellName.h"
#include "ui/LocalizationMgr.h"

BIND(RewardRankCell, titleText, parent)
TEMPLATES(RewardRankCell, "RewardRank_cell")

void RewardRankCell::ChangeData(int, const Value& item) {
    const auto line = item.As<LoopActivityRankEntity>();
    const int start = line.reward->start, end = line.reward->end;
    // A reward for places 4 to 10 shows "4-10"; if both ends are 1, it shows just "1".
    const std::string places = start == end ? std::to_string(start) : fmt::format("{}-{}", start, end);
    titleText->SetText(LocalizationMgr::GetTextForKey(
        line.IsAllianceRank ? "UI.ActivityAllianceRanking" : "UI.ActivityRanking", {places}));
    OvrenUtils::AddItems(line.ListRewards(), parent, cellGos, CellName::NoItemName_cell);
}
