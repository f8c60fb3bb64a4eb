#pragma once

namespace engine {

// The graphics device that the window draws with. The game can also run without one, so check `IsReady` before using
// the other classes of this folder.
class GraphicsDevice {
public:
    static bool IsReady();
    static bool IsSoftware();  // whether the processor does the work of a graphics card
    // Called by the window after it has created the device's context.
    static void Start();
    // Called by the window when the system has replaced the context, for example while the game was in the background.
    // All data on the device is lost then.
    static void Reset();
    static int Resets();  // number of calls of Reset
};

}  // namespace engine
