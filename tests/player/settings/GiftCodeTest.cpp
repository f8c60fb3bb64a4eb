#include "msg/dataModel.h"
#include "social/mail/MailData.h"
#include "tests/support/GameTest.h"
#include "tests/support/Post.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

namespace {

class GiftCodeTest : public GameTest {
protected:
    void OpenWindow() {
        BackToMainScreen();
        Tap("portrait");
        Tap(Word("Btn.Settings"));
        Tap(Word("UI.RedeemCode"));
        WaitForWindow(UIName::UI_RedeemCode);
    }
    void Redeem(const std::string& code, const char* answer) {
        Type("code", code);
        Tap("sendBtn");
        WaitFor(Word(answer));
    }
};

TEST_F(GiftCodeTest, ACodeGivesItsGiftOnceAndEachRefusalSaysWhy) {
    Start();
    const auto before = OnServer<Msg::ResourceInfo>().money;
    OpenWindow();
    Redeem("NOTHING", "Warn.RedeemCodeNon");
    Redeem("FIRSTFLIGHT", "Warn.RedeemCodeOld");
    Redeem("welcome", "UI.RedeemCodeDone");
    OpenWindow();
    Redeem("WELCOME", "Warn.RedeemCodeUsed");
    Redeem("TOUCHDOWN", "ErrorCode_ActCodeLimit");
    Post::OpenTab(*this, MailTypeSystem);
    Tap(Word("Mail.CollectAll"));
    Settle();
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, before + 200);
}

}  // namespace
