#pragma once
#include "ui/windows/BaseUI.h"

// A small menu beside another player: write to him, keep him among the contacts, block him.
// Parameters: his Msg::PlayerBaseInfo, and the object beside which it stands, or nothing.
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
    Handle<SceneObject> ButtonsTransform;  // as high as its buttons are
    Ref<Msg::PlayerBaseInfo> playerBaseInfo;
};
