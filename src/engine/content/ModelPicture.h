#pragma once
#include "engine/content/Template.h"
#include "engine/render/Sprite.h"

namespace engine {

// How a model is photographed.
struct ModelView {
    Vector3 angles{0};  // of the camera; from wherever it looks, the sun stands as in the city
    float shown = 1;    // how much there is to see of the model's height, from its top
    std::string face;   // or only the part of that name, with some of what is round it
    int pixels = 320;   // along each side
};

// A model before nothing, for menus and windows, drawn at once.
Ref<Sprite> DrawModel(const Template& model, const ModelView& view);
// The same, but it is drawn only once. What has no screen to be drawn on stays blank, and is not kept.
Ref<Sprite> PictureOfModel(const Template& model, const ModelView& view);

}  // namespace engine
