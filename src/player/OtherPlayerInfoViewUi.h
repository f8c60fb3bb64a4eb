#pragma once
#include "ui/windows/BaseUI.h"

class AllianceLogoImageGroup;
namespace engine {
class Text;
}

// A player's card: who he is, as far as the one who opens it knows, and what one can do about him.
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
    bool CanApply() const;   // to his alliance
    bool CanInvite() const;  // him, into the player's own

    Handle<Text> playerName, playerId;
    Handle<SceneObject> alliancePart;
    Handle<Text> AllianceName, AlliancePos;
    Handle<AllianceLogoImageGroup> AllianceLogo;
    Handle<SceneObject> AddFriendObj, DeleteFriend, AddBlackObj, DeleteBlack;  // what the two buttons offer
    Handle<SceneObject> ApplyOhterAlliacnce, JoinMineAliance;                  // one of them at most
    Ref<Msg::PlayerBaseInfo> playerBaseInfo;
};
