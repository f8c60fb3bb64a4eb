#pragma once
#include "ui/windows/UISounds.h"
#include "ui/windows/VisibleButtonManager.h"

// A button of the main screen that is only shown at certain times, such as while an offer lasts. VisibleButtonManager
// updates the buttons of a type when their state may have changed.
class BaseActivityButton : public UISounds, public IButtonVisible {
public:
    ActivityButtonType GetButtonType() const final { return buttonType; }
    void UpdateButtonState() override {}
    // For buttons with a countdown. They are also an IOvrenTimeListener, and add themselves to OvrenTimeManager, which
    // then calls this once a second.
    virtual void OvrenUpdate(float /*delta*/) {}

    void OnCreate() override;
    void OnDestroy() override;

private:
    BOUND(BaseActivityButton)
    ActivityButtonType buttonType = ActivityButtonType::BT_None;
};
