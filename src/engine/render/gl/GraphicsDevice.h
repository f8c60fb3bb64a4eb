#pragma once

namespace engine {

// The graphics device that the window draws with. All sources in this folder need one; nothing else does.
class GraphicsDevice {
public:
    static bool IsReady();
    static bool IsSoftware();  // the processor does the work of a graphics card
    // Called once by the window, when its context exists.
    static void Start();
    // Called by the window when the context is a new one, as after a phone has taken the old one away in the
    // background. Nothing that was on the device is there any more.
    static void Reset();
    static int Resets();  // number of calls of Reset
};

}  // namespace engine
