#pragma once
#include "engine/canvas/Graphic.h"

namespace engine {

// A plain coloured area with rounded corners, if wanted with a frame and a second colour towards the bottom.
class RoundedPanel : public Graphic {
public:
    float Radius() const { return radius_; }
    void SetRadius(float radius);
    void SetFrame(float width, Color color);
    void SetBottomColor(Color color);  // as a factor of the colour

    void BuildMesh(UIMesh& mesh) override;

private:
    BOUND(RoundedPanel)

    float radius_ = 16;
    float frameWidth_ = 0;
    Color frameColor_;
    Color bottomColor_;
};

}  // namespace engine
