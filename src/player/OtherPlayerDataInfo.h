#pragma once
#include "ui/windows/BaseUI.h"

class OvrenButton;

// The window of another player's profile, with buttons for chat, blocking and invitations.
class OtherPlayerDataInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [uid of the other player]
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

    Handle<Image> Icon, ship;
    Handle<Text> titleText, playerName, PlayerLevel, CityLevel, AllPower, AllianceName;
    Handle<Text> PlayerLevelRanking, PlayerKillRanking, AllianceLevelRanking, AllianceKillRanking;
    // AllianceInfo is shown for players with an alliance, AllianceInviter for players without one.
    Handle<SceneObject> AllianceInfo, AllianceInviter;
    Handle<OvrenButton> ovrenButton;  // invites the other player; gray if the player may not invite anybody
    Handle<SceneObject> BlockPlayer, CancleBlockPlayer;

    Ref<Msg::OtherPlayerInfo> playerInfo;  // the shown player; nothing until the server has answered
    Ref<Msg::ChatSender> playerList;       // entry in the list of blocked players; nothing: not blocked
};
