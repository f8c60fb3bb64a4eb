#pragma once
#include "msg/all.h"
#include "net/BaseModel.h"

// The other players in the area that the player looks at.
class AreaInfoModel : public BaseModel {
public:
    Ref<Msg::PlayerBaseInfo> GetPlayerBaseInfoForIndex(int index) const;  // nothing past the end
    int GetTotalPlayerCount() const { return static_cast<int>(infoValueList.size()); }

    void InitAddServerMsgHandler() override;

private:
    void ReceiveArea(const Msg::AreaInfo& area);
    void OnPlayerEnterArea(const Msg::PlayerEnterArea& push);
    void OnPlayerLeaveArea(const Msg::PlayerLeaveArea& push);
    void OnPlayerMove(const Msg::PlayerMove&) {}  // does nothing: the player stays in the list

    std::vector<Ref<Msg::PlayerBaseInfo>> infoValueList;  // in the order of arrival
};
