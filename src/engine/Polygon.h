#pragma once

namespace engine {

// Cuts a polygon into triangles. Each is given as three indices into `polygon`, in the same direction of rotation as
// the polygon's points. The polygon may be concave but must not cross itself.
std::vector<uint32_t> Triangulate(std::span<const Vector2> polygon);

// Returns the polygon's area: positive if its points run counter-clockwise, with y upwards, otherwise negative.
float SignedArea(std::span<const Vector2> polygon);

}  // namespace engine
