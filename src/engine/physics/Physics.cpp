/*
 * Answers ray and overlap queries against colliders, and works out in each fixed step which bodies
 * have entered, left or stayed inside triggers. Each collider passed to Add gets a Body, whose
 * shape is reduced to a box with round edges. Follow must run before a search, because it updates
 * these shapes and keeps the non-triggers in a tree of bounds. A search takes candidates by
 * bounds, then tests the exact shapes. Rising numbers order the results, keep `bodies_` sorted and
 * let trigger events refer to bodies that may vanish before a handler is told.
 */
#include "engine/physics/Physics.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>
#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

namespace engine {

namespace {

btVector3 ToBullet(Vector3 vector) { return {vector.x, vector.y, vector.z}; }

// A shape at its place in the world: a box with round edges.
struct Solid {
    Vector3 position{0};
    glm::mat3 axes{1};  // the shape's own axes, each of length 1
    Vector3 half{0};
    float radius = 0;

    bool IsBall() const { return half == Vector3(0); }
    // Takes the dot product with each column of `axes`, which undoes the rotation as long as the
    // axes are perpendicular and of length 1.
    Vector3 ToLocal(Vector3 point) const { return (point - position) * axes; }
    bool Reaches(Vector3 point, float distance) const {
        // How far the point lies outside the core box on each axis. The point (4, 5, 0) and half =
        // (1, 1, 1) give (3, 4, 0), so radius + distance must be at least 5.
        const Vector3 beyond = glm::max(glm::abs(ToLocal(point)) - half, 0.f);
        const float reach = radius + distance;
        return glm::dot(beyond, beyond) <= reach * reach;
    }
    btDbvtVolume Bounds() const {
        // Half the size of the rotated box along the world's axes. With half = (1, 1, 1) and a
        // turn of 45 degrees around y, x needs 0.71 + 0.71 = 1.41.
        const Vector3 extent = glm::abs(axes[0]) * half.x + glm::abs(axes[1]) * half.y + glm::abs(axes[2]) * half.z;
        return btDbvtVolume::FromCE(ToBullet(position), ToBullet(extent + radius));
    }
};

bool Touch(const Solid& a, const Solid& b) {
    // A special case for spheres: nearly all triggers are spheres, and this is many times faster.
    if (a.IsBall()) return b.Reaches(a.position, a.radius);
    if (b.IsBall()) return a.Reaches(b.position, b.radius);
    const auto place = [](const Solid& solid) {
        const glm::mat3& m = solid.axes;
        return btTransform(btMatrix3x3(m[0].x, m[1].x, m[2].x, m[0].y, m[1].y, m[2].y, m[0].z, m[1].z, m[2].z),
                           ToBullet(solid.position));
    };
    btBoxShape boxA(ToBullet(a.half)), boxB(ToBullet(b.half));
    // Without margins, the distance is measured between the sharp core boxes; the round edges
    // enter only through the radii added at the end.
    boxA.setMargin(0);
    boxB.setMargin(0);
    btGjkEpaSolver2::sResults result;
    const bool isApart =
        btGjkEpaSolver2::Distance(&boxA, place(a), &boxB, place(b), ToBullet(a.position - b.position), result);
    // Distance returns false if the cores overlap, and then `result.distance` isn't a gap to
    // compare, so this case must be checked first.
    return !isApart || result.distance <= a.radius + b.radius;
}

// The next three functions return how far a ray goes until it enters a shape around the origin. The result is below 0
// if the ray misses the shape or begins inside.
float EnterBox(Vector3 origin, Vector3 way, Vector3 half) {
    // `enter` is the last entry into a pair of parallel faces, `leave` the first exit. With half.x
    // = 1, a ray from x = -5 along +x has 4 and 6. For an origin inside, all entries are negative,
    // and so is the result.
    float enter = -1, leave = Physics::kUnlimited;
    for (int i = 0; i < 3; ++i) {
        if (way[i] == 0) {
            if (std::abs(origin[i]) > half[i]) return -1;
            continue;
        }
        const float side = std::copysign(half[i], way[i]);
        enter = std::max(enter, (-side - origin[i]) / way[i]);
        leave = std::min(leave, (side - origin[i]) / way[i]);
    }
    return enter <= leave ? enter : -1;
}

// Solves for the nearer crossing; `way` must have length 1. From 5 away straight at a ball of
// radius 1, middle = 5, outside = 24 and root = 1, which gives 4. For a ball behind the origin,
// `middle` and thus the result are negative.
float EnterBall(Vector3 origin, Vector3 way, float radius) {
    const float middle = -glm::dot(origin, way), outside = glm::dot(origin, origin) - radius * radius;
    const float root = middle * middle - outside;
    return outside < 0 || root < 0 ? -1 : middle - std::sqrt(root);
}

// The capsule stands along y: a tube closed by two balls. The tube is solved as a circle seen from
// above, and a hit counts only if its height is within the tube.
float EnterCapsule(Vector3 origin, Vector3 way, float halfLength, float radius) {
    const Vector3 flatOrigin(origin.x, 0, origin.z), flatWay(way.x, 0, way.z);
    const float speed = glm::length(flatWay);
    if (speed > 1e-6f) {
        // Converts the flat distance to one along the ray: at speed 0.5, 3 flat units take 6.
        const float distance = EnterBall(flatOrigin, flatWay / speed, radius) / speed;
        if (distance >= 0 && std::abs(origin.y + way.y * distance) <= halfLength) return distance;
    }
    const float top = EnterBall(origin - Vector3(0, halfLength, 0), way, radius);
    const float bottom = EnterBall(origin + Vector3(0, halfLength, 0), way, radius);
    return top < 0 || (bottom >= 0 && bottom < top) ? bottom : top;
}

float Enter(const Solid& solid, Vector3 origin, Vector3 way) {
    // Moves the ray's start close to the shape, so that the result for a distant origin is as exact as for a near one.
    const float reach = glm::length(solid.half) + solid.radius;
    // For a ball of radius 1 that is 1000 away, 998 is skipped and 1 more is found, so the result
    // is 999. Stopping two reaches before the middle leaves the start outside the shape.
    const float skipped = std::max(glm::dot(solid.position - origin, way) - 2 * reach, 0.f);
    const Vector3 start = solid.ToLocal(origin + way * skipped), direction = way * solid.axes;
    // A solid with a radius is treated as a capsule along its own y axis, and only half.y is read;
    // a ball has halfLength = 0.
    const float distance = solid.radius > 0 ? EnterCapsule(start, direction, solid.half.y, solid.radius)
                                            : EnterBox(start, direction, solid.half);
    return distance < 0 ? -1 : skipped + distance;
}

}  // namespace

struct Collider::Body {
    Collider* collider = nullptr;
    int64_t number = 0;  // identifies the body; a collider that is enabled again gets a new one
    Solid solid;
    btDbvtNode* leaf = nullptr;  // place in the search tree; null for triggers, which no search finds

    // The collider's placement and shape from which `solid` was computed, kept to notice changes.
    Matrix world{0};
    Vector3 center{0}, scale{1};
    Shape shape;

    std::vector<int64_t> inside;  // triggers only: the numbers of the bodies inside, in ascending order

    bool FindPlace();
    bool IsOnLayer(uint32_t layers) const { return layers >> collider->Owner().Layer() & 1; }
};

void Collider::Deleter::operator()(Body* body) const { delete body; }

// Copies position and shape from the collider to the body. Returns whether they have changed.
bool Collider::Body::FindPlace() {
    const Matrix& now = collider->Owner().ToWorld();
    // A new body's `world` is all zeros, which no ordinary placement equals, so the first call
    // computes everything.
    const bool moved = now != world || collider->center != center;
    if (moved) {
        world = now;
        center = collider->center;
        for (int i = 0; i < 3; ++i) {
            const Vector3 axis(world[i]);
            scale[i] = glm::length(axis);
            // An axis scaled to 0 has no direction, so the previous one is kept instead of
            // dividing by 0.
            if (scale[i] > 0) solid.axes[i] = axis / scale[i];
        }
        solid.position = Vector3(world * Vector4(center, 1));
    }
    // Computed on each call, because the collider's size can change while its object stands still.
    const Shape newShape = collider->ShapeAt(scale);
    if (!moved && newShape.halfSize == shape.halfSize && newShape.radius == shape.radius) return false;
    shape = newShape;
    solid.half = shape.halfSize;
    solid.radius = shape.radius;
    return true;
}

struct Physics::Space {
    btDbvt tree;

    // A body, reduced to a sphere around it for quick comparisons. The list `rough` has all bodies of this step, the
    // oldest first. In a battle, many spheres each contain many bodies. Going through this list is then several times
    // faster than searching the tree and sorting the result.
    struct Rough {
        Vector3 middle;
        float extent;  // no part of the body is further away from `middle`
        const Body* body;
    };
    // Refilled by OnPhase. The pointers hold only until a body is removed, so the list must not be
    // read once handlers run.
    std::vector<Rough> rough;

    void FindInBall(const Solid& ball, std::vector<int64_t>& numbers) const {
        // With a ball of radius 5 and an extent of 1, bodies more than 6 away are dropped and
        // those whose middle is within 5 are taken; only in between does Touch decide. The result
        // has the ascending order of `rough`, which FindChanges requires.
        for (const auto& [middle, extent, body] : rough) {
            const Vector3 way = middle - ball.position;
            const float squared = way.x * way.x + way.y * way.y + way.z * way.z, farthest = ball.radius + extent;
            if (squared > farthest * farthest) continue;
            if (squared <= ball.radius * ball.radius || Touch(ball, body->solid)) numbers.push_back(body->number);
        }
    }

    std::vector<Handle<Collider>> Overlap(const Solid& shape, uint32_t layers) {
        std::vector<const Body*> found;
        Search(shape.Bounds(), [&](const Body& body) {
            if (body.IsOnLayer(layers) && Touch(shape, body.solid)) found.push_back(&body);
        });
        std::sort(found.begin(), found.end(), [](const Body* a, const Body* b) { return a->number < b->number; });
        std::vector<Handle<Collider>> colliders;
        for (const Body* body : found) colliders.push_back(body->collider);
        return colliders;
    }

    // Calls `visit` with each body whose bounds touch the given ones.
    template <class Visit>
    void Search(const btDbvtVolume& bounds, const Visit& visit) {
        struct Policy : btDbvt::ICollide {
            explicit Policy(const Visit& visit) : visit(visit) {}
            void Process(const btDbvtNode* leaf) override { visit(*static_cast<Body*>(leaf->data)); }
            const Visit& visit;
        } policy(visit);
        tree.collideTV(tree.m_root, bounds, policy);
    }
    template <class Visit>
    void SearchRay(Vector3 from, Vector3 to, const Visit& visit) {
        struct Policy : btDbvt::ICollide {
            explicit Policy(const Visit& visit) : visit(visit) {}
            void Process(const btDbvtNode* leaf) override { visit(*static_cast<Body*>(leaf->data)); }
            const Visit& visit;
        } policy(visit);
        btDbvt::rayTest(tree.m_root, ToBullet(from), ToBullet(to), policy);
    }
};

Physics::Physics() : space_(std::make_unique<Space>()) {}
Physics::~Physics() = default;

// A number higher than all before keeps `bodies_` sorted, on which Find relies. The collider must
// not have a body yet: reset would delete it while `bodies_` still points to it.
void Physics::Add(Collider& collider) {
    collider.body_.reset(new Body{&collider, ++lastNumber_});
    bodies_.push_back(collider.body_.get());
}

void Physics::Remove(Collider& collider) {
    Body* body = collider.body_.get();
    if (!body) return;
    if (body->leaf) space_->tree.remove(body->leaf);
    std::erase(bodies_, body);
    collider.body_.reset();
}

void Physics::Follow() {
    constexpr float kSlack = 0.1f;  // bounds get this margin, so that small movements don't change the tree
    for (Body* body : bodies_) {
        const bool moved = body->FindPlace();
        if (body->collider->isTrigger) {
            // A collider can become a trigger while it is enabled. Setting the leaf to null lets
            // it be inserted again if it changes back.
            if (body->leaf) space_->tree.remove(std::exchange(body->leaf, nullptr));
        } else if (!body->leaf) {
            body->leaf = space_->tree.insert(body->solid.Bounds(), body);
        } else if (moved) {
            btDbvtVolume bounds = body->solid.Bounds();
            // Does nothing while the new bounds lie within the stored ones; otherwise stores them
            // with the margin. Stored bounds can thus be larger than the body, so being found in
            // the tree doesn't prove a touch.
            space_->tree.update(body->leaf, bounds, kSlack);
        }
    }
}

// ---- Searches ----

std::vector<RayHit> Physics::RayCastAll(const Ray& ray, float length, uint32_t layers) {
    Physics& physics = Current();
    physics.Follow();
    std::vector<RayHit> hits;
    const btDbvtNode* root = physics.space_->tree.m_root;
    const float speed = glm::length(ray.direction);
    if (!root || !(speed > 0)) return hits;
    const Vector3 direction = ray.direction / speed;
    const btVector3 toCenter = root->volume.Center() - ToBullet(ray.origin);
    // Shortens the ray to what the tree can reach at most. With the default infinite length,
    // direction * length would give NaN wherever a component of the direction is 0.
    length = std::min(length, toCenter.length() + root->volume.Extents().length());

    physics.space_->SearchRay(ray.origin, ray.origin + direction * length, [&](const Body& body) {
        if (!body.IsOnLayer(layers)) return;
        const float distance = Enter(body.solid, ray.origin, direction);
        if (distance >= 0 && distance <= length)
            hits.push_back({body.collider, ray.origin + direction * distance, distance});
    });
    std::sort(hits.begin(), hits.end(), [](const RayHit& a, const RayHit& b) {
        if (a.distance != b.distance) return a.distance < b.distance;
        return a.collider->body_->number < b.collider->body_->number;
    });
    return hits;
}

RayHit Physics::RayCast(const Ray& ray, float length, uint32_t layers) {
    const std::vector<RayHit> hits = RayCastAll(ray, length, layers);
    return hits.empty() ? RayHit() : hits.front();
}

std::vector<Handle<Collider>> Physics::OverlapSphere(Vector3 center, float radius, uint32_t layers) {
    Current().Follow();
    return Current().space_->Overlap({center, glm::mat3(1), Vector3(0), radius}, layers);
}

std::vector<Handle<Collider>> Physics::OverlapBox(Vector3 center, Vector3 halfSize, const Quaternion& rotation,
                                                  uint32_t layers) {
    Current().Follow();
    return Current().space_->Overlap({center, glm::mat3_cast(rotation), halfSize, 0}, layers);
}

// ---- Triggers ----

struct Physics::TriggerEvent {
    void (Component::*tell)(Collider& other);
    const char* name;
    // Numbers instead of pointers, because an earlier handler may remove a body. They aren't
    // reused, so an old number can't find a wrong body.
    int64_t volume, other;
};

void Physics::OnPhase(Phase phase) {
    if (phase != Phase::FixedStep) return;
    Follow();
    if (std::ranges::none_of(bodies_, [](const Body* body) { return body->collider->isTrigger; })) return;
    space_->rough.clear();
    for (const Body* body : bodies_)
        if (body->leaf)
            space_->rough.push_back({body->solid.position, glm::length(body->solid.half) + body->solid.radius, body});
    // Collected for all triggers before the first one is told, since handlers may enable or
    // disable colliders and so change `bodies_` during the loop.
    std::vector<TriggerEvent> events;
    for (Body* body : bodies_)
        if (body->collider->isTrigger) FindChanges(*body, events);
    for (const TriggerEvent& event : events) Tell(event);
}

Physics::Body* Physics::Find(int64_t number) const {
    const auto found = std::lower_bound(bodies_.begin(), bodies_.end(), number,
                                        [](const Body* body, int64_t wanted) { return body->number < wanted; });
    return found != bodies_.end() && (*found)->number == number ? *found : nullptr;
}

void Physics::FindChanges(Body& volume, std::vector<TriggerEvent>& events) {
    std::vector<int64_t> now;
    now.reserve(volume.inside.size() + 8);
    if (volume.solid.IsBall()) {
        space_->FindInBall(volume.solid, now);
    } else {
        space_->Search(volume.solid.Bounds(), [&](const Body& body) {
            if (Touch(volume.solid, body.solid)) now.push_back(body.number);
        });
        std::sort(now.begin(), now.end());
    }

    const auto components = volume.collider->Owner().Components();
    // Unless a component handles OnTriggerStay, the bodies that stay cause no events.
    const bool mindsStay = std::any_of(components.begin(), components.end(), [](const Component* component) {
        return component->GetClass()->hasTriggerStay;
    });
    auto old = volume.inside.begin();
    const auto end = volume.inside.end();
    const auto leave = [&] { events.push_back({&Component::OnTriggerExit, "OnTriggerExit", volume.number, *old++}); };
    // Merges two ascending lists. With 2, 5, 7 inside before and 5, 9 now: 2 leaves, 5 stays, 7
    // leaves, 9 enters.
    for (const int64_t body : now) {
        while (old != end && *old < body) leave();
        const bool stays = old != end && *old == body;
        if (stays) ++old;
        if (!stays) events.push_back({&Component::OnTriggerEnter, "OnTriggerEnter", volume.number, body});
        if (stays && mindsStay) events.push_back({&Component::OnTriggerStay, "OnTriggerStay", volume.number, body});
    }
    while (old != end) leave();
    volume.inside = std::move(now);
}

// Drops the event if either collider has lost its body, which includes the exit of a body that was
// disabled inside the trigger.
void Physics::Tell(const TriggerEvent& event) const {
    const Body* volume = Find(event.volume);
    if (!volume) return;
    SceneObject& object = volume->collider->Owner();
    // An index stays usable if a handler adds components, whereas an iterator could become
    // invalid.
    for (size_t i = 0; i < object.Components().size(); ++i) {
        // An earlier handler may have disabled one of the two colliders.
        const Body* other = Find(event.other);
        if (!other || !Find(event.volume)) return;
        Component& component = *object.Components()[i];
        if (component.IsActive()) Guarded(component, event.name, [&] { (component.*event.tell)(*other->collider); });
    }
}

}  // namespace engine
