/*
 * Measures and triangulates a polygon by the sign of the turn through three points: corners are
 * cut off one at a time until fewer than three points remain.
 */
#include "engine/Polygon.h"

#include <numeric>

namespace engine {

namespace {

// Returns a positive number if the way from a over b to c turns left.
float Bend(Vector2 a, Vector2 b, Vector2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

}  // namespace

// Adds up the triangles that fan out from point 0; parts outside a concave polygon cancel out by
// their sign. The square (0,0), (2,0), (2,2), (0,2) gives (4 + 4) / 2 = 4. Fewer than three points
// give 0.
float SignedArea(std::span<const Vector2> polygon) {
    float sum = 0;
    for (size_t i = 2; i < polygon.size(); ++i) sum += Bend(polygon[0], polygon[i - 1], polygon[i]);
    return sum / 2;
}

std::vector<uint32_t> Triangulate(std::span<const Vector2> polygon) {
    // Multiplying a turn by this makes outward corners positive for either direction of rotation.
    const float direction = SignedArea(polygon) < 0 ? -1.f : 1.f;
    std::vector<uint32_t> rest(polygon.size()), triangles;
    std::iota(rest.begin(), rest.end(), 0);

    const auto isEar = [&](size_t i) {
        const size_t count = rest.size();
        const uint32_t a = rest[(i + count - 1) % count], b = rest[i], c = rest[(i + 1) % count];
        if (Bend(polygon[a], polygon[b], polygon[c]) * direction <= 0) return false;
        return std::none_of(rest.begin(), rest.end(), [&](uint32_t other) {
            const Vector2 point = polygon[other];
            if (other == a || other == b || other == c) return false;
            return Bend(polygon[a], polygon[b], point) * direction > 0 &&
                   Bend(polygon[b], polygon[c], point) * direction > 0 &&
                   Bend(polygon[c], polygon[a], point) * direction > 0;
        });
    };
    while (rest.size() >= 3) {
        size_t ear = 0;
        while (ear < rest.size() && !isEar(ear)) ++ear;
        const bool found = ear < rest.size();
        if (!found) ear = 0;  // no ear is left: the other points lie on one line, or the polygon crosses itself
        const size_t count = rest.size();
        if (found)
            triangles.insert(triangles.end(), {rest[(ear + count - 1) % count], rest[ear], rest[(ear + 1) % count]});
        // Each pass removes one point, with or without a triangle, so the loop ends. Five points
        // whose ears are all found give 3 triangles, or 9 indices.
        rest.erase(rest.begin() + static_cast<std::ptrdiff_t>(ear));
    }
    return triangles;
}

}  // namespace engine
