#pragma once
#include "ui/windows/BaseUI.h"

class AllianceLogoImageGroup;
namespace engine {
class Text;
}

// The window of a player's card: the data that the caller has passed, and buttons for friends, blocking, mail and
// alliance.
class OtherPlayerInfoViewUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<Msg::PlayerBaseInfo>]
    void Contacts();
    void Shield();
    void SendPrivateMail();
    void Reinforce();
    void Report();
    void Alliance();

private:
    BOUND(OtherPlayerInfoViewUi)
    bool CanApply() const;   // the player can apply to the other one's alliance
    bool CanInvite() const;  // the player can invite the other one

    Handle<Text> playerName, playerId;
    Handle<SceneObject> alliancePart;
    Handle<Text> AllianceName, AlliancePos;
    Handle<AllianceLogoImageGroup> AllianceLogo;
    // The possible actions of the two buttons.
    Handle<SceneObject> AddFriendObj, DeleteFriend, AddBlackObj, DeleteBlack;
    Handle<SceneObject> ApplyOhterAlliacnce, JoinMineAliance;  // at most one is shown
    Ref<Msg::PlayerBaseInfo> playerBaseInfo;
};
