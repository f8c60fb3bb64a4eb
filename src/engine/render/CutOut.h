#pragma once
#include "engine/render/Sprite.h"

namespace engine {

// Copies the sprite's part of its texture into a texture of its own, for code that can't use a part of a larger one.
Ref<Texture> CutOut(const Sprite& sprite);

}  // namespace engine
