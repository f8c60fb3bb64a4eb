/*
 * Enters and removes colliders in the physics module and turns their scaled sizes into boxes with
 * round edges.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/Physics.h"

namespace engine {

BIND(Collider, isTrigger, center)
BIND(SphereCollider, radius)
BIND(CapsuleCollider, radius, height)
BIND(BoxCollider, size)

void Collider::OnEnable() { Physics::Current().Add(*this); }
void Collider::OnDisable() { Physics::Current().Remove(*this); }

Collider::Shape SphereCollider::ShapeAt(Vector3 scale) const {
    return {Vector3(0), radius * std::max({scale.x, scale.y, scale.z})};
}

Collider::Shape CapsuleCollider::ShapeAt(Vector3 scale) const {
    const float wide = radius * std::max(scale.x, scale.z);
    // Half the height without its round end: 2 / 2 - 0.5 = 0.5 for the default sizes. A capsule
    // lower than its width becomes a ball.
    return {Vector3(0, std::max(height * scale.y / 2 - wide, 0.f), 0), wide};
}

Collider::Shape BoxCollider::ShapeAt(Vector3 scale) const { return {glm::abs(size) * scale / 2.f, 0}; }

}  // namespace engine
