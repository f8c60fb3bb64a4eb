#pragma once
#include "engine/render/Renderer.h"
#include "engine/render/Solid.h"

namespace engine {

// Shows a mesh, or a model that is put together from coloured solids.
class MeshRenderer : public Renderer {
public:
    Ref<Mesh> GetMesh() const { return mesh_; }
    void SetMesh(Ref<Mesh> mesh) { mesh_ = std::move(mesh); }
    void SetSolids(std::vector<Solid> solids);

    Color color;     // all colours of the mesh are multiplied by it
    float melt = 0;  // `melt` of all solids in the template that don't name their own

    Mesh::Box Bounds() const override;
    void Draw(DrawList& list, const View& view) override;
    void OnCreate() override;

private:
    BOUND(MeshRenderer)

    Ref<Mesh> mesh_;
    std::vector<Solid> solids_;
};

// A part of a model whose look the game may change. Game code finds all such parts of a model, for example of a hero.
class SkinnedMeshRenderer : public MeshRenderer {
    BOUND(SkinnedMeshRenderer)
};

}  // namespace engine
