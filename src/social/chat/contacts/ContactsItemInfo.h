#pragma once
#include "ui/widgets/BaseItemData.h"

class AllianceLogoImageGroup;

// Somebody to whom a mail can be written, or the whole alliance: a row of ChatModel's contacts.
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
