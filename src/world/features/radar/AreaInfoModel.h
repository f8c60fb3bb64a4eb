#pragma once
#include "engine/text/Text.h"
#include "msg/all.h"
#include "net/BaseModel.h"
#include "ui/widgets/BaseItemData.h"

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
    void OnPlayerMove(const Msg::PlayerMove&) {}  // he stays in the area

    std::vector<Ref<Msg::PlayerBaseInfo>> infoValueList;  // in the order of their coming
};

// One of them in a list.
class SkyScanItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void ShowSocialHud();

private:
    BOUND(SkyScanItem)
    Handle<Text> playerName;
    Ref<Msg::PlayerBaseInfo> baseInfo;
};
