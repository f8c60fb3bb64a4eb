/*
 * Spawns objects from a template file, recycles them and spawns again, to pin down which object
 * comes back, in what state, and when a waiting one is destroyed. The fixture writes the template
 * into a folder that it has added to the assets, and Spawn asks for it by name and folder. Handles
 * turn false once their object is gone, which is how the tests see destruction.
 */
#include <gtest/gtest.h>

#include "core/OvrenObjectPool.h"
#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "engine/device/Files.h"

namespace {

class Bubble : public Component, public IOvrenObjectPoolListener {
    void ReleaseObject() override {}
    BOUND(Bubble)
};
BIND(Bubble)

class Spark : public Component {
    BOUND(Spark)
};
BIND(Spark)

class ObjectPoolTest : public testing::Test {
protected:
    ObjectPoolTest() {
        Clock::SetManual(1000);
        Assets::Current().AddFolder(Files::PrivateFolder());
        Files::Write(Files::PrivateFolder() + "/Tips/Round.xml", "<object active='false'><Bubble/></object>");
    }
    Handle<Bubble> Spawn() { return OvrenObjectPool::Spawn<Bubble>("Round", "Tips/", parent); }

    // The engine must come before the parent object, which is created in it and has to be gone
    // before it.
    Engine engine;
    Handle<SceneObject> parent = SceneObject::Create("parent");
};

TEST_F(ObjectPoolTest, TheLatestObjectIsUsedAgain) {
    const auto first = Spawn(), second = Spawn();
    EXPECT_FALSE(first->Owner().IsActive());
    second->Owner().SetActive(true);
    second->Owner().SetLocalPosition({1, 2, 3});
    OvrenObjectPool::Recycle(first);
    OvrenObjectPool::Recycle(second);
    // Recycling the same object twice must store it once. Otherwise the spawns below would hand
    // out the second object again where they expect the first.
    OvrenObjectPool::Recycle(second);
    EXPECT_FALSE(second->Owner().IsActive());

    EXPECT_EQ(Spawn(), second);
    EXPECT_EQ(second->Owner().Parent(), parent);
    EXPECT_EQ(second->Owner().LocalPosition(), Vector3(0));
    EXPECT_FALSE(second->Owner().IsActive());
    // The first bubble is waiting under the same name and folder, but a request for another
    // component type must not take it.
    EXPECT_NE((OvrenObjectPool::Spawn<Spark>("Round", "Tips/")->GetComponent<Bubble>()), first);
    EXPECT_EQ(Spawn(), first);
    const auto third = Spawn();
    EXPECT_TRUE(third != first && third != second);
}

TEST_F(ObjectPoolTest, WhatNobodyWantsGoesAfterAMinute) {
    SceneObject::Create("time")->AddComponent<OvrenTimeManager>();
    OvrenObjectPool::Init();
    const auto bubble = Spawn(), used = Spawn();
    const auto spark = SceneObject::Create("spark")->AddComponent<Spark>();
    OvrenObjectPool::Recycle(spark);
    OvrenObjectPool::Recycle(bubble);
    // After 59 seconds the bubble still waits, and after 61 it is gone. The frame in between is
    // left unchecked.
    for (int i = 0; i < 59; ++i) engine.Frame(1);
    EXPECT_TRUE(bubble);
    engine.Frame(1);
    engine.Frame(1);
    EXPECT_FALSE(bubble);
    EXPECT_TRUE(spark);  // an object without ReleaseObject lives until Cleanup
    // This one has only just been recycled, so Cleanup has to take it regardless of its waiting
    // time.
    OvrenObjectPool::Recycle(used);
    OvrenObjectPool::Cleanup();
    engine.Frame(0.1);
    EXPECT_FALSE(used || spark);
    EXPECT_TRUE(Spawn());
}

}  // namespace
