#include "engine/text/Shadow.h"

namespace engine {

BIND(Shadow, color_, offset_)
BIND(Outline, color_, width_)

namespace {

// Adds a copy of the mesh for each offset, drawn behind the original. The original vertices stay at the beginning of
// the list, because later modifiers expect them there.
void PutCopiesBelow(UIMesh& mesh, Color color, std::span<const Vector2> offsets) {
    // Dark letters, as on a light panel, would only be blurred by a dark shadow.
    constexpr float kDark = 0.5f;
    const auto isDark = [](Color c) { return std::max({c.r, c.g, c.b}) < kDark; };
    if (!mesh.vertices.empty() && isDark(mesh.vertices[0].color) && isDark(color)) return;
    const size_t count = mesh.vertices.size();
    const std::vector<uint32_t> top = std::move(mesh.indices);
    mesh.indices.clear();
    mesh.indices.reserve(top.size() * (offsets.size() + 1));
    mesh.vertices.reserve(count * (offsets.size() + 1));
    for (const Vector2 offset : offsets) {
        const auto first = static_cast<uint32_t>(mesh.vertices.size());
        for (size_t i = 0; i < count; ++i) {
            UIVertex vertex = mesh.vertices[i];
            vertex.position += Vector3(offset, 0);
            vertex.color = color.WithAlpha(color.a * vertex.color.a);
            mesh.vertices.push_back(vertex);
        }
        for (const uint32_t index : top) mesh.indices.push_back(first + index);
    }
    mesh.indices.insert(mesh.indices.end(), top.begin(), top.end());
}

}  // namespace

void Shadow::Set(Color color, Vector2 offset) {
    color_ = color;
    offset_ = offset;
    Changed();
}

void Shadow::ChangeMesh(UIMesh& mesh) { PutCopiesBelow(mesh, color_, {&offset_, 1}); }

void Outline::Set(Color color, float width) {
    color_ = color;
    width_ = width;
    Changed();
}

void Outline::ChangeMesh(UIMesh& mesh) { OutlineMesh(mesh, color_, width_); }

void OutlineMesh(UIMesh& mesh, Color color, float width) {
    constexpr int kDirections = 8;
    std::array<Vector2, kDirections> offsets;
    for (int i = 0; i < kDirections; ++i) {
        const float angle = static_cast<float>(i) * 360 / kDirections * kDegrees;
        offsets[i] = Vector2(std::cos(angle), std::sin(angle)) * width;
    }
    PutCopiesBelow(mesh, color, offsets);
}

}  // namespace engine
