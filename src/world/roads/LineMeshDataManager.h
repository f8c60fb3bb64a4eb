#pragma once

#include "core/Singleton.h"

class PortalLineEntity;
namespace engine {
class Mesh;
class MeshRenderer;
}  // namespace engine

// The lines of all marches on the map as one mesh, with a quad for each line. The mesh is updated at most once a frame.
class LineMeshDataManager : public Single<LineMeshDataManager> {
public:
    void Init() override;
    void InitMeshFilter(const Handle<MeshRenderer>& renderer);

    void SetLineData(const Handle<PortalLineEntity>& lineEntity, bool replace);
    // Updates the line's width and ends; adds the line if it is missing.
    void UpdateLineData(const Handle<PortalLineEntity>& lineEntity);
    void RemoveLineMesh(const Handle<PortalLineEntity>& lineEntity);
    void ClearAll();

    void SetTextureTiling(float scale);
    void OnUpdate();

    int ViewLevelSize = 1;  // factor for the width of all lines; higher if the player zooms out

private:
    std::optional<size_t> QuadOf(int meshDataIndex) const;
    void UpdateVertices(size_t index, Vector3 startPoint, Vector3 endPoint);
    bool RemoveMeshData(int meshDataIndex);
    void UpdateMesh();

    std::vector<Vector3> Vertices;
    std::vector<uint32_t> Triangles;
    std::vector<Vector2> Uvs, Uvs2;
    std::vector<Color> Colors;
    std::vector<int> meshDataIndexs;  // for each quad, the MeshDataIndex of its line
    bool IsMeshChange = false;
    Ref<Mesh> tMesh;
    Handle<MeshRenderer> lineRender;
};

// Passes the renderer of the lines from the world's scene to LineMeshDataManager.
class LineMeshHelp : public Component {
public:
    void OnStart() override;
    void OnDestroy() override;

private:
    BOUND(LineMeshHelp)
    Handle<MeshRenderer> render;
};
