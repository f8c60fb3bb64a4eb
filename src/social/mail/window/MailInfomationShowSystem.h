#pragma once
#include "social/mail/window/MailInfomationShowBase.h"

// The view of a system mail with its attachments.
class MailInfomationShowSystem : public MailInfomationShowBase {
public:
    void ChangeData(const Ref<MailData>& data) override;

private:
    BOUND(MailInfomationShowSystem)
    void InitItems();

    Handle<Image> BackImage;
    Handle<Text> DescText, ReviveText;
    std::vector<Handle<SceneObject>> Objects;  // elements that are visible only if the mail has attachments
    Handle<SceneObject> group;
    OvrenUtils::Cells ItemCells;
};
