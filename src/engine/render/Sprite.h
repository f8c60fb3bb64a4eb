#pragma once
#include "engine/render/Texture.h"

namespace engine {

// A part of a texture that is shown as one picture.
class Sprite : public Asset {
public:
    Ref<Texture> texture;
    Rect area;          // in pixels of the texture, from its lower left corner
    Vector4 border{0};  // left, bottom, right, top: these edges keep their width when it is stretched
    Vector2 pivot{0.5f};
    float pixelsPerUnit = 1;  // how many pixels one canvas unit shows at its natural size

    Vector2 NaturalSize() const { return Vector2(area.width, area.height) / pixelsPerUnit; }
    // The area as parts of the texture; y grows upwards.
    Rect Coordinates() const {
        const float width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
        return {area.x / width, area.y / height, area.width / width, area.height / height};
    }
};

}  // namespace engine
