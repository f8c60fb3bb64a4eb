#pragma once
#include "engine/Component.h"

namespace engine {

// A look for the whole picture.
class ImageProfile : public Asset {
public:
    float saturation = 1, contrast = 1, brightness = 1;
    Color tint;
    float vignette = 0;  // how much darker the corners are
    float shine = 0;     // how far bright things outshine what is around them
    float blur = 0;      // 1: everything is out of focus

    BOUND_RECORD(ImageProfile)
};

// Changes the picture of the camera on the same object after everything has been drawn.
class ImageEffect : public Component {
public:
    Ref<ImageProfile> profile;

private:
    BOUND(ImageEffect)
};

}  // namespace engine
