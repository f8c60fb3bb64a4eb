/*
 * Estimates how far a point is from a solid, using five simple forms in place of the exact shapes.
 * The constructor prepares the turn, middle and half size; Distance moves the point into the
 * solid's own space, centred and unturned, and measures there. Bounds turns the same half size
 * back into an upright box around the solid.
 */
#include "engine/render/SolidForm.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace engine {

namespace {

// Beyond this distance, the distance to the ball around a solid is exact enough.
constexpr float kFarthest = 0.8f;

// A roof narrows to nothing along x but keeps its length along z, where the ridge runs.
Vector2 TopOf(const Solid& solid) {
    if (solid.shape == "Cone" || solid.shape == "Pyramid") return Vector2(0);
    if (solid.shape == "Roof") return {0, 1};
    return solid.shape == "Hull" ? Vector2(1) : Vector2(solid.taper);
}

// Returns about the distance from a point to the edge of an ellipse or ellipsoid. `shrink` is 1 / its radii.
template <class Vector>
float OutsideRound(Vector at, Vector shrink) {
    // Exact for circles: with radius 2 and a point 3 from the middle, 1.5 * 0.5 / 0.75 = 1. In the
    // middle the slope is 0, so a fixed negative value avoids the division.
    const Vector part = at * shrink;
    const float outside = glm::length(part), slope = glm::length(part * shrink);
    return slope > 1e-5f ? outside * (outside - 1) / slope : -1 / glm::length(shrink);
}

// Takes the distance beyond each face: (3, 4, -1) gives 5, while (-2, -1, -3) is inside and gives
// -1, the way to the nearest face.
float OutsideCorner(Vector3 beyond) {
    return glm::length(glm::max(beyond, Vector3(0))) + std::min(std::max({beyond.x, beyond.y, beyond.z}), 0.f);
}

}  // namespace

// Half sizes are kept above 0 because `shrink_` divides by them. `half_` must stay declared before
// `shrink_` and `radius_`, which are computed from it.
SolidForm::SolidForm(const Solid& solid)
    : turnBack_(glm::conjugate(FromAngles(solid.angles))),
      origin_(solid.position),
      half_(glm::max(glm::abs(solid.size) * 0.5f, Vector3(1e-4f))),
      shrink_(1.f / half_),
      radius_(glm::length(half_)),
      bevel_(solid.bevel),
      top_(TopOf(solid)) {
    const auto& shape = solid.shape;
    if (shape == "Cylinder" || shape == "Cone" || shape == "Skirt") kind_ = Kind::Tube;
    if (shape == "Sphere") kind_ = Kind::Ball;
    if (shape == "Dome") kind_ = Kind::Dome;
    if (shape == "Ring") kind_ = Kind::Ring;
    // The position of most solids is at their foot, so the middle is higher.
    if (kind_ != Kind::Ball && kind_ != Kind::Ring) origin_ += FromAngles(solid.angles) * Vector3(0, half_.y, 0);
}

float SolidForm::Distance(Vector3 point) const {
    const Vector3 at = turnBack_ * (point - origin_);
    const float near = glm::length(at) - radius_;
    if (near > kFarthest) return near;
    if (kind_ == Kind::Ball) return OutsideRound(at, shrink_);
    if (kind_ == Kind::Dome) {
        // A dome is the upper half of an ellipsoid around its foot, as tall as the whole solid;
        // hence half of `shrink_.y`. The maximum with `-height` cuts off what lies below the foot.
        const float height = at.y + half_.y;
        return std::max(OutsideRound(Vector3(at.x, height, at.z), shrink_ * Vector3(1, 0.5f, 1)), -height);
    }
    if (kind_ == Kind::Ring) {
        // The ring's body is as thick as its smallest half size. The factor 0.999 keeps the middle
        // line's radii above 0 even if the body fills the ring.
        const float body = std::min({half_.x, half_.y, half_.z});
        const float outside = OutsideRound(Vector2(at.x, at.z), 1.f / (Vector2(half_.x, half_.z) - body * 0.999f));
        return glm::length(Vector2(outside, at.y / half_.y * body)) - body;
    }
    const float height = std::clamp(at.y / half_.y * 0.5f + 0.5f, 0.f, 1.f);
    // With a half size of 1 and a top of 0.5, the width is 0.75 at half height. The lower limit
    // keeps the tip of a cone from dividing by 0.
    const Vector2 width = Vector2(half_.x, half_.z) * glm::max(glm::mix(Vector2(1), top_, height), Vector2(0.01f));
    const float bevel = std::min({bevel_, width.x, width.y, half_.y});
    if (kind_ == Kind::Tube) {
        const float outside = OutsideRound(Vector2(at.x, at.z), 1.f / width);
        // Adding the bevel moves the faces inwards, and subtracting it from the distance moves
        // them out again, which rounds the edges. The third axis isn't needed here, so it lies far
        // inside.
        return OutsideCorner(Vector3(outside, std::abs(at.y) - half_.y, -1e3f) + bevel) - bevel;
    }
    return OutsideCorner(glm::abs(at) - Vector3(width.x, half_.y, width.y) + bevel) - bevel;
}

Mesh::Box SolidForm::Bounds() const {
    const glm::mat3 turn = glm::transpose(turnBack_);
    // A top wider than the foot needs a larger box; a narrower one is ignored.
    const Vector2 top = glm::max(top_, Vector2(1));
    const Vector3 half = half_ * Vector3(top.x, 1, top.y);
    Vector3 reach(0);
    for (int axis = 0; axis < 3; ++axis) {
        Vector3 side(0);
        side[axis] = half[axis];
        // Adding up the turned half axes gives the reach: a cube with half size 1, turned by 45°
        // around y, reaches 1.41 along x.
        reach += glm::abs(turn * side);
    }
    return {origin_ - reach, origin_ + reach};
}

}  // namespace engine
