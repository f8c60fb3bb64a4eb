#pragma once

namespace engine {
class CanvasGroup;
}

// Returns whether a button or panel of the main screen covers a corner of this area of the screen, or whether the area
// reaches into the row of resources. `spared` is the share of its width and height that may be covered at each edge.
bool IsUnderButtons(Vector2 low, Vector2 high, float spared = 0);

// Fades an element that floats over the city out while a button or panel of the main screen covers a part of it,
// or while it would stand in the uppermost row. While a guide leads the player, the element stays visible, because the
// guide may point to it.
class HiddenUnderButtons : public Component {
public:
    void OnEnable() override;
    void OnLateFrame() override;

private:
    BOUND(HiddenUnderButtons)
    bool IsCovered() const;

    Handle<CanvasGroup> group_;
    bool isCovered_ = false;
    double nextLook_ = 0;  // game time of the next search for buttons
};
