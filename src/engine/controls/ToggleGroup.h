#pragma once

namespace engine {

class Toggle;

// Toggles of which only one is on at a time.
class ToggleGroup : public Component {
public:
    bool allowsNone = false;  // if true, the toggle that is on can be switched off

    Handle<Toggle> Chosen() const;  // the toggle that is on; null if there is none

private:
    BOUND(ToggleGroup)
    friend class Toggle;
    bool CanGoOff(const Toggle& toggle) const;
    void SwitchOffOthers(const Toggle& chosen);

    std::vector<Toggle*> toggles_;
};

}  // namespace engine
