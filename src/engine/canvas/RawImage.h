#pragma once
#include "engine/canvas/Graphic.h"

namespace engine {

// A texture on a canvas, or a part of it: the view of a camera, a film, a pattern that scrolls.
class RawImage : public Graphic {
public:
    void SetTexture(Ref<Texture> texture);
    // The part of the texture that is shown; 0 to 1 is the whole texture. Beyond that, a repeating texture continues.
    Rect UVRect() const { return uvRect_; }
    void SetUVRect(const Rect& rect);
    void SetNaturalSize();

    Ref<Texture> GetTexture() const override { return texture_; }
    void BuildMesh(UIMesh& mesh) override;

private:
    BOUND(RawImage)

    Ref<Texture> texture_;
    Rect uvRect_{0, 0, 1, 1};
};

}  // namespace engine
