#pragma once
#include "net/BaseModel.h"

// The player's own record, read by nearly every part of the game.
class PlayerInfoModel : public BaseModel {
public:
    PlayerInfoModel() { areaId_ = -1; }

    // Requests go to the login service until the login has succeeded, then to the player's area.
    static std::string GetRouteName(std::string_view route);
    static void SetLoginResultForAreaId(int id) { areaId_ = id; }

    const Ref<Msg::PlayerInfo>& GetPlayerInfo() const { return mPlayerInfo; }  // nothing until the server has sent it
    bool GetFTE() const { return mPlayerInfo->fteStep != -1; }                 // the tutorial goes on
    const Ref<Msg::PlayerBaseInfo>& GetPlayerBaseInfo() const { return MPlayerBaseInfo; }  // how others see him
    void ReceivePlayerInfoMessage(const Ref<Msg::PlayerInfo>& info);
    void ReceivePlayerBaseInfoMessage(const Ref<Msg::PlayerBaseInfo>& info) { MPlayerBaseInfo = info; }

    void InitAddServerMsgHandler() override;

private:
    static inline int areaId_ = -1;  // -1: not logged in

    Ref<Msg::PlayerInfo> mPlayerInfo;
    Ref<Msg::PlayerBaseInfo> MPlayerBaseInfo;
};
