#pragma once
#include "engine/content/Template.h"
#include "engine/render/Material.h"
#include "engine/render/Sprite.h"

namespace engine {

// The camera's settings for a picture of a model.
struct ModelView {
    // Direction of the camera in degrees about x, y and z; the light always comes from the same side of the camera.
    Vector3 angles{0};
    // Visible share of the model's height, counted from its top. Above 1, all of the model is shown, with a margin.
    float shown = 1;
    std::string face;  // name of a part of the model; if set, only that part is shown, with a margin
    int pixels = 320;  // width and height of the picture
    // Changes the model before it is drawn, if set. It gets `look`, which tells such pictures of one model apart.
    void (*arrange)(SceneObject& model, int look) = nullptr;
    int look = 0;
    std::string mood;     // expression of a person's face: a clip of Talk; empty if the face is at rest
    Ref<Template> held;   // if set, a person shows this model on the left hand
    Ref<Material> paint;  // if set, the material of all parts of the model that have none of their own
};

// Draws a picture of a model without background, for menus and windows.
Ref<Sprite> DrawModel(const Template& model, const ModelView& view);
// Returns a picture of a model, which is drawn only at the first call. Without an open window the picture stays blank
// and isn't kept.
Ref<Sprite> PictureOfModel(const Template& model, const ModelView& view);

}  // namespace engine
