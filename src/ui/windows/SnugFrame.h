#pragma once

namespace engine {
class UIRect;
}

// Makes a window no higher than what is in it, at most as high as its template says. As long as the window is open, it
// only grows: nothing moves away from a finger when a tab with less in it is chosen.
class SnugFrame : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;

private:
    BOUND(SnugFrame)
    float HeightNeeded() const;

    Handle<UIRect> content;  // all that stands below the title
    float fullHeight_ = 0, height_ = 0;
};
