#include "engine/render/Hollows.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace engine {

namespace {

// Distance from a surface within which other solids darken it, and the largest share of light that they take away.
struct Reach {
    float distance, darkness;
};
constexpr Reach kReaches[] = {{0.25f, 0.34f}, {0.8f, 0.34f}};
constexpr float kFarthest = 0.8f;

// A solid that takes light from others, simplified to a form whose distance can be computed quickly.
class Obstacle {
public:
    explicit Obstacle(const Solid& solid)
        : turnBack_(glm::conjugate(FromAngles(solid.angles))),
          origin_(solid.position),
          half_(glm::abs(solid.size) * 0.5f),
          radius_(glm::length(half_)),
          top_(TopOf(solid)) {
        const bool isBall = solid.shape == "Sphere" || solid.shape == "Head";
        if (isBall) form_ = Form::Ball;
        if (solid.shape == "Cylinder" || solid.shape == "Cone" || solid.shape == "Dome" || solid.shape == "Skirt")
            form_ = Form::Tube;
        if (isBall) return;
        middle_ = half_.y;  // the solid's position is at its foot, so its middle is higher
    }

    static bool IsOne(const Solid& solid) {
        return solid.shape != "Ring" && solid.shape != "Plane" && solid.shape != "Land" && solid.shape != "Peaks" &&
               solid.shape != "Ramp" && solid.color.a == 1;
    }

    float Distance(Vector3 point) const {
        Vector3 at = turnBack_ * (point - origin_);
        at.y -= middle_;
        const float near = glm::length(at) - radius_;
        if (near > kFarthest) return near;
        if (form_ == Form::Ball) return (glm::length(at / half_) - 1) * std::min({half_.x, half_.y, half_.z});
        const float height = std::clamp(at.y / half_.y * 0.5f + 0.5f, 0.f, 1.f);
        const Vector2 width = Vector2(half_.x, half_.z) * glm::max(glm::mix(Vector2(1), top_, height), Vector2(0.01f));
        if (form_ == Form::Tube) {
            const float outside = (glm::length(Vector2(at.x, at.z) / width) - 1) * std::min(width.x, width.y);
            return Outside({outside, std::abs(at.y) - half_.y, -1e3f});
        }
        return Outside(glm::abs(at) - Vector3(width.x, half_.y, width.y));
    }

private:
    enum class Form { Box, Tube, Ball };

    static Vector2 TopOf(const Solid& solid) {
        if (solid.shape == "Cone" || solid.shape == "Pyramid") return Vector2(0);
        if (solid.shape == "Roof") return {0, 1};
        if (solid.shape == "Dome") return Vector2(0.5f);
        return solid.shape == "Hull" ? Vector2(1) : Vector2(solid.taper);
    }

    static float Outside(Vector3 beyond) {
        return glm::length(glm::max(beyond, Vector3(0))) + std::min(std::max({beyond.x, beyond.y, beyond.z}), 0.f);
    }

    Quaternion turnBack_;
    Vector3 origin_, half_;
    float radius_, middle_ = 0;
    Vector2 top_;
    Form form_ = Form::Box;
};

}  // namespace

void DarkenHollows(Mesh& mesh, std::span<const Solid> solids, std::span<const size_t> ends) {
    std::vector<std::pair<size_t, Obstacle>> obstacles;
    for (size_t i = 0; i < solids.size(); ++i)
        if (Obstacle::IsOne(solids[i])) obstacles.emplace_back(i, Obstacle(solids[i]));

    size_t point = 0;
    for (size_t own = 0; own < solids.size(); ++own)
        for (; point < ends[own]; ++point) {
            if (mesh.glow[point] > 0) continue;
            float light = 1;
            for (const Reach& reach : kReaches) {
                float free = reach.distance;
                const Vector3 outside = mesh.positions[point] + mesh.normals[point] * reach.distance;
                for (const auto& [solid, obstacle] : obstacles)
                    if (solid != own) free = std::min(free, obstacle.Distance(outside));
                light -= (1 - std::max(free, 0.f) / reach.distance) * reach.darkness;
            }
            Color& color = mesh.colors[point];
            color = color * Color{light, light, light, 1};
        }
}

}  // namespace engine
