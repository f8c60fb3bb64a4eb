#pragma once
#include "ui/widgets/BaseItemData.h"

class AllianceLogoImageGroup;

// A player to whom a mail can be sent, or the whole alliance. The cell shows an entry of ChatModel's contacts.
class ContactsItemInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& data) override;

    Ref<Msg::PlayerBaseInfo> PlayerInfo;
    bool IsAllAllianceMail = false;

private:
    BOUND(ContactsItemInfo)

    Handle<Text> NamText, JobText;
    Handle<Image> Icon;
    Handle<SceneObject> IconObj;
    Handle<AllianceLogoImageGroup> Logo;
};
