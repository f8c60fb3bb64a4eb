#pragma once
#include "city/troops/TeamData.h"
#include "net/BaseModel.h"

// The presets that pair a hero with soldiers in a lander. The server sends no presets and no landers, so the list only
// contains what a screen adds. The formations of the march screens are in TeamInfoModel.
class LanderModel : public BaseModel {
public:
    using Team = Ref<TeamData>;
    enum : int { kEditsHero = 2, kEditsTroop = 3 };

    std::vector<Team> teamList;

    int GetOwnLanderCount() const { return static_cast<int>(teamList.size()); }
    Team GetTeamDataForIndex(int index) const;  // returns the preset at this index; nothing beyond the end of the list
    Team GetTeamDataForTeamId(int teamId) const;  // the last preset with this id
    std::vector<Team> GetIdleTeams() const;       // presets with a hero and soldiers, idle ones first
    int GetTeamsCapacity() const;                 // the space that the soldiers of all presets take

    int GetLanderSpace(int /*landerId*/) const { return 0; }
    int GetLanderCount() const { return 0; }
    int GetMarchMaxLander() const { return 0; }

    // ---- The heroes that no preset contains

    void InitEditHeroList() { InitEditData(); }
    void InitEditData();
    int GetHeroIdForIndex(int index) const;  // returns the id of the hero at this index; 0 beyond the end of the list

    // ---- Editing

    void EditLanderHeroData(int heroId, const Team& data);
    // Puts soldiers of this kind into the preset: as many as the player has and as fit into the lander.
    void EditLanderTroopData(int troopId, const Team& data) const;
    // Puts the hero or the kind of soldiers `id` into the preset, as `uiType` says, and sends the preset to the server.
    void EditLander(int id, const Team& data, int uiType);

private:
    std::vector<int> editHeroListIds;
};
