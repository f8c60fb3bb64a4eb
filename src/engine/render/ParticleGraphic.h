#pragma once
#include "engine/canvas/Graphic.h"

namespace engine {

class ParticleSystem;

// The particles of the system on the same object, as a graphic among others. A system that lies on a canvas
// makes its own.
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
