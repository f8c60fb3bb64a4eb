#pragma once

namespace engine {
class RoundedPanel;
}

// Makes a window just high enough for its content, at most as high as in its template. Once the window has appeared, it
// only grows. So nothing moves away from the finger when the player selects a tab with less content. If a list arrives
// later than that, the window keeps its full height, because it would jump otherwise. If much space stays free below
// the content, a bright picture fills it.
//
// A window that covers less than half of the screen has no picture: texts fill it, and would cut the picture anywhere.
class SnugFrame : public Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnLateFrame() override;

private:
    BOUND(SnugFrame)
    bool AwaitsList() const;
    void SetHeight(float height);
    void ShowPicture(float freeHeight);

    Handle<UIRect> content;  // the element that contains everything below the title
    float fullHeight_ = 0, height_ = 0;
    Handle<RoundedPanel> floor;  // the picture behind the content
    Handle<UIRect> view;         // the picture in the free space below the content
    double openedAt_ = 0;        // in real time
};
