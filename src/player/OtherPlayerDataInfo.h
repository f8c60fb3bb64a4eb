#pragma once
#include "ui/windows/BaseUI.h"

class OvrenButton;
namespace engine {
class Image;
class Text;
}  // namespace engine

// Another player's profile, and what one can do about him.
class OtherPlayerDataInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [his uid]
    void CopyName();
    void OpenPrivataChat();
    void OpenOtherPlayerStatiscal();
    void ShieldingPlayer();
    void CancleShieldPlayer();
    void JoinAllianceInfo();

private:
    BOUND(OtherPlayerDataInfo)
    void OtherPlayerData(const Ref<Msg::OtherPlayerInfo>& info);
    void ShowRanks(const Msg::OtherPlayerInfo& info);
    void ShowAlliance(const Msg::OtherPlayerInfo& info);
    void GetBlackPlayerList(const Ref<Msg::ChatBlackList>& list);
    void ShowBlocked(bool isBlocked);
    void TellWhyNot();
    void Invite();
    Ref<Msg::PlayerBaseInfo> BaseInfo() const;

    Handle<Image> Icon;
    Handle<Text> playerName, PlayerLevel, CityLevel, AllPower, AllianceName;
    Handle<Text> PlayerLevelRanking, PlayerKillRanking, AllianceLevelRanking, AllianceKillRanking;
    Handle<SceneObject> AllianceInfo, AllianceInviter;  // whether he has one
    Handle<OvrenButton> ovrenButton;                    // invites him; gray when the player may not
    Handle<SceneObject> BlockPlayer, CancleBlockPlayer;

    Ref<Msg::OtherPlayerInfo> playerInfo;  // nothing until the server has answered
    Ref<Msg::ChatSender> playerList;       // his entry among those that are blocked; nothing: he is not
};
