#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window with the players to whom a letter can be sent. The selected player is passed to the window in which the
// letter is written.
class MailContactsLogic : public BaseUI {
public:
    void InitUIData(const Values& list) override;  // `list`: [the window in which the letter is written]
    void ShowAllianceMembers(bool check);
    void ShowFriendContacts(bool check);

private:
    BOUND(MailContactsLogic)
    void InitAllianceMembers();
    void ShowContacts(int type);
    void ShowMailDetail(Handle<BaseItemData> itemData);

    std::vector<Handle<Toggle>> Toggles;
    Handle<LoopScrollRect> scrollView;
    Handle<SceneObject> NoContects, NoContectsType0, NoContectsType1;
    Handle<BaseUI> parentBaseUi;
};
