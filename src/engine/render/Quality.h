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
        int mostRows;      // of pixels that are drawn of the scene, before it is stretched to the screen; 0: all
    };
    static const Settings& Current();
};

}  // namespace engine
