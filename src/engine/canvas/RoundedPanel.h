#pragma once
#include "engine/canvas/Graphic.h"
#include "engine/render/Texture.h"

namespace engine {

// An area with rounded or straight-cut corners. Optional: a frame, a second colour towards the bottom, a soft shadow
// around it, and a picture in its colours.
class RoundedPanel : public Graphic {
public:
    float Radius() const { return radius_; }
    void SetShadow(float width);
    void SetTexture(Ref<Texture> texture);

    Ref<Texture> GetTexture() const override { return texture_; }
    void BuildMesh(UIMesh& mesh) override;

private:
    BOUND(RoundedPanel)

    float radius_ = 16;
    float frameWidth_ = 0;
    Color frameColor_;
    Color bottomColor_;  // factor for the panel's colour at its lower edge
    float shadow_ = 0;   // width of the shadow; 0 means none
    bool isCut_ = false;
    Ref<Texture> texture_;  // covers the panel; if it is too high, its upper part is left out
};

}  // namespace engine
