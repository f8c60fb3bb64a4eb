#pragma once
#include "engine/render/Sprite.h"

namespace engine {

// Returns a texture that contains only this picture, for code that can't use a part of a larger texture.
Ref<Texture> CutOut(const Sprite& sprite);

}  // namespace engine
