/*
 * Checks the short notices that appear over the game and a mask that passes taps on to chosen
 * areas. The fixture writes a notice window with three lines, and Seen joins the visible texts
 * under the window root, so one string tells which notices are left and in which order. How long
 * and where a notice is seen also depends on later notices and on an object named `headline`,
 * which marks a great moment.
 */
#include "ui/tests/WindowTest.h"
#include "ui/windows/UIMaskManager.h"

namespace {

class NoticeTest : public WindowTest {
protected:
    NoticeTest() {
        Write("CenterNotice", R"(<object class="CenterNoticeLogic" uiType="TypeWindow">
            <object id="lines" top="16" height="260">
            <object id="m_NewsObject" times="3"><object id="m_News"><Text/></object></object></object></object>)");
    }
    std::string Seen() {
        std::string seen;
        for (const auto& text : UIManager::GetWindowRoot()->GetComponentsInChildren<Text>()) seen += text->GetText();
        return seen;
    }
};

TEST_F(NoticeTest, TheLatestNoticesAreSeenTogether) {
    for (const char* notice : {"a", "b", "d", "c", "d"}) UIManager::ShowNotice(notice);
    // `c` pushes out `a`, as there are three lines. The second `d` isn't shown twice but moves to
    // the end: b, d, c becomes b, c, d.
    EXPECT_EQ(Seen(), "bcd");
    Wait(1.5);
    UIManager::ShowNotice("");
    UIManager::ShowNotice("e");
    Wait(1.9);
    // The empty notice has taken no line. `c` and `d` are 3.4 seconds old but stay as long as `e`
    // does, and they leave together with it.
    EXPECT_EQ(Seen(), "cde");
    Wait(0.4);
    EXPECT_EQ(Seen(), "");
    EXPECT_EQ(UIManager::GetCurrentUIName(), "");
}

TEST_F(NoticeTest, NoticesDoNotCoverTheHeadlineOfAGreatMoment) {
    // Shows a notice each time, so that the window takes its place anew, and measures from the
    // upper edge of the parent to that of the lines.
    const auto distance = [] {
        UIManager::ShowNotice("a");
        const auto lines = UIManager::GetWindowRoot()->FindInside("lines");
        return lines->Parent()->Rect()->LocalRect().Top() - lines->LocalPosition().y - lines->Rect()->LocalRect().Top();
    };
    EXPECT_NEAR(distance(), 16, 0.1);
    const auto moment =
        Template::Parse("<object fill='0'><object name='headline' y='400' size='900 120'/></object>", "moment.xml")
            ->Instantiate(UIManager::GetWindowRoot());
    // The headline is 120 high around 400, and the upper edge lies at 540. Its lower edge is
    // therefore 540 - 400 + 60 = 200 below the top, and the lines must start there or lower.
    EXPECT_GE(distance(), 540 - 400 + 60);
    moment->SetActive(false);
    EXPECT_NEAR(distance(), 16, 0.1);
}

TEST_F(NoticeTest, NewsWaitsUntilAGreatMomentIsOver) {
    const auto shown = [] { return UIManager::GetWindowRoot()->FindInside("lines", /*inactiveToo=*/false); };
    UIManager::ShowNotice("a");
    EXPECT_TRUE(shown());
    const auto moment =
        Template::Parse("<object fill='0'><object name='headline' size='900 120'/></object>", "moment.xml")
            ->Instantiate(UIManager::GetMenuRoot());
    // Longer than a notice lasts. It is still seen afterwards, so the time it is hidden doesn't
    // count.
    Wait(5);
    EXPECT_FALSE(shown());
    moment->DestroyNow();
    Wait(1);
    EXPECT_TRUE(shown());
    EXPECT_EQ(Seen(), "a");
    Wait(2);
    EXPECT_EQ(Seen(), "");
}

TEST_F(NoticeTest, TapsGoThroughTheHolesOfAMask) {
    const auto add = [](const char* name, float x) {
        const auto object = SceneObject::Create(name, UIManager::GetMenuRoot());
        const auto rect = object->AddComponent<UIRect>();
        rect->SetAnchoredPosition({x, 0});
        return rect;
    };
    const auto first = add("first", 0), second = add("second", 60), other = add("other", 400);
    const auto mask = SceneObject::Create("mask")->AddComponent<UIMaskManager>();
    for (const auto& area : {first, second, first, other}) mask->AddClickArea(area);
    // The middle of the screen is x = 960, so 990 lies halfway between `first` and `second`, and
    // 1360 is the middle of `other`.
    const Vector2 both(990, 540), onlyOther(1360, 540), none(10, 10);
    EXPECT_EQ(mask->OnClickScreen(both), first);
    EXPECT_EQ(mask->OnClickScreen(both), nullptr);  // a second tap on the same area is ignored
    // The ignored tap doesn't count as the last one, so the third tap works again.
    EXPECT_EQ(mask->OnClickScreen(both), first);
    EXPECT_EQ(mask->OnClickScreen(onlyOther), other);
    EXPECT_EQ(mask->OnClickScreen(none), nullptr);
    first->Owner().SetActive(false);
    // An inactive area is passed over, and the tap goes to the next one at this place.
    EXPECT_EQ(mask->GetClickEvent()(both), second);
    mask->ClearAllClickArea();
    EXPECT_EQ(mask->OnClickScreen(both), nullptr);
}

}  // namespace
