#pragma once
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <optional>

namespace engine {

using Vector2 = glm::vec2;
using Vector3 = glm::vec3;
using Vector4 = glm::vec4;
using Quaternion = glm::quat;
using Matrix = glm::mat4;

// Red, green, blue and opacity, each 0 to 1.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;

    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    friend Color operator*(const Color& x, const Color& y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
};

// A rectangle parallel to the axes; y grows upwards.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const Rect&) const = default;

    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vector2 point) const { return point.x >= x && point.x < Right() && point.y >= y && point.y < Top(); }
    Rect Intersect(const Rect& other) const;
    Rect Unite(const Rect& other) const;
};

// A half-line, such as the one from the camera through the touched point of the screen.
struct Ray {
    Vector3 origin{0}, direction{0, 0, 1};  // the direction has length 1

    Vector3 At(float distance) const { return origin + direction * distance; }
    // Returns where the ray meets the plane through `point`; nothing if it runs alongside or away from the plane.
    std::optional<Vector3> MeetPlane(Vector3 point, Vector3 normal) const;
};

inline constexpr float kDegrees = 3.14159265358979f / 180;  // radians in a degree

// Returns the number that lies between `from` and `to`: `from` for a `part` of 0, `to` for 1. `part` is limited to this
// range.
float Lerp(float from, float to, float part);
// Returns the share of the way from `from` to `to` at which `value` lies, 0 to 1.
float InverseLerp(float from, float to, float value);
float MoveTowards(float from, float to, float step);
Vector3 Lerp(Vector3 from, Vector3 to, float part);
Vector3 MoveTowards(Vector3 from, Vector3 to, float step);

// Moves smoothly towards a target that may itself move, like a critically damped spring. The caller keeps `velocity`
// between the calls; `time` is roughly how many seconds the way takes.
float SmoothDamp(float from, float to, float& velocity, float time, float deltaTime);
Vector3 SmoothDamp(Vector3 from, Vector3 to, Vector3& velocity, float time, float deltaTime);

// Converts between a rotation and its angles in degrees about x, y and z, which are turned in the order z, x, y.
Quaternion FromAngles(Vector3 degrees);
Vector3 ToAngles(const Quaternion& rotation);  // returns angles from 0 to 360
// Returns the rotation that turns the forward axis (+z) to `forward`.
Quaternion LookRotation(Vector3 forward, Vector3 up = {0, 1, 0});
float AngleBetween(Vector3 a, Vector3 b);  // returns degrees from 0 to 180

}  // namespace engine
