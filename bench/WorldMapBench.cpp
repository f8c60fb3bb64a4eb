#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/render/Window.h"
#include "msg/dataModel.h"
#include "msg/world.h"
#include "rules/MapRules.h"
#include "tests/support/OnTheMap.h"
#include "world/map/MapGridManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/model/WorldItemModel.h"

namespace {

void FlyToHeight(Playthrough& player, float height) {
    player.Start();
    OnTheMap::FlyOut(player);
    OnTheMap::PinchToHeight(player, height);
}

// The camera sways, so that every HUD has to follow.
void SwayOverMap(Playthrough& player, int64_t frame) {
    WorldCameraController& camera = *WorldCameraController::Instance();
    camera.MoveCameraDirect(camera.CameraGridPosition() + Vector3(frame % 2 ? 1 : -1, 0, 0), false);
    player.Step();
}

void MapWith500Nodes(benchmark::State& state) {
    Playthrough player;
    FlyToHeight(player, 520);
    const Msg::WPoint center = OnTheMap::Center();
    const auto view = MakeRef<Msg::S2CWorldGet>(Msg::S2CWorldGet{.point = Msg::Clone(center)});
    for (int i = 0; i < 500; ++i)
        view->nodes.push_back(
            OnTheMap::Node(MapRules::Deposit, {.x = center.x - 12 + i % 25, .y = center.y - 9 + i / 25}));
    Model<WorldItemModel>()->UpdateMapData(view);
    player.Wait(2);
    int64_t frame = 0;
    for (auto _ : state) SwayOverMap(player, ++frame);
}
BENCHMARK(MapWith500Nodes)->Unit(benchmark::kMillisecond);

// From corner to corner, a tile in each frame. The server's work is in the figures too.
void PanningAcrossTheMap(benchmark::State& state) {
    Playthrough player;
    FlyToHeight(player, static_cast<float>(state.range(0)));
    OnTheMap::LookAt(player, {});
    std::chrono::duration<double, std::milli> worst{0};
    int tile = 0;
    for (auto _ : state) {
        const auto begun = std::chrono::steady_clock::now();
        tile = std::min(tile + 1, MapGridManager::GetMapSize() - 1);
        WorldCameraController::Instance()->MoveCameraDirect({.x = tile, .y = tile});
        player.Step();
        worst = std::max<decltype(worst)>(worst, std::chrono::steady_clock::now() - begun);
    }
    state.counters["worst_ms"] = worst.count();
}
BENCHMARK(PanningAcrossTheMap)->Arg(190)->Arg(480)->Iterations(1200)->Unit(benchmark::kMillisecond);

void MapDrawn(benchmark::State& state) {
    Playthrough player;
    if (!Window::Current().Open("bench", 1280, 720)) return state.SkipWithError("there is no graphics device");
    FlyToHeight(player, static_cast<float>(state.range(0)));
    Window::Current().DrawNow();  // prepares shaders and pictures
    int64_t frame = 0;
    for (auto _ : state) {
        SwayOverMap(player, ++frame);
        Window::Current().DrawNow();
    }
}
BENCHMARK(MapDrawn)->Arg(190)->Arg(320)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
