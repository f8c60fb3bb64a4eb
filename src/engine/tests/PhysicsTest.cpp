/*
 * Checks ray casts, overlap queries and trigger events on colliders placed by hand. Queries are
 * made directly after the setup, without a frame in between. For triggers, a Watcher on the volume
 * appends its events to the shared list `events`; Step empties that list, advances the engine by
 * one fixed step and returns what came in, so that each step is compared on its own.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/physics/Physics.h"

namespace {

std::vector<std::string> events;

class Watcher : public Component {
public:
    void OnTriggerEnter(Collider& other) override {
        // The name is noted before onEnter runs, because that handler may destroy `other`. The
        // signs +, = and - stand for entering, staying and leaving.
        events.push_back("+" + other.Name());
        if (onEnter) onEnter(other);
    }
    void OnTriggerStay(Collider& other) override { events.push_back("=" + other.Name()); }
    void OnTriggerExit(Collider& other) override { events.push_back("-" + other.Name()); }
    std::function<void(Collider&)> onEnter;

private:
    BOUND(Watcher)
};
BIND(Watcher)

class PhysicsTest : public testing::Test {
protected:
    PhysicsTest() {
        Clock::SetManual(1000);
        events.clear();
    }
    template <class T = SphereCollider>
    Handle<T> Add(const std::string& name, Vector3 position) {
        const auto object = SceneObject::Create(name);
        object->SetPosition(position);
        return object->AddComponent<T>();
    }
    Handle<Watcher> AddVolume(Vector3 position, float radius) {
        const auto volume = Add("volume", position);
        volume->isTrigger = true;
        volume->radius = 1;
        // The scale multiplies the radius of 1, so a test can change the range through the scale
        // alone.
        volume->Owner().SetLocalScale(Vector3(radius));
        return volume->Owner().AddComponent<Watcher>();
    }
    std::vector<std::string> Step() {
        events.clear();
        engine.Frame(Clock::FixedStep());
        return events;
    }
    using Events = std::vector<std::string>;

    Engine engine;
};

TEST_F(PhysicsTest, RaysMeetEachShapeWhereItIs) {
    Add("ball", {0, 0, 10})->radius = 2;
    const auto capsule = Add<CapsuleCollider>("capsule", {20, 0, 10});
    capsule->height = 6;
    capsule->radius = 1;
    const auto box = Add<BoxCollider>("box", {40, 0, 10});
    box->size = {2, 2, 2};
    box->center = {0, 1, 0};
    box->Owner().SetLocalScale({1, 3, 1});
    // Center 1 and size 2, stretched threefold in height, make the box reach from y 0 to 6. Turned
    // by 45 degrees, it points an edge at the ray, 1.4142 before its middle.
    box->Owner().SetAngles({0, 45, 0});

    // Directions need not have length 1: the ray with z 5 meets the ball at height 1.9, sqrt(4 -
    // 3.61) = 0.6245 before its center. A ray that starts inside the ball misses it. The capsule's
    // height of 6 includes its round ends, so the ray from above stops after 50 - 3 = 47.
    const struct {
        Vector3 origin, direction;
        float distance;  // distance at which the ray meets the box; 0 means that it misses
    } rays[] = {
        {{0, 0, 0}, {0, 0, 1}, 8},
        {{0, 1.9f, 0}, {0, 0, 5}, 10 - 0.6245f},
        {{0, 2.1f, 0}, {0, 0, 1}, 0},
        {{0, 0, 10}, {0, 0, 1}, 0},
        {{20, 0, 0}, {0, 0, 1}, 9},
        {{20, 2.5f, 0}, {0, 0, 1}, 10 - 0.8660f},
        {{20, 3.1f, 0}, {0, 0, 1}, 0},
        {{20, 50, 10}, {0, -1, 0}, 47},
        {{40, 3, 0}, {0, 0, 1}, 10 - 1.4142f},
        {{40, 5.9f, -20000}, {0, 0, 1}, 20010 - 1.4142f},
        {{40, 6.1f, 0}, {0, 0, 1}, 0},
        {{40, -0.1f, 0}, {0, 0, 1}, 0},
    };
    for (const auto& ray : rays) {
        const RayHit hit = Physics::RayCast({ray.origin, ray.direction});
        EXPECT_NEAR(hit.distance, ray.distance, 0.002) << ray.origin.x << ", " << ray.origin.y;
    }
}

TEST_F(PhysicsTest, QueriesGoByLayerLengthAndOrder) {
    const auto near = Add("near", {0, 0, 5}), far = Add("far", {0, 0, 20}), volume = Add("volume", {0, 0, 3});
    volume->isTrigger = true;
    near->Owner().SetLayer(9);
    const auto hits = Physics::RayCastAll({{0, 0, 0}, {0, 0, 1}});
    // The volume at z 3 is a trigger and is left out; the other two come nearest first.
    ASSERT_EQ(hits.size(), 2u);
    EXPECT_EQ(hits[0].Object().Name(), "near");
    EXPECT_NEAR(hits[1].point.z, 19.5, 1e-4);
    EXPECT_EQ(Physics::RayCast({{0, 0, 0}, {0, 0, 1}}, 100, 1u << 0).collider, far);
    EXPECT_FALSE(Physics::RayCast({{0, 0, 0}, {0, 0, 1}}, 10, 1u << 0));

    EXPECT_EQ(Physics::OverlapSphere({0, 0, 4}, 2, 1u << 9).size(), 1u);
    EXPECT_EQ(Physics::OverlapSphere({0, 0, 4}, 2, 1u << 0).size(), 0u);
    // The box is given by half its size: 7.6 covers z 4.4 to 19.6 and meets both balls, while 7.4
    // ends at 19.4, short of the far ball, which begins at 19.5.
    EXPECT_EQ(Physics::OverlapBox({0, 0, 12}, {1, 1, 7.6f}).size(), 2u);
    EXPECT_EQ(Physics::OverlapBox({0, 0, 12}, {1, 1, 7.4f}).size(), 1u);
    far->SetEnabled(false);
    near->Owner().SetPosition({0, 50, 0});
    EXPECT_FALSE(Physics::RayCast({{0, 0, 0}, {0, 0, 1}}));
}

TEST_F(PhysicsTest, BoxesThatStandAslantTouchExactly) {
    const auto box = Add<BoxCollider>("box", {0, 0, 0});
    box->size = {2, 2, 2};
    const Quaternion aslant = FromAngles({0, 45, 0});
    // Turned by 45 degrees, the queried box reaches 1.4142 towards the other, whose side lies at
    // 1, so they touch up to a distance of 2.4142.
    EXPECT_EQ(Physics::OverlapBox({2.4f, 0, 0}, Vector3(1), aslant).size(), 1u);
    EXPECT_EQ(Physics::OverlapBox({2.45f, 0, 0}, Vector3(1), aslant).size(), 0u);
}

TEST_F(PhysicsTest, TriggersTellWhoComesStaysAndGoes) {
    const auto watcher = AddVolume({0, 0, 0}, 5);
    const auto unit = Add<CapsuleCollider>("unit", {10, 0, 0}), other = Add<CapsuleCollider>("other", {0, 0, 8});
    EXPECT_EQ(Step(), Events{});
    unit->Owner().SetPosition({5, 0, 0});
    EXPECT_EQ(Step(), Events{"+unit"});
    EXPECT_EQ(Step(), Events{"=unit"});
    watcher->Owner().SetLocalScale(Vector3(9));  // the range now also contains the other unit
    EXPECT_EQ(Step(), (Events{"=unit", "+other"}));
    other->Owner().SetPosition({0, 0, 80});
    EXPECT_EQ(Step(), (Events{"=unit", "-other"}));

    // Disabling a collider drops it without an exit event, and enabling it counts as a new entry,
    // even if both happen between two steps.
    unit->SetEnabled(false);  // as when the unit dies
    EXPECT_EQ(Step(), Events{});
    unit->SetEnabled(true);  // as when it is revived
    EXPECT_EQ(Step(), Events{"+unit"});
    unit->SetEnabled(false);
    unit->SetEnabled(true);
    EXPECT_EQ(Step(), Events{"+unit"});
    unit->Owner().DestroyNow();
    EXPECT_EQ(Step(), Events{});
}

TEST_F(PhysicsTest, TriggerHandlersMayDestroyWhatTheyMeet) {
    const auto watcher = AddVolume({0, 0, 0}, 5);
    const auto first = Add("first", {1, 0, 0}), second = Add("second", {2, 0, 0}), third = Add("third", {3, 0, 0});
    watcher->onEnter = [&](Collider& other) {
        if (other.Name() != "first") return;
        second->Owner().DestroyNow();
        other.Owner().DestroyNow();
    };
    // `second` was in range too but is gone before its turn, whereas `third` must still be
    // reported.
    EXPECT_EQ(Step(), (Events{"+first", "+third"}));
    watcher->onEnter = [&](Collider&) { watcher->Owner().DestroyNow(); };
    // Switching off and on makes `third` enter anew. The watcher destroys itself at that event, so
    // `fourth` is no longer reported.
    third->SetEnabled(false);
    third->SetEnabled(true);
    Add("fourth", {0, 1, 0});
    EXPECT_EQ(Step(), Events{"+third"});
    EXPECT_EQ(Step(), Events{});
}

}  // namespace
