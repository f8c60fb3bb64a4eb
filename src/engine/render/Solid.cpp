#include "engine/render/Solid.h"

#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

#include "engine/Log.h"

namespace engine {

BIND(Solid, shape, position, angles, size, color, bevel, taper, sides, glow)

namespace {

constexpr size_t kMostKeptMeshes = 256;
constexpr float kFootLight = 0.78f;  // less reaches the foot of a thing than its top
constexpr int kMostSides = 64;

// Appends pieces to a mesh, each around its own origin before it is turned and moved to its place.
class MeshBuilder {
public:
    explicit MeshBuilder(Mesh& mesh) : mesh_(mesh) {}

    void Add(const Solid& solid) {
        solid_ = &solid;
        first_ = static_cast<uint32_t>(mesh_.positions.size());
        const auto shape = Shapes().find(solid.shape);
        if (shape == Shapes().end()) LogError("a model cannot contain the shape \"{}\"", solid.shape);
        shape == Shapes().end() ? AddCube() : (this->*shape->second)();
        Place();
    }

    using AddShape = void (MeshBuilder::*)();
    static const std::map<std::string_view, AddShape>& Shapes() {
        static const std::map<std::string_view, AddShape> shapes = {
            {"Cube", &MeshBuilder::AddCube}, {"Sphere", &MeshBuilder::AddSphere},
            {"Dome", &MeshBuilder::AddDome}, {"Cylinder", &MeshBuilder::AddCylinder},
            {"Cone", &MeshBuilder::AddCone}, {"Pyramid", &MeshBuilder::AddPyramid},
            {"Roof", &MeshBuilder::AddRoof}, {"Ramp", &MeshBuilder::AddRamp},
            {"Ring", &MeshBuilder::AddRing}, {"Plane", &MeshBuilder::AddPlane},
            {"Land", &MeshBuilder::AddLand},
        };
        return shapes;
    }

private:
    struct ProfilePoint {
        float radius, height;
        Vector2 normal;  // outwards, upwards
    };

    uint32_t AddPoint(Vector3 position, Vector3 normal) {
        mesh_.positions.push_back(position);
        mesh_.normals.push_back(normal);
        return static_cast<uint32_t>(mesh_.positions.size() - 1);
    }

    // Turns the triangle so that its front is where its corners' normals point.
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
        const auto& positions = mesh_.positions;
        const auto& normals = mesh_.normals;
        const Vector3 front = glm::cross(positions[b] - positions[a], positions[c] - positions[a]);
        if (glm::dot(front, front) < 1e-12f) return;
        if (glm::dot(front, normals[a] + normals[b] + normals[c]) < 0) std::swap(b, c);
        mesh_.indices.insert(mesh_.indices.end(), {a, b, c});
    }
    void AddQuad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {  // in a circle
        AddTriangle(a, b, c);
        AddTriangle(a, c, d);
    }
    void AddFace(const std::array<Vector3, 4>& corners, Vector3 outwards) {
        Vector3 normal = glm::cross(corners[2] - corners[0], corners[3] - corners[1]);
        normal = glm::dot(normal, normal) > 0 ? glm::normalize(normal) : outwards;
        if (glm::dot(normal, outwards) < 0) normal = -normal;
        uint32_t points[4];
        for (int i = 0; i < 4; ++i) points[i] = AddPoint(corners[i], normal);
        AddQuad(points[0], points[1], points[2], points[3]);
    }

    // A box whose edges are cut off a little. The cuts share their corners with the faces, so that the light
    // runs softly round the edge.
    void AddCube() {
        const Vector3 size = glm::max(glm::abs(solid_->size), Vector3(1e-4f));
        const float bevel = std::clamp(solid_->bevel, 0.f, std::min({size.x, size.y, size.z}) * 0.45f);
        const auto index = [&](int axis, const std::array<int, 3>& side) {  // the corner `side` on the face `axis`
            const int u = side[(axis + 1) % 3] > 0, v = side[(axis + 2) % 3] > 0;
            return first_ + (axis * 2 + (side[axis] > 0)) * 4 + u * 2 + v;
        };
        for (int axis = 0; axis < 3; ++axis)
            for (const int sign : {-1, 1})
                for (const int u : {-1, 1})
                    for (const int v : {-1, 1}) {
                        Vector3 side(0), normal(0);
                        side[axis] = static_cast<float>(sign);
                        side[(axis + 1) % 3] = static_cast<float>(u) * (1 - 2 * bevel / size[(axis + 1) % 3]);
                        side[(axis + 2) % 3] = static_cast<float>(v) * (1 - 2 * bevel / size[(axis + 2) % 3]);
                        normal[axis] = static_cast<float>(sign);
                        const float taper = Lerp(1, solid_->taper, side.y * 0.5f + 0.5f);
                        if (axis != 1) normal.y = (1 - solid_->taper) * 0.5f;
                        AddPoint({side.x * taper * 0.5f, side.y * 0.5f + 0.5f, side.z * taper * 0.5f}, normal);
                    }
        for (int axis = 0; axis < 3; ++axis)
            for (const int sign : {-1, 1}) {
                const uint32_t face = first_ + (axis * 2 + (sign > 0)) * 4;
                AddQuad(face, face + 1, face + 3, face + 2);
            }
        if (bevel == 0) return;
        for (int along = 0; along < 3; ++along)  // the twelve edges
            for (const int u : {-1, 1})
                for (const int v : {-1, 1}) {
                    std::array<int, 3> from{}, to{};
                    from[(along + 1) % 3] = to[(along + 1) % 3] = u;
                    from[(along + 2) % 3] = to[(along + 2) % 3] = v;
                    from[along] = -1;
                    to[along] = 1;
                    AddQuad(index((along + 1) % 3, from), index((along + 1) % 3, to), index((along + 2) % 3, to),
                            index((along + 2) % 3, from));
                }
        for (const int x : {-1, 1})
            for (const int y : {-1, 1})
                for (const int z : {-1, 1}) AddTriangle(index(0, {x, y, z}), index(1, {x, y, z}), index(2, {x, y, z}));
    }

    int Sides() const {
        if (solid_->sides > 2) return std::min(solid_->sides, kMostSides);
        const float width = std::max(std::abs(solid_->size.x), std::abs(solid_->size.z));
        return std::clamp(static_cast<int>(6 + 5 * std::sqrt(width)), 7, 24);
    }

    // From the lowest height, as a part of the radius, to the top.
    std::vector<ProfilePoint> HalfCircle(float lowest) const {
        const int rings = std::max(2, (Sides() + 1) / 4) * (lowest < 0 ? 2 : 1);  // one of them is the widest
        const float start = std::asin(lowest);
        std::vector<ProfilePoint> profile;
        for (int i = 0; i <= rings; ++i) {
            const float angle =
                start + (glm::half_pi<float>() - start) * static_cast<float>(i) / static_cast<float>(rings);
            profile.push_back({std::cos(angle) * 0.5f, std::sin(angle) * 0.5f, {std::cos(angle), std::sin(angle)}});
        }
        return profile;
    }

    void AddSphere() { AddRound(HalfCircle(-1)); }

    void AddDome() {
        std::vector<ProfilePoint> profile = HalfCircle(0);
        for (ProfilePoint& point : profile) {
            point.height *= 2;
            point.normal.y *= 0.5f;
        }
        AddRound(profile);
        AddRoundBottom();
    }

    // What stands upright needs no bottom: nobody sees it.
    bool HasBottom() const { return solid_->angles.x != 0 || solid_->angles.z != 0; }
    void AddRoundBottom() {
        if (HasBottom()) AddRound({{0.5f, 0, {0, -1}}, {0, 0, {0, -1}}});
    }

    // Turns a profile about the vertical axis.
    void AddRound(const std::vector<ProfilePoint>& profile) {
        const int sides = Sides();
        const auto row = static_cast<uint32_t>(sides + 1);
        const auto start = static_cast<uint32_t>(mesh_.positions.size());
        for (const ProfilePoint& point : profile)
            for (int i = 0; i <= sides; ++i) {
                const float angle = glm::two_pi<float>() * static_cast<float>(i % sides) / static_cast<float>(sides);
                const Vector3 outwards(std::cos(angle), 0, std::sin(angle));
                AddPoint(outwards * point.radius + Vector3(0, point.height, 0),
                         outwards * point.normal.x + Vector3(0, point.normal.y, 0));
            }
        for (uint32_t ring = 0; ring + 1 < profile.size(); ++ring)
            for (uint32_t i = 0; i + 1 < row; ++i) {
                const uint32_t corner = start + ring * row + i;
                AddQuad(corner, corner + 1, corner + 1 + row, corner + row);
            }
    }

    void AddCylinder() { AddTube(0.5f * solid_->taper); }
    void AddCone() { AddTube(0); }
    void AddTube(float topRadius) {
        const float slope = 0.5f - topRadius;
        const float length = std::sqrt(1 + slope * slope);
        const Vector2 normal(1 / length, slope / length);
        AddRound({{0.5f, 0, normal}, {topRadius, 1, normal}});
        if (topRadius > 0) AddRound({{topRadius, 1, {0, 1}}, {0, 1, {0, 1}}});
        AddRoundBottom();
    }

    void AddPyramid() { AddFrustum(Vector2(0)); }
    void AddRoof() { AddFrustum(Vector2(0, 1)); }
    // Four walls that lean inwards to a top of that size.
    void AddFrustum(Vector2 top) {
        const float x = top.x * 0.5f, z = top.y * 0.5f;
        const Vector3 low[4] = {{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}};
        const Vector3 high[4] = {{-x, 1, -z}, {-x, 1, z}, {x, 1, z}, {x, 1, -z}};
        for (int i = 0; i < 4; ++i) {
            const int next = (i + 1) % 4;
            AddFace({low[i], low[next], high[next], high[i]}, low[i] + low[next]);
        }
        if (HasBottom()) AddFace({low[0], low[1], low[2], low[3]}, {0, -1, 0});
    }

    void AddPlane() { AddFace({{{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}}}, {0, 1, 0}); }

    void AddRamp() {
        AddFace({{{-0.5f, 0, -0.5f}, {-0.5f, 1, 0.5f}, {0.5f, 1, 0.5f}, {0.5f, 0, -0.5f}}}, {0, 1, -1});
        AddFace({{{-0.5f, 0, 0.5f}, {-0.5f, 1, 0.5f}, {0.5f, 1, 0.5f}, {0.5f, 0, 0.5f}}}, {0, 0, 1});
        for (const float x : {-0.5f, 0.5f})
            AddFace({{{x, 0, -0.5f}, {x, 0, 0.5f}, {x, 1, 0.5f}, {x, 0, -0.5f}}}, {x, 0, 0});
    }

    // The same each time, between 0 and 1, and different for neighbours.
    static float Chance(int x, int z, int use) {
        uint32_t mixed = static_cast<uint32_t>(x) * 0x9E3779B1u ^ static_cast<uint32_t>(z) * 0x85EBCA77u ^
                         static_cast<uint32_t>(use) * 0xC2B2AE3Du;
        mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6Du;
        return static_cast<float>((mixed ^ mixed >> 13) & 0xFFFF) / 65535;
    }

    // Triangles that each have a light of their own, and hills that grow towards the edges.
    void AddLand() {
        const int cells = solid_->sides > 2 ? std::min(solid_->sides, kMostSides) : 32;
        const auto corner = [&](int x, int z) {
            const auto place = [&](int at, float shift) {
                const bool isEdge = at == 0 || at == cells;
                return (static_cast<float>(at) + (isEdge ? 0 : (shift - 0.5f) * 0.6f)) / static_cast<float>(cells) -
                       0.5f;
            };
            const Vector3 flat(place(x, Chance(x, z, 1)), 0, place(z, Chance(x, z, 2)));
            const float outside = std::max(std::abs(flat.x), std::abs(flat.z)) * 2 - solid_->taper;
            const float rise = std::clamp(outside / std::max(1 - solid_->taper, 1e-4f), 0.f, 1.f);
            return flat + Vector3(0, rise * (0.3f + 0.7f * Chance(x, z, 3)), 0);
        };
        for (int x = 0; x < cells; ++x)
            for (int z = 0; z < cells; ++z) {
                const Vector3 a = corner(x, z), b = corner(x, z + 1), c = corner(x + 1, z + 1), d = corner(x + 1, z);
                AddFacet({a, b, c}, Chance(x, z, 4));
                AddFacet({a, c, d}, Chance(x, z, 5));
            }
    }
    void AddFacet(const std::array<Vector3, 3>& corners, float light) {
        const Vector3 normal = glm::normalize(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
        const uint32_t first = AddPoint(corners[0], normal);
        for (const int i : {1, 2}) AddPoint(corners[i], normal);
        AddTriangle(first, first + 1, first + 2);
        lights_.resize(mesh_.positions.size() - first_, Lerp(0.93f, 1, light));
    }

    // A ring that lies flat; its height is that of its body.
    void AddRing() {
        const int sides = std::max(Sides(), 12), body = 6;
        const float thickness = std::clamp(solid_->size.y / std::max(solid_->size.x, 1e-4f), 0.01f, 0.9f) * 0.5f;
        const auto start = static_cast<uint32_t>(mesh_.positions.size());
        for (int i = 0; i <= sides; ++i)
            for (int j = 0; j <= body; ++j) {
                const float around = glm::two_pi<float>() * static_cast<float>(i % sides) / static_cast<float>(sides);
                const float across = glm::two_pi<float>() * static_cast<float>(j % body) / static_cast<float>(body);
                const Vector3 outwards(std::cos(around), 0, std::sin(around));
                AddPoint(outwards * (0.5f - thickness + std::cos(across) * thickness) +
                             Vector3(0, std::sin(across) * 0.5f, 0),
                         outwards * std::cos(across) + Vector3(0, std::sin(across), 0));
            }
        const auto row = static_cast<uint32_t>(body + 1);
        for (uint32_t i = 0; i < static_cast<uint32_t>(sides); ++i)
            for (uint32_t j = 0; j + 1 < row; ++j) {
                const uint32_t corner = start + i * row + j;
                AddQuad(corner, corner + 1, corner + 1 + row, corner + row);
            }
    }

    static Color Shaded(Color color, float light) {
        return {color.r * light, color.g * light, color.b * light, color.a};
    }

    void Place() {
        const Quaternion rotation = FromAngles(solid_->angles);
        const Vector3 size = solid_->size;
        // A surface that is stretched one way leans the other way.
        const Vector3 lean(1 / std::max(std::abs(size.x), 1e-4f), 1 / std::max(std::abs(size.y), 1e-4f),
                           1 / std::max(std::abs(size.z), 1e-4f));
        const bool hasLights = !lights_.empty();
        for (size_t i = first_; i < mesh_.positions.size(); ++i) {
            if (!hasLights) lights_.push_back(Lerp(kFootLight, 1, mesh_.positions[i].y));
            mesh_.positions[i] = solid_->position + rotation * (mesh_.positions[i] * glm::abs(size));
            mesh_.normals[i] = glm::normalize(rotation * (mesh_.normals[i] * lean));
        }
        for (const float light : lights_) mesh_.colors.push_back(Shaded(solid_->color, light));
        lights_.clear();
        mesh_.glow.resize(mesh_.positions.size(), solid_->glow);
    }

    Mesh& mesh_;
    const Solid* solid_ = nullptr;
    uint32_t first_ = 0;
    std::vector<float> lights_;  // of each point of this piece
};

std::string Description(std::span<const Solid> solids) {
    std::string text;
    const auto add = [&text](const auto& value) { text.append(reinterpret_cast<const char*>(&value), sizeof(value)); };
    for (const Solid& solid : solids) {
        text += solid.shape;
        text += '\0';
        add(solid.position), add(solid.angles), add(solid.size), add(solid.color);
        add(solid.bevel), add(solid.taper), add(solid.sides), add(solid.glow);
    }
    return text;
}

}  // namespace

bool Solid::IsShape(std::string_view name) { return MeshBuilder::Shapes().contains(name); }

Ref<Mesh> BuildMesh(std::span<const Solid> solids) {
    static std::unordered_map<std::string, Ref<Mesh>> built;
    const std::string description = Description(solids);
    if (const auto found = built.find(description); found != built.end()) return found->second;
    if (built.size() >= kMostKeptMeshes)
        std::erase_if(built, [](const auto& entry) { return entry.second.IsOnlyOwner(); });

    const auto mesh = MakeRef<Mesh>();
    MeshBuilder builder(*mesh);
    for (const Solid& solid : solids) builder.Add(solid);
    mesh->Apply();
    return built[description] = mesh;
}

}  // namespace engine
