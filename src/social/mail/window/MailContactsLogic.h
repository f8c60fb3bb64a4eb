#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class Toggle;
}

// Whom a letter can be written to. The one who is tapped goes to the window of the letter.
class MailContactsLogic : public BaseUI {
public:
    void InitUIData(const Values& list) override;  // [that window]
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
