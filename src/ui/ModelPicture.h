#pragma once
#include "engine/content/Template.h"
#include "engine/render/Sprite.h"

// A model before nothing, for menus and windows, drawn at once. `angles` are the camera's; from wherever it looks, the
// sun stands as in the city. `shown` is how much there is to see of the model's height, from its top.
Ref<Sprite> DrawModel(const Template& model, Vector3 angles, float shown = 1);
