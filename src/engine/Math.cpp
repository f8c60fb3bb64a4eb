#include "engine/Math.h"

#include <glm/geometric.hpp>

namespace engine {

Rect Rect::Intersect(const Rect& other) const {
    const float left = std::max(x, other.x), bottom = std::max(y, other.y);
    return {left, bottom, std::max(0.f, std::min(Right(), other.Right()) - left),
            std::max(0.f, std::min(Top(), other.Top()) - bottom)};
}

Rect Rect::Unite(const Rect& other) const {
    const float left = std::min(x, other.x), bottom = std::min(y, other.y);
    return {left, bottom, std::max(Right(), other.Right()) - left, std::max(Top(), other.Top()) - bottom};
}

std::optional<Vector3> Ray::MeetPlane(Vector3 point, Vector3 normal) const {
    const float towards = glm::dot(direction, normal);
    if (std::abs(towards) < 1e-6f) return std::nullopt;
    const float distance = glm::dot(point - origin, normal) / towards;
    if (distance < 0) return std::nullopt;
    return At(distance);
}

float Lerp(float from, float to, float part) { return from + (to - from) * std::clamp(part, 0.f, 1.f); }

float InverseLerp(float from, float to, float value) {
    return from == to ? 0 : std::clamp((value - from) / (to - from), 0.f, 1.f);
}

float MoveTowards(float from, float to, float step) {
    return std::abs(to - from) <= step ? to : from + std::copysign(step, to - from);
}

Vector3 Lerp(Vector3 from, Vector3 to, float part) { return from + (to - from) * std::clamp(part, 0.f, 1.f); }

Vector3 MoveTowards(Vector3 from, Vector3 to, float step) {
    const Vector3 way = to - from;
    const float distance = glm::length(way);
    return distance <= step || distance == 0 ? to : from + way / distance * step;
}

Vector3 SmoothDamp(Vector3 from, Vector3 to, Vector3& velocity, float time, float deltaTime) {
    if (deltaTime <= 0) return from;
    const float omega = 2 / std::max(time, 0.0001f);
    const float x = omega * deltaTime;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const Vector3 offset = from - to;
    const Vector3 push = (velocity + omega * offset) * deltaTime;
    velocity = (velocity - omega * push) * decay;
    const Vector3 result = to + (offset + push) * decay;
    // If the movement would swing past the target, it ends at the target.
    if (glm::dot(to - from, result - to) > 0) {
        velocity = Vector3(0);
        return to;
    }
    return result;
}

float SmoothDamp(float from, float to, float& velocity, float time, float deltaTime) {
    Vector3 speed(velocity, 0, 0);
    const float result = SmoothDamp(Vector3(from, 0, 0), Vector3(to, 0, 0), speed, time, deltaTime).x;
    velocity = speed.x;
    return result;
}

Quaternion FromAngles(Vector3 degrees) {
    const Vector3 half = degrees * (kDegrees / 2);
    const Quaternion x(std::cos(half.x), std::sin(half.x), 0, 0);
    const Quaternion y(std::cos(half.y), 0, std::sin(half.y), 0);
    const Quaternion z(std::cos(half.z), 0, 0, std::sin(half.z));
    return y * x * z;
}

Vector3 ToAngles(const Quaternion& q) {
    const float sinX = std::clamp(2 * (q.w * q.x - q.y * q.z), -1.f, 1.f);
    Vector3 angles;
    angles.x = std::asin(sinX);
    if (std::abs(sinX) > 0.99999f) {
        angles.y = std::atan2(2 * (q.w * q.y - q.x * q.z), 1 - 2 * (q.y * q.y + q.z * q.z));
        angles.z = 0;
    } else {
        angles.y = std::atan2(2 * (q.w * q.y + q.x * q.z), 1 - 2 * (q.x * q.x + q.y * q.y));
        angles.z = std::atan2(2 * (q.w * q.z + q.x * q.y), 1 - 2 * (q.x * q.x + q.z * q.z));
    }
    angles /= kDegrees;
    for (int i = 0; i < 3; ++i)
        if (angles[i] < 0) angles[i] += 360;
    return angles;
}

Quaternion LookRotation(Vector3 forward, Vector3 up) {
    if (glm::dot(forward, forward) < 1e-12f) return Quaternion(1, 0, 0, 0);
    forward = glm::normalize(forward);
    Vector3 right = glm::cross(up, forward);
    if (glm::dot(right, right) < 1e-12f) right = std::abs(forward.x) < 0.9f ? Vector3(1, 0, 0) : Vector3(0, 0, 1);
    right = glm::normalize(right);
    return glm::quat_cast(glm::mat3(right, glm::cross(forward, right), forward));
}

float AngleBetween(Vector3 a, Vector3 b) {
    const float lengths = glm::length(a) * glm::length(b);
    return lengths < 1e-12f ? 0 : std::acos(std::clamp(glm::dot(a, b) / lengths, -1.f, 1.f)) / kDegrees;
}

}  // namespace engine
