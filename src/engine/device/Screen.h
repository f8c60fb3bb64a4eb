#pragma once

namespace engine {

// The surface that the game fills. Its size comes from the window or, without one, from the test.
class Screen {
public:
    static int Width();
    static int Height();
    static Vector2 Size() { return {static_cast<float>(Width()), static_cast<float>(Height())}; }
    static void SetSize(int width, int height);
    // Returns the part of the screen that no notch covers, in pixels from the lower left corner.
    static Rect SafeArea();
    // Sets the width of a notch on the left side of a phone's screen; desktops have none.
    static void SetNotch(int pixels);
    static Signal<>& OnResized();
};

}  // namespace engine
