#pragma once

// The holes in a mask: areas that can be tapped although another element covers the screen. The covering tip or window
// asks for the hole under a tap, and presses the button in it.
class UIMaskManager : public Component {
public:
    using OvrenUiClickEvent = Delegate<Handle<UIRect>(Vector2 screenPoint)>;

    void AddClickArea(Handle<UIRect> area);
    void ClearAllClickArea();
    std::vector<Handle<UIRect>> LiveAreas();  // returns the areas whose elements still exist, the oldest first

    // Returns the hole at this point, or nothing if there is none. Of two taps in a row on the same hole, the second
    // returns nothing.
    Handle<UIRect> OnClickScreen(Vector2 screenPoint);
    OvrenUiClickEvent GetClickEvent() { return {this, &UIMaskManager::OnClickScreen}; }

private:
    BOUND(UIMaskManager)
    std::vector<Handle<UIRect>> rectList;
    Handle<UIRect> lastHit_;
};
