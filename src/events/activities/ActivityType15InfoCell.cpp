#include "events/activities/ActivityType15InfoCell.h"

#include "city/bag/ItemInfoEntity.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "player/PlayerInfoModel.h"
#include "player/RankModel.h"
#include "player/RoleModel.h"
#include "ui/widgets/CellName.h"
#include "ui/windows/UIManager.h"

BIND(ActivityType15InfoCell, rankText, icon, nameText, valueText, parent, OnClickPlayer)
TEMPLATES(ActivityType15InfoCell, "ActivityType15Info_cell")

void ActivityType15InfoCell::ChangeData(int, const Value& item) {
    entity = item.As<LoopActivityRankEntity>();
    const Msg::RankInfo& info = *entity.rankInfo;
    rankText->SetText(std::to_string(info.rank));
    icon->Owner().SetActive(!entity.IsAllianceRank);
    if (!entity.IsAllianceRank) RoleModel::SetHeadImage(icon, info.playerHead);
    nameText->SetText(OvrenUtils::CovrtToALlName(info.allianceShortName,
                                                 entity.IsAllianceRank ? info.allianceName : info.playerName));
    valueText->SetText(OvrenUtils::GetStrForNumber(info.rankValue));
    OvrenUtils::AddItems(entity.ListRewards(), parent, cellGos, CellName::NoItemName_cell);
}

void ActivityType15InfoCell::OnClickPlayer() {
    if (!entity.IsAllianceRank) return PlayerInfoModel::CheckOtherInfo(entity.rankInfo->id);
    RankModel::GetAllianceData(entity.rankInfo->id, [](const Ref<Msg::AllianceInfo>& alliance) {
        if (alliance) UIManager::OpenPopupByName(UIName::UI_AllianceInfo_win, {alliance});
    });
}
