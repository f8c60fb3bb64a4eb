#pragma once
#include "engine/render/Solid.h"

namespace engine {

// Appends solids to a mesh. Each one is built around its own origin, then turned and moved to its place.
class MeshBuilder {
public:
    explicit MeshBuilder(Mesh& mesh) : mesh_(mesh) {}
    void Add(const Solid& solid);

    using AddShape = void (MeshBuilder::*)();
    static const std::map<std::string_view, AddShape>& Shapes();

private:
    struct ProfilePoint {
        float radius, height;
        Vector2 normal;  // x: how far the normal points outwards; y: upwards
    };
    struct BoxFaces;

    uint32_t AddPoint(Vector3 position, Vector3 normal);
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c);
    void AddQuad(uint32_t a, uint32_t b, uint32_t c, uint32_t d);
    void AddFace(const std::array<Vector3, 4>& corners, Vector3 outwards);
    void AddFacet(const std::array<Vector3, 3>& corners, float light);
    void AddRound(const std::vector<ProfilePoint>& profile);
    void SetRound(Vector2 place);  // sets in `round_` where the newest point lies around and along the solid
    void AddRoundBottom();
    void AddTube(float topRadius);
    void AddRoundedTube();
    void AddFrustum(Vector2 top);
    void AddWalls(const Vector3 (&low)[4], const Vector3 (&high)[4]);

    void AddCube();
    void AddBoxFace(BoxFaces& faces, int axis, int isHigh);
    void AddBoxEdges(const BoxFaces& faces);
    void AddSphere();
    void AddDome();
    void AddCylinder();
    void AddCone();
    void AddPyramid();
    void AddRoof();
    void AddRamp();
    void AddRing();
    void AddHull();
    void AddPlane();
    void AddLand();
    void AddPeaks();
    void AddBlade();
    void AddSkirt();
    void AddCloth();

    int Sides() const;
    bool HasBottom() const;
    std::vector<ProfilePoint> HalfCircle(float lowest) const;
    void Place();
    // Return the pattern's coordinates for a point: `PlaceAround` on a round side, `PlaceOnFace` on a flat face.
    Vector2 PlaceAround(Vector2 round) const;
    Vector2 PlaceOnFace(Vector3 position, Vector3 normal) const;

    Mesh& mesh_;
    const Solid* solid_ = nullptr;
    uint32_t first_ = 0;
    // Brightness and tint of each point of the current solid. If empty, the solid gets darker towards its foot.
    std::vector<Color> lights_;
    // Each point's position around and along a round solid; empty on flat faces.
    std::vector<std::optional<Vector2>> round_;
    std::vector<uint32_t> bare_;  // points of the current solid without a pattern
};

}  // namespace engine
