#pragma once
#include "ui/widgets/OvrenUICenterOnChild.h"

namespace engine {
class Toggle;
}

// Pages side by side that are swiped, with a tab for each. It stands on their scroll view.
class SliderControl : public OvrenUICenterOnChild {
public:
    SliderControl();

    Signal<int> onSelect;  // a page has been chosen; also once more when its tab is tapped again

    void Select(int index);         // glides there
    void TogglesChange(int index);  // the same as a tap on its tab

    void OnCreate() override;

private:
    BOUND(SliderControl)
    void CenterChanged(int index) override;

    std::vector<Handle<Toggle>> Toggles;
};
