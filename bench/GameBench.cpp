#include <benchmark/benchmark.h>

#include "city/scene/CityManager.h"
#include "engine/content/Scenes.h"
#include "engine/render/Window.h"
#include "net/ModelManager.h"
#include "player/DataBaseService.h"
#include "social/mail/MailModel.h"
#include "social/mail/S_MailItemInfo.h"
#include "tests/support/FullCity.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

// The whole client in a full city, with all bubbles and the main screen.
class Game {
public:
    Game() {
        Clock::SetManual(1'767'258'000);
        LocalizationMgr::StartLoad();
        Engine::Get<ServerBeside>();  // it runs from now on
        Scenes::Current().Load("Loading");
        PlayUntil([] { return IsCityFinished(); });
        FullCity::Build();
        for (int i = 0; i < 600; ++i) Frame(1);  // the mines fill
        Scenes::Current().Load("MainPlain");
        Frame();
        PlayUntil([] { return IsCityFinished(); });
        for (int i = 0; i < 60; ++i) Frame();
    }
    void Frame(double seconds = 1.0 / 30) { engine.Frame(seconds); }

private:
    static bool IsCityFinished() { return CityManager::GetInstance() && CityManager::GetInstance()->IsFilled(); }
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
    state.counters["buildings"] = std::size(FullCity::kBuildings);
}
BENCHMARK_CAPTURE(FullCity, without_drawing, false)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK_CAPTURE(FullCity, drawn, true)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

// The frame in which the mail window opens, and the one that fills its list, with 2,000 mails on the device.
void OpenFullMailbox(benchmark::State& state) {
    Game game;
    const auto model = Model<MailModel>();
    for (int number = 0; number < 2000; ++number) {
        auto row = S_MailItemInfo::Of({.Id = fmt::format("old{}", number),
                                       .MailType = MailTypePrivate,
                                       .MailSubType = 1,
                                       .SendUid = 7,
                                       .SendName = "Orla",
                                       .ContentBriefArgs = {"Hello"},
                                       .ContentArgs = {"Hello"},
                                       .NanoSeconds = number});
        DataBaseService::GetInstance().Insert(row);
    }
    model->GetMailInfoList(MailTypeAll);
    for (auto _ : state) {
        UIManager::OpenMenuUI(UIName::UI_Mail, {MailTypePrivate});
        game.Frame();
        model->NotifyUI();
        game.Frame();
        state.PauseTiming();
        UIManager::CloseWithOutTime(true);
        for (int i = 0; i < 30; ++i) game.Frame();
        state.ResumeTiming();
    }
    state.counters["mails"] = model->GetMailDataCount(MailTypePrivate);
}
BENCHMARK(OpenFullMailbox)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
