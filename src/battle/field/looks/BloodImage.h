#pragma once
#include "engine/canvas/RawImage.h"

// A repeating pattern, such as that of a health bar. Inside a slider, it repeats once for each unit of the slider's
// value, so that the bar shows segments.
class BloodImage : public RawImage {
public:
    void SetPattern(std::string_view name);  // repeats the picture `name` from the folder UISprite_Path_Boss
    void RefreshUV();
    void OnCreate() override;

private:
    BOUND(BloodImage)
    std::string pattern;  // name of the pattern that is shown from the start
    Handle<Slider> BloodSlider;
};

// Keeps the pattern of a BloodImage fixed to the ground while its object moves.
class GridEffectController : public Component {
public:
    void OnFrame() override;

private:
    BOUND(GridEffectController)
    float ratio = 10;  // world units on the ground for each repetition of the pattern
};
