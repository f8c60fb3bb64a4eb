/*
 * Moves a second model by an offset along the world's axes and turns it with a tween at a steady
 * speed.
 */
#include "battle/field/looks/BaseSubUnit.h"

BIND(BaseSubUnit)

void BaseSubUnit::OvrenFixedUpdate(Vector3 position) {
    if (offsets.size() >= 3) position += Vector3(offsets[0], offsets[1], offsets[2]);
    Owner().SetPosition(position);
}

void BaseSubUnit::UpdateRotation(const Quaternion& quater, Vector3 targetPosition) {
    // A turn under way isn't redirected; a new target counts only after the tween has ended.
    if (turn_.IsActive()) return;
    const float angle = AngleBetween(Owner().Forward(), quater * Vector3(0, 0, 1));
    // A turn by 180 degrees at 360 degrees a second takes 0.5 seconds.
    turn_ = Tweener::LookAt(&Owner(), targetPosition, angle / turnSpeed);
}
