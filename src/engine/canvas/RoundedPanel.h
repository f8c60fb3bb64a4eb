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
    void MeshChanged() override;  // also rebuilds the texts on the panel
    void OnEnable() override { MeshChanged(); }
    void OnDisable() override { MeshChanged(); }

private:
    BOUND(RoundedPanel)

    float radius_ = 16;
    float frameWidth_ = 0;
    Color frameColor_;
    Color bottomColor_;  // factor for the panel's colour at its lower edge
    float shadow_ = 0;   // width of the shadow; 0 means none
    bool isCut_ = false;
    Ref<Texture> texture_;  // covers the panel
    float focus_ = 0;       // if the picture is too high: share of the part left out that lies below the shown part
};

}  // namespace engine
