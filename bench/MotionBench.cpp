/*
 * Measures frames with many moving things: 1,000 tweens, 200 animated models, and a crowd of units
 * with colliders that find their way around each other. Each benchmark has its own engine and a
 * clock set by hand to zero, fills the scene, and runs ten frames untimed so that starting up
 * doesn't count. After that an iteration is one frame of 1/30 s.
 */
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tweener.h"
#include "engine/physics/NavigationAgent.h"
#include "engine/physics/NavigationMesh.h"
#include "engine/physics/NavigationObstacle.h"
#include "engine/physics/Physics.h"

namespace {

constexpr double kFrame = 1.0 / 30;

void RunFrames(benchmark::State& state, Engine& engine) {
    for (int i = 0; i < 10; ++i) engine.Frame(kFrame);
    for (auto _ : state) engine.Frame(kFrame);
}

// A third of the objects move, a third grow and a third turn: of 1,000 these are 334, 333 and 333.
// They are set to loop, so that the work doesn't run out during the measurement.
void AddTweens(int count) {
    for (int i = 0; i < count; ++i) {
        const auto object = SceneObject::Create("icon");
        const Vector3 goal(static_cast<float>(i), 100, 0);
        if (i % 3 == 0) Tweener::MoveLocal(object, goal, 2).SetLoops(-1, LoopKind::Yoyo);
        if (i % 3 == 1) Tweener::Scale(object, 2, 1).SetLoops(-1, LoopKind::Yoyo).SetEase(Ease::InOutSine);
        if (i % 3 == 2) Tweener::RotateLocal(object, {0, 90, 0}, 1).SetLoops(-1, LoopKind::Continue);
    }
}

// Models with six parts that walk.
void AddAnimators(int count) {
    // Parsed once and shared by the models. The part names in the clips must match the names of
    // the objects created below, or the keys would have nothing to move.
    const auto controller = AnimatorController::Parse(R"(<animator>
        <clip name="idle" length="2" loop="true"><move part="Body" keys="0: 0 0 0; 1: 0 0.1 0"/></clip>
        <clip name="walk" length="1" loop="true">
            <move part="Body" keys="0: 0 0 0; 0.25: 0 0.1 0; 0.5: 0 0 0; 0.75: 0 0.1 0"/>
            <turn part="LegLeft" keys="0: 30 0 0; 0.5: -30 0 0"/><turn part="LegRight" keys="0: -30 0 0; 0.5: 30 0 0"/>
            <turn part="ArmLeft" keys="0: -30 0 0; 0.5: 30 0 0"/><turn part="ArmRight" keys="0: 30 0 0; 0.5: -30 0 0"/>
            <turn part="Head" keys="0: 0 0 0; 0.5: 0 5 0"/>
        </clip>
        <state name="Idle" clip="idle"><to state="Walk" if="run_1"/><to state="Idle" if="idle_1, attack_1"/></state>
        <state name="Walk" clip="walk" speed="movefloat"><to state="Idle" if="!run_1"/></state>
        <any state="Idle" if="die_1"/>
    </animator>)",
                                                      "bench.xml");
    for (int i = 0; i < count; ++i) {
        const auto model = SceneObject::Create("model"), body = SceneObject::Create("Body", model);
        for (const char* part : {"LegLeft", "LegRight", "ArmLeft", "ArmRight", "Head"}) SceneObject::Create(part, body);
        const auto animator = model->AddComponent<Animator>();
        animator->controller = controller;
        // This is the condition for going from Idle to Walk, and since it stays true, the way back
        // to Idle by its opposite stays shut.
        animator->SetBool("run_1", true);
    }
}

void Tweens1000(benchmark::State& state) {
    Engine engine;
    Clock::SetManual(0);
    AddTweens(1000);
    RunFrames(state, engine);
}
BENCHMARK(Tweens1000)->Unit(benchmark::kMicrosecond);

void Animators200(benchmark::State& state) {
    Engine engine;
    Clock::SetManual(0);
    AddAnimators(200);
    RunFrames(state, engine);
}
BENCHMARK(Animators200)->Unit(benchmark::kMicrosecond);

// A battle: units that walk, stand, look around and are seen.
void Battle(benchmark::State& state) {
    Engine engine;
    Clock::SetManual(0);
    const auto floor = SceneObject::Create("floor")->AddComponent<BoxCollider>();
    // One unit thick and centred at -0.5, so its top is at height 0, where the units are put.
    floor->size = {120, 1, 80};
    floor->center = {0, -0.5f, 0};
    SceneObject::Create("ground")->AddComponent<NavigationMesh>()->layers = "Default";
    std::vector<Handle<NavigationAgent>> agents;
    std::vector<Handle<NavigationObstacle>> standing;
    for (int i = 0; i < state.range(0); ++i) {
        const auto unit = SceneObject::Create("unit");
        const float side = i % 2 ? 1.f : -1.f;
        // Even units line up on the left and odd ones on the right, 20 to a column pair. Unit 25
        // is at x = 20 + 1 * 2 = 22 and z = 5 * 2 - 20 = -10.
        unit->SetPosition({side * (20 + static_cast<float>(i / 20) * 2), 0, static_cast<float>(i % 20) * 2 - 20});
        unit->SetLayer(9);
        unit->AddComponent<CapsuleCollider>();
        // Two triggers around each unit, one near and one far, so the physics has many overlaps to
        // follow as units pass.
        for (const float radius : {6.f, 20.f}) {
            const auto range = SceneObject::Create("range", unit)->AddComponent<SphereCollider>();
            range->isTrigger = true;
            range->radius = radius;
        }
        // Every fourth unit stands as an obstacle and the others walk: of 50 units 13 stand and 37
        // walk. Multiples of four are even, so those that stand are all on the left. Unit 0 is one
        // of them, so the list is never empty when the loop below divides by its size.
        if (i % 4 == 0) {
            standing.push_back(unit->AddComponent<NavigationObstacle>());
        } else {
            agents.push_back(unit->AddComponent<NavigationAgent>());
            // Straight across to the other side, so the two crowds meet in the middle.
            agents.back()->SetDestination({-20 * side, 0, unit->Position().z});
        }
    }
    int frame = 0;
    for (int i = 0; i < 10; ++i) engine.Frame(kFrame);
    for (auto _ : state) {
        engine.Frame(kFrame);
        // In every other frame, a unit that stands in the way appears or disappears.
        const auto& changing = standing[frame / 2 % standing.size()];
        if (frame % 2 == 0) changing->SetEnabled(!changing->IsEnabled());
        // After each 300 frames, or ten seconds, the walkers are sent to the point opposite their
        // present one, or they would arrive and the frames would become cheaper.
        if (++frame % 300 == 0)
            for (const auto& agent : agents) agent->SetDestination(-agent->Owner().Position());
    }
}
BENCHMARK(Battle)->Arg(50)->Arg(100)->Arg(200)->Unit(benchmark::kMicrosecond);

}  // namespace
