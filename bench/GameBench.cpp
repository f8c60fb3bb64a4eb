/*
 * Measures the whole client in three situations: ordinary frames in the city, opening a mailbox
 * with 2,000 mails, and a flood of chat lines. Each benchmark starts a Game, which plays up to the
 * main screen before any timing, and then advances it by frames of 1/30 s. Numbers of iterations
 * are fixed, since the client's state moves on with each frame and results are comparable only
 * over the same stretch.
 */
#include <benchmark/benchmark.h>

#include <ctime>

#include "Drawing.h"
#include "core/OvrenEventManager.h"
#include "engine/render/Window.h"
#include "net/ModelManager.h"
#include "player/DataBaseService.h"
#include "social/chat/ChatModel.h"
#include "social/mail/MailModel.h"
#include "social/mail/S_MailItemInfo.h"
#include "tests/support/FullCity.h"
#include "tests/support/Playthrough.h"
#include "tests/support/Talk.h"
#include "ui/windows/UIManager.h"

namespace {

// The whole client in a city with all bubbles and the main screen.
class Game : public Playthrough {
public:
    explicit Game(bool isFull = true) {
        // The city has to be given before Start, so that the client finds it when it comes up.
        if (isFull) GiveFullCity();
        Start();
        Pass(600);  // the mines fill
        BackToMainScreen();
    }
    void Frame() { Engine::Current().Frame(1.0 / 30); }
};

void CityFrames(benchmark::State& state, bool isFull, bool isDrawn) {
    Game game(isFull);
    if (isDrawn && !Window::Current().Open("bench", 1280, 720))
        return state.SkipWithError("there is no graphics device");
    // One frame and one picture beforehand, or the first iteration would carry the one-time
    // preparations.
    if (isDrawn) {
        game.Frame();
        DrawNow();  // prepares shaders and pictures
    }
    for (auto _ : state) {
        game.Frame();
        if (isDrawn) DrawNow();
    }
}
BENCHMARK_CAPTURE(CityFrames, full_without_drawing, true, false)->Unit(benchmark::kMillisecond)->Iterations(900);
// Drawing waits for the graphics device, which processor time would miss, so the drawn variants go
// by real time.
BENCHMARK_CAPTURE(CityFrames, full, true, true)->Unit(benchmark::kMillisecond)->Iterations(100)->UseRealTime();
BENCHMARK_CAPTURE(CityFrames, new, false, true)->Unit(benchmark::kMillisecond)->Iterations(100)->UseRealTime();

// The frame in which the mail window opens, and the one that fills its list, with 2,000 mails on the device.
void OpenFullMailbox(benchmark::State& state) {
    Game game;
    const auto model = Model<MailModel>();
    // Written straight into the local database, without the server. The number is also the time
    // stamp, so no two mails are equally old.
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
    // Has the model read the rows before the loop, so that the timing covers the window and not
    // the first reading.
    model->GetMailInfoList(MailTypeAll);
    for (auto _ : state) {
        UIManager::OpenMenuUI(UIName::UI_Mail, {MailTypePrivate});
        game.Frame();
        model->NotifyUI();
        game.Frame();
        // Closing is not part of the measurement. The 30 frames give the window a second to go
        // away before the next iteration opens it again.
        state.PauseTiming();
        UIManager::CloseWithOutTime(true);
        for (int i = 0; i < 30; ++i) game.Frame();
        state.ResumeTiming();
    }
    state.counters["mails"] = model->GetMailDataCount(MailTypePrivate);
}
BENCHMARK(OpenFullMailbox)->Unit(benchmark::kMillisecond)->Iterations(10);

// The frames of a second in which 1,000 lines are pushed one by one, while the window shows their channel. The
// world's also reach the window in pages, one in so many frames.
void ChatFlood(benchmark::State& state, int channel, int framesOfPage) {
    // 30 * 34 = 1,020 lines in a second, the nearest whole number of lines in a frame that reaches
    // 1,000.
    constexpr int kFrames = 30, kLinesInFrame = 34;
    Game game;
    // Joining an alliance comes before the window opens, as one variant shows the alliance's
    // channel.
    game.Change(AdmitToAnAlliance);
    for (int i = 0; i < kFrames; ++i) game.Frame();
    UIManager::OpenMenuUI(UIName::UI_Chat, {channel});
    for (int i = 0; i < kFrames; ++i) game.Frame();

    const auto sender = MakeRef<Msg::ChatSender>(Msg::ChatSender{.Uid = 7, .Name = "Orla"});
    // Serves as the time stamp and as the count of lines so far: the first frame sends lines from
    // 0, the second from 34.
    int64_t time = 0;
    std::vector<Ref<Msg::ChatMsg>> page;
    std::clock_t longest = 0;  // processor time, so that other programs on a busy machine don't count
    for (auto _ : state) {
        const std::clock_t start = std::clock();
        for (const Msg::ChatContent& line : NumberedLines(static_cast<int>(time), kLinesInFrame)) {
            page.push_back(MakeRef<Msg::ChatMsg>(Msg::ChatMsg{MakeRef<Msg::ChatContent>(line), ++time, sender}));
            // Each line is received as a message of its own, while the page collects the same
            // objects for the window.
            Model<ChatModel>()->ReceiveChatMsgMessage({channel, {page.back()}});
        }
        // With framesOfPage 1 a page of 34 lines goes out in each frame, with 30 one of 1,020
        // lines in every thirtieth. With 0 it never does, because the page already holds 34 lines
        // at the first test. The exchange leaves an empty page for the next lines.
        if (std::ssize(page) == framesOfPage * kLinesInFrame)
            OvrenEventManager::SendMessage(EventName::OnRefreshChat,
                                           MakeRef<NewChatData>(NewChatData{.ViewState = ChatViewState::ListViewNew,
                                                                            .NewDatas = std::exchange(page, {})}));
        game.Frame();
        longest = std::max(longest, std::clock() - start);
    }
    state.counters["longest_ms"] = 1000.0 * static_cast<double>(longest) / CLOCKS_PER_SEC;
    state.counters["in_window"] = static_cast<double>(Model<ChatModel>()->GetChatData().size());
}
BENCHMARK_CAPTURE(ChatFlood, world, 0, 1)->Unit(benchmark::kMillisecond)->Iterations(30);
// 60 frames instead of 30, so that two whole pages are sent.
BENCHMARK_CAPTURE(ChatFlood, world_in_one_page, 0, 30)->Unit(benchmark::kMillisecond)->Iterations(60);
BENCHMARK_CAPTURE(ChatFlood, alliance, 1, 0)->Unit(benchmark::kMillisecond)->Iterations(30);

}  // namespace
