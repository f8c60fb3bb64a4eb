#include "app/App.h"
#include "engine/device/Preferences.h"
#include "engine/device/Screen.h"
#include "protocol/RouteName.h"
#include "social/mail/MailData.h"
#include "tests/support/GameTest.h"
#include "tests/support/Post.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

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

    void ComeThroughAQueue() {
        Server().queue.seats = 0;
        Launch();
        WaitFor(Word("Btn.CancelLineup"));
        Look("queue");
        Server().queue.seats = 1;
        WaitUntil([] { return !App::isFirstGetMsg; }, "the notices");
        Change([](server::Player& player) {
            player.Get<Msg::NoticeList>().notices.at(0)->eject = Msg::NoticeEjectType::NoticeEjectFisrt;
        });
        ReachCity();
        WaitFor(Word("Notice.Welcome"));
        Look("notices");
    }
    void OpenProfile() {
        BackToMainScreen();
        Tap("portrait");
    }
    void OpenGiftCodes() {
        OpenProfile();
        Tap(Word("Btn.Settings"));
        Tap(Word("UI.RedeemCode"));
        WaitForWindow(UIName::UI_RedeemCode);
    }
    void Redeem(const char* code, const char* answer) {
        Type("code", code);
        Tap("sendBtn");
        WaitFor(Word(answer));
        Look(answer);
    }
};

TEST_P(FirstVisitTest, ThroughAQueueToTheProfileGiftCodesAndTheRankings) {
    ComeThroughAQueue();
    OpenProfile();
    Look("profile");

    const auto before = OnServer<Msg::ResourceInfo>().money;
    OpenGiftCodes();
    Redeem("NOTHING", "Warn.RedeemCodeNon");
    Redeem("FIRSTFLIGHT", "Warn.RedeemCodeOld");
    Redeem("welcome", "UI.RedeemCodeDone");
    OpenGiftCodes();
    Redeem(" WELCOME ", "Warn.RedeemCodeUsed");
    Redeem("TOUCHDOWN", "ErrorCode_ActCodeLimit");
    Post::OpenTab(*this, MailTypeSystem);
    Tap(Word("Mail.CollectAll"));
    Settle();
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, before + 200);

    OpenProfile();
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
