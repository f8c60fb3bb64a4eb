#pragma once

namespace engine {

// The graphics device that the window draws with. All sources in this folder need one; nothing else does.
class GraphicsDevice {
public:
    static bool IsReady();
    static bool IsSoftware();  // the processor does the work of a graphics card
    // Called once by the window, when its context exists; it is there until the program ends.
    static void Start();
};

}  // namespace engine
