#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class InputField;
}

// Where officers write what all members should read.
class AllianceNoticeEditUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ReleaseNotice();

private:
    BOUND(AllianceNoticeEditUi)
    Handle<InputField> NoticeInputField;
};
