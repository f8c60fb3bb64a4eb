#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class InputField;
}

// The window in which officers write the notice for all members.
class AllianceNoticeEditUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ReleaseNotice();

private:
    BOUND(AllianceNoticeEditUi)
    Handle<InputField> NoticeInputField;
};
