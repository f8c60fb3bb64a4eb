#pragma once

// Keeps whole panels clear of the notch, and of the margins that the debug menu has set.
class SetCanvasBounds : public Component {
public:
    void Ratio();
    void ApplySafeArea(const Rect& area);  // places the panels in this area of the screen, in pixels

    void OnCreate() override;

private:
    BOUND(SetCanvasBounds)
    std::vector<Handle<UIRect>> panels;
    Rect lastSafeArea;
};
