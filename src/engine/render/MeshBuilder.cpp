#include "engine/render/MeshBuilder.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>

namespace engine {

namespace {

constexpr float kFootLight = 0.78f;  // light at the foot of a solid, relative to its top
constexpr int kMaxSides = 64;
// Large faces of boxes are divided into parts of about this size, so that other solids can darken a part of a face.
constexpr float kPartSize = 1.4f;
constexpr int kMaxParts = 6;

// Returns a number between 0 and 1 that looks random, but is always the same for equal arguments. Different values of
// `use` give independent numbers for the same cell of the ground.
float Chance(int x, int z, int use) {
    uint32_t mixed = static_cast<uint32_t>(x) * 0x9E3779B1u ^ static_cast<uint32_t>(z) * 0x85EBCA77u ^
                     static_cast<uint32_t>(use) * 0xC2B2AE3Du;
    mixed = (mixed ^ mixed >> 15) * 0x2C1B3C6Du;
    return static_cast<float>((mixed ^ mixed >> 13) & 0xFFFF) / 65535;
}

Color Grey(float light) { return {light, light, light, 1}; }

}  // namespace

void MeshBuilder::Add(const Solid& solid) {
    solid_ = &solid;
    first_ = static_cast<uint32_t>(mesh_.positions.size());
    const auto shape = Shapes().find(solid.shape);
    if (shape == Shapes().end()) LogError("a model cannot contain the shape \"{}\"", solid.shape);
    shape == Shapes().end() ? AddCube() : (this->*shape->second)();
    Place();
}

const std::map<std::string_view, MeshBuilder::AddShape>& MeshBuilder::Shapes() {
    static const std::map<std::string_view, AddShape> shapes = {
        {"Cube", &MeshBuilder::AddCube},   {"Sphere", &MeshBuilder::AddSphere},
        {"Dome", &MeshBuilder::AddDome},   {"Cylinder", &MeshBuilder::AddCylinder},
        {"Cone", &MeshBuilder::AddCone},   {"Pyramid", &MeshBuilder::AddPyramid},
        {"Roof", &MeshBuilder::AddRoof},   {"Ramp", &MeshBuilder::AddRamp},
        {"Ring", &MeshBuilder::AddRing},   {"Hull", &MeshBuilder::AddHull},
        {"Plane", &MeshBuilder::AddPlane}, {"Land", &MeshBuilder::AddLand},
        {"Peaks", &MeshBuilder::AddPeaks}, {"Blade", &MeshBuilder::AddBlade},
        {"Skirt", &MeshBuilder::AddSkirt}, {"Cloth", &MeshBuilder::AddCloth},
    };
    return shapes;
}

uint32_t MeshBuilder::AddPoint(Vector3 position, Vector3 normal) {
    mesh_.positions.push_back(position);
    mesh_.normals.push_back(normal);
    return static_cast<uint32_t>(mesh_.positions.size() - 1);
}

// Adds a triangle whose front faces in the direction of its corners' normals.
void MeshBuilder::AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
    const auto& positions = mesh_.positions;
    const auto& normals = mesh_.normals;
    const Vector3 front = glm::cross(positions[b] - positions[a], positions[c] - positions[a]);
    if (glm::dot(front, front) < 1e-12f) return;
    if (glm::dot(front, normals[a] + normals[b] + normals[c]) < 0) std::swap(b, c);
    mesh_.indices.insert(mesh_.indices.end(), {a, b, c});
}

void MeshBuilder::AddQuad(uint32_t a, uint32_t b, uint32_t c, uint32_t d) {  // the corners are in order around the quad
    AddTriangle(a, b, c);
    AddTriangle(a, c, d);
}

void MeshBuilder::AddFace(const std::array<Vector3, 4>& corners, Vector3 outwards) {
    Vector3 normal = glm::cross(corners[2] - corners[0], corners[3] - corners[1]);
    normal = glm::dot(normal, normal) > 0 ? glm::normalize(normal) : outwards;
    if (glm::dot(normal, outwards) < 0) normal = -normal;
    uint32_t points[4];
    for (int i = 0; i < 4; ++i) points[i] = AddPoint(corners[i], normal);
    AddQuad(points[0], points[1], points[2], points[3]);
}

// The six faces of a box, each divided into parts along both of its sides.
struct MeshBuilder::BoxFaces {
    using Place = std::array<int, 3>;

    // Returns the index of a point on one of the two faces across `axis`: the lower one or, if `isHigh` is 1, the
    // higher one. `at` counts the points along the other two axes.
    uint32_t Point(int axis, int isHigh, const Place& at) const {
        const int u = (axis + 1) % 3, v = (axis + 2) % 3;
        return first[axis][isHigh] + static_cast<uint32_t>(at[u] * (parts[v] + 1) + at[v]);
    }

    Place parts;   // number of parts into which the faces are divided along each axis
    Vector3 flat;  // share of the box that stays flat between the cut edges, along each axis
    uint32_t first[3][2];
};

// Adds a box with slightly cut edges. The cuts use the normals of the faces, so that the light changes smoothly around
// the edge.
void MeshBuilder::AddCube() {
    const Vector3 size = glm::max(glm::abs(solid_->size), Vector3(1e-4f));
    const float bevel = std::clamp(solid_->bevel, 0.f, std::min({size.x, size.y, size.z}) * 0.45f);
    BoxFaces faces{.flat = 1.f - 2 * bevel / size};
    for (int axis = 0; axis < 3; ++axis)
        faces.parts[axis] = std::clamp(static_cast<int>(std::lround(size[axis] / kPartSize)), 1, kMaxParts);
    for (int axis = 0; axis < 3; ++axis)
        for (const int isHigh : {0, 1}) AddBoxFace(faces, axis, isHigh);
    if (bevel > 0) AddBoxEdges(faces);
}

void MeshBuilder::AddBoxFace(BoxFaces& faces, int axis, int isHigh) {
    const int u = (axis + 1) % 3, v = (axis + 2) % 3;
    const auto& parts = faces.parts;
    const auto side = [&](int along, int at) {
        const float part = static_cast<float>(at) / static_cast<float>(parts[along]) * 2 - 1;
        return part * faces.flat[along];
    };
    faces.first[axis][isHigh] = static_cast<uint32_t>(mesh_.positions.size());
    for (int i = 0; i <= parts[u]; ++i)
        for (int j = 0; j <= parts[v]; ++j) {
            Vector3 place(0), normal(0);
            place[axis] = normal[axis] = isHigh ? 1 : -1;
            place[u] = side(u, i);
            place[v] = side(v, j);
            const float taper = Lerp(1, solid_->taper, place.y * 0.5f + 0.5f);
            if (axis != 1) normal.y = (1 - solid_->taper) * 0.5f;
            AddPoint({place.x * taper * 0.5f, place.y * 0.5f + 0.5f, place.z * taper * 0.5f}, normal);
        }
    if (axis == 1 && !isHigh && !HasBottom()) return;
    for (BoxFaces::Place at{}; at[u] < parts[u]; ++at[u])
        for (at[v] = 0; at[v] < parts[v]; ++at[v]) {
            const uint32_t corner = faces.Point(axis, isHigh, at), next = corner + static_cast<uint32_t>(parts[v]) + 1;
            AddQuad(corner, corner + 1, next + 1, next);
        }
}

void MeshBuilder::AddBoxEdges(const BoxFaces& faces) {
    // The pattern of one face does not fit that of the next, so the edge between them has none.
    const auto edge = [&](int axis, int isHigh, const BoxFaces::Place& at) {
        const uint32_t corner = faces.Point(axis, isHigh, at);
        const Vector3 place = mesh_.positions[corner], normal = mesh_.normals[corner];
        const uint32_t copy = AddPoint(place, normal);
        bare_.push_back(copy);
        return copy;
    };
    const auto& parts = faces.parts;
    for (int along = 0; along < 3; ++along)
        for (const int u : {0, 1})
            for (const int v : {0, 1}) {
                const int first = (along + 1) % 3, second = (along + 2) % 3;
                BoxFaces::Place from{}, to{};
                from[first] = to[first] = u * parts[first];
                from[second] = to[second] = v * parts[second];
                for (int i = 0; i < parts[along]; ++i) {
                    from[along] = i;
                    to[along] = i + 1;
                    AddQuad(edge(first, u, from), edge(first, u, to), edge(second, v, to), edge(second, v, from));
                }
            }
    for (const int x : {0, 1})
        for (const int y : {0, 1})
            for (const int z : {0, 1}) {
                const BoxFaces::Place corner{x * parts[0], y * parts[1], z * parts[2]};
                AddTriangle(edge(0, x, corner), edge(1, y, corner), edge(2, z, corner));
            }
}

int MeshBuilder::Sides() const {
    if (solid_->sides > 2) return std::min(solid_->sides, kMaxSides);
    const float width = std::max(std::abs(solid_->size.x), std::abs(solid_->size.z));
    return std::clamp(static_cast<int>(6 + 5 * std::sqrt(width)), 7, 24);
}

// Returns the profile of a sphere from the height `lowest` up to the top; -1 means the bottom, 0 the middle.
std::vector<MeshBuilder::ProfilePoint> MeshBuilder::HalfCircle(float lowest) const {
    // A whole sphere gets an even number of steps between its rings, so that one ring is at its widest point.
    const int rings = std::max(2, (Sides() + 1) / 4) * (lowest < 0 ? 2 : 1);
    const float start = std::asin(lowest);
    std::vector<ProfilePoint> profile;
    for (int i = 0; i <= rings; ++i) {
        const float angle = start + (glm::half_pi<float>() - start) * static_cast<float>(i) / static_cast<float>(rings);
        profile.push_back({std::cos(angle) * 0.5f, std::sin(angle) * 0.5f, {std::cos(angle), std::sin(angle)}});
    }
    return profile;
}

void MeshBuilder::AddSphere() { AddRound(HalfCircle(-1)); }

void MeshBuilder::AddDome() {
    std::vector<ProfilePoint> profile = HalfCircle(0);
    for (ProfilePoint& point : profile) {
        point.height *= 2;
        point.normal.y *= 0.5f;
    }
    AddRound(profile);
    AddRoundBottom();
}

// Returns whether the solid needs a bottom. That of an upright solid is never visible.
bool MeshBuilder::HasBottom() const { return solid_->angles.x != 0 || solid_->angles.z != 0; }

void MeshBuilder::AddRoundBottom() {
    if (HasBottom()) AddRound({{0.5f, 0, {0, -1}}, {0, 0, {0, -1}}});
}

// Adds the surface that results when the profile is turned around the vertical axis.
void MeshBuilder::AddRound(const std::vector<ProfilePoint>& profile) {
    const int sides = Sides();
    const auto row = static_cast<uint32_t>(sides + 1);
    const auto start = static_cast<uint32_t>(mesh_.positions.size());
    float way = 0;
    for (size_t ring = 0; ring < profile.size(); ++ring) {
        const ProfilePoint& point = profile[ring];
        if (ring > 0)
            way +=
                glm::length(Vector2(point.radius - profile[ring - 1].radius, point.height - profile[ring - 1].height) *
                            Vector2(solid_->size.x, solid_->size.y));
        for (int i = 0; i <= sides; ++i) {
            const float part = static_cast<float>(i) / static_cast<float>(sides);
            const float angle = glm::two_pi<float>() * (i == sides ? 0 : part);
            const Vector3 outwards(std::cos(angle), 0, std::sin(angle));
            AddPoint(outwards * point.radius + Vector3(0, point.height, 0),
                     outwards * point.normal.x + Vector3(0, point.normal.y, 0));
            if (point.normal.x != 0) SetRound({part, way});
        }
    }
    for (uint32_t ring = 0; ring + 1 < profile.size(); ++ring)
        for (uint32_t i = 0; i + 1 < row; ++i) {
            const uint32_t corner = start + ring * row + i;
            AddQuad(corner, corner + 1, corner + 1 + row, corner + row);
        }
}

void MeshBuilder::SetRound(Vector2 place) {
    round_.resize(mesh_.positions.size() - first_);
    round_.back() = place;
}

void MeshBuilder::AddCylinder() { solid_->bevel > 0 ? AddRoundedTube() : AddTube(0.5f * solid_->taper); }

void MeshBuilder::AddCone() { AddTube(0); }

void MeshBuilder::AddTube(float topRadius) {
    const float slope = 0.5f - topRadius;
    const float length = std::sqrt(1 + slope * slope);
    const Vector2 normal(1 / length, slope / length);
    AddRound({{0.5f, 0, normal}, {topRadius, 1, normal}});
    if (topRadius > 0) AddRound({{topRadius, 1, {0, 1}}, {0, 1, {0, 1}}});
    AddRoundBottom();
}

// Adds a tube whose edges are rounded. If the bevel is as wide as the radius, its ends are half balls.
void MeshBuilder::AddRoundedTube() {
    const float width = std::max(std::abs(solid_->size.x), 1e-4f), height = std::max(std::abs(solid_->size.y), 1e-4f);
    const float lower = width / 2, upper = lower * solid_->taper;
    const float bevel = std::min({solid_->bevel, lower, upper, height / 2});
    const float slope = std::atan2(lower - upper, std::max(height - 2 * bevel, 1e-4f));
    constexpr int kSteps = 2;
    std::vector<ProfilePoint> profile;
    const auto addArc = [&](float radius, float middle, float from, float to) {
        for (int i = 0; i <= kSteps; ++i) {
            const float angle = Lerp(from, to, static_cast<float>(i) / kSteps);
            const Vector2 way(std::cos(angle), std::sin(angle));
            profile.push_back({(radius - bevel + way.x * bevel) / width, (middle + way.y * bevel) / height,
                               way * Vector2(width, height)});
        }
    };
    addArc(lower, bevel, -glm::half_pi<float>(), slope);
    addArc(upper, height - bevel, slope, glm::half_pi<float>());
    AddRound(profile);
    if (upper > bevel) AddRound({{profile.back().radius, 1, {0, 1}}, {0, 1, {0, 1}}});
    if (lower > bevel && HasBottom()) AddRound({{profile.front().radius, 0, {0, -1}}, {0, 0, {0, -1}}});
}

// Adds cloth that hangs in folds, which are deepest at the hem and darker inside.
void MeshBuilder::AddSkirt() {
    constexpr int kRows = 2, kSidesOfFold = 4;
    constexpr float kDepth = 0.05f, kShade = 0.16f;
    const int folds = std::clamp(solid_->sides, 3, kMaxSides / kSidesOfFold), sides = folds * kSidesOfFold;
    const auto start = static_cast<uint32_t>(mesh_.positions.size()), row = static_cast<uint32_t>(sides + 1);
    for (int i = 0; i <= kRows; ++i)
        for (int j = 0; j <= sides; ++j) {
            const float height = static_cast<float>(i) / kRows, depth = kDepth * (1 - height);
            const float part = static_cast<float>(j) / static_cast<float>(sides);
            const float angle = glm::two_pi<float>() * part, fold = angle * static_cast<float>(folds);
            const float width = Lerp(1, solid_->taper, height) * 0.5f;
            const float radius = width * (1 - depth + depth * std::cos(fold));
            const float bend = -width * depth * static_cast<float>(folds) * std::sin(fold);
            const float x = std::cos(angle), z = std::sin(angle);
            AddPoint({x * radius, height, z * radius},
                     {x * radius + z * bend, radius * (1 - solid_->taper) * 0.5f, z * radius - x * bend});
            SetRound({part, height * solid_->size.y});
            lights_.push_back(
                Grey(Lerp(kFootLight, 1, height) * (1 - kShade * (1 - height) * (0.5f - 0.5f * std::cos(fold)))));
        }
    for (uint32_t i = 0; i < kRows; ++i)
        for (uint32_t j = 0; j + 1 < row; ++j) {
            const uint32_t corner = start + i * row + j;
            AddQuad(corner, corner + 1, corner + 1 + row, corner + row);
        }
    // The inside, which is seen when its wearer falls
    const uint32_t middle = AddPoint({0, 0, 0}, {0, -1, 0});
    for (uint32_t j = 0; j < row; ++j) AddPoint(mesh_.positions[start + j], {0, -1, 0});
    for (uint32_t j = 1; j < row; ++j) AddTriangle(middle, middle + j, middle + j + 1);
    lights_.resize(mesh_.positions.size() - first_, Grey(0.5f));
}

// Adds a cape or flag that hangs from its upper edge, which should be at the height 0 of the model: the shaders let
// points below that height wave along z. Its left and right edge are bent towards z by the depth of the solid, and its
// folds get deeper towards the lower edge.
void MeshBuilder::AddCloth() {
    constexpr float kCell = 0.14f, kThickness = 0.024f, kFold = 0.05f;  // metres
    const Vector3 size = glm::max(glm::abs(solid_->size), Vector3(1e-4f));
    const auto cells = [](float length, int least) {
        return std::clamp(static_cast<int>(std::lround(length / kCell)), least, kMaxSides / 4);
    };
    const int folds = std::min(solid_->sides, kMaxSides / 4), rows = cells(size.y, 2);
    const int columns = std::max(cells(size.x, 2), folds * 4);
    const auto pointAt = [&](float across, float height) {
        const float fold = std::cos(across * glm::two_pi<float>() * static_cast<float>(folds)) * kFold * (1 - height);
        return Vector3(across * Lerp(1, solid_->taper, height), height,
                       4 * across * across - 0.5f + (folds > 0 ? fold / size.z : 0));
    };
    for (const float side : {-1.f, 1.f}) {
        const auto start = static_cast<uint32_t>(mesh_.positions.size()), row = static_cast<uint32_t>(columns + 1);
        for (int i = 0; i <= rows; ++i)
            for (int j = 0; j <= columns; ++j) {
                const float height = static_cast<float>(i) / static_cast<float>(rows);
                const float across = static_cast<float>(j) / static_cast<float>(columns) - 0.5f, step = 0.01f;
                const Vector3 along = pointAt(across + step, height * 0.9f) - pointAt(across - step, height * 0.9f);
                const Vector3 up = pointAt(across, height + step) - pointAt(across, height - step);
                // Both sides meet at the edges.
                const bool isEdge = i == 0 || i == rows || j == 0 || j == columns;
                const Vector3 outwards(0, 0, isEdge ? 0 : side * kThickness * 0.5f / size.z);
                AddPoint(pointAt(across, height) + outwards, glm::normalize(glm::cross(along, up)) * side);
                SetRound({across / glm::pi<float>(), height * size.y});
            }
        for (uint32_t i = 0; i < static_cast<uint32_t>(rows); ++i)
            for (uint32_t j = 0; j + 1 < row; ++j) {
                const uint32_t corner = start + i * row + j, next = corner + 1, above = corner + row;
                if (side < 0)
                    mesh_.indices.insert(mesh_.indices.end(), {corner, above, above + 1, corner, above + 1, next});
                else
                    mesh_.indices.insert(mesh_.indices.end(), {corner, above + 1, above, corner, next, above + 1});
            }
    }
}

void MeshBuilder::AddPyramid() { AddFrustum(Vector2(0)); }

void MeshBuilder::AddRoof() { AddFrustum(Vector2(0, 1)); }

// Adds four walls between the foot and a smaller top. `top` is the size of the top along x and z, relative to the foot;
// for a roof it is a ridge.
void MeshBuilder::AddFrustum(Vector2 top) {
    const float x = top.x * 0.5f, z = top.y * 0.5f;
    const Vector3 low[4] = {{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}};
    const Vector3 high[4] = {{-x, 1, -z}, {-x, 1, z}, {x, 1, z}, {x, 1, -z}};
    AddWalls(low, high);
}

void MeshBuilder::AddWalls(const Vector3 (&low)[4], const Vector3 (&high)[4]) {
    for (int i = 0; i < 4; ++i) {
        const int next = (i + 1) % 4;
        AddFace({low[i], low[next], high[next], high[i]}, low[i] + low[next]);
    }
    if (HasBottom()) AddFace({low[0], low[1], low[2], low[3]}, {0, -1, 0});
}

// Adds a piece of a blade: it has two edges, and a ridge along the middle of each side.
void MeshBuilder::AddBlade() {
    const Vector3 low[4] = {{-0.5f, 0, 0}, {0, 0, 0.5f}, {0.5f, 0, 0}, {0, 0, -0.5f}};
    Vector3 high[4];
    for (int i = 0; i < 4; ++i) high[i] = low[i] * solid_->taper + Vector3(0, 1, 0);
    AddWalls(low, high);
    if (solid_->taper > 0) AddFace({high[0], high[1], high[2], high[3]}, {0, 1, 0});
}

void MeshBuilder::AddPlane() {
    AddFace({{{-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}}}, {0, 1, 0});
}

void MeshBuilder::AddRamp() {
    AddFace({{{-0.5f, 0, -0.5f}, {-0.5f, 1, 0.5f}, {0.5f, 1, 0.5f}, {0.5f, 0, -0.5f}}}, {0, 1, -1});
    AddFace({{{-0.5f, 0, 0.5f}, {-0.5f, 1, 0.5f}, {0.5f, 1, 0.5f}, {0.5f, 0, 0.5f}}}, {0, 0, 1});
    for (const float x : {-0.5f, 0.5f})
        AddFace({{{x, 0, -0.5f}, {x, 0, 0.5f}, {x, 1, 0.5f}, {x, 0, -0.5f}}}, {x, 0, 0});
}

// Adds ground with hills that grow towards the edges. Each triangle has its own brightness.
void MeshBuilder::AddLand() {
    const int cells = solid_->sides > 2 ? std::min(solid_->sides, kMaxSides) : 32;
    const auto corner = [&](int x, int z) {
        const auto place = [&](int at, float shift) {
            const bool isEdge = at == 0 || at == cells;
            return (static_cast<float>(at) + (isEdge ? 0 : (shift - 0.5f) * 0.6f)) / static_cast<float>(cells) - 0.5f;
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

// Adds a mountain and smaller ones beside it, each with ridges that run down from its top. Where two meet, the higher
// one is visible.
void MeshBuilder::AddPeaks() {
    const int cells = solid_->sides > 2 ? std::min(solid_->sides, kMaxSides) : 24;
    const int seed = static_cast<int>(std::lround(solid_->position.x) * 31 + std::lround(solid_->position.z));
    struct Peak {
        Vector2 top;
        float width, ridges, turn;
    };
    std::vector<Peak> peaks;
    for (int i = 0; i < 6; ++i) {
        const auto chance = [&](int use) { return Chance(seed, i, use); };
        const Vector2 top = (Vector2(chance(6), chance(7)) - 0.5f) * (i == 0 ? Vector2(0.2f) : Vector2(0.76f, 0.5f));
        const float toEdge = 0.5f - std::max(std::abs(top.x), std::abs(top.y));
        peaks.push_back({top, toEdge, std::floor(3 + 3 * chance(8)), glm::two_pi<float>() * chance(9)});
    }
    const auto heightAt = [&](Vector2 place) {
        float height = 0;
        for (const Peak& peak : peaks) {
            const Vector2 way = place - peak.top;
            const float ridge = std::abs(std::sin((std::atan2(way.y, way.x) + peak.turn) * peak.ridges * 0.5f));
            const float outside = glm::length(way) / peak.width * (0.8f + 0.5f * ridge);
            height = std::max(height, peak.width * 2 * std::pow(std::max(1 - outside, 0.f), 1.25f));
        }
        return height;
    };
    const auto corner = [&](int x, int z) {
        const auto place = [&](int at, int use) {
            return (static_cast<float>(at) + (Chance(seed + x, z, use) - 0.5f) * 0.7f) / static_cast<float>(cells) -
                   0.5f;
        };
        const Vector2 flat(place(x, 1), place(z, 2));
        const float height = heightAt(flat);
        return Vector3(flat.x, height * (0.88f + 0.24f * Chance(seed + x, z, 3)), flat.y);
    };
    const float lowest = 1 - solid_->taper;
    const auto add = [&](const std::array<Vector3, 3>& corners, float light) {
        const float height = (corners[0].y + corners[1].y + corners[2].y) / 3;
        if (height > lowest + (lowest > 0 ? 0.12f * (light - 0.5f) : 0)) AddFacet(corners, light);
    };
    // If only the top is built, it lies a little higher, so that it covers the top of the whole mountain there.
    const Vector3 raised(0, lowest > 0 ? 0.01f : 0, 0);
    for (int x = 0; x < cells; ++x)
        for (int z = 0; z < cells; ++z) {
            const Vector3 a = corner(x, z) + raised, b = corner(x, z + 1) + raised, c = corner(x + 1, z + 1) + raised,
                          d = corner(x + 1, z) + raised;
            add({a, b, c}, Chance(seed + x, z, 4));
            add({a, c, d}, Chance(seed + x, z, 5));
        }
}

void MeshBuilder::AddFacet(const std::array<Vector3, 3>& corners, float light) {
    const Vector3 normal = glm::normalize(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
    const uint32_t first = AddPoint(corners[0], normal);
    for (const int i : {1, 2}) AddPoint(corners[i], normal);
    AddTriangle(first, first + 1, first + 2);
    lights_.resize(mesh_.positions.size() - first_, Grey(Lerp(0.93f, 1, light)));
}

// Adds a ring that lies flat. The solid's height is the thickness of the ring's body.
void MeshBuilder::AddRing() {
    const int sides = std::max(Sides(), 12), body = 6;
    const float thickness = std::clamp(solid_->size.y / std::max(solid_->size.x, 1e-4f), 0.01f, 0.9f) * 0.5f;
    const auto start = static_cast<uint32_t>(mesh_.positions.size());
    for (int i = 0; i <= sides; ++i)
        for (int j = 0; j <= body; ++j) {
            const float around = glm::two_pi<float>() * static_cast<float>(i % sides) / static_cast<float>(sides);
            const float across = glm::two_pi<float>() * static_cast<float>(j % body) / static_cast<float>(body);
            const Vector3 outwards(std::cos(around), 0, std::sin(around));
            AddPoint(
                outwards * (0.5f - thickness + std::cos(across) * thickness) + Vector3(0, std::sin(across) * 0.5f, 0),
                outwards * std::cos(across) + Vector3(0, std::sin(across), 0));
        }
    const auto row = static_cast<uint32_t>(body + 1);
    for (uint32_t i = 0; i < static_cast<uint32_t>(sides); ++i)
        for (uint32_t j = 0; j + 1 < row; ++j) {
            const uint32_t corner = start + i * row + j;
            AddQuad(corner, corner + 1, corner + 1 + row, corner + row);
        }
}

// Adds the body of a ship: its nose points along z, and `taper` is the width of its tail, relative to the widest point.
void MeshBuilder::AddHull() {
    constexpr float kWidest = 0.3f;      // distance of the widest point from the tail, as a share of the length
    constexpr float kRoundness = 0.75f;  // 1 gives a round cross-section, smaller numbers a more box-like one
    const int sides = std::max(Sides(), 12), rings = 12;
    const auto radius = [&](float way) {
        if (way < kWidest) return Lerp(solid_->taper, 1, std::sin(way / kWidest * glm::half_pi<float>())) * 0.5f;
        const float onwards = (way - kWidest) / (1 - kWidest);
        return std::sqrt(std::max(1 - std::pow(onwards, 2.4f), 0.f)) * 0.5f;
    };
    const auto pointAt = [&](float way, float around) {
        const float angle = around * glm::two_pi<float>(), x = std::cos(angle), y = std::sin(angle);
        const auto boxed = [](float part) { return std::copysign(std::pow(std::abs(part), kRoundness), part); };
        return Vector3(boxed(x) * radius(way), 0.5f + boxed(y) * radius(way), way - 0.5f);
    };
    const auto start = static_cast<uint32_t>(mesh_.positions.size()), row = static_cast<uint32_t>(sides + 1);
    for (int ring = 0; ring <= rings; ++ring)
        for (int i = 0; i <= sides; ++i) {
            const float way = std::pow(static_cast<float>(ring) / static_cast<float>(rings), 0.85f);
            const float around = static_cast<float>(i) / static_cast<float>(sides);
            const float before = std::min(way, 0.985f), step = 0.01f;
            const Vector3 along = pointAt(before + step, around) - pointAt(before, around);
            const Vector3 across = pointAt(before, around + step) - pointAt(before, around - step);
            AddPoint(pointAt(way, around), glm::normalize(glm::cross(across, along)));
            SetRound({around, way * solid_->size.z});
        }
    for (uint32_t ring = 0; ring < static_cast<uint32_t>(rings); ++ring)
        for (uint32_t i = 0; i + 1 < row; ++i) {
            const uint32_t corner = start + ring * row + i;
            AddQuad(corner, corner + 1, corner + 1 + row, corner + row);
        }
    const uint32_t middle = AddPoint({0, 0.5f, -0.5f}, {0, 0, -1});
    for (int i = 0; i <= sides; ++i) AddPoint(mesh_.positions[start + static_cast<uint32_t>(i)], {0, 0, -1});
    for (uint32_t i = 1; i < row; ++i) AddTriangle(middle, middle + i, middle + i + 1);
}

void MeshBuilder::Place() {
    const Quaternion rotation = FromAngles(solid_->angles);
    const Vector3 size = glm::abs(solid_->size);
    // Normals are divided by the size, so that they stay at right angles to a surface that is stretched.
    const Vector3 lean = 1.f / glm::max(size, Vector3(1e-4f));
    const size_t count = mesh_.positions.size() - first_;
    const bool hasLights = !lights_.empty();
    round_.resize(count);
    for (size_t i = 0; i < count; ++i) {
        Vector3 &position = mesh_.positions[first_ + i], &normal = mesh_.normals[first_ + i];
        mesh_.colors.push_back(solid_->color * (hasLights ? lights_[i] : Grey(Lerp(kFootLight, 1, position.y))));
        position *= size;
        normal = glm::normalize(normal * lean);
        mesh_.uv.push_back(round_[i] ? PlaceAround(*round_[i]) : PlaceOnFace(position, normal));
        position = solid_->position + rotation * position;
        normal = rotation * normal;
    }
    lights_.clear();
    round_.clear();
    mesh_.glow.resize(mesh_.positions.size(), solid_->glow);
    mesh_.patterns.resize(mesh_.positions.size(), solid_->pattern);
    if (solid_->shape == "Cloth") {
        mesh_.cloth.resize(first_);
        for (size_t i = first_; i < mesh_.positions.size(); ++i)
            mesh_.cloth.push_back(std::max(-mesh_.positions[i].y, 0.f));
    }
    for (const uint32_t point : bare_) mesh_.patterns[point] = Pattern::Worn;
    bare_.clear();
}

namespace {

// Returns how often a pattern repeats over this length. The number is rounded, so that the pattern ends where it began.
// Only small parts show less than one copy.
float Repeats(float metres, Pattern pattern) {
    const float repeats = metres / PatternMetres(pattern);
    return repeats < 0.5f ? repeats : std::max(std::round(repeats), 1.f);
}

}  // namespace

Vector2 MeshBuilder::PlaceAround(Vector2 round) const {
    const float width = std::max(std::abs(solid_->size.x), std::abs(solid_->size.z));
    return {round.x * Repeats(width * glm::pi<float>(), solid_->pattern), round.y / PatternMetres(solid_->pattern)};
}

// Returns the pattern's position for a point of a face. Except on horizontal faces, the pattern starts at the foot of
// the solid and stands upright, even on a slope.
Vector2 MeshBuilder::PlaceOnFace(Vector3 position, Vector3 normal) const {
    const bool isFlat = std::abs(normal.y) > 0.99f;
    const Vector3 along = isFlat ? Vector3(1, 0, 0) : glm::normalize(glm::cross(Vector3(0, 1, 0), normal));
    const Vector3 up = isFlat ? Vector3(0, 0, 1) : glm::cross(normal, along);
    const Vector3 size = glm::abs(solid_->size);
    const auto part = [&](Vector3 way, float start) {
        const float length = std::max(glm::dot(glm::abs(way), size), 1e-4f);
        return (glm::dot(way, position) / length + start) * Repeats(length, solid_->pattern);
    };
    return {part(along, 0.5f), part(up, isFlat ? 0.5f : 0)};
}

}  // namespace engine
