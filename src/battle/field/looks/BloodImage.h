#pragma once
#include "engine/canvas/RawImage.h"

namespace engine {
class Slider;
}

// A picture that repeats once for each unit of the slider that it fills, so that a bar reads as segments. Outside a
// slider it is a plain pattern.
class BloodImage : public RawImage {
public:
    void SetPattern(std::string_view name);  // `name`: a sprite in the folder UISprite_Path_Boss
    void RefreshUV();
    void OnCreate() override;

private:
    BOUND(BloodImage)
    std::string pattern;  // name of the first pattern
    Handle<Slider> BloodSlider;
};

// Lets the pattern of its object stay on the ground while the object moves over it.
class GridEffectController : public Component {
public:
    void OnFrame() override;

private:
    BOUND(GridEffectController)
    float ratio = 10;  // steps for each repetition
};
