#pragma once
#include "engine/canvas/Graphic.h"

namespace engine {

class ParticleSystem;

// Draws the particles of the system on the same object as a graphic of the canvas. A particle system on a canvas
// creates it by itself.
class ParticleGraphic : public Graphic {
public:
    void Show(ParticleSystem& system);

    Ref<Texture> GetTexture() const override;
    void BuildMesh(UIMesh& mesh) override;

private:
    BOUND(ParticleGraphic)

    Handle<ParticleSystem> system_;
};

}  // namespace engine
