#include "ui/effects/Gradient.h"

BIND(Gradient, EffectGradient, GradientType, BlendMode, Offset)

namespace {

Color Add(Color a, Color b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }

}  // namespace

void Gradient::ChangeMesh(UIMesh& mesh) {
    if (mesh.vertices.empty()) return;
    const int axis = GradientType == ::GradientType::Vertical ? 1 : 0;
    const auto placeOf = [axis](const UIVertex& vertex) { return vertex.position[axis]; };
    const auto [first, last] = std::ranges::minmax(mesh.vertices, {}, placeOf);
    const float low = placeOf(first), size = std::max(placeOf(last) - low, 1e-6f);
    for (UIVertex& vertex : mesh.vertices) {
        const Color color = EffectGradient.At((placeOf(vertex) - low) / size - Offset);
        switch (BlendMode) {
            case GradientBlend::Override: vertex.color = color; break;
            case GradientBlend::Add: vertex.color = Add(vertex.color, color); break;
            case GradientBlend::Multiply: vertex.color = vertex.color * color; break;
        }
    }
}
