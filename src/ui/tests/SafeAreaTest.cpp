#include "ui/tests/WindowTest.h"
#include "ui/windows/CityUIAdaptationForSafeArea.h"

namespace {

class SafeAreaTest : public WindowTest {
protected:
    ~SafeAreaTest() override {
        App::safeOffset = 0;
        Screen::SetNotch(0);
    }
    UIRect& Make(const std::string& xml) {
        panel = Template::Parse(xml, "panel.xml")->Instantiate(UIManager::GetMenuRoot());
        Wait(0.1);
        return *panel->Rect();
    }
    void Refresh(float offset) {
        App::safeOffset = offset;
        OvrenEventManager::SendMessage(EventName::SafeHeightRefresh);
    }
    Handle<SceneObject> panel;
};

TEST_F(SafeAreaTest, PanelsKeepClearOfTheNotch) {
    Screen::SetNotch(96);
    const UIRect& rect = Make("<object fill='0'/>");
    EXPECT_NEAR(rect.Width(), 1920 - 2 * 96, 0.01);
    Refresh(10);
    EXPECT_NEAR(rect.Width(), 1920 - 2 * 106, 0.01);
    EXPECT_EQ(rect.Height(), 1080);
}

TEST_F(SafeAreaTest, BackgroundsReachOverIt) {
    Screen::SetSize(960, 540);  // half of the size for which the windows are designed
    Screen::SetNotch(40);
    const UIRect& rect = Make("<object size='300'><OvrenUIAdaptationForSafeArea/></object>");
    EXPECT_EQ(rect.Size(), Vector2(300 + 160, 300));
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(0));
    Refresh(5);
    Refresh(5);  // a repeated message doesn't enlarge the element again
    EXPECT_EQ(rect.Size(), Vector2(300 + 160 + 20, 300));
}

TEST_F(SafeAreaTest, AnElementMovesOutOnceByTheMarginOfItsSide) {
    Screen::SetNotch(40);
    const UIRect& rect = Make("<object size='300'><CityUIAdaptationForSafeArea right='true'/></object>");
    panel->GetComponent<CityUIAdaptationForSafeArea>()->Adaptate();
    EXPECT_EQ(rect.AnchoredPosition(), Vector2(40, 0));
    EXPECT_EQ(App::safeHeight, 40);
}

}  // namespace
