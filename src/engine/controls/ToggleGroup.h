#pragma once
#include "engine/Component.h"

namespace engine {

class Toggle;

// Toggles of which only one is on at a time.
class ToggleGroup : public Component {
public:
    bool allowsNone = false;  // the player can switch off the toggle that is on

    Handle<Toggle> Chosen() const;  // the toggle that is on; null if there is none

private:
    BOUND(ToggleGroup)
    friend class Toggle;
    bool CanGoOff(const Toggle& toggle) const;
    void SwitchOffOthers(const Toggle& chosen);

    std::vector<Toggle*> toggles_;
};

}  // namespace engine
