#include "content/AppAssetManager.h"
#include "engine/text/Text.h"
#include "ui/tests/WindowTest.h"
#include "ui/text/LocalizationMgr.h"

namespace {

class LocalizationTest : public WindowTest {
protected:
    ~LocalizationTest() override {
        LocalizationMgr::SetCode("en");
        LocalizationMgr::StartLoad();
    }
};

TEST_F(LocalizationTest, ParametersAreShownAsTheTextWantsThem) {
    const struct {
        const char* text;
        Values parameters;
        const char* shown;
    } cases[] = {
        {"{0} attacks {1}", {"Ada", "Bo"}, "Ada attacks Bo"},
        {"{1}, {0}", {"first", 2}, "2, first"},
        {"{0} is called {0}", {"{1}", "x"}, "{1} is called {1}"},  // a player's name fills no other place
        {"{c:0} gold", {1234567}, "1,234,567 gold"},
        {"{c1:0}%", {12.25}, "12.3%"},
        {"{t:0}", {"soon"}, "soon"},
        {"{7} and {x} and {", {"a"}, " and  and {"},
    };
    for (const auto& each : cases) {
        LocalizationMgr::SetText("Test", each.text);
        EXPECT_EQ(LocalizationMgr::GetTextForKey("Test", each.parameters), each.shown) << each.text;
    }
}

TEST_F(LocalizationTest, DownloadedTextsGoBeforeThoseOfTheGame) {
    LocalizationMgr::SetCode("ar");
    Files::Write(AppAssetManager::PathLanguagePrivate() + "lang_ar.txt",
                 "Btn.Confirm|\"نعم | \"\"حسنًا\"\"\"\nbroken\nBtn.Cancel|one\\ntwo\n");
    LocalizationMgr::StartLoad();
    EXPECT_TRUE(LocalizationMgr::IsRightToLeft());
    EXPECT_EQ(LocalizationMgr::GetTextForKey("Btn.Confirm"), "نعم | \"حسنًا\"");
    EXPECT_EQ(LocalizationMgr::GetTextForKey("Btn.Cancel"), "one\ntwo");
    EXPECT_EQ(LocalizationMgr::GetTextForKey("broken"), "broken");
    EXPECT_EQ(LocalizationMgr::GetTextForKey("Title.Tips"), "تنبيه");
}

}  // namespace
