#pragma once
#include "engine/controls/Control.h"

namespace engine {

class ToggleGroup;

// A switch that is on or off: a box to tick, or one of several tabs.
class Toggle : public Control {
public:
    Toggle();

    bool IsOn() const { return isOn_; }
    // Those who listen hear of it at once, but only of a real change. In a group, the one that was on goes off
    // first and says so; by then this one is on already.
    void SetOn(bool on);
    // Tells everyone as if it had changed, and leaves it as it is.
    void RaiseChange(bool on);

    BoundCalls change;      // what its template says; comes first
    Signal<bool> onChange;  // what code has added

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
    Handle<SceneObject> mark_, offMark_;  // shown while it is on, or off
    Handle<ToggleGroup> group_;
};

}  // namespace engine
