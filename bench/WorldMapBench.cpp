#include <benchmark/benchmark.h>

#include <malloc.h>

#include <ctime>

#include "Drawing.h"
#include "core/OvrenUtils.h"
#include "engine/render/Window.h"
#include "msg/dataModel.h"
#include "msg/world.h"
#include "rules/MapRules.h"
#include "server/world/NeighbourLife.h"
#include "tests/support/OnTheMap.h"
#include "world/map/MapGridManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/WorldRoadManager.h"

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

// Returns the processor time of this thread. Other programs on the machine don't change it.
double WorkedMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// An army that crosses the middle of the screen. False when it has got no troop.
bool ShowMarch(int number, const Msg::WPoint& center) {
    const auto now = static_cast<int32_t>(OvrenUtils::GetCurrentSeverTime());
    const int x = number % 15 - 7, y = number / 15 - 7;
    const std::string id = fmt::format("bench{}", number);
    WorldRoadManager& roads = *WorldRoadManager::Instance();
    roads.UpdateMarchRoad(MakeRef<Msg::MarchRoad>(Msg::MarchRoad{.marchId = id,
                                                                 .fromPoint = TileAt(center.x + x, center.y + y),
                                                                 .toPoint = TileAt(center.x - x, center.y - y + 1),
                                                                 .startTime = now,
                                                                 .endTime = now + 60,
                                                                 .marchState = Msg::MarchState::March}));
    roads.UpdateMarchTroop(
        MakeRef<Msg::MarchExterior>(Msg::MarchExterior{.marchId = id, .soldierCount = 3000, .heros = {20001}}),
        /*IsInit=*/true);
    return bool(roads.GetMarchingQueue(id));
}

void MapWith500NodesAnd200Marches(benchmark::State& state) {
    Playthrough player;
    FlyToHeight(player, 520);
    const Msg::WPoint center = OnTheMap::Center();
    const auto view = MakeRef<Msg::S2CWorldGet>(Msg::S2CWorldGet{.point = Msg::Clone(center)});
    for (int i = 0; i < 500; ++i)
        view->nodes.push_back(
            OnTheMap::Node(MapRules::Deposit, {.x = center.x - 12 + i % 25, .y = center.y - 9 + i / 25}));
    Model<WorldItemModel>()->UpdateMapData(view);
    for (int number = 0; number < 200; ++number)
        if (!ShowMarch(number, center)) return state.SkipWithError("a march is not in view");
    player.Wait(2);
    int64_t frame = 0;
    for (auto _ : state) SwayOverMap(player, ++frame);
}
BENCHMARK(MapWith500NodesAnd200Marches)->Iterations(900)->Unit(benchmark::kMillisecond);

// Moves the camera from corner to corner of the map, by a tile in each frame. The figures include the server's work.
void PanningAcrossTheMap(benchmark::State& state) {
    Playthrough player;
    FlyToHeight(player, static_cast<float>(state.range(0)));
    OnTheMap::LookAt(player, {});
    double worst = 0;
    int tile = 0;
    for (auto _ : state) {
        const double begun = WorkedMilliseconds();
        tile = std::min(tile + 1, MapGridManager::GetMapSize() - 1);
        WorldCameraController::Instance()->MoveCameraDirect({.x = tile, .y = tile});
        player.Step();
        worst = std::max(worst, WorkedMilliseconds() - begun);
    }
    state.counters["worst_ms"] = worst;
}
BENCHMARK(PanningAcrossTheMap)->Arg(190)->Arg(300)->Arg(480)->Arg(760)->Iterations(1200)->Unit(benchmark::kMillisecond);

void MapDrawn(benchmark::State& state) {
    Playthrough player;
    if (!Window::Current().Open("bench", 1280, 720)) return state.SkipWithError("there is no graphics device");
    FlyToHeight(player, static_cast<float>(state.range(0)));
    DrawNow();  // prepares shaders and pictures
    int64_t frame = 0;
    for (auto _ : state) {
        SwayOverMap(player, ++frame);
        DrawNow();
    }
}
BENCHMARK(MapDrawn)
    ->Arg(190)
    ->Arg(320)
    ->Arg(480)
    ->Arg(760)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

// Measures by how much memory grows from the second to the twentieth trip between city and map. The server's memory
// is included.
void TwentyTripsToTheMap(benchmark::State& state) {
    Playthrough player;
    player.Change([](server::Player& lord) { server::QuietenNeighbours(lord.world); });
    player.Start();
    player.Pass(3600);  // the server reads its phrases when a neighbour first talks
    const auto travel = [&](int trips) {
        for (int trip = 0; trip < trips; ++trip) {
            OnTheMap::FlyOut(player);
            OnTheMap::FlyHome(player);
            player.Wait(2);
        }
        const auto heap = mallinfo2();
        return std::pair<double, double>(OnTheMap::CountObjects(), (heap.uordblks + heap.hblkhd) / 1024);
    };
    const auto [objects, kilobytes] = travel(2);
    for (auto _ : state) {
        const auto [objectsThen, kilobytesThen] = travel(18);
        state.counters = {
            {"more_objects", objectsThen - objects}, {"more_kB", kilobytesThen - kilobytes}, {"of_kB", kilobytes}};
    }
}
BENCHMARK(TwentyTripsToTheMap)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
