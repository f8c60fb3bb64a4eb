#pragma once
#include "ui/windows/UISounds.h"
#include "ui/windows/VisibleButtonManager.h"

// A button of the main screen that is there for a time. Models have it look again by its type.
class BaseActivityButton : public UISounds, public IButtonVisible {
public:
    ActivityButtonType GetButtonType() const final { return buttonType; }
    void UpdateButtonState() override {}
    virtual void OvrenUpdate(float /*delta*/) {}  // for those that count down

    void OnCreate() override;
    void OnDestroy() override;

private:
    BOUND(BaseActivityButton)
    ActivityButtonType buttonType = ActivityButtonType::BT_None;
};
