#include "city/troops/TeamInfoModel.h"

#include "core/OvrenUtils.h"
#include "net/OvrenNetworkManager.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

namespace {

std::map<int32_t, int32_t> CountsOf(const std::vector<Ref<Msg::Troop>>& troops) {
    std::map<int32_t, int32_t> counts;
    for (const auto& troop : troops) counts[troop->troopId] = troop->count;
    return counts;
}

bool IsSame(const Msg::Team& saved, const Msg::SetTeam& team) {
    std::vector<int32_t> heroes = saved.hero;
    heroes.resize(std::max(heroes.size(), team.heroId.size()));
    return heroes == team.heroId && CountsOf(saved.troops) == CountsOf(team.troops);
}

}  // namespace

void TeamInfoModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&TeamInfoModel::UpdateTeamInfo); }

Ref<Msg::Team> TeamInfoModel::GetTeamById(int index) const {
    if (TeamDataInfo)
        for (const auto& team : TeamDataInfo->teams)
            if (team->teamId == index) return team;
    return nullptr;
}

void TeamInfoModel::SetTeamInfo(int index, const std::vector<int32_t>& heroId, const Soldiers& soldiers) {
    Msg::SetTeam team{.teamId = index, .heroId = heroId};
    for (const auto& [kind, count] : soldiers)
        if (count > 0) team.troops.push_back(MakeRef(Msg::Troop{.troopId = kind, .count = count}));
    const auto before = GetTeamById(index);
    if (before && IsSame(*before, team)) return;

    SetTeam(index, team);
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::SetTeam, team, [this, before, hoped = GetTeamById(index)](const Msg::Result& answer) {
            if (answer.errorCode <= 0) return UIManager::ShowNoticeByLangueKey("Tips.StorageSuccess");
            // If the server refuses the formation, restores the previous one. Otherwise the refused formation would
            // count as saved and couldn't be saved again. If the player has saved a newer formation meanwhile, that
            // stays.
            if (std::erase(TeamDataInfo->teams, hoped) > 0 && before) TeamDataInfo->teams.push_back(before);
            OvrenUtils::ErrorCodeShow(answer.errorCode);
        });
}

void TeamInfoModel::SetTeam(int index, const Msg::SetTeam& setTeam) {
    if (!TeamDataInfo) TeamDataInfo = MakeRef<Msg::TeamInfo>();
    auto& teams = TeamDataInfo->teams;
    std::erase_if(teams, [index](const auto& other) { return other->teamId == index; });
    teams.push_back(MakeRef(Msg::Team{.teamId = index, .hero = setTeam.heroId, .troops = setTeam.troops}));
}
