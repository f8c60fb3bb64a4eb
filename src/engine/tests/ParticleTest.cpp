/*
 * Runs particle systems and a trail on a manual clock, looks at the particles and at what is drawn
 * of them, and checks how curves are read. The fixture emits 10 particles per second, which live
 * for one second and leave a point at speed 2. Tests change these settings, advance time with Run
 * in frames of 0.1 seconds and then read the particles, their bounds or a mesh.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/render/DrawList.h"
#include "engine/render/ParticleGraphic.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/TrailRenderer.h"

namespace {

class ParticleTest : public testing::Test {
protected:
    ParticleTest() {
        Clock::SetManual(1000);
        system->rate = 10;
        system->lifetime = 1;
        system->speed = 2;
        system->shape = ParticleSystem::Shape::Point;
    }
    void Run(double seconds) {
        // The margin of 0.01 absorbs rounding: ten times 0.1 adds up to slightly less than 1,
        // which would cause an eleventh frame in Run(1).
        for (double time = 0; time < seconds - 0.01; time += 0.1) engine.Frame(0.1);
    }
    size_t Count() const { return system->Particles().size(); }

    Engine engine;
    // Members are built in the order of their declaration, and the system is attached to this
    // object, so the two may not be swapped.
    Handle<SceneObject> object = SceneObject::Create("particles");
    Handle<ParticleSystem> system = object->AddComponent<ParticleSystem>();
};

TEST_F(ParticleTest, AreBornAndDie) {
    Run(3);
    EXPECT_NEAR(static_cast<double>(Count()), 10, 1);
    system->mostParticles = 4;
    Run(3);
    EXPECT_EQ(Count(), 4u);
    system->Stop();
    Run(0.5);
    EXPECT_GT(Count(), 0u);  // existing particles continue to their end
    Run(1);
    EXPECT_EQ(Count(), 0u);
}

TEST_F(ParticleTest, DifferInAgeAfterALongFrame) {
    engine.Frame(0.1);
    engine.Frame(0.5);
    const auto& particles = system->Particles();
    ASSERT_GE(particles.size(), 5u);
    // The long frame bears 5 particles 0.1 seconds apart with the youngest at the back, so the
    // fifth from the end is 0.4 older and has flown 0.4 * 2 = 0.8.
    EXPECT_NEAR(particles[particles.size() - 5].age - particles.back().age, 0.4, 0.01);
    EXPECT_NEAR(particles[particles.size() - 5].position.z, 0.8, 0.25);  // has moved on meanwhile
}

TEST_F(ParticleTest, SwitchingOnBeginsAnew) {
    system->loop = false;
    system->duration = 0.5f;
    system->rate = 0;
    system->burst = 5;
    object->SetActive(false);
    object->SetActive(true);
    Run(0.2);
    EXPECT_EQ(Count(), 5u);
    Run(2);
    EXPECT_EQ(Count(), 0u);
    // With one burst and no loop the system has ended by itself; switching its object off and on
    // starts it again.
    EXPECT_FALSE(system->IsPlaying());
    object->SetActive(false);
    object->SetActive(true);
    Run(0.2);
    EXPECT_EQ(Count(), 5u);
}

TEST_F(ParticleTest, StayBehindInTheWorldAndFollowInTheirOwnSpace) {
    for (const auto space : {ParticleSystem::Space::World, ParticleSystem::Space::Local}) {
        object->SetPosition({0, 0, 0});
        system->SetSpace(space);
        system->Clear();
        Run(0.3);
        object->SetPosition({100, 0, 0});
        // No frame passes after the move, so in local space the bounds must follow the object at
        // once.
        const float x = system->Bounds().Center().x;
        EXPECT_NEAR(x, space == ParticleSystem::Space::World ? 0 : 100, 1);
    }
}

TEST_F(ParticleTest, CanBeMovedByOthers) {
    Run(0.5);
    system->Stop();
    // Stop prevents new particles, and without velocity the next frame must leave the position
    // exactly as it was set.
    for (auto& particle : system->Particles()) particle.position = {5, 5, 5}, particle.velocity = Vector3(0);
    Run(0.1);
    ASSERT_GT(Count(), 0u);
    EXPECT_EQ(system->Particles().front().position, Vector3(5, 5, 5));
}

TEST_F(ParticleTest, TheGroundDoesNotCutThemOff) {
    system->size = 4;
    system->speed = 0;
    object->SetPosition({0, 0.5f, 0});
    Run(0.5);
    View view{.position{0, 10, -10}, .up{0, 0.7f, 0.7f}, .forward{0, -0.7f, 0.7f}, .isSoft = true};
    const auto lowest = [&] {
        DrawList list(view);
        system->Draw(list, view);
        float height = 100;
        for (const auto& corner : list.shapes.at(0).mesh.vertices)
            height = std::min(height, corner.position.y + view.position.y);
        return height;
    };
    // Half of the size 4, tilted by the view's up of 0.7, reaches 1.4 below the center. From
    // height 0.5 that would end at -0.9, under the ground, so drawing has to keep the corners
    // above it.
    EXPECT_GT(lowest(), 0);
    object->SetPosition({0, 3, 0});
    EXPECT_NEAR(lowest(), 3 - 2 * 0.7, 0.01);  // high above the ground nothing changes
}

TEST_F(ParticleTest, AreDrawnByTheCanvasTheyLieOn) {
    const auto canvas = SceneObject::Create("canvas");
    canvas->AddComponent<Canvas>();
    object->SetParent(canvas);
    Run(0.5);
    const auto graphic = object->GetComponent<ParticleGraphic>();
    ASSERT_TRUE(graphic);
    EXPECT_EQ(graphic->BuiltMesh().vertices.size(), Count() * 4);
    object->SetParent(nullptr);
    Run(0.2);
    EXPECT_FALSE(object->GetComponent<ParticleGraphic>());
}

TEST_F(ParticleTest, ATrailForgetsWhereItWasSwitchedOff) {
    const auto trail = SceneObject::Create("trail")->AddComponent<TrailRenderer>();
    for (int i = 0; i < 4; ++i) {
        trail->Owner().SetPosition({static_cast<float>(i), 0, 0});
        Run(0.1);
    }
    EXPECT_GT(trail->Bounds().max.x - trail->Bounds().min.x, 2.9f);
    trail->Owner().SetActive(false);
    // A trail that kept its old points would now reach from 0 to 500.
    trail->Owner().SetPosition({500, 0, 0});
    trail->Owner().SetActive(true);
    Run(0.1);
    EXPECT_LT(trail->Bounds().max.x - trail->Bounds().min.x, 1);
}

TEST(CurveTest, ReadsAndJoinsPoints) {
    const Curve curve = Curve::Parse("0 0, 0.5 2, 1 1");
    // Outside its points a curve keeps the first or last value, and between them it is linear:
    // 0.25 lies halfway from 0 to 2 and gives 1. An empty curve returns the second argument.
    EXPECT_FLOAT_EQ(curve.At(-1), 0);
    EXPECT_FLOAT_EQ(curve.At(0.25f), 1);
    EXPECT_FLOAT_EQ(curve.At(0.75f), 1.5f);
    EXPECT_FLOAT_EQ(curve.At(3), 1);
    EXPECT_FLOAT_EQ(Curve().At(0.5f, 7), 7);
    EXPECT_THROW(Curve::Parse("0 0, 1"), std::invalid_argument);
    EXPECT_THROW(Curve::Parse("0 zero"), std::invalid_argument);
    EXPECT_FLOAT_EQ(Spread::Parse("2 5").most, 5);
    EXPECT_THROW(Spread::Parse("2 to 5"), std::invalid_argument);
}

}  // namespace
