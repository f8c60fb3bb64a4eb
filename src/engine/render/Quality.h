#pragma once

namespace engine {

// Quality of the picture, from 0 (for an old phone) to 4.
class Quality {
public:
    static int Level();
    static void SetLevel(int level);

    // What the graphics device has to do at a level.
    struct Settings {
        int shadowPixels;  // width and height of the shadow map; 0 means no shadows
        int samples;       // samples per pixel, for smooth edges; 0 means one
        bool smooths;      // smooths edges after drawing, which costs less than several samples
        bool isReduced;    // the scene is drawn in the size of `Resolution`, then stretched to the screen
    };
    static const Settings& Current();

    struct Size {
        int width = 1280, height = 720;
    };
    static Size Resolution();
    static void SetResolution(Size size);
};

}  // namespace engine
