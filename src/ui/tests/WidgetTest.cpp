#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/Template.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "engine/device/Screen.h"
#include "engine/input/AutoPlayer.h"
#include "engine/text/Text.h"
#include "ui/text/AppendText.h"
#include "ui/widgets/OnButtonPressed.h"
#include "ui/widgets/RepeatButton.h"
#include "ui/widgets/ReuseGridLayoutGroup.h"
#include "ui/widgets/SliderControl.h"
#include "ui/widgets/SliderHandleOnPress.h"
#include "ui/widgets/SliderValueAddEffectLogic.h"
#include "ui/widgets/UGUISpriteAnimation.h"
#include "ui/widgets/UiInputField.h"

namespace {

class WidgetTest : public testing::Test {
protected:
    WidgetTest() {
        Clock::SetManual(1000);
        Screen::SetSize(1920, 1080);
    }
    template <class T>
    Handle<T> Make(const std::string& xml) {
        whole = Template::Parse("<object><Canvas/>" + xml + "</object>", "widget.xml")->Instantiate();
        return whole->GetComponentInChildren<T>(true);
    }
    void Wait(double seconds) {
        for (; seconds > 0.001; seconds -= 0.02) engine.Frame(0.02);
    }
    void Drag(ScrollView& view, float way) {
        PointerEvent event{.position = {960, 540}};
        view.OnBeginDrag(event);
        event.position.x += way;
        view.OnDrag(event);
        Wait(0.02);
        view.OnEndDrag(event);
        view.StopMovement();
        Wait(1);
    }

    Engine engine;
    Handle<SceneObject> whole;
};

TEST_F(WidgetTest, AnAmountIsChosenByItsNumber) {
    const auto amount = Make<SliderHandleOnPress>("<amount/>");
    std::vector<int> chosen;
    amount->Init(1, 20, [&](int value) { chosen.push_back(value); });
    for (const char* text : {"35", "-4", "abc", "7.5", "12"}) amount->OnInputFieldChange(text);
    EXPECT_EQ(chosen, (std::vector{1, 20, 1, 12}));
}

TEST_F(WidgetTest, ABarRunsFullBeforeTheNextGoal) {
    const auto bar = Make<SliderValueAddEffectLogic>(
        "<progress name='bar'/><text name='text'/><object class='SliderValueAddEffectLogic'><object "
        "id='SliderEffect'/></object>");
    const auto slider = whole->GetComponentInChildren<Slider>();
    const auto text = whole->FindInside("text")->GetComponent<Text>();
    bar->SetSliderCompent(slider, text);
    const auto valueAfter = [&](double seconds) {
        Wait(seconds);
        return std::round(slider->GetValue() * 100) / 100;
    };
    bar->AddSliderValue(0.8f, 100);
    EXPECT_EQ(valueAfter(0.6), 0.8);
    EXPECT_EQ(text->GetText(), "80/100");
    bar->AddSliderValue(0.3f, 120);
    EXPECT_GT(valueAfter(0.4), 0.95);
    EXPECT_EQ(valueAfter(0.8), 0.3);
    EXPECT_EQ(text->GetText(), "36/120");
}

TEST_F(WidgetTest, AHeldButtonGoesOnAndATapCountsOnce) {
    const auto button = Make<OnButtonPressed>("<button text='+'><OnButtonPressed/></button>");
    int presses = 0;
    button->onPressed.Add([&] { ++presses; });
    AutoPlayer player;
    player.Tap("+");
    EXPECT_EQ(presses, 1);
    player.Hold(Vector2(960, 540), 1);
    EXPECT_NEAR(presses, 1 + 6, 1);
}

TEST_F(WidgetTest, AFrameGrowsWithItsText) {
    const auto text = Make<AppendText>(R"(<object name="bubble" size="10"/><object size="0">
        <SizeFitter horizontal="preferred" vertical="preferred"/><AppendText/><TextFitter Rect="bubble" SizeOffset="40 20"/>
        </object>)");
    std::vector<std::string> heard;
    text->OvrenEvents.Add([&](const std::string& said) { heard.push_back(said); });
    const auto bubble = whole->FindInside("bubble")->GetComponent<UIRect>();
    text->SetText("Hello");
    const Vector2 small = bubble->Size();
    EXPECT_EQ(small, text->GetRect().Size() + Vector2(40, 20));
    text->SetText("Hello, commander");
    text->SetText("Hello, commander");
    EXPECT_GT(bubble->Width(), small.x);
    EXPECT_EQ(heard, (std::vector<std::string>{"Hello", "Hello, commander"}));
}

TEST_F(WidgetTest, PagesFollowTheFingerAndTheirTabs) {
    const auto pages = Make<SliderControl>(R"(
        <tabs><tab name="first"/><tab name="second"/><tab name="third"/></tabs>
        <object size="600 200"><Image/><ScrollView vertical="false" content="content"/>
            <SliderControl Toggles="first second third"/>
            <row name="content" left="0" width="1800" height="200" spacing="0"><card times="3" width="600" height="200"/></row>
        </object>)");
    std::vector<int> chosen;
    pages->onSelect.Add([&](int page) { chosen.push_back(page); });
    const ScrollView& view = *pages->GetComponent<ScrollView>();
    Wait(0.1);
    pages->TogglesChange(0);
    Drag(const_cast<ScrollView&>(view), -350);
    Drag(const_cast<ScrollView&>(view), -250);
    EXPECT_EQ(pages->CurCenterChildIndex(), 1);
    whole->FindInside("third")->GetComponent<Toggle>()->SetOn(true);
    Wait(1);
    EXPECT_NEAR(view.Content()->AnchoredPosition().x, -1200, 1);
    pages->Select(1);
    EXPECT_EQ(chosen, (std::vector{0, 1, 2, 1}));
    EXPECT_TRUE(whole->FindInside("second")->GetComponent<Toggle>()->IsOn());
}

TEST_F(WidgetTest, AFewCellsShowAnyNumberOfPages) {
    const auto strip = Make<ReuseGridLayoutGroup>(R"(
        <object size="1000 400"><Image/><ScrollView vertical="false" content="strip"/>
            <object name="strip" left="0" width="0" height="400">
                <GridLayout cellSize="1000 400"/>
                <ReuseGridLayoutGroup loop="true" UseCenterOnChild="true"/>
                <card times="4" name="card{n}"/>
            </object>
        </object>)");
    std::map<std::string, int> shown;
    strip->updateChildrenCallback = [&](int page, const Handle<SceneObject>& cell) { shown[cell->Name()] = page; };
    Handle<SceneObject> first;
    strip->Init(10);
    strip->SetStartIndex(
        8, 1, false, [&](Handle<SceneObject> cell) { first = std::move(cell); }, 0, 12);
    const auto current = [&] { return shown[strip->GetCenterObject()->Name()]; };
    Wait(0.1);
    EXPECT_EQ(first, strip->GetCenterObject());
    EXPECT_EQ(current(), 8);
    ScrollView& view = *whole->GetComponentInChildren<ScrollView>();
    Drag(view, -300);
    EXPECT_EQ(current(), 9);
    Drag(view, -100);
    EXPECT_EQ(current(), 9);
    strip->OnRight();
    strip->OnRight();
    Wait(2);
    EXPECT_EQ(current(), 1);  // after the last page comes the first
    Drag(view, -5000);
    EXPECT_EQ(current(), 2);  // further it may not go
    strip->OnLeft();
    Wait(2);
    EXPECT_EQ(current(), 1);
}

TEST_F(WidgetTest, AButtonGoesOnWhileItIsHeld) {
    for (const auto& [once, count] : {std::pair("true", 1), {"false", 50}}) {
        const auto button = Make<RepeatButton>(fmt::format("<object><RepeatButton invokeOnce='{}'/></object>", once));
        int presses = 0;
        button->onPressed.Add([&] { ++presses; });
        Wait(0.1);
        button->OnPointerDown({});
        Wait(0.98);
        EXPECT_EQ(presses, 0);
        Wait(1);
        EXPECT_NEAR(presses, count, 1);
        button->OnPointerUp({});
        Wait(1);
        EXPECT_NEAR(presses, count, 1);
    }
}

TEST_F(WidgetTest, PicturesFollowEachOther) {
    const auto film = Make<UGUISpriteAnimation>("<object><Image/><UGUISpriteAnimation/></object>");
    for (int i = 0; i < 4; ++i) film->SpriteFrames.push_back(MakeRef<Sprite>());
    const auto shown = [&] {
        const auto& frames = film->SpriteFrames;
        return std::find(frames.begin(), frames.end(), film->GetComponent<Image>()->GetSprite()) - frames.begin();
    };
    film->SetSprite(0);
    film->Play(false);
    std::string seen;
    for (int i = 0; i < 5; ++i) {
        Wait(0.1);
        seen += std::to_string(shown());
        Wait(0.1);
    }
    EXPECT_EQ(seen, "12333");
    film->Play(true);
    Wait(0.02);
    EXPECT_EQ(shown(), 0);
    film->PlayReverse(false);
    Wait(1);
    EXPECT_EQ(shown(), 0);
}

TEST_F(WidgetTest, AnEmojiIsOneCharacterOfAText) {
    const auto field = Make<UiInputField>("<input class='UiInputField' characterLimit='3'/>");
    field->SetText("a😀👍b");
    EXPECT_EQ(field->GetText(), "a😀👍");
}

}  // namespace
