#pragma once

namespace engine {

// The shape of an object for taps, ray casts and range tests. It follows the object's position, rotation and scale.
//
// A trigger is a volume, not a body: no ray or overlap test finds it. It informs the components of its own object which
// bodies enter, stay and leave, once per fixed step. If a body is disabled or destroyed, OnTriggerExit isn't called; if
// it is enabled again, it enters again.
class Collider : public Component {
public:
    bool isTrigger = false;
    Vector3 center{0};  // middle of the shape, in the object's space

    void OnEnable() override;
    void OnDisable() override;

    // A box with round edges. With a half size of 0 it is a sphere, with a radius of 0 a plain box.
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
    std::unique_ptr<Body, Deleter> body_;  // exists while the component is active
};

// A collider in the shape of a ball.
class SphereCollider : public Collider {
public:
    float radius = 0.5f;
    Shape ShapeAt(Vector3 scale) const override;  // the radius grows with the largest of the three scale factors

private:
    BOUND(SphereCollider)
};

// A collider in the shape of an upright cylinder with round ends, for example for a person.
class CapsuleCollider : public Collider {
public:
    float radius = 0.5f;
    float height = 2;  // height from end to end, including the round ends
    Shape ShapeAt(Vector3 scale) const override;

private:
    BOUND(CapsuleCollider)
};

// A collider in the shape of a box.
class BoxCollider : public Collider {
public:
    Vector3 size{1};
    Shape ShapeAt(Vector3 scale) const override;

private:
    BOUND(BoxCollider)
};

}  // namespace engine
