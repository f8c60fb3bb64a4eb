#include "engine/motion/FigureShape.h"

#include <glm/geometric.hpp>

#include "engine/Polygon.h"

namespace engine {

namespace {

constexpr float kSoftEdge = 1.2f;     // units over which the edge fades out, to hide the steps between pixels
constexpr float kUnitsPerStep = 5;    // length of a step along an arc, in units
constexpr int kStepsPerPoint = 6;     // steps between two points of a curve
constexpr float kMaxShadeDepth = 13;  // units from the edge of a large shape that light and shade reach

// Returns a point of the curve from b to c; a is the point before them, d the one after them.
Vector2 OnCurve(Vector2 a, Vector2 b, Vector2 c, Vector2 d, float part) {
    const float square = part * part, cube = square * part;
    return 0.5f *
           (2.f * b + (c - a) * part + (2.f * a - 5.f * b + 4.f * c - d) * square + (3.f * b - a - 3.f * c + d) * cube);
}

// Adds an arc around `center`; a turn of 360 degrees gives a full circle.
void AddArc(Outline& outline, Vector2 center, Vector2 radius, float from, float turn) {
    const float length = std::max(radius.x, radius.y) * std::abs(turn) * kDegrees;
    const bool isCircle = std::abs(turn) >= 360;
    const int steps = std::clamp(static_cast<int>(length / kUnitsPerStep), isCircle ? 10 : 3, 48);
    const int count = isCircle ? steps : steps + 1;
    for (int i = 0; i < count; ++i) {
        const float angle = (from + turn * static_cast<float>(i) / static_cast<float>(steps)) * kDegrees;
        outline.push_back(center + radius * Vector2(std::cos(angle), std::sin(angle)));
    }
}

Vector2 LeftOf(Vector2 way) {
    const float length = glm::length(way);
    return length > 0 ? Vector2(-way.y, way.x) / length : Vector2(0);
}

// Returns how each corner moves if the outline is widened by 1 on all sides.
std::vector<Vector2> WaysOutwards(const Outline& outline) {
    std::vector<Vector2> result;
    const size_t count = outline.size();
    for (size_t i = 0; i < count; ++i) {
        const Vector2 before = outline[(i + count - 1) % count], at = outline[i], after = outline[(i + 1) % count];
        const Vector2 middle = LeftOf(at - before) + LeftOf(after - at);
        // Limits the distance at sharp corners, which would otherwise become long spikes.
        result.push_back(-middle / std::max(glm::dot(middle, middle) / 2, 0.5f));
    }
    return result;
}

// Returns how far from this point of the edge light and shade reach: not beyond the middle of the shape, where they
// would meet those of the other side. `inwards` has the length 1.
float ShadeDepth(const Outline& outline, Vector2 point, Vector2 inwards) {
    float depth = kMaxShadeDepth;
    for (const Vector2 other : outline) {
        const Vector2 way = other - point;
        // Radius of the circle that touches the edge here and goes through the other point.
        if (const float ahead = glm::dot(way, inwards); ahead > 0)
            depth = std::min(depth, glm::dot(way, way) / ahead / 2);
    }
    return depth;
}

}  // namespace

Outline EllipseOutline(Vector2 center, Vector2 size) {
    Outline outline;
    AddArc(outline, center, size / 2.f, 0, 360);
    return outline;
}

Outline BoxOutline(Vector2 center, Vector2 size, float roundness) {
    const float radius = std::clamp(roundness, 0.f, std::min(size.x, size.y) / 2);
    const Vector2 inner = size / 2.f - radius;
    Outline outline;
    const Vector2 corners[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    for (int i = 0; i < 4; ++i) {
        const Vector2 corner = center + inner * corners[i];
        if (radius > 0)
            AddArc(outline, corner, Vector2(radius), static_cast<float>(i) * 90, 90);
        else
            outline.push_back(corner);
    }
    return outline;
}

Outline CurveOutline(std::span<const Vector2> points) {
    Outline outline;
    const size_t count = points.size();
    for (size_t i = 0; i < count; ++i)
        for (int step = 0; step < kStepsPerPoint; ++step)
            outline.push_back(OnCurve(points[(i + count - 1) % count], points[i], points[(i + 1) % count],
                                      points[(i + 2) % count], static_cast<float>(step) / kStepsPerPoint));
    return outline;
}

Outline StrokeOutline(std::span<const Vector2> points, float startWidth, float endWidth) {
    std::vector<Vector2> middle;
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const Vector2 before = i > 0 ? points[i - 1] : 2.f * points[0] - points[1];
        const Vector2 after = i + 2 < points.size() ? points[i + 2] : 2.f * points[i + 1] - points[i];
        for (int step = 0; step < kStepsPerPoint; ++step)
            middle.push_back(
                OnCurve(before, points[i], points[i + 1], after, static_cast<float>(step) / kStepsPerPoint));
    }
    middle.push_back(points.back());

    const auto sideAt = [&](size_t i) {
        return LeftOf(middle[std::min(i + 1, middle.size() - 1)] - middle[i > 0 ? i - 1 : 0]);
    };
    const auto radiusAt = [&](size_t i) {
        const float part = static_cast<float>(i) / static_cast<float>(middle.size() - 1);
        return (startWidth + (endWidth - startWidth) * part) / 2;
    };
    // The outline runs along the right side, around the end, back along the left side and around the beginning.
    Outline outline;
    const auto addCap = [&](size_t i, Vector2 from) {
        AddArc(outline, middle[i], Vector2(radiusAt(i)), std::atan2(from.y, from.x) / kDegrees, 180);
    };
    const size_t last = middle.size() - 1;
    for (size_t i = 1; i < last; ++i) outline.push_back(middle[i] - sideAt(i) * radiusAt(i));
    addCap(last, -sideAt(last));
    for (size_t i = last - 1; i > 0; --i) outline.push_back(middle[i] + sideAt(i) * radiusAt(i));
    addCap(0, sideAt(0));
    return outline;
}

void FigureMesh::Add(Outline outline, const Paint& paint) {
    if (outline.size() < 3) return;
    if (SignedArea(outline) < 0) std::reverse(outline.begin(), outline.end());
    float low = outline[0].y, high = low;
    for (const Vector2 point : outline) low = std::min(low, point.y), high = std::max(high, point.y);
    const auto fill = [&](Vector2 point) {
        const float height = InverseLerp(low, high, point.y);
        const auto mix = [&](float bottom, float top) { return bottom + (top - bottom) * height; };
        const Color &top = paint.top, &bottom = paint.bottom;
        return Color{mix(bottom.r, top.r), mix(bottom.g, top.g), mix(bottom.b, top.b), mix(bottom.a, top.a)};
    };
    const auto frame = [&](Vector2) { return paint.lineColor; };

    const auto count = static_cast<uint32_t>(outline.size());
    const std::vector<Vector2> outwards = WaysOutwards(outline);
    auto begin = static_cast<uint32_t>(vertices.size());
    // Adds an outline and joins it to the previous one. The outlines are added from the outside to the inside.
    const auto addRing = [&](float distance, const auto& colorAt, float opacity) {
        const auto first = static_cast<uint32_t>(vertices.size());
        for (uint32_t i = 0; i < count; ++i) {
            const Vector2 point = outline[i] + outwards[i] * distance;
            const Color color = colorAt(point);
            vertices.push_back({point, color.WithAlpha(color.a * opacity)});
        }
        if (first == begin) return;
        for (uint32_t i = 0; i < count; ++i) {
            const uint32_t next = (i + 1) % count, outer = first - count;
            indices.insert(indices.end(), {outer + i, outer + next, first + next, first + next, first + i, outer + i});
        }
    };
    if (paint.line > 0) {
        addRing(paint.line / 2 + kSoftEdge / 2, frame, 0);
        addRing(paint.line / 2 - kSoftEdge / 2, frame, 1);
        addRing(-paint.line / 2 + kSoftEdge / 2, frame, 1);
        addRing(-paint.line / 2 - kSoftEdge / 2, fill, 1);
    } else {
        addRing(kSoftEdge / 2, fill, 0);
        addRing(-kSoftEdge / 2, fill, 1);
    }
    const auto first = static_cast<uint32_t>(vertices.size()) - count;
    Outline inner;
    for (uint32_t i = 0; i < count; ++i) inner.push_back(vertices[first + i].position);
    for (const uint32_t index : Triangulate(inner)) indices.push_back(first + index);
    if (paint.line <= 0) return;

    begin = static_cast<uint32_t>(vertices.size());
    addRing(-paint.line / 2, fill, 1);
    addRing(-paint.line / 2, fill, 0);
    for (uint32_t i = 0; i < count; ++i) {
        const Vector2 facing = outwards[i] / std::max(glm::length(outwards[i]), 0.01f);
        vertices[begin + i].facing = vertices[begin + count + i].facing = facing;
        vertices[begin + count + i].position -= facing * ShadeDepth(outline, outline[i], -facing);
    }
}

}  // namespace engine
