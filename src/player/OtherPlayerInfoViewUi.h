#pragma once
#include "ui/windows/BaseUI.h"

class AllianceLogoImageGroup;

// The window with the card of another player. It shows the data with which it was opened, and buttons for friends,
// blocking, mail and alliance.
class OtherPlayerInfoViewUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<Msg::PlayerBaseInfo>]
    void Contacts();
    void Shield();
    void SendPrivateMail();
    void Reinforce();
    void Report();
    void Alliance();

private:
    BOUND(OtherPlayerInfoViewUi)
    bool CanApply() const;   // whether the player can apply to the alliance of the shown player
    bool CanInvite() const;  // whether the player can invite the shown player

    Handle<Text> playerName, playerId;
    Handle<SceneObject> alliancePart;
    Handle<Text> AllianceName, AlliancePos;
    Handle<AllianceLogoImageGroup> AllianceLogo;
    // Versions of the friend button and of the blocking button: to add and to remove. One of each pair is shown.
    Handle<SceneObject> AddFriendObj, DeleteFriend, AddBlackObj, DeleteBlack;
    // Buttons to apply to the shown player's alliance and to invite the player; at most one is shown.
    Handle<SceneObject> ApplyOhterAlliacnce, JoinMineAliance;
    Ref<Msg::PlayerBaseInfo> playerBaseInfo;
};
