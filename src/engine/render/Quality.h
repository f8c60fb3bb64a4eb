#pragma once

namespace engine {

// Quality of the picture, from 0 (for an old phone) to 4.
class Quality {
public:
    static int Level();
    static void SetLevel(int level);

    // How the scene is drawn. This follows from the level and from the kind of graphics device.
    struct Settings {
        int shadowPixels;  // width and height of the shadow map; 0 means no shadows
        int samples;       // samples per pixel, for smooth edges; 0 means one
        bool smooths;      // whether edges are smoothed after drawing, which costs less than several samples
        bool isReduced;    // whether the scene is drawn in the smaller size `Resolution()`, then enlarged to the screen
    };
    static const Settings& Current();

    struct Size {
        int width = 1280, height = 720;
    };
    static Size Resolution();
    static void SetResolution(Size size);
};

}  // namespace engine
