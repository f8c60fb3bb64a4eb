#include "engine/input/TouchRouter.h"

#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/tests/UITest.h"

namespace {

std::string events;

// Notes the events that it receives in `events`.
class Listener : public Component, public PointerHandler {
public:
    bool press = true, drag = false, drop = false, keys = false;
    bool sideways = true, upwards = true;  // directions in which it takes drags
    std::function<void()> onDown;

    bool HandlesPress() const override { return press; }
    bool HandlesDrag() const override { return drag; }
    bool HandlesDrop() const override { return drop; }
    bool HandlesKeys() const override { return keys; }
    bool DragsAlong(Vector2 way) const override { return std::abs(way.x) > std::abs(way.y) ? sideways : upwards; }

    void OnPointerEnter(const PointerEvent&) override { Say("enter"); }
    void OnPointerExit(const PointerEvent&) override { Say("exit"); }
    void OnPointerDown(const PointerEvent&) override {
        Say("down");
        if (onDown) onDown();
    }
    void OnPointerUp(const PointerEvent& event) override { Say(event.isDragging ? "up!" : "up"); }
    void OnPointerClick(const PointerEvent&) override { Say("click"); }
    void OnInitializePotentialDrag(const PointerEvent&) override { Say("potential"); }
    void OnBeginDrag(const PointerEvent&) override { Say("begin"); }
    void OnDrag(const PointerEvent&) override { Say("drag"); }
    void OnEndDrag(const PointerEvent&) override { Say("end"); }
    void OnDrop(const PointerEvent& event) override { Say("drop-of-" + event.dragged->Name()); }
    void OnSelect() override { Say("select"); }
    void OnDeselect() override { Say("deselect"); }
    void OnSubmit() override { Say("submit"); }

private:
    BOUND(Listener)
    void Say(const std::string& what) { events += Name() + ":" + what + " "; }
};
BIND(Listener)

class TouchRouterTest : public UITest {
protected:
    TouchRouterTest() { events.clear(); }
    Handle<Listener> Listen(const std::string& name, Rect place, Handle<SceneObject> parent = nullptr) {
        return Add(name, place, parent)->AddComponent<Listener>();
    }
    std::string Take() { return std::exchange(events, {}); }
};

TEST_F(TouchRouterTest, ReturnPressesOnlyWhatAFingerCouldPress) {
    const auto button = Listen("button", {0, 0, 100, 100});
    button->keys = true;
    const auto isPressed = [&] {
        engine.Frame(1);
        Take();
        Input::Current().PutKey("Return", true);
        Step();
        Input::Current().PutKey("Return", false);
        Step();
        return Take() == "button:submit ";
    };
    Tap({50, 50});
    EXPECT_TRUE(isPressed());
    const auto window = Listen("window", {0, 0, 1000, 1000});
    EXPECT_FALSE(isPressed()) << "behind a window";
    window->Owner().SetActive(false);
    {
        const TouchHold hold;
        EXPECT_FALSE(isPressed()) << "while the player has to wait";
    }
    EXPECT_TRUE(isPressed());
}

TEST_F(TouchRouterTest, AFingerThatRollsOverAnEdgePressesWhatItHasAimedAt) {
    Listen("word", {0, 0, 100, 30});
    const auto news = Listen("news", {0, 0, 100, 20});
    const struct {
        const char* what;
        Vector2 roll;
        bool isCovered, isPressed;
    } cases[] = {
        {"it rolls", {0, 15}, false, true},
        {"it leaves", {0, 25}, false, false},
        {"something else has come there", {0, 10}, true, false},
    };
    for (const auto& test : cases) {
        news->Owner().SetActive(false);
        Down({50, 18});
        news->Owner().SetActive(test.isCovered);
        Move(Vector2(50, 18) + test.roll / 2.f);
        Up(Vector2(50, 18) + test.roll);
        EXPECT_EQ(Take().find("click") != std::string::npos, test.isPressed) << test.what;
    }
}

TEST_F(TouchRouterTest, EventsComeInTheirOrder) {
    const auto card = Listen("card", {0, 0, 100, 100}), field = Listen("field", {500, 0, 100, 100});
    card->drag = field->drop = true;

    Tap({50, 50});
    EXPECT_EQ(Take(), "card:enter card:down card:potential card:up card:click card:exit ");

    Down({50, 50});
    Move({55, 50});  // a small roll isn't a drag
    Take();
    Move({90, 50});
    EXPECT_EQ(Take(), "card:begin card:drag ");
    Move({550, 50});
    EXPECT_EQ(Take(), "card:exit field:enter card:drag ");
    Move({50, 50});
    EXPECT_EQ(Take(), "field:exit card:enter card:drag ");
    Move({550, 50});
    Take();
    Up({560, 50});
    EXPECT_EQ(Take(), "card:drag card:up! field:drop-of-card card:end field:exit ");
    Step(3);
    EXPECT_EQ(Take(), "");
}

TEST_F(TouchRouterTest, ADragTakesThePressFromWhatLiesInside) {
    const auto list = Listen("list", {0, 0, 500, 500});
    list->press = false;
    list->drag = true;
    const auto cell = Listen("cell", {0, 0, 500, 100}, &list->Owner());

    Down({50, 50});
    Take();
    Move({50, 90});
    EXPECT_EQ(Take(), "cell:up! list:begin list:drag ");
    Up({50, 90});
    EXPECT_EQ(Take(), "list:end cell:exit list:exit ");
}

TEST_F(TouchRouterTest, ADragGoesToTheNearestThatWantsItsDirection) {
    const auto outer = Listen("outer", {0, 0, 500, 500});
    const auto inner = Listen("inner", {0, 0, 500, 500}, &outer->Owner());
    for (const auto& list : {outer, inner}) {
        list->press = false;
        list->drag = true;
    }
    outer->sideways = inner->upwards = false;
    const struct {
        Vector2 way;
        std::string begins;
    } cases[] = {{{50, 10}, "inner"}, {{10, 50}, "outer"}};
    for (const auto& test : cases) {
        Down({50, 50});
        Take();
        Move(Vector2(50) + test.way);
        EXPECT_EQ(Take(), test.begins + ":begin " + test.begins + ":drag ");
        Up(Vector2(50) + test.way);
    }
    outer->drag = false;  // if no other object takes the drag, the inner one gets it in any direction
    Down({50, 50});
    Take();
    Move({50, 90});
    EXPECT_EQ(Take(), "inner:begin inner:drag ");
}

TEST_F(TouchRouterTest, WhoIsHiddenHearsNothingMore) {
    const auto card = Listen("card", {0, 0, 100, 100});
    card->drag = true;
    card->onDown = [&] { card->Owner().SetActive(false); };
    Down({50, 50});
    EXPECT_EQ(Take(), "card:enter card:down ");
    Move({90, 50});
    Up({90, 50});
    EXPECT_EQ(Take(), "");

    card->Owner().SetActive(true);
    card->onDown = [&] { card->Owner().DestroyNow(); };
    Tap({50, 50});
    EXPECT_EQ(Take(), "card:enter card:down ");
}

TEST_F(TouchRouterTest, TheSelectedObjectIsToldBeforeThePressElsewhere) {
    Listen("name", {0, 0, 100, 100})->keys = true;
    Listen("send", {200, 0, 100, 100});
    Tap({50, 50});
    EXPECT_EQ(TouchRouter::Current().Selected()->Name(), "name");
    Take();
    Down({250, 50});
    EXPECT_EQ(Take(), "send:enter name:deselect send:down ");
    EXPECT_FALSE(TouchRouter::Current().Selected());
}

TEST_F(TouchRouterTest, TheSwitchKeepsTouchesFromEverything) {
    Listen("card", {0, 0, 100, 100});
    Tap({50, 50});
    Take();
    EXPECT_TRUE(TouchRouter::Current().IsOverUI());  // the pointer stays where the finger was
    std::optional<TouchHold> hold(std::in_place);
    EXPECT_FALSE(TouchRouter::Current().IsOverUI());
    Tap({50, 50});
    EXPECT_EQ(Take(), "");
    Down({50, 50});
    hold.reset();
    Up({50, 50});
    EXPECT_EQ(Take(), "card:enter card:exit ");
}

TEST_F(TouchRouterTest, BodiesInSpaceArePressedWhereNoCanvasIsInTheWay) {
    const auto eye = SceneObject::Create("eye");
    eye->SetTag("MainCamera");
    eye->AddComponent<Camera>();
    eye->SetPosition({0, 0, -10});
    const auto house = SceneObject::Create("house");
    house->AddComponent<BoxCollider>();
    house->AddComponent<Listener>();
    Step();

    Tap({540, 540});
    EXPECT_EQ(Take(), "house:enter house:down house:up house:click house:exit ");
    Down({540, 540});
    Take();
    Up({900, 900});  // the finger lifts beside the house
    EXPECT_EQ(Take(), "house:exit house:up ");
    Down({540, 540});
    engine.Frame(5);
    Take();
    Up({540, 540});
    EXPECT_EQ(Take(), "house:up house:exit ") << "a long press is no tap";
    Listen("window", {0, 0, 1080, 1080});
    Tap({540, 540});
    EXPECT_EQ(Take(), "window:enter window:down window:up window:click window:exit ");
}

}  // namespace
