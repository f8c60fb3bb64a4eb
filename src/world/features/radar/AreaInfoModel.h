#pragma once
#include "net/BaseModel.h"

// The other players whose cities stand near the player's own city.
class AreaInfoModel : public BaseModel {
public:
    Ref<Msg::PlayerBaseInfo> GetPlayerBaseInfoForIndex(int index) const;  // returns nothing if there are fewer players
    int GetTotalPlayerCount() const { return static_cast<int>(infoValueList.size()); }

    void InitAddServerMsgHandler() override;

private:
    void ReceiveArea(const Msg::AreaInfo& area);
    void OnPlayerEnterArea(const Msg::PlayerEnterArea& push);
    void OnPlayerLeaveArea(const Msg::PlayerLeaveArea& push);
    void OnPlayerMove(const Msg::PlayerMove&) {}  // does nothing: a player whose city has moved stays in the list

    // The other players, in the order in which the server has reported them.
    std::vector<Ref<Msg::PlayerBaseInfo>> infoValueList;
};
