#pragma once

namespace engine {

// Settings for processing a camera's whole picture.
class ImageProfile : public Asset {
public:
    float saturation = 1, contrast = 1, brightness = 1;
    Color tint;
    float vignette = 0;  // how much darker the corners are
    float shine = 0;     // strength of the glow around bright things
    float blur = 0;      // 0 means sharp, 1 completely out of focus

    BOUND_RECORD(ImageProfile)
};

// Changes the finished picture of the camera on the same object. The canvases of the screen are drawn afterwards and
// stay unchanged.
class ImageEffect : public Component {
public:
    Ref<ImageProfile> profile;

private:
    BOUND(ImageEffect)
};

}  // namespace engine
