#pragma once
#include "net/BaseModel.h"

// The formations that the player has saved for marches: the heroes by their places, and how many soldiers of each kind.
class TeamInfoModel : public BaseModel {
public:
    using Soldiers = OrderedMap<int32_t, int32_t>;

    Ref<Msg::Team> GetTeamById(int index) const;  // the saved formation; nothing if there is none at this index

    // Saves a formation, unless it is unchanged. The id 0 stands for a place without a hero.
    void SetTeamInfo(int index, const std::vector<int32_t>& heroId, const Soldiers& soldiers);

    void InitAddServerMsgHandler() override;

private:
    void UpdateTeamInfo(const Ref<Msg::TeamInfo>& info) { TeamDataInfo = info; }
    void SetTeam(int index, const Msg::SetTeam& setTeam);

    Ref<Msg::TeamInfo> TeamDataInfo;
};
