#pragma once
#include "engine/canvas/Graphic.h"

namespace engine {

// A plain coloured area with rounded corners, or such that are cut off straight; if wanted with a frame, a second
// colour towards the bottom, and a soft shadow around it.
class RoundedPanel : public Graphic {
public:
    float Radius() const { return radius_; }
    void SetShadow(float width);

    void BuildMesh(UIMesh& mesh) override;

private:
    BOUND(RoundedPanel)

    float radius_ = 16;
    float frameWidth_ = 0;
    Color frameColor_;
    Color bottomColor_;  // as a factor of the colour
    float shadow_ = 0;  // how far it reaches
    bool isCut_ = false;
};

}  // namespace engine
