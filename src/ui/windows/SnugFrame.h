#pragma once

// Makes a window just high enough for its content, at most as high as in its template. Once the window has appeared, it
// only grows. So nothing moves away from the finger when the player selects a tab with less content. If a list arrives
// later than that, the window keeps its full height, because it would jump otherwise.
class SnugFrame : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;

private:
    BOUND(SnugFrame)
    bool AwaitsList() const;
    float HeightNeeded() const;

    Handle<UIRect> content;  // the element that contains everything below the title
    float fullHeight_ = 0, height_ = 0;
    double openedAt_ = 0;  // in real time
};
