/*
 * Collects the lines in parallel lists, where each quad owns four corners, six indices and one
 * entry of meshDataIndexs, and turns them into one mesh. Adding, moving and removing lines change
 * only these lists and set IsMeshChange; OnUpdate then rebuilds the mesh once for all changes
 * since its last call. LineMeshHelp supplies the renderer when it starts and clears the lines when
 * it is destroyed. Lines may be added before there is a renderer.
 */
#include "world/roads/LineMeshDataManager.h"

#include "engine/render/MeshRenderer.h"
#include "world/roads/PortalLineEntity.h"

BIND(LineMeshHelp, render)

namespace {

constexpr size_t kQuadCorners = 4, kQuadIndices = 6;
constexpr float kHalfLineWidth = 5, kLineFlowSpeed = 10;

template <class T>
void EraseQuad(std::vector<T>& list, size_t quad, size_t each) {
    const auto first = list.begin() + static_cast<std::ptrdiff_t>(quad * each);
    list.erase(first, first + static_cast<std::ptrdiff_t>(each));
}

}  // namespace

void LineMeshHelp::OnStart() { LineMeshDataManager::Instance()->InitMeshFilter(render); }

void LineMeshHelp::OnDestroy() { LineMeshDataManager::Instance()->ClearAll(); }

void LineMeshDataManager::Init() {
    ClearAll();
    ViewLevelSize = 1;
}

void LineMeshDataManager::InitMeshFilter(const Handle<MeshRenderer>& renderer) {
    lineRender = renderer;
    // OnUpdate may have used up the change mark while there was no renderer, so lines that already
    // exist are handed over here.
    if (!meshDataIndexs.empty()) UpdateMesh();
}

std::optional<size_t> LineMeshDataManager::QuadOf(int meshDataIndex) const {
    const auto found = std::ranges::find(meshDataIndexs, meshDataIndex);
    if (found == meshDataIndexs.end()) return std::nullopt;
    return found - meshDataIndexs.begin();
}

void LineMeshDataManager::SetLineData(const Handle<PortalLineEntity>& lineEntity, bool replace) {
    if (!lineEntity) return;
    if (replace) RemoveMeshData(lineEntity->MeshDataIndex());
    IsMeshChange = true;

    // Counts whole tens of the length: a line of 47 gets 4.
    const int tens = static_cast<int>(glm::distance(lineEntity->StartPoint, lineEntity->EndPoint)) / 10;
    Uvs.insert(Uvs.end(), {{0, 0}, {1, 0}, {1, 1}, {0, 1}});
    Uvs2.insert(Uvs2.end(), kQuadCorners, Vector2(kLineFlowSpeed, tens));
    Colors.insert(Colors.end(), kQuadCorners, lineEntity->ChangeLineColor());

    const auto first = static_cast<uint32_t>(Vertices.size());
    Vertices.resize(first + kQuadCorners);
    // The new line isn't in meshDataIndexs yet, so the list's size is the number of the new quad.
    // Its corners must exist by now, because UpdateVertices only overwrites them.
    UpdateVertices(meshDataIndexs.size(), lineEntity->StartPoint, lineEntity->EndPoint);
    Triangles.insert(Triangles.end(), {first, first + 3, first + 2, first + 2, first + 1, first});
    meshDataIndexs.push_back(lineEntity->MeshDataIndex());
}

void LineMeshDataManager::UpdateLineData(const Handle<PortalLineEntity>& lineEntity) {
    IsMeshChange = true;
    const auto quad = QuadOf(lineEntity->MeshDataIndex());
    if (!quad) return SetLineData(lineEntity, /*replace=*/false);
    UpdateVertices(*quad, lineEntity->StartPoint, lineEntity->EndPoint);
}

void LineMeshDataManager::UpdateVertices(size_t index, Vector3 startPoint, Vector3 endPoint) {
    // A line without length has no direction to normalize; its quad shrinks to a point.
    const Vector3 ahead = startPoint == endPoint ? Vector3(0) : glm::normalize(endPoint - startPoint);
    const Vector3 aside = Vector3(ahead.z, ahead.y, -ahead.x) * (kHalfLineWidth * static_cast<float>(ViewLevelSize));
    const std::array corners{startPoint - aside, startPoint + aside, endPoint + aside, endPoint - aside};
    std::ranges::copy(corners, &Vertices[index * kQuadCorners]);
}

void LineMeshDataManager::RemoveLineMesh(const Handle<PortalLineEntity>& lineEntity) {
    if (lineEntity && RemoveMeshData(lineEntity->MeshDataIndex())) IsMeshChange = true;
}

bool LineMeshDataManager::RemoveMeshData(int meshDataIndex) {
    const auto quad = QuadOf(meshDataIndex);
    if (!quad) return false;
    EraseQuad(Vertices, *quad, kQuadCorners);
    EraseQuad(Uvs, *quad, kQuadCorners);
    EraseQuad(Uvs2, *quad, kQuadCorners);
    EraseQuad(Colors, *quad, kQuadCorners);
    EraseQuad(Triangles, *quad, kQuadIndices);
    EraseQuad(meshDataIndexs, *quad, 1);
    // The corners behind the gap have moved up by four. If quad 1 of three is removed, the indices
    // 8 to 11 of the last quad become 4 to 7.
    for (size_t i = *quad * kQuadIndices; i < Triangles.size(); ++i) Triangles[i] -= kQuadCorners;
    return true;
}

void LineMeshDataManager::ClearAll() {
    Vertices.clear();
    Triangles.clear();
    Uvs.clear();
    Uvs2.clear();
    Colors.clear();
    meshDataIndexs.clear();
    // Makes the next OnUpdate take the old mesh off the renderer.
    IsMeshChange = true;
}

void LineMeshDataManager::SetTextureTiling(float scale) {
    if (lineRender) lineRender->OwnMaterial()->SetTextureScale({1, scale});
}

void LineMeshDataManager::OnUpdate() {
    if (IsMeshChange) UpdateMesh();
}

void LineMeshDataManager::UpdateMesh() {
    IsMeshChange = false;
    if (!tMesh) tMesh = MakeRef<Mesh>();
    tMesh->positions = Vertices;
    tMesh->uv = Uvs;
    tMesh->uv1 = Uvs2;
    tMesh->colors = Colors;
    tMesh->indices = Triangles;
    tMesh->Apply();
    if (lineRender) lineRender->SetMesh(Vertices.empty() ? nullptr : tMesh);
}
