#pragma once
#include "ui/windows/BaseUI.h"

// The menu beside another player, to send a mail, change the contacts or block the player. Parameters: the player's
// Ref<Msg::PlayerBaseInfo>, and the Handle<SceneObject> beside which the menu appears, or nothing.
class SocialContactManagerLogic : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void SetPos(float x, float y, float z);
    void ShowHud();

    void SendPrivateMail();
    void AddFriend();
    void RemoveFriend();
    void AddBlack();
    void RemoveBlack();

private:
    BOUND(SocialContactManagerLogic)

    std::vector<Handle<Button>> Buttons;
    Handle<SceneObject> ButtonsTransform;  // parent of the menu's buttons; its height fits the visible ones
    Ref<Msg::PlayerBaseInfo> playerBaseInfo;
};
