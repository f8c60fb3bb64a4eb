#pragma once
#include <limits>

#include "engine/Engine.h"
#include "engine/Layers.h"
#include "engine/physics/Collider.h"

namespace engine {

// Where a ray meets a body; converts to false if it meets none.
struct RayHit {
    Handle<Collider> collider;
    Vector3 point{0};
    float distance = 0;

    explicit operator bool() const { return bool(collider); }
    SceneObject& Object() const { return collider->Owner(); }
};

// Finds bodies, which are all colliders except triggers, and informs the triggers of the bodies inside them. `layers`
// is a mask, such as Layers::Mask("Unit").
class Physics : public Module {
public:
    static constexpr float kUnlimited = std::numeric_limits<float>::infinity();

    // `RayCast` returns the nearest body that the ray meets, `RayCastAll` all of them, the nearest first. A ray that
    // begins inside a body doesn't meet it.
    static RayHit RayCast(const Ray& ray, float length = kUnlimited, uint32_t layers = Layers::kAll);
    static std::vector<RayHit> RayCastAll(const Ray& ray, float length = kUnlimited, uint32_t layers = Layers::kAll);

    // `OverlapSphere` and `OverlapBox` return the bodies that touch the shape, in the order in which they were enabled.
    static std::vector<Handle<Collider>> OverlapSphere(Vector3 center, float radius, uint32_t layers = Layers::kAll);
    static std::vector<Handle<Collider>> OverlapBox(Vector3 center, Vector3 halfSize,
                                                    const Quaternion& rotation = Quaternion(1, 0, 0, 0),
                                                    uint32_t layers = Layers::kAll);

    Physics();
    ~Physics() override;
    void OnPhase(Phase phase) override;

private:
    friend class Collider;
    using Body = Collider::Body;
    struct Space;
    struct TriggerEvent;

    static Physics& Current() { return Engine::Get<Physics>(); }
    void Add(Collider& collider);
    void Remove(Collider& collider);
    void Follow();  // moves all bodies to where their objects are now
    Body* Find(int64_t number) const;
    void FindChanges(Body& volume, std::vector<TriggerEvent>& events);
    void Tell(const TriggerEvent& event) const;

    std::unique_ptr<Space> space_;
    std::vector<Body*> bodies_;  // all active colliders, including triggers, in the order in which they were enabled
    int64_t lastNumber_ = 0;
};

}  // namespace engine
