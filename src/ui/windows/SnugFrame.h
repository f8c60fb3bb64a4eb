#pragma once

// Makes a window just high enough for its content, at most as high as in its template. While the window is open, it
// only grows. So nothing moves away from the finger when the player selects a tab with less content.
class SnugFrame : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;

private:
    BOUND(SnugFrame)
    float HeightNeeded() const;

    Handle<UIRect> content;  // the element that contains everything below the title
    float fullHeight_ = 0, height_ = 0;
};
