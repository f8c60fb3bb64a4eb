/*
 * Binds the fields of the picture's settings and calls `TeachData` for `ImageProfile` during
 * static initialization.
 */
#include "engine/render/ImageEffect.h"

#include "engine/content/DataAsset.h"

namespace engine {

BIND(ImageProfile, saturation, contrast, brightness, tint, vignette, shine, blur)
BIND(ImageEffect, profile)

static const bool known = TeachData<ImageProfile>("profile for a camera's picture");

}  // namespace engine
