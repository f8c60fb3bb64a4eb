#pragma once
#include <vector>

namespace engine {
class UIRect;
}

// The holes in a mask: areas that can be tapped although another element covers the screen. The covering tip or window
// asks for the hole under a tap, and presses the button in it.
class UIMaskManager : public Component {
public:
    using OvrenUiClickEvent = Delegate<Handle<UIRect>(Vector2 screenPoint)>;

    void AddClickArea(Handle<UIRect> area);
    void ClearAllClickArea();
    std::vector<Handle<UIRect>> LiveAreas();  // existing areas, the oldest first

    // The hole at this point; nothing when there is none, or for the second tap in a row on the same one.
    Handle<UIRect> OnClickScreen(Vector2 screenPoint);
    OvrenUiClickEvent GetClickEvent() { return {this, &UIMaskManager::OnClickScreen}; }

private:
    BOUND(UIMaskManager)
    std::vector<Handle<UIRect>> rectList;
    Handle<UIRect> lastHit_;
};
