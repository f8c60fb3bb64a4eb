#pragma once
#include "engine/render/Sprite.h"

namespace engine {

// A texture that holds only this picture, for where a part of a sheet will not do.
Ref<Texture> CutOut(const Sprite& sprite);

}  // namespace engine
