/*
 * Shows a menu for one player and passes the chosen action on to ChatModel or to the window for
 * writing mails. InitUIData must store the player before ShowHud picks the buttons. Each action
 * closes the menu first, so the buttons needn't be refreshed after a change.
 */
#include "social/chat/contacts/SocialContactManagerLogic.h"

#include "net/ModelManager.h"
#include "social/chat/ChatModel.h"
#include "ui/windows/UIManager.h"

BIND(SocialContactManagerLogic, Buttons, ButtonsTransform, SendPrivateMail, AddFriend, RemoveFriend, AddBlack,
     RemoveBlack)

void SocialContactManagerLogic::InitUIData(const Values& parameters) {
    playerBaseInfo = parameters.at(0).As<Ref<Msg::PlayerBaseInfo>>();
    if (const auto anchor = parameters.at(1).Or(Handle<SceneObject>())) {
        const Vector3 place = anchor->Position();
        SetPos(place.x, place.y, place.z);
    }
    ShowHud();
}

void SocialContactManagerLogic::SetPos(float x, float y, float z) { ButtonsTransform->SetPosition({x, y, z}); }

void SocialContactManagerLogic::ShowHud() {
    const bool isKnown = Model<ChatModel>()->IsInWhite(playerBaseInfo->uid),
               isBlocked = Model<ChatModel>()->IsInBlack(playerBaseInfo->uid);
    // The flags follow the order of `Buttons`: mail, remove contact, add contact, unblock last,
    // block before it. A contact who isn't blocked gives true, true, false, true, false, so three
    // buttons are visible.
    for (int i = 0; const bool isShown : {true, isKnown, !isKnown, !isBlocked, isBlocked})
        Buttons.at(i++)->Owner().SetActive(isShown);
}

void SocialContactManagerLogic::SendPrivateMail() {
    CloseOnlyInCode();
    UIManager::OpenMenuUI(UIName::UI_MailWrite, {playerBaseInfo});
}

void SocialContactManagerLogic::AddFriend() {
    CloseOnlyInCode();
    Model<ChatModel>()->AddFriendList(playerBaseInfo);
}

void SocialContactManagerLogic::RemoveFriend() {
    CloseOnlyInCode();
    Model<ChatModel>()->RemoveFriendList(playerBaseInfo);
}

void SocialContactManagerLogic::AddBlack() {
    CloseOnlyInCode();
    Model<ChatModel>()->AddBlackList(playerBaseInfo);
}

void SocialContactManagerLogic::RemoveBlack() {
    CloseOnlyInCode();
    Model<ChatModel>()->RemoveBlackList(playerBaseInfo);
}
