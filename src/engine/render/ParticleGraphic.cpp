/*
 * Feeds a particle system's quads into a canvas mesh, converted from the space the particles move
 * in to this object's own.
 */
#include "engine/render/ParticleGraphic.h"

#include <glm/matrix.hpp>

#include "engine/render/ParticleSystem.h"

namespace engine {

BIND(ParticleGraphic)

void ParticleGraphic::Show(ParticleSystem& system) {
    system_ = &system;
    SetMaterial(system.ShownMaterial());
    SetCatchesTouches(false);
}

Ref<Texture> ParticleGraphic::GetTexture() const { return system_ ? system_->ShownTexture() : nullptr; }

void ParticleGraphic::BuildMesh(UIMesh& mesh) {
    if (!system_) return;
    const SceneObject* space = system_->SpaceObject();
    Matrix place(1);
    if (space != &Owner()) {
        const Matrix& own = Owner().ToWorld();
        if (glm::determinant(own) == 0) return;  // nothing is visible, because the object has a size of 0
        // Read from right to left: particle space to world, then world to this object. A null
        // space means that positions are already in the world.
        place = glm::inverse(own) * (space ? space->ToWorld() : Matrix(1));
    }
    system_->AddQuads(mesh, place, {{1, 0, 0}, {0, 1, 0}, {0, 0, -1}, {0, 0, 1}}, 1);
}

}  // namespace engine
