/*
 * Shows an entry of a ranking of players or alliances and opens its details. ChangeData keeps the
 * entry in `rank`, because OpenPlayerInfo needs its type to know whether the id means an alliance
 * or a player.
 */
#include "player/RankListInfoCell.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RankModel.h"
#include "player/RoleModel.h"
#include "ui/windows/UIManager.h"

BIND(RankListInfoCell, Rank1, Rank2, Rank3, Number, PlayerList, AllianceList, Icon, PlayName, AllianceName, Fighting,
     OpenPlayerInfo)

void RankListInfoCell::ChangeData(int, const Value& item) {
    rank = item.As<Rank>();
    const Msg::RankInfo& info = *rank.rankinfo;
    // `medal` runs from 1 to 3 along the objects: rank 2 shows only Rank2, while rank 4 hides all
    // three and shows its number instead.
    for (int medal = 1; const auto& object : {Rank1, Rank2, Rank3}) object->SetActive(info.rank == medal++);
    Number->SetText(info.rank > 3 ? std::to_string(info.rank) : "");
    Fighting->SetText(OvrenUtils::GetStrForNumber(info.rankValue));

    const bool isAlliance = IsOfAlliances(rank.Type);
    AllianceList->Owner().SetActive(isAlliance);
    if (isAlliance) AllianceList->InitLogo(info.allianceLogo);
    PlayerList->SetActive(!isAlliance);
    if (!isAlliance) RoleModel::SetHeadImage(Icon, info.playerHead);
    PlayName->SetText(
        OvrenUtils::CovrtToALlName(info.allianceShortName, isAlliance ? info.allianceName : info.playerName));
    // The second line is a player's name for an alliance and the alliance's name for a player; it
    // is hidden if empty.
    const std::string& secondLine = isAlliance ? info.playerName : info.allianceName;
    AllianceName->SetText(secondLine);
    AllianceName->Owner().SetActive(!secondLine.empty());
}

void RankListInfoCell::OpenPlayerInfo() {
    const int64_t id = rank.rankinfo->id;
    if (IsOfAlliances(rank.Type)) return RankModel::GetAllianceData(id, &RankModel::OpenAlliance);
    // The player's own entry only brings up a notice, not the window for other players.
    if (Model<PlayerInfoModel>()->IsMe(id)) return UIManager::ShowNoticeByLangueKey("Tips.RankingList1");
    UIManager::OpenMenuUI(UIName::UI_OtherPlayerInfo_win, {id});
}
