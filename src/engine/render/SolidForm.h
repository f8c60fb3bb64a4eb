#pragma once
#include "engine/render/Solid.h"

namespace engine {

// The form of a solid, simplified so that the distance to it can be computed quickly.
class SolidForm {
public:
    explicit SolidForm(const Solid& solid);

    // Returns the distance from a point to the surface, which is negative inside. From far away, it is a little too
    // short.
    float Distance(Vector3 point) const;
    Mesh::Box Bounds() const;

private:
    enum class Kind { Box, Tube, Ball, Dome, Ring };

    glm::mat3 turnBack_;
    Vector3 origin_, half_, shrink_;  // `shrink_`: 1 / `half_`
    float radius_, bevel_;
    Vector2 top_;  // size of the top along x and z, relative to the foot
    Kind kind_ = Kind::Box;
};

}  // namespace engine
