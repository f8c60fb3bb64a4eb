#pragma once
#include <memory>

#include "engine/Component.h"

namespace engine {

// The shape of an object for taps, ray casts and range tests. It follows the object's place, rotation and
// scale.
//
// A trigger is a volume instead of a body: no ray or overlap test finds it, but it tells the components of
// its own object which bodies come, stay and go, once each fixed step. A body that is switched off or
// destroyed leaves without a word, and is new when it comes back.
class Collider : public Component {
public:
    bool isTrigger = false;
    Vector3 center{0};  // in the object's space

    void OnEnable() override;
    void OnDisable() override;

    // A box with round edges, which stands for all kinds of shapes.
    struct Shape {
        Vector3 halfSize{0};
        float radius = 0;
    };
    virtual Shape ShapeAt(Vector3 scale) const = 0;

protected:
    BOUND(Collider)

private:
    friend class Physics;
    struct Body;
    struct Deleter {
        void operator()(Body* body) const;
    };
    std::unique_ptr<Body, Deleter> body_;  // while it is active
};

// A ball.
class SphereCollider : public Collider {
public:
    float radius = 0.5f;
    Shape ShapeAt(Vector3 scale) const override;  // as wide as the largest scale makes it

private:
    BOUND(SphereCollider)
};

// A post with round ends, such as a person.
class CapsuleCollider : public Collider {
public:
    float radius = 0.5f;
    float height = 2;  // upright, with its round ends
    Shape ShapeAt(Vector3 scale) const override;

private:
    BOUND(CapsuleCollider)
};

// A box.
class BoxCollider : public Collider {
public:
    Vector3 size{1};
    Shape ShapeAt(Vector3 scale) const override;

private:
    BOUND(BoxCollider)
};

}  // namespace engine
