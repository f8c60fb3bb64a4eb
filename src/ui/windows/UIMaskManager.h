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

    // Returns the hole at this point; nothing if there is none, or if the second tap in a row hits the same hole.
    Handle<UIRect> OnClickScreen(Vector2 screenPoint);
    OvrenUiClickEvent GetClickEvent() { return {this, &UIMaskManager::OnClickScreen}; }

private:
    BOUND(UIMaskManager)
    std::vector<Handle<UIRect>> rectList;
    Handle<UIRect> lastHit_;
};
