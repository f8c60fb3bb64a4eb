#include "engine/canvas/CanvasGroup.h"
#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Scrollbar.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "engine/controls/ToggleGroup.h"
#include "engine/input/TouchRouter.h"
#include "engine/tests/UITest.h"

namespace {

// What a game's window does: it has operations that templates name.
class ShopWindow : public Component {
public:
    void OnBuy() { said += "buy "; }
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
    // Adds a component with some of its fields filled, as a template does.
    using Fields = std::initializer_list<std::pair<std::string_view, Value>>;
    template <class T>
    static Handle<T> Put(const Handle<SceneObject>& object, Fields fields) {
        const Construction construction;
        const auto component = object->AddComponent<T>();
        for (const auto& [name, value] : fields) {
            const Member* member = component->GetClass().FindMember(name);
            member->field->set(reinterpret_cast<char*>(component.Get()) + member->offset, value);
        }
        return component;
    }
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

    button->click[1].isOn = false;
    Tap({50, 50});
    EXPECT_EQ(Take(), "buy listener ");

    button->SetInteractable(false);
    Tap({50, 50});
    EXPECT_EQ(Take(), "");
    button->Click();
    EXPECT_EQ(Take(), "buy listener ");

    button->SetInteractable(true);
    window->Owner().AddComponent<CanvasGroup>()->SetInteractable(false);
    Tap({50, 50});
    EXPECT_EQ(Take(), "");
}

TEST_F(ControlsTest, OneFailingListenerDoesNotHarmTheOthers) {
    const auto button = Make<Button>("buy", {0, 0, 100, 100});
    button->click = {CallOf("OnVanish"), CallOf("OnBuy")};
    button->onClick.Add([] { Handle<SceneObject>()->Destroy(); });
    const auto sink = SetLogSink([](LogLevel, std::string_view) {});
    button->Click();
    SetLogSink(sink);
    EXPECT_EQ(Take(), "buy ");
}

TEST_F(ControlsTest, AButtonShowsThatItIsHeld) {
    const auto button = Make<Button>("buy", {0, 0, 100, 100});
    const auto image = button->GetComponent<Image>();
    Down({50, 50});
    Step(10);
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
        const auto toggle = Make<Toggle>(name, {100.0f * window->tabs.size(), 0, 100, 100});
        toggle->change = {CallOf("OnTab")};
        toggle->SetGroup(group);
        window->tabs.push_back(toggle);
    }
    const auto a = window->tabs[0], b = window->tabs[1];
    a->SetOn(true);
    EXPECT_EQ(Take(), "on:a ");
    Tap({150, 50});
    EXPECT_EQ(Take(), "off:b on:b ");  // when the old one says that it is off, the new one is on already
    b->SetOn(true);
    Tap({150, 50});  // the last one stays on
    EXPECT_EQ(Take(), "");
    b->RaiseChange(true);
    EXPECT_EQ(Take(), "on:b ");
    EXPECT_EQ(group->Chosen(), b);

    const auto late = Make<Toggle>("late", {300, 0, 100, 100});
    late->SetOn(true);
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
    slider->SetValue(7);
    std::string heard;
    slider->onChange.Add([&](double value) {
        heard += fmt::format("first{} ", value);
        if (value == 0) slider->SetValue(1);  // never nothing
    });
    slider->onChange.Add([&](double value) { heard += fmt::format("second{} ", value); });
    slider->SetValue(0);
    EXPECT_EQ(heard, "first0 first1 second1 ");  // nobody is left with the old value
}

TEST_F(ControlsTest, ASliderHoldsItsValueInItsRange) {
    const auto slider = Make<Slider>("amount", {0, 0, 100, 20});
    int changes = 0;
    slider->onChange.Add([&](double) { ++changes; });
    slider->SetRange(0, 10);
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
    slider->SetValue(12345678901);
    EXPECT_EQ(slider->GetValue(), 12345678901);
    slider->SetRange(3, 1);  // no range at all
    EXPECT_EQ(slider->Fraction(), 0);
}

TEST_F(ControlsTest, AFingerTakesTheHandleWhereItHoldsIt) {
    using Direction = SlidingControl::Direction;
    const struct {
        Direction direction;
        Vector2 press, move;
        double pressed, moved;
    } cases[] = {
        {Direction::Right, {70, 50}, {120, 50}, 0.2, 0.7},  // beside the handle: it jumps there
        {Direction::Right, {52, 2}, {72, 2}, 0, 0.2},       // on the handle
        {Direction::Left, {130, 50}, {80, 50}, 0.2, 0.7},
        {Direction::Up, {100, 100}, {100, 120}, 1, 1},
    };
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
    }
}

// ---- Scroll views ----

class ScrollViewTest : public ControlsTest {
protected:
    ScrollViewTest() {
        const auto object = Add("list", {0, 0, 400, 400});
        content = Add("content", {0, 0, 400, 1000}, object);
        content->Rect()->SetPivot({0, 1});
        content->Rect()->SetAnchors({0, 1}, {0, 1});
        content->Rect()->SetAnchoredPosition({0, 0});
        const auto line = Add("bar", {400, 0, 20, 400}), handle = Add("handle", {0, 0, 20, 0}, line);
        bar = Put<Scrollbar>(line, {{"handle", handle}, {"direction", SlidingControl::Direction::Up}});
        view = Put<ScrollView>(object, {{"content", content}, {"verticalBar", line}, {"horizontal", false}});
        Step();
    }
    float Scrolled() const { return content->Rect()->AnchoredPosition().y; }

    Handle<SceneObject> content;
    Handle<ScrollView> view;
    Handle<Scrollbar> bar;
};

TEST_F(ScrollViewTest, TheContentFollowsTheFingerAndTheBarTheContent) {
    EXPECT_EQ(view->Position().y, 1);
    EXPECT_NEAR(bar->ShownShare(), 0.4, 1e-4);
    float heard = -1;
    view->onChange.Add([&](Vector2 position) { heard = position.y; });
    Down({200, 50});
    Move({200, 80});  // where the drag begins
    Move({270, 380});
    EXPECT_NEAR(Scrolled(), 300, 1e-3);
    EXPECT_EQ(content->Rect()->AnchoredPosition().x, 0);
    EXPECT_NEAR(bar->GetValue(), 0.5, 1e-4);
    EXPECT_NEAR(heard, 0.5, 1e-4);
    Step(30);
    Up({270, 380});
    Step(5);
    EXPECT_NEAR(Scrolled(), 300, 1e-3);  // the finger had come to rest

    bar->SetValue(0);
    EXPECT_NEAR(Scrolled(), 600, 1e-3);
    view->SetPosition({0, 0.75f});
    EXPECT_NEAR(Scrolled(), 150, 1e-3);
}

TEST_F(ScrollViewTest, WhatHappensAtTheEdgeIsUpToTheMovement) {
    using Movement = ScrollView::Movement;
    const struct {
        Movement movement;
        float leastPulled, mostPulled, released;
    } cases[] = {
        {Movement::Elastic, -150, -50, 0}, {Movement::Clamped, 0, 0, 0}, {Movement::Unrestricted, -300, -300, -300}};
    for (const auto& test : cases) {
        view->movement = test.movement;
        Down({200, 390});
        Move({200, 360});
        Move({200, 60});
        EXPECT_GE(Scrolled(), test.leastPulled - 0.01f);
        EXPECT_LE(Scrolled(), test.mostPulled + 0.01f);
        Step(30);
        Up({200, 60});
        Step(60);
        EXPECT_NEAR(Scrolled(), test.released, 0.01f);
    }
}

TEST_F(ScrollViewTest, AFlickGlidesOnUntilItIsTouched) {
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
    for (int i = 0; i < 5; ++i) flick();
    Step(90);
    EXPECT_NEAR(Scrolled(), 600, 0.01);  // the end
    EXPECT_EQ(view->Velocity().y, 0);
}

}  // namespace
