#pragma once
#include "ui/windows/UISounds.h"
#include "ui/windows/VisibleButtonManager.h"

// A button of the main screen that is only shown at certain times, such as while an offer lasts. Models can update it
// by its type.
class BaseActivityButton : public UISounds, public IButtonVisible {
public:
    ActivityButtonType GetButtonType() const final { return buttonType; }
    void UpdateButtonState() override {}
    virtual void OvrenUpdate(float /*delta*/) {}  // does nothing; buttons with a countdown override it

    void OnCreate() override;
    void OnDestroy() override;

private:
    BOUND(BaseActivityButton)
    ActivityButtonType buttonType = ActivityButtonType::BT_None;
};
