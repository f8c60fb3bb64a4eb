#pragma once
#include "engine/render/Texture.h"

namespace engine {

// A part of a texture that is shown as one picture.
class Sprite : public Asset {
public:
    Ref<Texture> texture;
    Rect area;          // in pixels of the texture, from its lower left corner
    Vector4 border{0};  // width in pixels of the left, bottom, right and top edge, which aren't stretched
    Vector2 pivot{0.5f};
    float pixelsPerUnit = 1;  // pixels of the texture per canvas unit, at the sprite's natural size

    Vector2 NaturalSize() const { return Vector2(area.width, area.height) / pixelsPerUnit; }
    // Returns `area` as shares of the texture's width and height, from the lower left corner.
    Rect Coordinates() const {
        const float width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
        return {area.x / width, area.y / height, area.width / width, area.height / height};
    }
};

}  // namespace engine
