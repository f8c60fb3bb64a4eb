#pragma once
#include "engine/controls/Control.h"

namespace engine {

class ToggleGroup;

// A switch that is on or off: a box to tick, or one of several tabs.
class Toggle : public Control {
public:
    Toggle();

    bool IsOn() const { return isOn_; }
    // Switches the toggle on or off. If that changes it, calls the listeners at once. In a group, the toggle that was
    // on is switched off first and calls its own listeners; the new one is already on then. The only toggle of a group
    // that is on can't be switched off, unless the group has `allowsNone`.
    void SetOn(bool on);
    // Calls the listeners as if the toggle had changed, but doesn't change it.
    void RaiseChange(bool on);

    BoundCalls change;      // calls that the XML file defines; they run before `onChange`
    Signal<bool> onChange;  // listeners added by code

    Handle<ToggleGroup> Group() const { return group_; }
    void SetGroup(Handle<ToggleGroup> group);

    void OnCreate() override;
    void OnDestroy() override;
    void OnPointerClick(const PointerEvent&) override;
    void OnSubmit() override;

private:
    BOUND(Toggle)
    void ShowMark();

    bool isOn_ = false;
    Handle<SceneObject> mark_, offMark_;  // `mark_` is shown while the toggle is on, `offMark_` while it is off
    Handle<ToggleGroup> group_;
};

}  // namespace engine
