#include "tables/TableSource.h"
#include "tests/support/AutoPlayer.h"
#include "ui/tests/WindowTest.h"
#include "ui/tips/AttributeDescTips.h"
#include "ui/tips/AttributeTipsMask.h"

namespace {

const std::string kLongText = fmt::format("{}", fmt::join(std::vector<std::string>(80, "Stadtmauern"), " "));

class TipsTest : public WindowTest {
protected:
    TipsTest() {
        SetTableSource([](const std::string& name) -> std::string {
            if (name == "Help") return "4\t1\tWalls\t0\tna\tThey keep raiders out\n";
            return name == "Tips" ? "9\t1\tHow hard it hits\tna\n" : "";
        });
    }
    // Adds an element of 100 by 60 pixels with a tip, centred on `place`.
    Handle<AttributeTipsMask> Add(Vector2 place) {
        UIManager::GetWindowRoot()->GetOrAddComponent<UIMaskManager>();
        const auto xml = "<object size='100 60'><Image/><AttributeTipsMask/><Button click='OnClick'/></object>";
        const auto object = Template::Parse(xml, "element.xml")->Instantiate(UIManager::GetWindowRoot());
        object->SetPosition(Vector3(place, 0));
        return object->GetComponent<AttributeTipsMask>();
    }
    static float Shown() { return UIManager::GetCurrentUI()->GetPrefabUiInfo().canvasGroup->Alpha(); }
    Rect AreaOf(const std::string& name) {
        const auto part = UIManager::GetCurrentUI()->Owner().FindInside(name);
        const auto corners = part->Rect()->WorldCorners();
        return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
    }
};

TEST_F(TipsTest, StayOnTheScreenBesideWhatTheyExplain) {
    for (const std::string& text : {std::string("Short"), kLongText})
        for (const Vector2 place : {Vector2(50, 30), {1870, 30}, {50, 1050}, {1870, 1050}, {960, 540}, {960, 541}}) {
            const auto element = Add(place);
            element->UpdateUiDatas({text});
            EXPECT_LT(Shown(), 0.1f);
            Wait(0.2);
            EXPECT_EQ(Shown(), 1);
            const Rect panel = AreaOf("panel");
            EXPECT_TRUE(panel.x >= 0 && panel.y >= 0 && panel.Right() <= 1920 && panel.Top() <= 1080);
            const bool isBelow = place.y > 540;
            EXPECT_NEAR(isBelow ? place.y - 30 - panel.Top() : panel.y - place.y - 30, 22, 1)
                << place.x << " " << place.y;
            EXPECT_NEAR(AreaOf("arrow").Center().x, std::clamp(place.x, 56.f, 1864.f), 1);
            UIManager::CloseWithOutTime(true);
            element->Owner().DestroyNow();
            Wait(0.1);
        }
}

TEST_F(TipsTest, AreWideForLongTextsOnly) {
    Add({300, 300})->UpdateUiDatas({"Short"});
    const auto tip = Cast<AttributeDescTips>(UIManager::GetCurrentUI());
    std::vector<float> widths;
    for (const std::string& text : {std::string("Short"), kLongText, std::string("Short")}) {
        tip->UpdateUiDatas(Values{text});
        Wait(0.2);
        widths.push_back(AreaOf("panel").width);
    }
    EXPECT_GT(widths[1], 2 * widths[0]);
    EXPECT_EQ(widths[2], widths[0]);
}

TEST_F(TipsTest, LeadFromOneElementToTheNext) {
    const auto first = Add({300, 300}), second = Add({900, 300});
    const auto holes = UIManager::GetWindowRoot()->GetComponent<UIMaskManager>();
    for (const auto& element : {first, second}) holes->AddClickArea(element->Owner().Rect());
    AutoPlayer player;
    const auto isOpenFor = [&](float x) {
        return UIManager::GetCurrentUIName() == "AttributeDesc_tips" && std::abs(AreaOf("arrow").Center().x - x) < 1;
    };
    player.Tap(Handle(&first->Owner()));
    player.WaitUntil([&] { return isOpenFor(300); }, "the tip of the first element");
    player.Wait(0.5);
    player.Tap(Vector2(900, 300));
    player.WaitUntil([&] { return isOpenFor(900); }, "the tip of the second element");
    player.Wait(0.5);
    player.Tap(Vector2(1500, 900));
    player.WaitUntil([&] { return !UIManager::GetCurrentUI(); }, "no tip");

    first->OnClick();
    first->OnClick();
    player.WaitUntil([&] { return !UIManager::GetCurrentUI(); }, "no tip after two taps on the same element");
}

TEST_F(TipsTest, GoAsNearToTheNotchAsToAnEdge) {
    Screen::SetNotch(90);
    Add({140, 300})->UpdateUiDatas({"Short"});
    Wait(0.2);
    EXPECT_NEAR(AreaOf("panel").x, 90 + 16, 1);
    Screen::SetNotch(0);
}

TEST_F(TipsTest, HelpButtonsOpenTheirPageOrTheirTip) {
    Template::Parse(R"xml(<object fill="0"><UIMaskManager/>
        <button name="own" x="-400" size="200 80" click="OnClickHelp"><HelpUIMono page="4"/></button>
        <button name="told" size="200 80" click="OpenHelp(4)"><ShowHelpTips/></button>
        <button name="tip" x="400" size="200 80" click="OpenDescHelp"><ShowDescTips page="9" parent="own" uIMaskManager="mask"/></button>
        <object name="mask"><UIMaskManager/></object>
        </object>)xml",
                    "help.xml")
        ->Instantiate(UIManager::GetMenuRoot());
    AutoPlayer player;
    for (const char* button : {"own", "told"}) {
        player.Tap(button);
        player.WaitFor("They keep raiders out");
        UIManager::CloseWithOutTime(true);
    }
    player.Tap("tip");
    player.WaitFor("How hard it hits");
    Wait(0.2);
    EXPECT_NEAR(AreaOf("arrow").Center().x, 960 - 400, 1);

    Write("Note", "<window class='HelpDescUI' style='popup'><text id='Desc'/></window>");
    Write("Poster", "<window class='NoFunctionUI' style='popup' title='Wanted'/>");
    UIManager::OpenMenuUI("Note", {"Mind the gap"});
    player.WaitFor("Mind the gap");
    UIManager::OpenMenuUI("Poster");
    player.WaitFor("Wanted");
}

}  // namespace
