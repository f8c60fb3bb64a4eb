#pragma once
#include "social/mail/MailData.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

// A list row with a mail of MailModel's current list. When the list is filled, the row of the open mail selects itself,
// or the first row if no mail is open.
class MailInfoItem : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& obj) override;
    void OnClick() override;
    void OnToggle(bool isDelet);
    std::string GetMailId() const { return mailData ? mailData->mail->Id : ""; }

private:
    BOUND(MailInfoItem)
    void ShowReadState();
    void ShowToggle(bool isShow);

    Handle<Text> NameText, TimeText;
    Handle<Image> MailIcon;
    Handle<SceneObject> RimObj, ItemsObj, CanmoveTransform;
    Handle<Toggle> ToggleBtn;
    Ref<MailData> mailData;
};
