#include <benchmark/benchmark.h>

#include "app/App.h"
#include "city/CityManager.h"
#include "engine/content/Scenes.h"
#include "engine/render/Window.h"
#include "msg/dataModel.h"
#include "tests/ServerBeside.h"
#include "ui/LocalizationMgr.h"

namespace {

// Blocks and their rows in BuildingLevel: a city in which every plot is built on.
constexpr std::pair<int, int> kFullCity[] = {
    {1, 112},    {2, 212},    {3, 212},    {4, 410},    {5, 508},    {6, 609},    {7, 707},    {8, 2601},   {9, 901},
    {10, 1006},  {11, 2701},  {12, 2401},  {13, 2508},  {14, 2801},  {15, 806},   {20, 1209},  {21, 1108},  {22, 1407},
    {23, 1504},  {24, 1706},  {25, 1805},  {26, 1902},  {27, 303},   {28, 1309},  {29, 1601},  {30, 1702},  {31, 1701},
    {32, 1205},  {33, 1105},  {34, 1405},  {35, 1505},  {101, 2109}, {102, 2008}, {103, 2107}, {104, 2005}, {105, 2203},
    {106, 2202}, {107, 2108}, {108, 2001}, {109, 2004}, {110, 2305}, {111, 2103}, {112, 2003}, {113, 2104}, {114, 2006},
    {115, 2204}, {116, 2205}, {117, 2105}, {118, 2002}, {119, 2007}, {120, 2304},
};

// The whole client in a full city, with all bubbles and the main screen.
class Game {
public:
    Game() {
        Clock::SetManual(1'767'258'000);
        LocalizationMgr::StartLoad();
        server::GameServer& server = *Engine::Get<ServerBeside>().server;
        Scenes::Current().Load("Loading");
        PlayUntil([] { return IsCityFinished(); });
        server.Change(server.GetAccounts().Find(App::accountId)->uid, [](server::Player& player) {
            auto& buildings = player.Get<Msg::BuildingList>().buildings;
            buildings.clear();
            for (const auto& [block, row] : kFullCity)
                buildings.push_back(
                    MakeRef<Msg::BuildingInfo>(Msg::BuildingInfo{.blockId = block, .buildLevelId = row}));
        });
        for (int i = 0; i < 600; ++i) Frame(1);  // the mines fill
        Scenes::Current().Load("MainPlain");
        Frame();
        PlayUntil([] { return IsCityFinished(); });
        for (int i = 0; i < 60; ++i) Frame();
    }
    void Frame(double seconds = 1.0 / 30) { engine.Frame(seconds); }

private:
    static bool IsCityFinished() {
        return CityManager::GetInstance() && CityManager::GetInstance()->IsLoadCityFinish();
    }
    void PlayUntil(bool (*isReached)()) {
        for (int frames = 0; frames < 20'000 && !isReached(); ++frames) Frame();
    }

    Engine engine;
};

void FullCity(benchmark::State& state, bool isDrawn) {
    Game game;
    if (isDrawn && !Window::Current().Open("bench", 1280, 720))
        return state.SkipWithError("there is no graphics device");
    if (isDrawn) {
        game.Frame();
        Window::Current().DrawNow();  // prepares shaders and pictures
    }
    for (auto _ : state) {
        game.Frame();
        if (isDrawn) Window::Current().DrawNow();
    }
    state.counters["buildings"] = std::size(kFullCity);
}
BENCHMARK_CAPTURE(FullCity, without_drawing, false)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(FullCity, drawn, true)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

}  // namespace
