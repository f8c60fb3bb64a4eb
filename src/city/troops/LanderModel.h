#pragma once
#include "city/troops/TeamData.h"
#include "net/BaseModel.h"

// The presets that pair a hero with soldiers in a lander. The server tells of none and knows no landers, so there are
// only those that a screen adds. The formations of the march screens are in TeamInfoModel.
class LanderModel : public BaseModel {
public:
    using Team = Ref<TeamData>;
    enum : int { kEditsHero = 2, kEditsTroop = 3 };

    std::vector<Team> teamList;

    int GetOwnLanderCount() const { return static_cast<int>(teamList.size()); }
    Team GetTeamDataForIndex(int index) const;    // nothing beyond the list
    Team GetTeamDataForTeamId(int teamId) const;  // the last one of that number
    std::vector<Team> GetIdleTeams() const;       // those with a hero and soldiers, the idle ones first
    int GetTeamsCapacity() const;                 // the space that their soldiers take

    int GetLanderSpace(int /*landerId*/) const { return 0; }
    int GetLanderCount() const { return 0; }
    int GetMarchMaxLander() const { return 0; }

    // ---- The heroes who are in no preset

    void InitEditHeroList() { InitEditData(); }
    void InitEditData();
    int GetHeroIdForIndex(int index) const;  // 0 beyond the list

    // ---- Editing

    void EditLanderHeroData(int heroId, const Team& data);
    void EditLanderTroopData(int troopId, const Team& data) const;  // as many as there are and as fit
    void EditLander(int id, const Team& data, int uiType);          // one of the two, and the server keeps it

    void InitAddServerMsgHandler() override {}

private:
    std::vector<int> editHeroListIds;
};
