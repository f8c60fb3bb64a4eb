/*
 * Checks how LocalizationMgr chooses a language, loads its texts, fills in parameters and prepares
 * Arabic for display. Its language and texts are shared by the whole process, so a test sets a
 * code, calls StartLoad and then reads by key, and the destructor of the fixture puts English back
 * for whatever runs next. Texts come from the game and from a downloaded file in the private
 * folder, which wins where both have a key.
 */
#include "content/AppAssetManager.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "ui/tests/WindowTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/TextUtils.h"

namespace {

class LocalizationTest : public WindowTest {
protected:
    ~LocalizationTest() override {
        LocalizationMgr::SetCode("en");
        LocalizationMgr::StartLoad();
    }
};

TEST_F(LocalizationTest, ParametersAreShownAsTheTextWantsThem) {
    // `c` groups thousands, and a digit after it sets the decimals. Halves are rounded away from
    // zero: 12.25 gives 12.3 and -0.25 gives -0.3. 1.005 must give 1.01 although the nearest
    // double lies slightly below it. `m` leaves 999999 whole but writes 20000000 as 20M.
    const struct {
        // A `^` vanishes from the text but stays in a parameter. A placeholder without a parameter
        // becomes nothing, and so does `{c:0}` for `33.6s`, which is no number. A brace that is
        // never closed stays.
        const char* text;
        Values parameters;
        const char* shown;
    } cases[] = {
        {"{0} attacks {1}", {"Ada", "Bo"}, "Ada attacks Bo"},
        {"{1}, {0}", {"first", 2}, "2, first"},
        {"{0} is called {0}", {"{1}", "x"}, "{1} is called {1}"},  // a placeholder in a player's name isn't replaced
        {"{c:0} gold", {1234567}, "1,234,567 gold"},
        {"{c1:0}%", {12.25}, "12.3%"},
        {"{c1:0} {c2:0}", {-0.25}, "-0.3 -0.25"},
        {"{c:0} {c2:0}", {1.005}, "1 1.01"},
        {"{c:0} {c1:0}", {0}, "0 0.0"},
        {"{m:0}/{m:1}", {999999, 20000000}, "999,999/20M"},
        {"{who:0}{k:0}", {"Ada"}, "Ada"},
        {"a^b ^0^", {"x^y"}, "ab x^y"},
        {"^0^!", {"x^y"}, "x^y!"},
        {"{t:0}", {"soon"}, "soon"},
        // A duration may end with "s", as the waiting time in the login queue does.
        {"{ts:0}{c:0} {0}", {"33.6s"}, "00:00:33 33.6s"},
        {"{7} and {x} and {", {"a"}, " and  and {"},
    };
    for (const auto& each : cases) {
        LocalizationMgr::SetText("Test", each.text);
        EXPECT_EQ(LocalizationMgr::GetTextForKey("Test", each.parameters), each.shown) << each.text;
    }
}

TEST_F(LocalizationTest, TheFirstStartChoosesArabicOnlyOnArabicDevicesAndKeepsTheLanguage) {
    const struct {
        // On English and Arabic devices the kept language counts, while `fr_FR` with a kept `ar`
        // gets English.
        const char *device, *kept, *language;  // `kept`: the language that an earlier version has stored
    } cases[] = {{"de_DE", "", "en"},   {"fr_FR", "ar", "en"}, {"ar_EG", "", "ar"},
                 {"ar_EG", "en", "en"}, {"en_GB", "ar", "ar"}, {"en_GB", "", "en"}};
    for (const auto& [device, kept, language] : cases) {
        Device::Current().facts.language = device;
        // Without these two entries StartLoad chooses as on a first start. The inner loop leaves
        // them alone, so there the first choice has to hold although the device changes its
        // language.
        Preferences::Delete(LocalizationMgr::Ovren_Language);
        Preferences::Delete("ovren_language_chosen");
        if (*kept) Preferences::SetText(LocalizationMgr::Ovren_Language, kept);
        LocalizationMgr::StartLoad();
        EXPECT_EQ(LocalizationMgr::GetCode(), language) << device << ", kept: " << kept;
        for (const char* later : {"fr_FR", "ar_EG"}) {
            Device::Current().facts.language = later;
            LocalizationMgr::StartLoad();
            EXPECT_EQ(LocalizationMgr::GetCode(), language) << device << ", later " << later;
        }
    }
}

TEST_F(LocalizationTest, CellsAreCutAtBarsBeforeQuotesCount) {
    // Quotes around a whole value go, and a doubled quote inside becomes one. In `"a" b` they
    // don't enclose the whole value and stay. Blanks around a value are cut, a bar inside it is
    // kept, and a lone carriage return ends a line.
    const std::pair<const char*, const char*> cases[] = {
        {R"(K|"")", ""},       {R"(K|"""a"" b")", R"("a" b)"}, {R"(K|"a" b)", R"("a" b)"},
        {R"(K|"a|b")", "a|b"}, {R"(K| a""b )", R"(a"b)"},      {"J|a\rK|b", "b"}};
    for (const auto& [file, text] : cases) EXPECT_EQ(LocalizationMgr::Deserialize(file).at("K"), text) << file;
}

TEST_F(LocalizationTest, ArabicIsOrderedLineByLineAndOnlyOnce) {
    const auto element = SceneObject::Create("text", UIManager::GetWindowRoot())->AddComponent<Text>();
    element->GetRect().SetWidth(120);
    const std::string typed = "مرحبا بك <color=red>في مدينة كارنفيلد الكبيرة</color> اليوم";
    const std::string shown = LocalizationMgr::FixGMTString(element, typed);
    const auto lines = LocalizationMgr::GetTextGenerator(*element, typed).Lines().size();
    EXPECT_GT(lines, 1u);
    // The result carries its own line breaks: one fewer than the lines that the generator makes at
    // this width.
    EXPECT_EQ(static_cast<size_t>(std::ranges::count(shown, '\n')) + 1, lines);
    EXPECT_LT(shown.find("<color=red>"), shown.find("</color>"));
    EXPECT_EQ(LocalizationMgr::FixGMTString(element, shown), shown);
    EXPECT_EQ(LocalizationMgr::FixGMTString(element, "a < [b]"), "a < [b]");
    EXPECT_FALSE(TextUtils::IsRTLInput("<b=في>x"));

    // `isOpen` carries the colour from line to line. The lines are in display order and are read
    // from the right, so in the first one `b` comes after the tag and is coloured. `c` is coloured
    // whole, and in the last line `d` is read before the end tag.
    bool isOpen = false;
    EXPECT_EQ(LocalizationMgr::FixAribiaOneLineColor("b<color=red>a", "<color=red>", isOpen), "<color=red>b</color>a");
    EXPECT_EQ(LocalizationMgr::FixAribiaOneLineColor("c", "<color=red>", isOpen), "<color=red>c</color>");
    EXPECT_EQ(LocalizationMgr::FixAribiaOneLineColor("e</color>d", "<color=red>", isOpen), "e<color=red>d</color>");
    EXPECT_FALSE(isOpen);
}

TEST_F(LocalizationTest, DownloadedTextsGoBeforeThoseOfTheGame) {
    LocalizationMgr::SetCode("ar");
    // The byte order mark must not become part of the first key. The line `broken` has no bar and
    // gives no text, so its lookup returns the key itself. `Title.Tips` isn't in this file and
    // comes from the game.
    Files::Write(AppAssetManager::PathLanguagePrivate() + "lang_ar.txt",
                 "\uFEFFBtn.Confirm|\"نعم | \"\"حسنًا\"\"\"\nbroken\nBtn.Cancel|one\\ntwo\n");
    LocalizationMgr::StartLoad();
    EXPECT_TRUE(LocalizationMgr::IsRightToLeft());
    EXPECT_EQ(LocalizationMgr::GetTextForKey("Btn.Confirm"), "نعم | \"حسنًا\"");
    EXPECT_EQ(LocalizationMgr::GetTextForKey("Btn.Cancel"), "one\ntwo");
    EXPECT_EQ(LocalizationMgr::GetTextForKey("broken"), "broken");
    EXPECT_EQ(LocalizationMgr::GetTextForKey("Title.Tips"), "لحظة واحدة");
}

TEST_F(LocalizationTest, ANameKeepsTheSignsAtItsEndAlsoInAnArabicText) {
    LocalizationMgr::SetCode("ar");
    LocalizationMgr::StartLoad();
    LocalizationMgr::SetText("joined", "انضم {0} إلى التحالف.");
    // An exclamation mark has no direction of its own and would jump to the other side of a Latin
    // name in Arabic text. The mark U+200E behind it holds it in place; an Arabic name needs none.
    EXPECT_EQ(Word("joined", {"Dara!"}), "انضم Dara!\u200E إلى التحالف.");
    EXPECT_EQ(Word("joined", {"علي!"}), "انضم علي! إلى التحالف.");
}

TEST_F(LocalizationTest, ALaterLanguageIsWholeWithTheEnglishTexts) {
    LocalizationMgr::SetCode("fr");
    const std::string file = AppAssetManager::PathLanguagePrivate() + "lang_fr.txt";
    Files::Write(file, "Btn.Cancel|Annuler\n");
    LocalizationMgr::StartLoad();
    EXPECT_EQ(Word("Btn.Cancel"), "Annuler");
    EXPECT_EQ(Word("Btn.Confirm"), "Confirm");
    EXPECT_EQ(LocalizationMgr::GetCode(), "fr");
    Files::Delete(file);
    // Without its file French has no texts left, so the reload goes back to English, code
    // included.
    LocalizationMgr::LoadHotFixmodify();
    EXPECT_EQ(Word("Btn.Cancel"), "Cancel");
    EXPECT_EQ(LocalizationMgr::GetCode(), "en");
}

}  // namespace
