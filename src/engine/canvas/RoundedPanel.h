#pragma once
#include "engine/canvas/Graphic.h"

namespace engine {

// A plain area with rounded or straight-cut corners. Optional: a frame, a second colour towards the bottom, and a soft
// shadow around it.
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
    Color bottomColor_;  // factor for the panel's colour at its lower edge
    float shadow_ = 0;   // width of the shadow; 0 means none
    bool isCut_ = false;
};

}  // namespace engine
