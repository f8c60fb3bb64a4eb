/*
 * Turns a list of solids into one mesh, on creation or when the list is replaced, and submits that
 * mesh once per material, or once with a null material if there are none.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/render/DrawList.h"

namespace engine {

BIND(MeshRenderer, mesh_, solids_, color, melt)
BIND(SkinnedMeshRenderer)

void MeshRenderer::OnCreate() {
    // Without solids, a mesh set through the binding is kept.
    if (solids_.empty()) return;
    for (Solid& solid : solids_)
        if (solid.melt == 0) solid.melt = melt;
    mesh_ = BuildMesh(solids_);
}

void MeshRenderer::SetSolids(std::vector<Solid> solids) {
    solids_ = std::move(solids);
    mesh_ = BuildMesh(solids_);
}

Mesh::Box MeshRenderer::Bounds() const { return mesh_ ? ToWorld(Owner(), mesh_->Bounds()) : Mesh::Box(); }

void MeshRenderer::Draw(DrawList& list, const View&) {
    if (!mesh_) return;
    if (materials_.empty()) return list.AddMesh(*this, mesh_, nullptr, color);
    for (const Ref<Material>& material : materials_) list.AddMesh(*this, mesh_, material, color);
}

}  // namespace engine
