#pragma once
#include <vector>

namespace engine {
class UIRect;
}

// The holes in a mask: areas that can be tapped although something lies over everything. The tip or window that
// lies there asks for the hole under a tap, and works what is in it.
class UIMaskManager : public Component {
public:
    using OvrenUiClickEvent = Delegate<Handle<UIRect>(Vector2 screenPoint)>;

    void AddClickArea(Handle<UIRect> area);
    void ClearAllClickArea();
    std::vector<Handle<UIRect>> LiveAreas();  // those that still exist, the oldest first

    // The hole at this point; nothing when there is none, or for the second tap in a row on the same one.
    Handle<UIRect> OnClickScreen(Vector2 screenPoint);
    OvrenUiClickEvent GetClickEvent() { return {this, &UIMaskManager::OnClickScreen}; }

private:
    BOUND(UIMaskManager)
    std::vector<Handle<UIRect>> rectList;
    Handle<UIRect> lastHit_;
};
