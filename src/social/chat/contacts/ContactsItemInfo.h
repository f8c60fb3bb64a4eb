#pragma once
#include "ui/widgets/BaseItemData.h"

class AllianceLogoImageGroup;

// A list cell that shows a player to whom a mail can be sent, or the whole alliance. Its index is that of the entry in
// ChatModel's contacts.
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
