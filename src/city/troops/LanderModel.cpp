#include "city/troops/LanderModel.h"

#include "city/troops/TroopModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"

LanderModel::Team LanderModel::GetTeamDataForIndex(int index) const {
    return index >= 0 && index < GetOwnLanderCount() ? teamList[index] : nullptr;
}

LanderModel::Team LanderModel::GetTeamDataForTeamId(int teamId) const {
    for (const Team& team : std::views::reverse(teamList))
        if (team->teamId == teamId) return team;
    return nullptr;
}

std::vector<LanderModel::Team> LanderModel::GetIdleTeams() const {
    std::vector<Team> teams;
    for (const Team& team : teamList)
        if (team->heroId > 0 && team->troopId > 0) teams.push_back(team);
    std::ranges::stable_sort(teams, [](const Team& a, const Team& b) { return a->CompareTo(*b) < 0; });
    return teams;
}

int LanderModel::GetTeamsCapacity() const {
    int capacity = 0;
    for (const Team& team : teamList)
        if (team->troopId > 0)
            capacity += ArmyManager::Instance()->GetDataByID(team->troopId)->GetCapacity() * team->troopCount;
    return capacity;
}

void LanderModel::InitEditData() {
    editHeroListIds = Model<HeroModel>()->GetOwnHeroIds();
    for (const Team& team : teamList) std::erase(editHeroListIds, team->heroId);
}

int LanderModel::GetHeroIdForIndex(int index) const {
    return index >= 0 && index < std::ssize(editHeroListIds) ? editHeroListIds[index] : 0;
}

void LanderModel::EditLanderHeroData(int heroId, const Team& data) {
    data->heroId = heroId;
    InitEditData();
}

void LanderModel::EditLanderTroopData(int troopId, const Team& data) const {
    const auto unit = Model<TroopModel>()->GetTroopAttributeForId(troopId);
    const int fitting = unit->baseCapacity > 0 ? GetLanderSpace(data->landerId) / unit->baseCapacity : 0;
    data->troopCount = std::min(unit->count, fitting);
    data->troopId = troopId;
}

void LanderModel::EditLander(int id, const Team& data, int uiType) {
    if (uiType == kEditsTroop) EditLanderTroopData(id, data);
    if (uiType == kEditsHero) EditLanderHeroData(id, data);
    Msg::SetTeam request{.teamId = data->teamId, .heroId = {data->heroId}};
    if (data->troopCount > 0)
        request.troops = {MakeRef(Msg::Troop{.troopId = data->troopId, .count = data->troopCount})};
    SendOrder(request, {});
}
