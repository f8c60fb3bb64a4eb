#pragma once

namespace engine {

// How much work goes into the picture, from 0 (an old phone) to 4.
class Quality {
public:
    static int Level();
    static void SetLevel(int level);

    // What the level means.
    struct Settings {
        int shadowPixels;  // along one side of what the sun sees; 0: no shadows
        int samples;       // for each pixel, so that edges look smooth
        bool smooths;      // edges afterwards, which costs less
        bool isReduced;    // the scene is drawn in the size below, and stretched to the screen
    };
    static const Settings& Current();

    struct Size {
        int width = 1280, height = 720;
    };
    static Size Resolution();
    static void SetResolution(Size size);
};

}  // namespace engine
