#include "engine/render/ImageEffect.h"

namespace engine {

BIND(ImageProfile, saturation, contrast, brightness, tint, vignette, shine, blur)
BIND(ImageEffect, profile)

}  // namespace engine
