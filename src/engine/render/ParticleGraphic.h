#pragma once
#include "engine/canvas/Graphic.h"

namespace engine {

class ParticleSystem;

// Draws the particles of a ParticleSystem that is on a canvas. The system adds this component to its object itself.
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
