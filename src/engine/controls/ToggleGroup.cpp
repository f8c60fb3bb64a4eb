#include "engine/controls/ToggleGroup.h"

#include "engine/controls/Toggle.h"

namespace engine {

BIND(ToggleGroup, allowsNone)

Handle<Toggle> ToggleGroup::Chosen() const {
    for (Toggle* toggle : toggles_)
        if (toggle->IsOn()) return toggle;
    return nullptr;
}

bool ToggleGroup::CanGoOff(const Toggle& toggle) const {
    return allowsNone ||
           std::ranges::any_of(toggles_, [&](const Toggle* other) { return other != &toggle && other->IsOn(); });
}

void ToggleGroup::SwitchOffOthers(const Toggle& chosen) {
    const std::vector<Toggle*> toggles = toggles_;
    for (Toggle* toggle : toggles)
        if (toggle != &chosen && toggle->IsAlive()) toggle->SetOn(false);
}

}  // namespace engine
