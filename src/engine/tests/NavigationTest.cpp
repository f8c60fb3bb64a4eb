/*
 * Checks how polygons are cut into triangles, then lets agents walk over a floor and measures
 * where they go. A test calls Bake, adds agents and sets destinations; Run then advances the
 * engine in steps of 1/30 second and calls a check after each. Walls have to stand before Bake to
 * be part of the mesh, whereas obstacles cut their holes later.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/Polygon.h"
#include "engine/physics/NavigationAgent.h"
#include "engine/physics/NavigationMesh.h"
#include "engine/physics/NavigationObstacle.h"
#include "engine/physics/Physics.h"

namespace {

TEST(PolygonTest, DentsAreCutRightInBothDirections) {
    std::vector<Vector2> dented = {{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}};
    for (int direction = 0; direction < 2; ++direction) {
        const auto triangles = Triangulate(dented);
        // Five corners give three triangles, hence 9 indices. The square of 16 loses a dent of 4 *
        // 3 / 2 = 6, which leaves the area 10.
        ASSERT_EQ(triangles.size(), 9u);
        float area = 0;
        // The areas are signed, so a triangle that turns against the polygon is subtracted and the
        // sum no longer fits.
        for (size_t i = 0; i < triangles.size(); i += 3)
            area += SignedArea(
                std::vector<Vector2>{dented[triangles[i]], dented[triangles[i + 1]], dented[triangles[i + 2]]});
        EXPECT_NEAR(area, SignedArea(dented), 1e-4);
        EXPECT_NEAR(std::abs(area), 10, 1e-4);
        std::reverse(dented.begin(), dented.end());
    }
}

class NavigationTest : public testing::Test {
protected:
    NavigationTest() { Clock::SetManual(1000); }

    Handle<BoxCollider> AddBox(Vector3 position, Vector3 size) {
        const auto object = SceneObject::Create("box");
        object->SetPosition(position);
        const auto box = object->AddComponent<BoxCollider>();
        box->size = size;
        return box;
    }
    // Creates a floor whose upper side lies at the height `top`, and computes the navigation mesh on it.
    void Bake(float top = 0) {
        AddBox({0, top - 0.5f, 0}, {40, 1, 40});
        const auto mesh = SceneObject::Create("ground")->AddComponent<NavigationMesh>();
        mesh->layers = "Default";
        engine.Frame(0);
    }
    Handle<NavigationAgent> AddAgent(Vector3 position) {
        const auto object = SceneObject::Create("agent");
        object->SetPosition(position);
        const auto agent = object->AddComponent<NavigationAgent>();
        agent->speed = 5;
        agent->acceleration = 20;
        agent->angularSpeed = 720;
        return agent;
    }
    static Vector3 At(const Handle<NavigationAgent>& agent) { return agent->Owner().Position(); }
    // Runs frames for some seconds, and calls `watch` after each one.
    template <class Watch>
    void Run(double seconds, const Watch& watch) {
        for (int i = 0; i < seconds * 30; ++i) {
            engine.Frame(1.0 / 30);
            watch();
        }
    }

    Engine engine;
};

TEST_F(NavigationTest, AnAgentWalksStraightTurnsAndStops) {
    Bake(1.37f);
    const auto agent = AddAgent({-10, 1.37f, 0});
    agent->stoppingDistance = 0.5f;
    agent->SetDestination({10, 0, 0});
    // The path is not there yet when SetDestination returns; the frames that follow supply it.
    EXPECT_TRUE(agent->IsPathPending());
    float fastest = 0;
    Run(2, [&] {
        EXPECT_NEAR(At(agent).y, 1.37f, 0.051f);
        EXPECT_NEAR(At(agent).z, 0, 0.05f);
        fastest = std::max(fastest, glm::length(agent->Velocity()));
    });
    EXPECT_FALSE(agent->IsPathPending());
    // The remaining distance counts up to the destination at 10, although the agent stops 0.5
    // before it, at 9.5.
    EXPECT_NEAR(agent->RemainingDistance(), 10 - At(agent).x, 0.2f);
    EXPECT_NEAR(agent->Owner().Forward().x, 1, 0.01f);
    Run(5, [&] { fastest = std::max(fastest, glm::length(agent->Velocity())); });
    EXPECT_NEAR(fastest, 5, 0.01f);
    EXPECT_NEAR(At(agent).x, 9.5f, 0.1f);
    EXPECT_LT(glm::length(agent->Velocity()), 0.01f);

    // Frames still run at time scale 0, but the new destination must not move the agent.
    Clock::SetTimeScale(0);
    agent->SetDestination({0, 0, 0});
    Run(1, [] {});
    EXPECT_NEAR(At(agent).x, 9.5f, 0.1f);
}

TEST_F(NavigationTest, WallsAreWalkedAroundAndOneInsideIsUnreachable) {
    AddBox({0, 1, 0}, {2, 4, 20});
    Bake();
    const auto agent = AddAgent({-8, 0, 0});
    agent->SetDestination({8, 0, 0});
    Run(12, [&] {
        const Vector3 at = At(agent);
        // The wall reaches 1 in x and 10 in z from the origin, and the center of the agent must
        // keep 0.2 more.
        EXPECT_FALSE(std::abs(at.x) < 1.2f && std::abs(at.z) < 10.2f) << at.x << ", " << at.z;
    });
    EXPECT_NEAR(At(agent).x, 8, 0.2f);
    // This point lies inside the wall, so the agent ends on the floor beside it, on either side,
    // and not on its top at height 3.
    agent->SetDestination({0, 0, 0});
    Run(6, [] {});
    EXPECT_NEAR(std::abs(At(agent).x), 1.5f, 0.4f);
    EXPECT_NEAR(At(agent).y, 0, 0.06f);
}

TEST_F(NavigationTest, AnObstacleCutsAHoleWhileItStands) {
    Bake();
    const auto obstacle = SceneObject::Create("stander")->AddComponent<NavigationObstacle>();
    obstacle->radius = 3;
    obstacle->center = {0, 1, 0};
    // Returns how close a new agent comes to the origin on its way. Without a hole, the line from
    // z 0.1 to z 0 passes the origin at about 0.05. The agent is destroyed at the end so that the
    // next one does not meet it.
    const auto closest = [&](Vector3 from, Vector3 to) {
        const auto agent = AddAgent(from);
        agent->SetDestination(to);
        float distance = 100;
        Run(6, [&] { distance = std::min(distance, glm::length(At(agent))); });
        EXPECT_LT(glm::distance(At(agent), to), 0.2f);
        agent->Owner().DestroyNow();
        return distance;
    };
    EXPECT_GT(closest({-8, 0, 0.1f}, {8, 0, 0}), 3.1f);
    obstacle->SetEnabled(false);
    EXPECT_LT(closest({-8, 0, 0.1f}, {8, 0, 0}), 0.2f);
    obstacle->SetEnabled(true);
    obstacle->Owner().SetPosition({0, 0, 10});
    EXPECT_LT(closest({-8, 0, 0.1f}, {8, 0, 0}), 0.2f);
}

TEST_F(NavigationTest, AStandingUnitThatSetsOutWalksInsteadOfJumping) {
    Bake();
    const auto agent = AddAgent({0, 0, 0});
    const auto obstacle = agent->Owner().AddComponent<NavigationObstacle>();
    obstacle->radius = 1;
    agent->SetEnabled(false);
    Run(0.5, [] {});
    // For half a second the obstacle has stood where the agent itself stands. Both are switched
    // before the next frame, and the agent must not be moved out of the hole at once: at speed 5 a
    // frame covers 0.17, so a step of 0.4 would be a jump.
    obstacle->SetEnabled(false);
    agent->SetEnabled(true);
    agent->SetDestination({5, 0, 0});
    Vector3 before = At(agent);
    Run(2, [&] {
        EXPECT_LT(glm::distance(At(agent), before), 0.4f);
        before = At(agent);
    });
    EXPECT_NEAR(At(agent).x, 5, 0.2f);
}

TEST_F(NavigationTest, AgentsThatMeetPassWithoutTouching) {
    Bake();
    std::vector<Handle<NavigationAgent>> agents;
    for (int i = 0; i < 8; ++i) {
        // Two agents face each other in each row, 0 and 1 at z 0, 2 and 3 at z 1.5 and so on, and
        // each heads for the other's place.
        const float side = i % 2 ? 1.f : -1.f;
        agents.push_back(AddAgent({8 * side, 0, static_cast<float>(i / 2) * 1.5f}));
        agents.back()->SetDestination({-8 * side, 0, static_cast<float>(i / 2) * 1.5f});
    }
    float nearest = 100;
    Run(10, [&] {
        for (size_t i = 0; i < agents.size(); ++i)
            for (size_t k = 0; k < i; ++k) nearest = std::min(nearest, glm::distance(At(agents[i]), At(agents[k])));
    });
    EXPECT_GT(nearest, 0.8f);
    for (size_t i = 0; i < agents.size(); ++i) EXPECT_NEAR(At(agents[i]).x, i % 2 ? -8 : 8, 0.5f) << i;
}

TEST_F(NavigationTest, EverybodyGetsAlongAmongManyWhoFollowSomebody) {
    Bake();
    std::vector<Handle<NavigationAgent>> agents;
    for (int i = 0; i < 60; ++i) {
        agents.push_back(AddAgent({-15, 0, static_cast<float>(i) * 0.6f - 18}));
        agents.back()->radius = 0.1f;
    }
    float ahead = 0;
    Run(2, [&] {
        ahead += 0.1f;
        // All 60 destinations change in every frame, so an agent whose path is put off each time
        // would stay at x -15.
        for (const auto& agent : agents) agent->SetDestination({ahead, 0, At(agent).z});
    });
    for (const auto& agent : agents) EXPECT_GT(At(agent).x, -10) << At(agent).z;
}

TEST_F(NavigationTest, TheSameBattleGoesTheSameWayTwice) {
    Bake();
    const auto play = [&] {
        std::vector<Handle<NavigationAgent>> agents;
        for (int i = 0; i < 12; ++i) {
            agents.push_back(AddAgent({-10 + static_cast<float>(i % 4), 0, static_cast<float>(i / 4)}));
            agents.back()->SetDestination({10, 0, 0});
        }
        Run(4, [] {});
        std::vector<Vector3> ends;
        for (const auto& agent : agents) {
            ends.push_back(At(agent));
            // The second run needs the same empty floor. It begins 4 seconds later on the clock,
            // yet its ends are compared without tolerance, so the absolute time may not influence
            // the walk.
            agent->Owner().DestroyNow();
        }
        return ends;
    };
    const auto first = play();
    EXPECT_EQ(first, play());
}

}  // namespace
