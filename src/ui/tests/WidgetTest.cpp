/*
 * Tests the interface controls, texts and scrolling strips one at a time, each built from a small
 * XML template inside an Engine whose frames the test runs itself. A test calls Make to get its
 * component, drives it by direct calls or by an AutoPlayer's finger, and compares what the
 * callbacks recorded or where the objects ended up. The clock is set by hand and the screen is
 * 1920 by 1080, so the expected times and positions are fixed numbers. Where a result needs
 * animation, layout or settling, a Wait has to come between the step and its check.
 */
#include <gtest/gtest.h>

#include "core/OvrenEventSystem.h"
#include "core/OvrenUtils.h"
#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/GridLayout.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Scrollbar.h"
#include "engine/device/Screen.h"
#include "tests/support/AutoPlayer.h"
#include "ui/effects/UGUISpriteAnimation.h"
#include "ui/text/AppendText.h"
#include "ui/text/EmojiInUguiManager.h"
#include "ui/text/ScrollNumberTextEffect.h"
#include "ui/text/UILocalization.h"
#include "ui/widgets/AppendDropDown.h"
#include "ui/widgets/AreaClick.h"
#include "ui/widgets/ContentImmediate.h"
#include "ui/widgets/EventTriggerListener.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/MatchUiImmediate.h"
#include "ui/widgets/OnButtonPressed.h"
#include "ui/widgets/OvrenUICenterOnChild.h"
#include "ui/widgets/RepeatButton.h"
#include "ui/widgets/ReuseGridLayoutGroup.h"
#include "ui/widgets/SliderControl.h"
#include "ui/widgets/SliderHandleOnPress.h"
#include "ui/widgets/SliderValueAddEffectLogic.h"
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
        // The Canvas and the given XML share one root, so a test can reach the other objects of
        // its template through whole. A second call in the same test puts a new root there.
        whole = Template::Parse("<object><Canvas/>" + xml + "</object>", "widget.xml")->Instantiate();
        return whole->GetComponentInChildren<T>(true);
    }
    void Wait(double seconds) {
        // Repeated subtraction can leave a tiny remainder, which the bound of 0.001 ignores, so
        // Wait(0.1) runs 5 frames and not 6. Other times are rounded up to whole frames: 0.25
        // takes 13.
        for (; seconds > 0.001; seconds -= 0.02) engine.Frame(0.02);
    }
    void Drag(float way) {
        // The finger starts in the middle of the screen, so the tested object has to be there. The
        // two seconds afterwards are for movement that goes on after the release.
        AutoPlayer().Drag(Vector2(960, 540), Vector2(960 + way, 540));
        Wait(2);
    }

    // Members are destroyed in reverse order, so whole is let go while the engine still exists.
    Engine engine;
    Handle<SceneObject> whole;
};

TEST_F(WidgetTest, AnAmountIsChosenByItsNumber) {
    const auto amount = Make<SliderHandleOnPress>("<amount/>");
    std::vector<int> chosen;
    amount->Init(1, 20, [&](int value) { chosen.push_back(value); });
    for (const char* text : {"35", "-4", "abc", "7.5", "12"}) amount->OnInputFieldChange(text);
    // The leading 1 comes from Init, which reports the lower end. Then 35 is cut to 20 and -4
    // raised to 1, while abc and 7.5 aren't whole numbers and add no entry.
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
        // Rounding to hundredths lets a value that is a little off its goal be compared with a
        // plain number.
        return std::round(slider->GetValue() * 100) / 100;
    };
    const auto glows = [&] { return whole->FindInside("SliderEffect")->IsActive(); };
    // 30193 / 60000 has no exact float value, so the text only agrees if the amount is got back
    // from the fraction without losing one.
    for (const int exp : {0, 30193}) {
        bar->ShowValue(static_cast<float>(exp) / 60000, 60000);
        EXPECT_EQ(text->GetText(), OvrenUtils::OutOf(exp, 60000));
    }
    bar->ShowValue(0.5f, 100);
    EXPECT_EQ(valueAfter(0.1), 0.5);
    EXPECT_FALSE(glows());
    bar->AddSliderValue(0.8f, 100);
    Wait(0.1);
    EXPECT_TRUE(glows());
    EXPECT_EQ(valueAfter(0.5), 0.8);
    EXPECT_EQ(text->GetText(), "80/100");
    // A goal below the present 0.8 belongs to the next round, so the bar first runs up to 1 and
    // only then shows 0.3. The text uses the new maximum: 0.3 of 120 is 36.
    bar->AddSliderValue(0.3f, 120);
    EXPECT_GT(valueAfter(0.4), 0.95);
    EXPECT_EQ(valueAfter(0.8), 0.3);
    EXPECT_EQ(text->GetText(), "36/120");
}

TEST_F(WidgetTest, ListenersComeAndGoWhileAFingerIsDown) {
    struct Hand : Object {
        std::string events;
        void Grab(Handle<SceneObject> object) {
            events += "grab-" + object->Name() + " ";
            const auto listener = EventTriggerListener::GetListener(object);
            listener->onBeginDrag.Add(this, &Hand::Pull);
            listener->onEndDrag.Add(this, &Hand::LetGo);
            // Grab takes itself off the event that is calling it and adds two listeners to the
            // same object, so the listeners must stand a change in the middle of a call. The drag
            // that follows belongs to the press that is already down.
            listener->onPointerDown.Remove(this, &Hand::Grab);
        }
        void Pull() { events += "pull "; }
        void LetGo() { events += "let-go "; }
    } hand;
    Make<EventTriggerListener>("<object name='card' size='400 100'><Image/><EventTriggerListener/></object>")
        ->onPointerDown.Add(&hand, &Hand::Grab);
    Drag(100);
    EXPECT_EQ(hand.events, "grab-card pull let-go ");
}

TEST_F(WidgetTest, AHeldButtonGoesOnAndATapCountsOnce) {
    const auto button = Make<OnButtonPressed>("<step-button text='+'/>");
    int presses = 0;
    button->onPressed.Add([&] { ++presses; });
    AutoPlayer player;
    // Each press begins again with the full delay.
    for (const auto& [seconds, count] : {std::pair(0.25, 1), {0.6, 1}, {1.65, 10}, {0.25, 1}}) {
        presses = 0;
        player.Hold(Vector2(960, 540), seconds);
        // The margin is an integer division: 10 presses may be off by 1, but a single press must
        // be exact because 1 / 10 is 0.
        EXPECT_NEAR(presses, count, count / 10) << seconds;
    }
}

TEST_F(WidgetTest, AFrameGrowsWithItsText) {
    const auto text = Make<AppendText>(R"(<object name="bubble" size="10"/><object size="0">
        <SizeFitter horizontal="preferred" vertical="preferred"/><AppendText/><OvrenEventSystem/><TextFitter Rect="bubble" SizeOffset="40 20"/>
        </object>)");
    std::vector<std::string> heard;
    text->OvrenEvents->OvrenEvents.Add([&](const std::string& said) { heard.push_back(said); });
    const auto bubble = whole->FindInside("bubble")->GetComponent<UIRect>();
    text->SetText("Hello");
    // The size is read without a frame in between, because SetText itself updates the TextFitter.
    // The bubble is as large as the text plus the offset of 40 by 20.
    const Vector2 small = bubble->Size();
    EXPECT_EQ(small, text->GetRect().Size() + Vector2(40, 20));
    text->SetText("Hello, commander");
    // An equal text returns early from SetText, so heard gets no third entry.
    text->SetText("Hello, commander");
    EXPECT_GT(bubble->Width(), small.x);
    EXPECT_EQ(heard, (std::vector<std::string>{"Hello", "Hello, commander"}));
}

TEST_F(WidgetTest, PagesFollowTheFingerAndTheirTabs) {
    const auto pages = Make<SliderControl>(R"(
        <object class="SliderControl" Toggles="first second" m_Scrollbar="bar" m_ScrollRect="view">
            <tabs top="0" height="60"><tab name="first" change="OnValueChange0"/><tab name="second" change="OnValueChange1"/></tabs>
            <object name="bar" top="100" size="10"><Scrollbar/></object>
            <object name="view" size="600 200"><RectMask/><ScrollView vertical="false" content="content" horizontalScrollbar="bar"/>
                <row name="content" left="0" width="1200" height="200" spacing="0">
                    <object times="2" name="page{n}" width="600" height="200"><Image/><NestedScrollRect/></object>
                </row>
            </object>
        </object>)");
    std::vector<int> chosen;
    Wait(0.1);
    // The listener is added after the first frames, so pages chosen while the control starts up
    // aren't in the list.
    pages->onSelect.Add([&](int page) { chosen.push_back(page); });
    const auto bar = whole->GetComponentInChildren<Scrollbar>();
    Drag(-100);
    // Two pages of 600 in a view of 600 leave one page of scrolling, so 0 is the first page and 1
    // the second. The drag covered only a sixth of a page, yet that is enough to turn it.
    EXPECT_NEAR(bar->GetValue(), 1, 0.01);
    EXPECT_FALSE(whole->FindInside("page0")->GetComponent<Image>()->CatchesTouches());
    // This stroke goes 60 pixels sideways but 200 along the other axis, so its sideways part must
    // not count as a swipe.
    AutoPlayer().Drag(Vector2(900, 500), Vector2(960, 700));
    Wait(1);
    EXPECT_NEAR(bar->GetValue(), 1, 0.01) << "a stroke upwards turns no page";
    // Released exactly half way between the two pages, the control settles on the first one.
    bar->SetValue(0.5f);
    pages->OnPointerUp();
    Wait(2);
    EXPECT_NEAR(bar->GetValue(), 0, 0.01);
    EXPECT_EQ(chosen, (std::vector{0, 1, 1, 1, 0}));  // let go, a page falls back; a swipe turns it
}

TEST_F(WidgetTest, ACarouselSettlesOnTheNearestChild) {
    const auto carousel = Make<OvrenUICenterOnChild>(R"(
        <object size="900 200"><Image/><ScrollView vertical="false" content="content"/><OvrenUICenterOnChild/>
            <row name="content" left="0" width="1000" height="200" spacing="0"><card times="5" width="200" height="200"/></row>
        </object>)");
    std::vector<int> told;
    carousel->_centerChanged = [&](int index) { told.push_back(index); };
    Wait(1);
    // A whole second at rest gives a single report, so the callback isn't repeated while the
    // centre stays the same.
    EXPECT_EQ(told, std::vector{0});
    // 450 pixels are 2.25 cards of 200, so counted from card 0 the nearest one to the middle is
    // card 2.
    Drag(-450);
    EXPECT_EQ(told.back(), 2);
    EXPECT_NEAR(carousel->CurCenterChildItem()->Position().x, 960, 1);
    // The card in the middle grows to 1.3, its neighbours have 0.9 and the cards two places away
    // 0.8.
    const float sizes[] = {0.8f, 0.9f, 1.3f, 0.9f, 0.8f};
    for (int i = 0; i < 5; ++i) EXPECT_NEAR(whole->FindInside("content")->Child(i)->LocalScale().x, sizes[i], 0.01);
}

TEST_F(WidgetTest, ATipStandsAtItsTargetAndStaysOnTheScreen) {
    const auto placement = Make<MatchUiImmediate>("<object name='tip' size='400 200'><MatchUiImmediate/></object>");
    const Handle<UIRect> tip = placement->Owner().Rect();
    Wait(0.1);
    placement->IntiAutoMatchCanvas(whole->Rect(), tip, UGUISide::Bottom, {0, 0, 30, 20}, UGUISide::Bottom);
    placement->AutoMatchSides({100, 0}, ArrowSide::ToTop);
    // Half of the tip's height is 100 and the gap is 20, which puts its middle 120 below the
    // point.
    EXPECT_EQ(tip->AnchoredPosition(), Vector2(100, -120));
    bool isPlaced = false;
    placement->StartRoutine(placement->AutoMatchSide({-900, 0}, ArrowSide::ToBottom, [&] { isPlaced = true; }));
    Wait(0.1);
    EXPECT_TRUE(isPlaced);
    // At -900 the tip's left edge would be at -900 - 200 = -1100, beyond the screen's edge at
    // -960, so the tip moves in to -960 + 200 = -760. With the arrow at the bottom it stands 120
    // above the point instead of below.
    EXPECT_EQ(tip->AnchoredPosition(), Vector2(-760, 120));
}

TEST_F(WidgetTest, TheFirstAreaGetsATapAndSomeOnlyOnce) {
    const auto element = Make<Image>("<object size='100'><Image/></object>");
    std::string heard;
    AreaClick& areas = *AreaClick::Instance();
    for (const char name : {'a', 'b'})
        areas.AddCheck(MakeRef<ClickedBounds>(
            element->GetRect(), [&heard, name](ClickedBounds&) { heard += name; }, *whole->Rect(), name == 'a'));
    // Both areas cover the same element. The first tap goes to a, which is then used up; 500 lies
    // outside the element and reaches nobody; the last two taps fall to b.
    for (const float x : {0.f, 500.f, 0.f, 0.f}) areas.OnClickScreen({x, 0});
    EXPECT_EQ(heard, "abb");
    // The areas are reached through a global instance and their callbacks refer to the local
    // heard, so they are removed before that string is gone.
    areas.ClearClick();
}

TEST_F(WidgetTest, AGridTellsItsSizeAtOnce) {
    const auto grid = Make<GridLayout>(
        R"(<object><GridLayout cellSize="50 40" spacing="0 10" constraint="columns" constraintCount="3"/>
        <SizeFitter vertical="preferred"/><ContentImmediate/><card times="7"/></object>)");
    // Seven cards in 3 columns need 3 rows: 3 * 50 = 150 wide and 3 * 40 + 2 * 10 = 140 high. No
    // frame has run yet, so the size has to be worked out on request.
    EXPECT_EQ(grid->GetComponent<ContentImmediate>()->GetPreferredSize(), Vector2(150, 140));
    // This function counts the spacing after the last row as well: 3 * (40 + 10) = 150.
    AppendDropDown::SetLayoutGroupValue(*grid->Owner().Rect(), *grid, 7);
    EXPECT_EQ(grid->Owner().Rect()->Height(), 150);
}

TEST_F(WidgetTest, AStripRunsDownwardsInRowsAndMayBeginWithAnyItem) {
    const auto strip = Make<ReuseGridLayoutGroup>(R"(
        <object size="400 200"><ScrollView horizontal="false" content="strip"/>
            <object name="strip" top="0" width="400" height="0">
                <GridLayout cellSize="200 100" constraint="columns" constraintCount="2"/><ReuseGridLayoutGroup/>
                <card times="6"/>
            </object>
        </object>)");
    std::string filled;
    strip->updateChildrenCallback = [&](int item, const Handle<SceneObject>&) { filled += std::to_string(item); };
    strip->Init(9);
    // Beginning with item 4, the nine items run from 4 to 8 and then from 0 to 3, two to a row.
    // The six cards hold the first three rows, hence 456780.
    strip->SetStartIndex(4, 1, false, {}, 0, 9);
    Wait(0.1);
    EXPECT_EQ(std::exchange(filled, ""), "456780");
    // Position 0 is the lower end of the strip, where the last rows hold 1 and 2, then 3 alone.
    // The four cards from the top move there; three are filled and the fourth, with no item left,
    // is switched off.
    whole->GetComponentInChildren<ScrollView>()->SetPositionAlong(Axis::Vertical, 0);
    Wait(0.1);
    EXPECT_EQ(filled, "123");
    EXPECT_FALSE(strip->Owner().Child(3)->IsActive());
}

TEST_F(WidgetTest, AFewCellsShowAnyNumberOfPages) {
    const auto strip = Make<ReuseGridLayoutGroup>(R"(
        <object size="1000 400"><Image/><ScrollView vertical="false" content="strip"/><OvrenGridFactor/>
            <object name="strip" left="0" width="0" height="400">
                <GridLayout cellSize="1000 400"/>
                <ReuseGridLayoutGroup loop="true" UseCenterOnChild="true"/>
                <card times="4" name="card{n}"/>
            </object>
        </object>)");
    std::map<std::string, int> shown;
    // Cells are reused, so a cell's name says nothing about its page. The map keeps the page that
    // each cell was last filled with.
    strip->updateChildrenCallback = [&](int page, const Handle<SceneObject>& cell) { shown[cell->Name()] = page; };
    Handle<SceneObject> first;
    strip->Init(10);
    // The callback hands over the cell of the starting page, which has to be the one that ends up
    // in the centre.
    strip->SetStartIndex(8, 20, true, [&](Handle<SceneObject> cell) { first = std::move(cell); }, 0, 12);
    const auto current = [&] { return shown[strip->GetCenterObject()->Name()]; };
    Wait(1);
    EXPECT_EQ(first, strip->GetCenterObject());
    EXPECT_EQ(current(), 8);
    // The pages are 1000 wide: a drag of 300 turns to the next one, while the drag of 100 after it
    // falls back.
    Drag(-300);
    EXPECT_EQ(current(), 9);
    Drag(-100);
    EXPECT_EQ(current(), 9);
    // No frame runs between the two calls, so the second must add to the first: from 9 to 0 and on
    // to 1.
    strip->OnRight();
    strip->OnRight();
    Wait(2);
    EXPECT_EQ(current(), 1);  // the first page follows the last one
    Drag(-900);
    Drag(-900);
    EXPECT_EQ(current(), 2);  // a single drag can't move the strip further
    strip->OnLeft();
    Wait(2);
    EXPECT_EQ(current(), 1);
}

TEST_F(WidgetTest, AStripThatEndsComesToRestWithItsLastPagesInView) {
    const auto strip = Make<ReuseGridLayoutGroup>(R"(
        <object size="900 400"><Image/><ScrollView vertical="false" content="strip"/><OvrenGridFactor/>
            <object name="strip" left="0" width="0" height="400">
                <GridLayout cellSize="300 400"/><ReuseGridLayoutGroup UseCenterOnChild="true"/>
                <card times="4" name="card{n}"/>
            </object>
        </object>)");
    std::map<std::string, int> shown;
    strip->updateChildrenCallback = [&](int page, const Handle<SceneObject>& cell) { shown[cell->Name()] = page; };
    strip->Init(6);
    // Three of the six pages fit into the view, so the strip can go no further than the stop that
    // shows 3, 4 and 5. The object reported as the centre is then the one with page 3, although
    // five taps ask for more.
    for (int tap = 0; tap < 5; ++tap) strip->OnRight();
    Wait(3);
    EXPECT_EQ(shown[strip->GetCenterObject()->Name()], 3);
    // A single step back leads to 2, so the surplus taps must not have been stored.
    strip->OnLeft();
    Wait(3);
    EXPECT_EQ(shown[strip->GetCenterObject()->Name()], 2);
}

TEST_F(WidgetTest, AButtonGoesOnWhileItIsHeld) {
    for (const auto& [once, count] : {std::pair("true", 1), {"false", 49}}) {
        const auto button = Make<RepeatButton>(fmt::format("<object><RepeatButton invokeOnce='{}'/></object>", once));
        int presses = 0;
        button->onPressed.Add([&] { ++presses; });
        Wait(0.1);
        button->OnPointerDown({});
        Wait(0.98);
        // So far 49 frames of 0.02 s have passed, one short of the second that a hold needs before
        // its first press.
        EXPECT_EQ(presses, 0);
        Wait(1);
        // At 1.98 s a repeating button has pressed once in each of the roughly 49 frames beyond
        // the first second. The margin of 1 allows for rounding in the summed frame times.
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
        // For a picture that isn't among the frames the result is 4, the size of the list, which
        // no expectation accepts.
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
    // Played once, the film stops on its last picture and keeps it for the remaining readings.
    EXPECT_EQ(seen, "12333");
    // With repetition the film goes on from 3 to 0 within one frame. Backwards without repetition,
    // there is nothing before 0, so it stays there.
    film->Play(true);
    Wait(0.02);
    EXPECT_EQ(shown(), 0);
    film->PlayReverse(false);
    Wait(1);
    EXPECT_EQ(shown(), 0);
}

TEST_F(WidgetTest, ScrollBarsTakeRoomWhileTheyAreNeeded) {
    const auto view = Make<ScrollView>(R"(
        <object size="400 300"><ScrollView content="content" viewport="view" horizontalScrollbar="below" verticalScrollbar="beside"
            horizontalScrollbarVisibility="autoHideAndExpandViewport" verticalScrollbarVisibility="autoHideAndExpandViewport"
            verticalScrollbarSpacing="5"/>
            <object name="view" fill="0"><object name="content" left="0" top="0" width="380" height="300"/></object>
            <scrollbar name="below" left="0" right="0" bottom="0" height="20"/>
            <scrollbar name="beside" top="0" bottom="0" right="0" width="10"/>
        </object>)");
    const struct {
        Vector2 content, view, bars;  // `bars`: lengths of the horizontal and the vertical bar
    } cases[] = {
        {{380, 300}, {400, 300}, {0, 0}}, {{380, 900}, {385, 300}, {0, 300}}, {{390, 900}, {385, 280}, {385, 280}}};
    // The first content fits, so both bars are hidden. At a height of 900 the vertical bar takes
    // 10 plus a spacing of 5 and leaves 385, still enough for 380. A width of 390 would fit into
    // 400 but not into 385, so the horizontal bar appears too, and its 20 reduce the height to
    // 280.
    for (const auto& test : cases) {
        view->Content()->SetSize(test.content);
        Wait(0.1);
        EXPECT_EQ(view->Viewport().Size(), test.view);
        const Handle<SceneObject> below = whole->FindInside("below"), beside = whole->FindInside("beside");
        EXPECT_EQ(
            Vector2(below->IsActive() ? below->Rect()->Width() : 0, beside->IsActive() ? beside->Rect()->Height() : 0),
            test.bars);
    }
}

TEST_F(WidgetTest, AnInnerListHandsOnTheDragsThatItIgnores) {
    const auto outer = Make<LoopScrollRect>(R"(
        <object size="800 600"><LoopVerticalScrollRect content="rows" movementType="unrestricted" inertia="false"/>
            <object name="rows" size="800 600"/>
            <object size="800 600"><Image/><LoopHorizontalScrollRect content="cells" movementType="unrestricted" inertia="false"/>
                <OvrenScrollRectDragIgnore ignoreVertical="true"/><object name="cells" size="800 600"/>
            </object>
        </object>)");
    const UIRect& inner = *whole->FindInside("cells")->Rect();
    Wait(0.1);
    // The finger goes 30 sideways and 200 along the other axis, so the inner list has to pass the
    // drag to the outer one and hardly move itself.
    AutoPlayer().Drag(Vector2(960, 440), Vector2(990, 640));
    const float scrolled = outer->Content()->AnchoredPosition().y;
    EXPECT_GT(scrolled, 100);
    EXPECT_NEAR(inner.AnchoredPosition().x, 0, 10);
    Drag(-200);
    EXPECT_LT(inner.AnchoredPosition().x, -100);
    // With inertia off, the outer list rests where the first drag left it, so an exact comparison
    // holds.
    EXPECT_EQ(outer->Content()->AnchoredPosition().y, scrolled);
}

TEST_F(WidgetTest, ANumberCountsUpInSteps) {
    const auto text = Make<Text>("<text text='500'><ScrollNumberTextEffect/></text>");
    text->GetComponent<ScrollNumberTextEffect>()->ShowNumber(1000);
    Wait(0.3);
    // The count begins at the 500 already in the text and has covered 100 of the 500 to go. The
    // final value is the first with four digits, so it shows a separator.
    EXPECT_EQ(text->GetText(), "600");
    Wait(1);
    EXPECT_EQ(text->GetText(), "1,000");
}

TEST_F(WidgetTest, ATextKeepsItsLetterCaseWhoeverSetsIt) {
    const auto text = Make<Text>("<object><OUIText/><UILocalization wordCase='TitleCase'/></object>");
    // These frames let the UILocalization start before other code sets the text.
    Wait(0.1);
    text->SetText("IRON HARBOUR");
    EXPECT_EQ(text->GetText(), "Iron Harbour");
}

TEST_F(WidgetTest, AnEmojiIsOneCharacterOfAText) {
    const auto field = Make<UiInputField>("<input class='UiInputField' characterLimit='3'/>");
    // Both emoji take two UTF-16 units, so the part that is kept has 5 units but only 3
    // characters.
    field->SetText("a😀👍b");
    EXPECT_EQ(field->GetText(), "a😀👍");
    // A combining accent counts as a character of its own, so the letter and two accents use up
    // the limit.
    field->SetText("e\u0301\u0301\u0301\u0301");
    EXPECT_EQ(field->GetText(), "e\u0301\u0301");
    // The first emoji has a picture of its own; U+1F9FF has none and gets the code 2754 instead.
    EXPECT_EQ(EmojiInUguiManager::FilterEmoji("a😀\U0001F9FFb"), "a<b=1,1f600,emoji><b=1,2754,emoji>b");
}

}  // namespace
