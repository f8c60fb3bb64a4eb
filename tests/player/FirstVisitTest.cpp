#include "engine/device/Preferences.h"
#include "engine/device/Screen.h"
#include "protocol/RouteName.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// On a phone with a notch, in the language of this code.
class FirstVisitTest : public GameTest, public testing::WithParamInterface<std::string> {
protected:
    FirstVisitTest() {
        patience = 60;
        Screen::SetSize(2340, 1080);
        Screen::SetNotch(90);
        Preferences::SetText(LocalizationMgr::Ovren_Language, GetParam());
        LocalizationMgr::StartLoad();
    }
    ~FirstVisitTest() override { Screen::SetNotch(0); }
    void Look(const char* picture) {
        Wait(0.6);
        TakePicture(fmt::format("first visit {} {}", GetParam(), picture));
    }
};

TEST_P(FirstVisitTest, ThroughAQueueToTheProfileAGiftCodeAndTheRankings) {
    Server().queue.seats = 0;
    Launch();
    WaitFor(Word("Btn.CancelLineup"));
    Look("queue");
    Server().queue.seats = 1;
    ReachCity();
    BackToMainScreen();

    Tap("portrait");
    Look("profile");
    Tap(Word("Btn.Settings"));
    Look("settings");
    Tap(Word("UI.RedeemCode"));
    for (const auto& [code, answer] : {std::pair("nothing", "Warn.RedeemCodeNon"),
                                       {"firstflight", "Warn.RedeemCodeOld"},
                                       {"welcome", "UI.RedeemCodeDone"}}) {
        Type("code", code);
        Tap("sendBtn");
        WaitFor(Word(answer));
        Look(code);
    }
    BackToMainScreen();

    Tap("portrait");
    Tap(Word("Help.Rankings"));
    Tap(Word("UI.SinglePowerRanking"));
    WaitFor("RankListInfo_cell(Clone)");
    Look("ranking");
    RefuseNext(RouteName::GetRankC2S, 1001);
    Tap("PlayerTog2");
    WaitFor(Word("UI.RankNoOne"));
    EXPECT_FALSE(Sees("RankListInfo_cell(Clone)")) << "the rows of the first tab";
}

INSTANTIATE_TEST_SUITE_P(BothLanguages, FirstVisitTest, testing::Values("en", "ar"));

}  // namespace
