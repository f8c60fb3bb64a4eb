#pragma once
#include "engine/render/ParticleSystem.h"

// Shows a beam of this length that starts at `from`, tilted down by `angle` degrees.
inline void ShowBeam(ParticleSystem& beam, Vector3 from, Quaternion direction, float angle, float length) {
    direction.x += std::sin(angle * kDegrees / 2);
    beam.Owner().SetActive(false);  // restarts a beam that is still visible
    beam.Owner().SetPosition(from);
    beam.Owner().SetRotation(glm::normalize(direction));
    beam.sizeScale.z = length;
    beam.Owner().SetActive(true);
}
