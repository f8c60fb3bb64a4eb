#pragma once
#include "social/mail/window/MailInfomationShowBase.h"

// A mail of the game itself, with what is attached to it.
class MailInfomationShowSystem : public MailInfomationShowBase {
public:
    void ChangeData(const Ref<MailData>& data) override;

private:
    BOUND(MailInfomationShowSystem)
    void InitItems();

    Handle<Image> BackImage;
    Handle<Text> DescText, ReviveText;
    std::vector<Handle<SceneObject>> Objects;  // only for attachments
    Handle<SceneObject> group;
    OvrenUtils::Cells ItemCells;
};
