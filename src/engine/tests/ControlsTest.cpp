/*
 * Drives buttons, toggles, sliders, scroll views, text fields and drop-downs with simulated
 * touches and keys, and checks what they report. The controls sit under a window object whose
 * component writes each call into a string; Take() reads and empties it, so the order of calls
 * between controls can be compared as one text. Tests place their controls at fixed coordinates,
 * with y growing upwards, and pass time with Step. Scroll views and text fields have fixtures of
 * their own, built on the one for the plain controls.
 */
#include "engine/canvas/Mask.h"
#include "engine/controls/Dropdown.h"
#include "engine/controls/InputField.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Scrollbar.h"
#include "engine/controls/ToggleGroup.h"
#include "engine/device/Device.h"
#include "engine/tests/Flick.h"
#include "engine/tests/UITest.h"

namespace {

// Stands for a window of the game: it has operations that XML files can call.
class ShopWindow : public Component {
public:
    void OnBuy() { said += "buy "; }
    // Notes the reported state first, and then which tabs are on at that very moment. This shows
    // whether a group has finished switching when the first report goes out.
    void OnTab(bool on) {
        said += on ? "on:" : "off:";
        for (const auto& tab : tabs)
            if (tab->IsOn()) said += tab->Name() + " ";
    }
    std::vector<Handle<Toggle>> tabs;
    std::string said;

private:
    BOUND(ShopWindow)
};
BIND(ShopWindow, OnBuy, OnTab)

BoundCall CallOf(const std::string& operation) {
    // Names only the operation, no receiver. The controls made by Make are children of the
    // window's object, and their calls reach the ShopWindow there.
    BoundCall call;
    call.operation = operation;
    return call;
}

class ControlsTest : public UITest {
protected:
    ControlsTest() { window = Add("window", {0, 0, 1000, 1000})->AddComponent<ShopWindow>(); }
    template <class T>
    Handle<T> Make(const std::string& name, Rect place) {
        return Add(name, place, &window->Owner())->AddComponent<T>();
    }
    // Adds a component with some of its fields filled, as an XML file does.
    using Fields = std::initializer_list<std::pair<std::string_view, Value>>;
    template <class T>
    static Handle<T> Put(const Handle<SceneObject>& object, Fields fields) {
        // Lives until the function returns, so it spans both the adding of the component and the
        // filling of its fields.
        const Construction construction;
        const auto component = object->AddComponent<T>();
        for (const auto& [name, value] : fields) {
            // Each name has to be a bound field of T, since the result is used at once. The setter
            // writes the value at the member's offset inside the component.
            const Member* member = component->GetClass().FindMember(name);
            member->field->set(reinterpret_cast<char*>(component.Get()) + member->offset, value);
        }
        return component;
    }
    // Returns what was said since the last call and leaves an empty string, so each expectation
    // covers only the steps just before it.
    std::string Take() { return std::exchange(window->said, {}); }

    Handle<ShopWindow> window;
};

// ---- Buttons ----

TEST_F(ControlsTest, AButtonCallsItsTemplateThenItsListeners) {
    const auto button = Make<Button>("buy", {0, 0, 100, 100});
    button->click = {CallOf("OnBuy"), CallOf("OnBuy")};
    button->onClick.Add([this] { window->said += "listener "; });
    Tap({50, 50});
    EXPECT_EQ(Take(), "buy buy listener ");

    // A bound call can be switched off alone: one of the two `buy` calls drops out, and the
    // listener is still called.
    button->click[1].isOn = false;
    Tap({50, 50});
    EXPECT_EQ(Take(), "buy listener ");

    // Being not interactable stops touches, but not code: Click() still runs the calls and the
    // listener.
    button->SetInteractable(false);
    Tap({50, 50});
    EXPECT_EQ(Take(), "");
    button->Click();
    EXPECT_EQ(Take(), "buy listener ");

    button->SetInteractable(true);
    // The button itself is interactable again here; the group on its parent is what blocks the
    // tap.
    window->Owner().AddComponent<CanvasGroup>()->SetInteractable(false);
    Tap({50, 50});
    EXPECT_EQ(Take(), "");
}

TEST_F(ControlsTest, OneFailingListenerDoesNotHarmTheOthers) {
    const auto button = Make<Button>("buy", {0, 0, 100, 100});
    // OnVanish isn't among the window's bound operations, and the listener below uses an empty
    // handle. The call between these two failures must still arrive. The sink that drops all lines
    // keeps the expected messages out of the test's output.
    button->click = {CallOf("OnVanish"), CallOf("OnBuy")};
    button->onClick.Add([] { Handle<SceneObject>()->Destroy(); });
    const auto sink = SetLogSink([](LogLevel, std::string_view) {});
    button->Click();
    SetLogSink(sink);
    EXPECT_EQ(Take(), "buy ");
}

TEST_F(ControlsTest, AClickThatCallsItselfHappensOnce) {
    const auto button = Make<Button>("buy", {0, 0, 100, 100});
    button->click = {CallOf("OnBuy")};
    // Without a guard this would recurse until the stack ran out. The inner Click() has to be
    // dropped and a line logged, so `buy` is heard once.
    button->onClick.Add([&] { button->Click(); });
    std::string log;
    const auto sink = SetLogSink([&log](LogLevel, std::string_view line) { log += line; });
    button->Click();
    SetLogSink(sink);
    EXPECT_EQ(Take(), "buy ");
    EXPECT_NE(log.find("buy calls itself"), std::string::npos) << log;
}

TEST_F(ControlsTest, AButtonShowsThatItIsHeld) {
    const auto button = Make<Button>("buy", {0, 0, 100, 100});
    const auto image = button->GetComponent<Image>();
    Down({50, 50});
    Step(10);
    // The button is darker only while the finger is both down and over it: leaving brings the tint
    // back to 1, and returning without a new press darkens it again. Each Step(10) gives the color
    // time to settle.
    const float held = image->Tint().r;
    EXPECT_LT(held, 1);
    Move({500, 500});
    Step(10);
    EXPECT_EQ(image->Tint().r, 1);
    Move({50, 50});
    Step(10);
    EXPECT_EQ(image->Tint().r, held);
    Up({50, 50});
    Step(10);
    EXPECT_EQ(image->Tint().r, 1);
}

// ---- Toggles ----

TEST_F(ControlsTest, OfAGroupOneToggleIsOn) {
    const auto group = window->Owner().AddComponent<ToggleGroup>();
    for (const char* name : {"a", "b"}) {
        // The position follows from the number of tabs so far: `a` covers x from 0 to 100 and `b`
        // from 100 to 200, which is why the taps at 150 hit `b`.
        const auto toggle = Make<Toggle>(name, {100.0f * window->tabs.size(), 0, 100, 100});
        toggle->change = {CallOf("OnTab")};
        toggle->SetGroup(group);
        window->tabs.push_back(toggle);
    }
    const auto a = window->tabs[0], b = window->tabs[1];
    a->SetOn(true);
    EXPECT_EQ(Take(), "on:a ");
    Tap({150, 50});
    // The toggle `b` is on before `a` reports that it is off, so both reports name `b` as the toggle that is on.
    EXPECT_EQ(Take(), "off:b on:b ");
    b->SetOn(true);
    Tap({150, 50});  // a tap can't switch off the only toggle that is on
    EXPECT_EQ(Take(), "");
    // RaiseChange reports without any change of state, whereas SetOn(true) on a toggle that is
    // already on reports nothing.
    b->RaiseChange(true);
    EXPECT_EQ(Take(), "on:b ");
    EXPECT_EQ(group->Chosen(), b);

    const auto late = Make<Toggle>("late", {300, 0, 100, 100});
    late->SetOn(true);
    // A toggle that is on when it joins the group wins, and `b` goes off. Once it is destroyed,
    // the group must go on working without it; with allowsNone, the last toggle that is on may go
    // off too.
    late->SetGroup(group);
    EXPECT_FALSE(b->IsOn());
    late->Owner().DestroyNow();
    a->SetOn(true);
    group->allowsNone = true;
    a->SetOn(false);
    EXPECT_FALSE(group->Chosen());
}

// ---- Sliders ----

TEST_F(ControlsTest, ListenersMaySetASliderAgain) {
    const auto slider = Make<Slider>("amount", {0, 0, 100, 20});
    slider->SetRange(0, 50);
    // Set before the listeners are added, so that the later change to 0 is a real one and the 7
    // isn't heard.
    slider->SetValue(7);
    std::string heard;
    slider->onChange.Add([&](double value) {
        heard += fmt::format("first{} ", value);
        if (value == 0) slider->SetValue(1);  // this listener corrects the value
    });
    slider->onChange.Add([&](double value) { heard += fmt::format("second{} ", value); });
    // The first listener hears 0 and sets 1, which starts a new round inside the old one: first1,
    // second1. The old round must then stop, or the second listener would hear the outdated 0
    // last.
    slider->SetValue(0);
    EXPECT_EQ(heard, "first0 first1 second1 ");  // the last value that each listener gets is the current one
}

TEST_F(ControlsTest, ASliderHoldsItsValueInItsRange) {
    const auto slider = Make<Slider>("amount", {0, 0, 100, 20});
    int changes = 0;
    slider->onChange.Add([&](double) { ++changes; });
    slider->SetRange(0, 10);
    // The rows build on each other, and `changes` is the running total. 99 is cut to 10 and counts
    // as a change; 12 is cut to 10 as well, which is already the value, so nothing is reported.
    // NAN leaves the value alone.
    const struct {
        double set, is;
        int changes;
    } cases[] = {{4, 4, 1}, {4, 4, 1}, {99, 10, 2}, {12, 10, 2}, {-1, 0, 3}, {NAN, 0, 3}};
    for (const auto& test : cases) {
        slider->SetValue(test.set);
        EXPECT_EQ(slider->GetValue(), test.is) << test.set;
        EXPECT_EQ(changes, test.changes) << test.set;
    }
    slider->SetValue(9);
    slider->SetMax(5);
    EXPECT_EQ(slider->GetValue(), 5);
    slider->SetRange(0, 1e11);
    slider->SetWholeNumbers(true);
    // This number exceeds 32 bits and the precision of a float, so it comes back exactly only if
    // rounding to whole numbers happens in a wider type.
    slider->SetValue(12345678901);
    EXPECT_EQ(slider->GetValue(), 12345678901);
    slider->SetRange(3, 1);  // the minimum is above the maximum
    EXPECT_EQ(slider->Fraction(), 0);
}

TEST_F(ControlsTest, AFingerTakesTheHandleWhereItHoldsIt) {
    using Direction = SlidingControl::Direction;
    const struct {
        Direction direction;
        Vector2 press, move;
        double pressed, moved;
    } cases[] = {
        {Direction::Right, {70, 50}, {120, 50}, 0.2, 0.7},  // a press beside the handle moves it there
        {Direction::Right, {52, 2}, {72, 2}, 0, 0.2},       // a press on the handle doesn't move it
        {Direction::Left, {130, 50}, {80, 50}, 0.2, 0.7},
        {Direction::Up, {100, 60}, {100, 120}, 0.6, 1},
    };
    // The bar covers x from 50 to 150, so a press at 70 gives (70 - 50) / 100 = 0.2. For Left it
    // counts from the other end: (150 - 130) / 100. In the second row the press is 2 beside the
    // handle's center and that distance is kept, so 20 units of movement give 0.2 and not 0.22.
    // The last move ends beyond the bar and stops at 1.
    for (const auto& test : cases) {
        const auto bar = Add("amount", {50, 0, 100, 100}), handle = Add("handle", {0, 0, 10, 10}, bar);
        handle->Rect()->SetPivot({0.5f, 0.5f});
        const auto slider = Put<Slider>(bar, {{"handle", handle}, {"direction", test.direction}});
        Down(test.press);
        EXPECT_NEAR(slider->GetValue(), test.pressed, 1e-4);
        Move(test.move);
        EXPECT_NEAR(slider->GetValue(), test.moved, 1e-4);
        Up(test.move);
        bar->DestroyNow();
        Step(30);  // a quick press at the place of a control that has gone doesn't count
    }
}

// ---- Scroll views ----

class ScrollViewTest : public ControlsTest {
protected:
    // Content 1000 high in a view 400 high leaves 600 units to scroll. Its pivot and anchors are
    // at the top left, so its anchored y is 0 at the beginning of the list and grows by the
    // distance scrolled; Scrolled() relies on that.
    ScrollViewTest() {
        const auto object = Add("list", {0, 0, 400, 400});
        content = Add("content", {0, 0, 400, 1000}, object);
        content->Rect()->SetPivot({0, 1});
        content->Rect()->SetAnchors({0, 1}, {0, 1});
        content->Rect()->SetAnchoredPosition({0, 0});
        const auto line = Add("bar", {400, 0, 20, 400}), handle = Add("handle", {0, 0, 20, 0}, line);
        bar = Put<Scrollbar>(line, {{"handle", handle}, {"direction", SlidingControl::Direction::Up}});
        view = Put<ScrollView>(object, {{"content", content}, {"verticalScrollbar", line}, {"horizontal", false}});
        Step();
    }
    float Scrolled() const { return content->Rect()->AnchoredPosition().y; }

    Handle<SceneObject> content;
    Handle<ScrollView> view;
    Handle<Scrollbar> bar;
};

TEST_F(ScrollViewTest, TheContentFollowsTheFingerAndTheBarTheContent) {
    // Position counts from the bottom: 1 is the beginning of the list, 0 its end. The bar shows
    // 400 / 1000 = 0.4 of the content.
    EXPECT_EQ(view->Position().y, 1);
    EXPECT_NEAR(bar->ShownShare(), 0.4, 1e-4);
    float heard = -1;
    view->onChange.Add([&](Vector2 position) { heard = position.y; });
    Down({200, 50});
    // The first 20 units of a drag only decide that it is one, and are then left out: 71 - 50 - 20
    // = 1, and later 370 - 50 - 20 = 300. That is half of the 600, so the bar and the listener get
    // 0.5. The sideways part is dropped because `horizontal` is false.
    Move({200, 71});
    EXPECT_NEAR(Scrolled(), 1, 1e-3) << "without a jump";
    Move({270, 370});
    EXPECT_NEAR(Scrolled(), 300, 1e-3);
    EXPECT_EQ(content->Rect()->AnchoredPosition().x, 0);
    EXPECT_NEAR(bar->GetValue(), 0.5, 1e-4);
    EXPECT_NEAR(heard, 0.5, 1e-4);
    Step(30);
    Up({270, 370});
    Step(5);
    EXPECT_NEAR(Scrolled(), 300, 1e-3);  // the list doesn't glide on, because the finger rested before it lifted

    bar->SetValue(0);
    EXPECT_NEAR(Scrolled(), 600, 1e-3);
    // A position of 0.75 means that a quarter lies above: (1 - 0.75) * 600 = 150.
    view->SetPosition({0, 0.75f});
    EXPECT_NEAR(Scrolled(), 150, 1e-3);
}

TEST_F(ScrollViewTest, AnEdgeFadesWhereThereIsMoreToSee) {
    const auto mask = view->Owner().AddComponent<RectMask>();
    view->edgeFade = 50;
    const auto fadesAt = [&](float place) {
        view->SetPositionAlong(Axis::Vertical, place);
        Step();
        // Units over which the content fades at the top and at the bottom.
        return Vector2(mask->Fade().w, mask->Fade().y);
    };
    // In the middle both edges fade. At either end, the edge with nothing beyond it stays sharp.
    EXPECT_EQ(fadesAt(0.5f), Vector2(50, 50));
    EXPECT_EQ(fadesAt(1), Vector2(0, 50));
    EXPECT_EQ(fadesAt(0), Vector2(50, 0));
}

TEST_F(ScrollViewTest, WhatHappensAtTheEdgeIsUpToTheMovement) {
    using Movement = ScrollView::MovementType;
    const struct {
        Movement movement;
        float leastPulled, mostPulled, released;
    } cases[] = {
        {Movement::Elastic, -150, -50, 0}, {Movement::Clamped, 0, 0, 0}, {Movement::Unrestricted, -300, -300, -300}};
    // The finger pulls the list 300 units past its beginning: 390 - 70, less the first 20. An
    // elastic list follows part of the way and returns after the release, a clamped one doesn't
    // move, and an unrestricted one stays where it was left. That row has to come last, because it
    // doesn't bring the list back to 0 for a next one.
    for (const auto& test : cases) {
        view->movementType = test.movement;
        Down({200, 390});
        Move({200, 360});
        Move({200, 70});
        EXPECT_GE(Scrolled(), test.leastPulled - 0.01f);
        EXPECT_LE(Scrolled(), test.mostPulled + 0.01f);
        Step(30);
        Up({200, 70});
        Step(60);
        EXPECT_NEAR(Scrolled(), test.released, 0.01f);
    }
}

TEST_F(ScrollViewTest, AListThatPopsOutOfAPointStaysAtItsBeginning) {
    // A window that pops open grows from a scale of 0, where its size in the world is nothing and
    // can't be divided by. Neither that nor the tiny scales after it may shift the list.
    view->Owner().SetLocalScale(Vector3(0));
    Step(3);
    for (const float size : {0.01f, 0.3f, 1.f}) {
        view->Owner().SetLocalScale(Vector3(size));
        Step();
    }
    EXPECT_NEAR(Scrolled(), 0, 0.01f);
}

TEST_F(ScrollViewTest, AFlickGlidesOnUntilItIsTouched) {
    // Returns the distance at the moment of release, so that what comes later can be told apart as
    // gliding. The finger doesn't rest before it lifts, which is what gives the list its speed.
    const auto flick = [this] {
        Down({200, 50});
        for (float y = 80; y <= 200; y += 30) Move({200, y});
        Up({200, 200});
        return Scrolled();
    };
    const float released = flick();
    Step(5);
    EXPECT_GT(Scrolled(), released + 50);
    Down({200, 200});
    const float held = Scrolled();
    Step(5);
    EXPECT_EQ(Scrolled(), held);
    Up({200, 200});
    // One flick moves the list by 150 - 20 = 130 units plus its glide, so five of them are enough
    // to reach the end at 600.
    for (int i = 0; i < 5; ++i) flick();
    Step(90);
    EXPECT_NEAR(Scrolled(), 600, 0.01);  // the list stops at the end of its content
    EXPECT_EQ(view->Velocity().y, 0);
}

TEST_F(ScrollViewTest, AFlickGlidesAsFarHoweverFewFramesItGets) {
    const auto flickWith = [this](double frame, double start) {
        // Each run begins at the top again. The loop then lets three seconds pass whatever the
        // frame length: 30 frames of 0.1, for example, or 300 of 0.01.
        view->SetPosition({0, 1});
        Flick({200, 50}, {0, 120}, frame, start);
        for (int i = 0; i < 3 / frame; ++i) engine.Frame(frame);
        return Scrolled();
    };
    ExpectAsFarHoweverFewFrames(flickWith, 200);
}

TEST_F(ScrollViewTest, ATouchThatStopsAGlidingListPressesNothingInIt) {
    const auto button = Add("delete", {0, 0, 400, 1000}, content)->AddComponent<Button>();
    int clicks = 0;
    button->onClick.Add([&] { ++clicks; });
    Down({200, 50});
    for (float y = 80; y <= 200; y += 30) Move({200, y});
    Up({200, 200});
    // The list is still gliding, so this tap only stops it. The same tap on the resting list below
    // reaches the button, which fills the whole content.
    Tap({200, 200});
    EXPECT_EQ(clicks, 0);
    Tap({200, 200});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollViewTest, ATouchOnASliderStopsTheListAroundIt) {
    const auto groove = Add("amount", {0, 0, 400, 1000}, content), handle = Add("handle", {0, 0, 20, 40}, groove);
    const auto slider = Put<Slider>(groove, {{"handle", handle}});
    Down({200, 50});
    for (float y = 80; y <= 200; y += 30) Move({200, y});
    Up({200, 200});
    // The touch lands on the slider, far from its handle, while the list glides. It must stop the
    // list and leave the slider at 0, even though the finger rests and lifts at the same place.
    Down({200, 200});
    const float stopped = Scrolled();
    Step(10);
    Up({200, 200});
    EXPECT_EQ(Scrolled(), stopped);
    EXPECT_EQ(slider->GetValue(), 0);
}

TEST_F(ScrollViewTest, ASliderInAListLeavesItToScroll) {
    const struct {
        const char* what;
        Vector2 from, way;
        double value;  // the slider's value after the finger has lifted; before the touch it was 0.5
        bool scrolls;
    } cases[] = {
        {"upwards from its middle", {250, 200}, {10, 100}, 0.5, true},
        {"a sloppy stroke along it", {220, 200}, {30, 12}, 0.75, false},
        {"a tap beside the handle", {250, 200}, {0, 0}, 0.75, false},
        {"a tap on the handle", {207, 203}, {0, 0}, 0.5, false},
        {"the handle", {205, 200}, {10, 0}, 0.55, false},
        {"the handle, upwards", {205, 200}, {20, 100}, 0.6, false},
    };
    // The groove covers x from 100 to 300, and with the value at 0.5 the handle's center is at
    // 200. So 250 stands for (250 - 100) / 200 = 0.75, and dragging the handle by 10 adds 10 / 200
    // = 0.05. The direction of the stroke decides between slider and list, except on the handle,
    // which belongs to the slider in any direction.
    for (const auto& test : cases) {
        const auto groove = Add("amount", {100, 780, 200, 40}, content),
                   handle = Add("handle", {0, 20, 20, 40}, groove);
        handle->Rect()->SetPivot({0.5f, 0.5f});
        const auto slider = Put<Slider>(groove, {{"handle", handle}});
        slider->SetValue(0.5);
        view->SetPosition({0, 1});
        Step(30);
        Down(test.from);
        // Inside a list, a press alone doesn't change the slider, as the stroke may still turn out
        // to be scrolling. The value follows once the finger moves along the slider or lifts.
        EXPECT_EQ(slider->GetValue(), 0.5) << test.what;
        // A row without a way is a tap and gets no move at all. The others move in two stages,
        // with a rest before lifting so that the list doesn't glide on.
        if (test.way != Vector2(0)) Move(test.from + test.way / 2.f), Move(test.from + test.way);
        Step(30);
        Up(test.from + test.way);
        EXPECT_NEAR(slider->GetValue(), test.value, 1e-4) << test.what;
        EXPECT_EQ(Scrolled() > 10, test.scrolls) << test.what;
        groove->DestroyNow();
    }
}

// ---- Text fields ----

class InputFieldTest : public ControlsTest {
protected:
    InputFieldTest() {
        const auto object = Add("name", {0, 0, 400, 50}), text = Add("text", {0, 0, 400, 50}, object);
        text->GetComponent<Image>()->DestroyNow();
        // The label covers the whole field, so it has to let touches through for taps to reach the
        // field itself.
        text->AddComponent<Text>()->SetCatchesTouches(false);
        field = object->AddComponent<InputField>();
        // Both listeners write into the window's string, which puts the field's reports in one
        // sequence with the button calls.
        field->onChange.Add([this](const std::string& now) { window->said += "change:" + now + " "; });
        field->onEndEdit.Add([this](const std::string& now) { window->said += "end:" + now + " "; });
    }
    void Type(const std::string& text) {
        Input::Current().PutText(text);
        Step();
    }
    void Press(const std::string& key) {
        // Press and release are queued together, before the frames that handle them.
        Input::Current().PutKey(key, true);
        Input::Current().PutKey(key, false);
        Step(2);
    }

    Handle<InputField> field;
};

TEST_F(InputFieldTest, ATapBeginsAndATapElsewhereEndsTheEditing) {
    Type("x");  // goes nowhere, because no field has the focus
    EXPECT_EQ(Take(), "");
    const auto send = Make<Button>("send", {500, 0, 100, 50});
    send->click = {CallOf("OnBuy")};
    Tap({200, 25});
    EXPECT_TRUE(field->IsFocused() && Input::Current().isEditingText);
    Type("hi");
    Tap({550, 25});
    // The field reports the end of the editing before the button gets its click, so a send button
    // already finds the finished text.
    EXPECT_EQ(Take(), "change:hi end:hi buy ");
    EXPECT_FALSE(field->IsFocused() || Input::Current().isEditingText);

    field->Focus();  // selects the whole text, so that typing replaces it
    Type("yo");
    Press("Return");
    EXPECT_EQ(Take(), "change:yo end:yo ");
    field->marksAll = true;  // from now on, a tap selects the whole text, too
    Tap({200, 25});
    Tap({200, 25});
    Type("7");
    Press("Return");
    EXPECT_EQ(Take(), "change:7 end:7 ");
    // The first press of the back key ends the editing, the next one closes the window.
    for (const bool isTyping : {true, false}) {
        if (isTyping) field->Focus();
        Input::Current().PutKey("Escape", true);
        Step();
        EXPECT_EQ(Input::Current().IsKeyDown("Escape"), !isTyping);
        Input::Current().PutKey("Escape", false);
        Step();
    }
    EXPECT_EQ(Take(), "end:7 ");
    field->Focus();
    // A field that is switched off while it has the focus must end its editing too, or its owner
    // would never hear the final text.
    field->Owner().SetActive(false);
    EXPECT_EQ(Take(), "end:7 ");
}

TEST_F(InputFieldTest, LettersStayWhereTheyWereTypedHoweverLateTheFrame) {
    const auto other = Add("other", {0, 100, 400, 50})->AddComponent<InputField>();
    field->Focus();
    Input& input = Input::Current();
    // Text and touches wait together until the next frame and must be handled in the order in
    // which they arrived. The tap between the two texts moves the focus, so `ab` goes to the first
    // field and `cd` to the other.
    input.PutText("ab");
    input.PutTouch(0, TouchPhase::Began, {200, 125});
    input.PutTouch(0, TouchPhase::Ended, {200, 125});
    input.PutText("cd");
    Step(4);
    EXPECT_EQ(field->GetText() + "|" + other->GetText(), "ab|cd");
}

// If a field takes a text that an input method is still composing, the input method sends that text once more.
TEST_F(InputFieldTest, WhatIsBeingComposedIsTypedOnceAndBeforeWhatFollows) {
    const auto other = Add("other", {0, 100, 400, 50})->AddComponent<InputField>();
    Input& input = Input::Current();
    // Brings the field to one committed syllable and one still being composed. Focus selects what
    // an earlier round left and Cut removes it. The second composed text replaces the first, and
    // only the label shows it; GetText() gives the committed part.
    const auto compose = [&] {
        field->Focus();
        Press("Cut");
        Type("안");
        for (const char* syllable : {"ㄴ", "녕"}) {
            input.PutComposedText(syllable);
            input.PutKey("Left Shift", true);  // a modifier key doesn't end the composing
            input.PutKey("Left Shift", false);
            Step(2);
        }
        EXPECT_EQ(field->GetText(), "안");
        EXPECT_EQ(field->GetComponentInChildren<Text>()->GetText(), "안녕");
        Take();
    };
    // Plays the input method's part after the field has taken the text: it clears the composition
    // and then sends the same syllable as ordinary text.
    const auto repeat = [&] {
        input.PutComposedText("");
        input.PutText("녕");
        Step();
    };

    compose();
    // The tap commits the syllable and moves the focus, so the repeat would land in the other
    // field if it weren't dropped. Only one repeat may be swallowed: the same syllable typed
    // afterwards counts.
    Tap({200, 125});
    EXPECT_EQ(Take(), "change:안녕 end:안녕 ");
    repeat();
    EXPECT_EQ(other->GetText(), "");
    Type("녕");
    EXPECT_EQ(other->GetText(), "녕") << "it is repeated only once";

    compose();
    // No Step in between: the key and the repeated syllable arrive in the same frame, and the
    // syllable must not be added twice.
    input.PutKey("Return", true);
    repeat();
    EXPECT_EQ(Take(), "change:안녕 end:안녕 ");

    compose();
    field->Owner().SetActive(false);
    EXPECT_EQ(Take(), "change:안녕 end:안녕 ");
}

TEST_F(InputFieldTest, TextsAreCopiedAndPasted) {
    field->Focus();
    Type("gift");
    // The first Copy finds nothing selected. Select marks the whole text for the second one, and
    // End drops the selection, so that Paste appends `gift` instead of replacing it.
    for (const char* key : {"Copy", "Select", "Copy", "End", "Paste"}) Press(key);
    EXPECT_EQ(field->GetText(), "giftgift");
    for (const char* key : {"Select", "Cut"}) Press(key);
    EXPECT_EQ(field->GetText(), "");
    EXPECT_EQ(Device::Current().PasteText(), "giftgift");
    // A field with one line turns the pasted line break into a space.
    Device::Current().CopyText("two\nlines");
    Press("Paste");
    EXPECT_EQ(field->GetText(), "two lines");
}

TEST_F(InputFieldTest, KeysWorkOnWholeCharacters) {
    field->Focus();
    Type("a\u00e9\U0001F600b");
    // The caret goes from the end to the place before `b`, so Backspace meets the emoji and the
    // caret ends at 2, behind the first two letters.
    Press("Left");
    Press("Backspace");  // removes the emoji, which has two UTF-16 units
    EXPECT_EQ(field->GetText(), "a\u00e9b");
    EXPECT_EQ(field->CaretPosition(), 2);
    Press("Home");
    Press("Delete");
    Type("X\tY\n");  // a field with one line drops control characters
    EXPECT_EQ(field->GetText(), "XY\u00e9b");
    field->isMultiline = true;
    Press("End");
    Press("Return");
    EXPECT_EQ(field->GetText(), "XY\u00e9b\n");
    EXPECT_TRUE(field->IsFocused());
}

TEST_F(InputFieldTest, ArrowKeysMoveTheCaretTheirWayInArabicToo) {
    field->isMultiline = true;
    field->Focus();
    // Two letters, a line break and four Arabic letters put the caret at 7. In the Arabic line a
    // step to the right goes back in the text, to 6; in the first line it goes forward, from 1 to
    // 2.
    Type("ab\nسلام");
    const auto caretAfter = [&](const char* key) {
        Press(key);
        return field->CaretPosition();
    };
    EXPECT_EQ(caretAfter("Left"), 7);  // the caret was already at the end, which is on the left in Arabic
    EXPECT_EQ(caretAfter("Right"), 6);
    EXPECT_EQ(caretAfter("Left"), 7);
    field->SetCaretPosition(2);  // now the caret is in the line that is written from left to right
    EXPECT_EQ(caretAfter("Left"), 1);
    EXPECT_EQ(caretAfter("Right"), 2);
}

TEST_F(InputFieldTest, LimitAndCheckHoldForTypedAndForSetText) {
    field->characterLimit = 4;
    // Gets the character and the place where it would go, and returns what to insert, or 0 to
    // leave it out.
    field->onValidate = [](const std::string&, int position, char32_t added) -> char32_t {
        if (added >= 'a' && added <= 'z') return position == 0 ? added - 'a' + 'A' : added;
        return added >= 0x1F600 ? added : 0;
    };
    field->Focus();
    // `a` becomes `A` at position 0, `-` and `1` are refused, and `b` passes. The emoji counts as
    // two UTF-16 units, which makes four and fills the limit, so `c` is dropped. In the text set
    // below, the refused space uses up none of the limit: W, h, o, a.
    Type("a-1b\U0001F600c");
    EXPECT_EQ(field->GetText(), "Ab\U0001F600");
    field->SetText("who are you");
    EXPECT_EQ(field->GetText(), "Whoa");
}

TEST_F(InputFieldTest, AListenerMaySetTheTextAgain) {
    field->onChange.Add([this](const std::string& now) {
        // Digits end the matter here, which also stops the recursion: SetText("0") calls this
        // listener again, with a text that passes. Moving the caret to the end makes the next `5`
        // land behind the 0.
        if (now.find_first_not_of("0123456789") == std::string::npos) return;
        field->SetText("0");
        field->MoveCaretToEnd();
    });
    field->Focus();
    Type("12");
    Type("x");
    Type("5");
    EXPECT_EQ(field->GetText(), "05");
    EXPECT_EQ(Take(), "change:12 change:12x change:0 change:05 ");

    // Empties the field when the editing ends, as a chat does after sending the text.
    field->onEndEdit.Add([this](const std::string&) { field->SetText(""); });
    field->onEndEdit.Add([this](const std::string& now) { window->said += "also:" + now + " "; });
    // The first added listener empties the field, which reports an empty change in the midst of
    // the round. The next one must still get `05`, the text with which the editing ended.
    Press("Return");
    EXPECT_EQ(Take(), "end:05 change: also:05 ");
}

// ---- Drop-downs ----

class NumberedDropdown : public Dropdown {
protected:
    Handle<DropdownItem> AddItem(const Option& option, bool isChosen, Handle<DropdownItem> itemTemplate,
                                 std::vector<Handle<DropdownItem>>& items) override {
        const auto item = Dropdown::AddItem(option, isChosen, itemTemplate, items);
        // The base class has already added the item to `items`, so the size less one is its index.
        // The items stand 100 apart, the height of a line, at places that a test can tap.
        item->Owner().Rect()->SetAnchoredPosition({0, 100.0f * static_cast<float>(items.size() - 1)});
        return item;
    }

private:
    BOUND(NumberedDropdown)
};
BIND(NumberedDropdown)

TEST_F(ControlsTest, ADropdownOpensUpwardsWithoutRoomBelow) {
    const auto object = Add("duty", {0, 100, 200, 50});
    // The list hangs 10 below the control: it begins at -310 and is 300 high. From 100 it would
    // reach far below the screen's edge, so it opens on the other side with the same gap: 100 + 50
    // + 10 = 160.
    const auto list = Add("list", {0, -310, 200, 300}, object), line = Add("line", {0, 0, 200, 100}, list);
    Put<DropdownItem>(line, {});
    const auto dropdown = Put<Dropdown>(object, {{"list", list}});
    dropdown->Open();
    EXPECT_NEAR(object->FindChild("Dropdown List")->Rect()->WorldCorners()[0].y, 160, 0.01);
}

TEST_F(ControlsTest, ADropdownOffersItsOptions) {
    const auto object = Add("duty", {0, 0, 200, 50});
    const auto list = Add("list", {0, 100, 200, 300}, object), line = Add("line", {0, 0, 200, 100}, list);
    Put<DropdownItem>(line, {{"toggle", line->AddComponent<Toggle>()}});
    const auto dropdown = Put<NumberedDropdown>(object, {{"list", list}});
    dropdown->SetOptions({"all", "tank", "mage"});
    std::string heard;
    dropdown->onChange.Add([&](int value) { heard += std::to_string(value); });

    Tap({100, 25});
    EXPECT_TRUE(dropdown->IsOpen());
    // The list begins at 100 and its lines are 100 high, so 350 is in the third one, from 300 to
    // 400, whose index is 2.
    Tap({100, 350});
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(dropdown->GetValue(), 2);
    Tap({100, 25});
    Tap({100, 350});  // chooses the same option again
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(heard, "2");

    Make<Button>("buy", {600, 600, 100, 100})->click = {CallOf("OnBuy")};
    Tap({100, 25});
    Tap({650, 650});  // closes the list, and presses nothing else
    EXPECT_FALSE(dropdown->IsOpen());
    EXPECT_EQ(Take(), "");
    // Gives the closed list time to go; the same tap then reaches the button.
    Step(30);
    Tap({650, 650});
    EXPECT_EQ(Take(), "buy ");
    // RaiseChange(0) is heard although nobody chose anything. The 99 lies beyond the last index,
    // 2, and adds nothing to what was heard.
    dropdown->RaiseChange(0);
    dropdown->SetValue(99);
    EXPECT_EQ(heard, "20");
}

}  // namespace
