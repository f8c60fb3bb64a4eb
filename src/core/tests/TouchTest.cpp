/*
 * Plays finger movements through the input system and checks who hears of them and in which order.
 * A touch goes from Input through the touch manager and the entity controller to the houses under
 * the finger, nearest first, and then to the camera unless a house takes it. Each of them adds a
 * word to one shared string, which a test reads and empties with Happened. Touch holds, pushed
 * input states and the button can each stop a touch on its way.
 */
#include <gtest/gtest.h>

#include "core/CursorManager.h"
#include "core/CursorObject.h"
#include "core/EntityTouchController.h"
#include "core/OvrenEntityRep.h"
#include "core/OvrenEventManager.h"
#include "engine/input/TouchHold.h"
#include "core/ZNGameState.h"
#include "core/ZNTouchManager.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Assets.h"
#include "engine/input/TouchRouter.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/tests/Flick.h"
#include "tests/support/AutoPlayer.h"

namespace {

// The record of all listeners in the order they were called. The fixture clears it after setting
// up, because it outlives a single test.
std::string happened;

// Gestures such as drags yield an empty word, so listeners can pass in whatever they get. Taps and
// holds are in capitals so that a search for TAP finds nothing else.
std::string Word(const ZNGestureEvent& gesture) {
    if (gesture.Is<ZNFingerDownEvent>()) return "down ";
    if (gesture.Is<ZNFingerUpEvent>()) return "up ";
    return gesture.Is<ZNTapEvent>() ? "TAP " : gesture.Is<ZNHoldEvent>() ? "HOLD " : "";
}

class House : public OvrenEntityRep {
public:
    bool takesTaps = true;
    // The call is recorded before the answer is given, so a house that refuses a tap still shows
    // up. Returning false for other gestures lets a down or up travel on to the next house and the
    // camera.
    bool OnTouch(const ZNGestureEvent& gesture) override {
        OvrenEntityRep::OnTouch(gesture);
        happened += Name() + "-" + Word(gesture);
        return takesTaps && gesture.Is<ZNTapEvent>();
    }

private:
    BOUND(House)
};
BIND(House)

class MapCamera : public Component, public IGestureListener {
public:
    Vector2 way{0};
    float zoom = 0;
    // The end of a gesture is noted besides its word, since drags and pinches have no word of
    // their own. Movements are added up, so a test can compare the whole distance however many
    // frames it took.
    bool HandleGesture(const ZNGestureEvent& gesture) override {
        happened += Word(gesture);
        if (gesture.Phase == GesturePhase::End) happened += "end ";
        if (const auto* drag = gesture.As<ZNDragEvent>()) way += drag->Delta;
        if (const auto* pinch = gesture.As<ZNPinchEvent>()) zoom += pinch->DistanceDelta;
        return true;
    }

private:
    BOUND(MapCamera)
};
BIND(MapCamera)

// Tests with a camera that looks at two houses, one behind the other. A button lies beside them on the screen.
class TouchTest : public testing::Test {
protected:
    TouchTest() {
        Clock::SetManual(1000);
        Screen::SetSize(1920, 1080);
        const auto object = SceneObject::Create("camera");
        object->SetTag("MainCamera");
        object->AddComponent<Camera>();
        camera = object->AddComponent<MapCamera>();
        near = AddHouse("near", 10);
        far = AddHouse("far", 20);

        const auto canvas = SceneObject::Create("Canvas");
        canvas->AddComponent<Canvas>();
        button = SceneObject::Create("button", canvas);
        button->AddComponent<Image>();
        button->Rect()->SetAnchoredPosition({300, 0});

        // The input system has to exist before the touch manager joins it with IntoInputSystem
        // below.
        Assets::Current().Get<Template>("System/InputSystem")->Instantiate();
        const auto root = SceneObject::Create("GameRoot");
        touches = root->AddComponent<ZNTouchManager>();
        root->AddComponent<EntityTouchController>();
        touches->playState = state = root->AddComponent<ZNGameState>();
        touches->IntoInputSystem();
        // One frame lets the new objects start. Whatever they record in it is thrown away, so each
        // test begins with an empty string.
        player.Step();
        happened.clear();
    }
    Handle<House> AddHouse(const std::string& name, float distance) {
        const auto object = SceneObject::Create(name);
        object->SetLayer(Layers::Find("Entities"));
        object->SetPosition({0, 0, distance});
        object->AddComponent<SphereCollider>();
        object->AddComponent<ZNTouchDelegate>();
        return object->AddComponent<House>();
    }
    // Each change of a finger gets a frame of its own, so that a press and its release are never
    // seen as one.
    void Finger(TouchPhase phase, Vector2 point, int finger = 0) {
        Input::Current().PutTouch(finger, phase, point);
        player.Step();
    }
    // Reading also empties the record, so the next expectation covers only what happened since.
    static std::string Happened() { return std::exchange(happened, ""); }
    // The houses lie in the middle of the 1920 x 1080 screen. The button is 300 to the right, 960
    // + 300 = 1260, and the ground point meets neither.
    static constexpr Vector2 kHouses{960, 540}, kButton{1260, 540}, kGround{500, 300};

    // Declared first, and so destroyed last, after the handles and the player that rely on it.
    Engine engine;
    AutoPlayer player;
    Handle<MapCamera> camera;
    Handle<House> near, far;
    Handle<SceneObject> button;
    Handle<ZNGameState> state;
    Handle<ZNTouchManager> touches;
};

TEST_F(TouchTest, ATapReachesTheNearestThingThatTakesIt) {
    struct Tutorial : Object {
        void Hear(const Value& thing) { touched.push_back(thing.As<Handle<OvrenEntityRep>>()->Name()); }
        std::vector<std::string> touched;
    } tutorial;
    OvrenEventManager::RegisterMessage(EventName::Click_Block, &tutorial, &Tutorial::Hear);
    Finger(TouchPhase::Began, kHouses);
    Finger(TouchPhase::Ended, kHouses + Vector2(25, 0));
    EXPECT_EQ(Happened().find("TAP"), std::string::npos);  // the finger has moved too far for a tap
    Finger(TouchPhase::Began, kHouses);
    // This way is about 18 pixels long, the root of 100 + 225, against 25 above. A drag, too,
    // begins only after 20.
    Finger(TouchPhase::Ended, kHouses + Vector2(10, -15));  // the finger has only rolled, which still counts as a tap
    EXPECT_EQ(Happened(), "near-down far-down down near-up far-up up near-TAP ");
    EXPECT_EQ(tutorial.touched.back(), "near");

    near->takesTaps = false;
    // The near house now refuses, so the tap goes on to the far one, which takes it before the
    // camera hears of it.
    player.Tap(kHouses);
    EXPECT_EQ(Happened(), "near-down far-down down near-up far-up up near-TAP far-TAP ");
    far->Owner().SetActive(false);
    // With the far house gone, refused gestures reach the camera. A long press gives a hold and,
    // on release, still a tap.
    player.Hold(kHouses, 0.8);
    EXPECT_EQ(Happened(), "near-down down near-HOLD HOLD near-up up near-TAP TAP ");
}

TEST_F(TouchTest, ADragBelongsToWhatTheFingerCameDownOn) {
    player.Drag(kGround, kGround + Vector2(300, 0));
    EXPECT_EQ(Happened(), "down up end ");
    // The first 20 pixels decide that this is a drag and are not passed on, so 280 of the 300
    // arrive.
    EXPECT_NEAR(camera->way.x, 300 - 20, 2);
    camera->way = Vector2(0);
    player.Drag(kGround, kButton);
    // The finger is lifted over the button, so the scene hears no up. The drag must still end, or
    // the camera would go on waiting for it.
    EXPECT_EQ(Happened(), "down end ");
    EXPECT_NEAR(glm::length(camera->way), glm::distance(kGround, kButton) - 20, 2) << "it goes on over the button";
    // A gesture that begins on the button doesn't reach the scene.
    player.Drag(kButton, kGround);
    player.Tap(kButton);
    Flick(kButton, kGround - kButton, /*frame=*/0.2);
    EXPECT_EQ(Happened(), "");
    // At a low frame rate a flick can end before the game has seen the finger move. It must still move the camera.
    camera->way = Vector2(0);
    Flick(kGround, {300, 0}, /*frame=*/0.2);
    EXPECT_EQ(Happened(), "down up end ");
    EXPECT_NEAR(camera->way.x, 280, 2);
}

TEST_F(TouchTest, APinchZoomsAndTheFingerThatStaysDoesNothing) {
    Finger(TouchPhase::Began, {860, 300});
    Finger(TouchPhase::Began, {1060, 300}, 1);
    Finger(TouchPhase::Moved, {1160, 300}, 1);
    Finger(TouchPhase::Moved, {1260, 300}, 1);
    // The fingers are 200 apart at first and 400 at last. As with a drag, the first 20 pixels of
    // the change are lost.
    EXPECT_NEAR(camera->zoom, 200 - 20, 0.1);
    Finger(TouchPhase::Ended, {1260, 300}, 1);
    // The finger that stays moves 360 pixels. Nothing of that may count as a drag, because its
    // gesture ended with the pinch.
    Finger(TouchPhase::Moved, {500, 300});
    Finger(TouchPhase::Ended, {500, 300});
    EXPECT_EQ(camera->way, Vector2(0));
    EXPECT_EQ(Happened(), "down down end ");
    player.Tap(kGround);
    EXPECT_EQ(Happened(), "down up TAP ");
}

TEST_F(TouchTest, APinchBelongsToWhatTheFirstFingerCameDownOn) {
    // Both fingers move, the first one right across the screen. From the ground to the button
    // their distance grows from about 502 to 574, and less the first 20 this leaves about 53, just
    // above the 50 expected below.
    const auto zoomFrom = [&](Vector2 first, Vector2 end) {
        camera->zoom = 0;
        Finger(TouchPhase::Began, first);
        Finger(TouchPhase::Began, {960, 100}, 1);
        Finger(TouchPhase::Moved, end);
        Finger(TouchPhase::Moved, {960, 50}, 1);
        for (const int finger : {0, 1}) Finger(TouchPhase::Ended, end, finger);
        return camera->zoom;
    };
    EXPECT_GT(zoomFrom(kGround, kButton), 50) << "it goes on over the button";
    EXPECT_EQ(zoomFrom(kButton, kGround), 0);
}

TEST_F(TouchTest, AFingerThatClosedAWindowDoesNotTapWhatWasBehindIt) {
    Finger(TouchPhase::Began, kButton);
    // The button disappears under the finger, as a window does when it is closed. The release
    // still belongs to the press on the button and must not reach the scene.
    button->SetActive(false);
    Finger(TouchPhase::Ended, kButton);
    EXPECT_EQ(Happened(), "");
    player.Tap(kButton);
    EXPECT_EQ(Happened(), "down ") << "the second half of a double tap";
    // Half a second is enough for the next tap on the same spot to count as a new one.
    player.Wait(0.5);
    player.Tap(kButton);
    EXPECT_EQ(Happened(), "down up TAP ");

    std::optional<TouchHold> flight(std::in_place, TouchHold::Of::Scene);
    button->SetActive(true);
    player.Tap(kButton);
    button->SetActive(false);
    flight.reset();  // the camera's flight ends, as if the tap on the button had skipped it
    // This is about 27 pixels from the button and still counts as the same spot, so the tap is
    // swallowed. The ground point is far enough away to be tapped at once.
    player.Tap(kButton + Vector2(25, 10));
    EXPECT_EQ(Happened(), "down ");
    player.Tap(kGround);
    EXPECT_EQ(Happened(), "down up TAP ") << "what lies elsewhere is meant";
    // The hold lasts to the end of the test, so even a press on the empty spot leaves no trace in
    // the scene.
    const TouchHold hold(TouchHold::Of::Scene);
    player.Tap(kButton);
    EXPECT_EQ(Happened(), "");
}

TEST_F(TouchTest, TheLastHoldGivesTheTouchesBack) {
    // The two holds overlap and block different things: the first switches the router off, the
    // second keeps touches from the scene alone. Ending one must not undo the other, so the router
    // is on again while the ground is still silent.
    std::optional<TouchHold> window(std::in_place), flight(std::in_place, TouchHold::Of::Scene);
    player.Tap(kGround);
    EXPECT_FALSE(TouchRouter::IsOn());
    window.reset();
    player.Tap(kGround);
    EXPECT_TRUE(TouchRouter::IsOn());
    EXPECT_EQ(Happened(), "");
    flight.reset();
    player.Tap(kGround);
    EXPECT_EQ(Happened(), "down up TAP ");
}

// Takes all gestures, and captures the rest of each gesture that it has taken.
struct Grabber : InputSystem::InputState {
    InputSystem::StateStack* OnRawInput(InputSystem::InputType type, const Touch&) override {
        // Only the release is noted, which gives one word for each gesture however many events it
        // has.
        if (type == InputSystem::InputType::UP) happened += "grabbed ";
        return kTaken;
    }
    bool capture() const override { return true; }
};

TEST_F(TouchTest, APressDuringAHoldTapsNothingAfterIt) {
    player.Drag(kGround, kGround + Vector2(300, 0));
    std::optional<TouchHold> hold(std::in_place);
    Finger(TouchPhase::Began, kHouses);
    hold.reset();
    // What the press itself recorded is of no interest here. Only the release, which comes after
    // the hold has ended, must not turn into a tap.
    Happened();
    Finger(TouchPhase::Ended, kHouses);
    EXPECT_EQ(Happened().find("TAP"), std::string::npos);
}

TEST_F(TouchTest, AStateOnTopComesFirstUntilItIsPopped) {
    InputSystem& input = *InputSystem::Instance();
    // Disable returns the state that it put on top, and Enable needs this very state to take it
    // away again.
    const auto dummy = input.Disable();
    player.Tap(kGround);
    EXPECT_EQ(Happened(), "");
    input.Enable(dummy);
    player.Tap(kGround);
    EXPECT_EQ(Happened(), "down up TAP ");

    const auto custom = MakeRef<InputSystem::CustomizedInputState>();
    // The grabber sits in the inner stack of the pushed state, so it gets touches through that
    // state. The last state is therefore the custom one and not the grabber.
    custom->customStack.value.push_front(MakeRef<Grabber>());
    input.PushState(custom);
    player.Tap(kGround);
    EXPECT_EQ(Happened(), "grabbed ");
    EXPECT_EQ(input.lastState().Get(), custom.Get());
    input.PopState(custom);

    input.PushState(MakeRef<Grabber>());
    Finger(TouchPhase::Began, kGround);
    input.Disable();  // blocks new gestures, but not the gesture of this finger, which has begun already
    Finger(TouchPhase::Ended, kGround);
    EXPECT_EQ(Happened(), "grabbed ");
}

TEST_F(TouchTest, OthersHearOfGesturesThatTheSceneDoesNotGet) {
    int taps = 0;
    // The listener is added to the manager's own event, apart from the path to houses and camera.
    // Switching off ProcessInput cuts that path, but the event is still raised.
    ZNTouchManager::Gesture.Add(state.Get(), [&](const ZNGestureEvent& gesture) { taps += gesture.Is<ZNTapEvent>(); });
    touches->ProcessInput = false;
    player.Tap(kGround);
    EXPECT_EQ(Happened(), "");
    EXPECT_EQ(taps, 1);
}

TEST_F(TouchTest, ADelegateAsksItsBehavioursInTheirOrder) {
    near->takesTaps = false;
    const auto delegate = near->GetComponent<ZNTouchDelegate>();
    // The empty entry is skipped, the near house refuses and the far one takes the tap, so the
    // last entry is never asked.
    delegate->TouchBehaviors = {nullptr, near, far, near};
    EXPECT_TRUE(EntityTouchController::HandleGestureOnObject(ZNTapEvent(), near->Owner()));
    EXPECT_EQ(Happened(), "near-TAP far-TAP ");
    delegate->SetEnabled(false);
    EXPECT_FALSE(EntityTouchController::HandleGestureOnObject(ZNTapEvent(), near->Owner()));
}

TEST_F(TouchTest, OneCanAskWhatLiesUnderAFinger) {
    ZNDragEvent drag;
    drag.Position = kHouses;
    drag.Phase = GesturePhase::InProgress;
    // The far house counts as hit although the near one stands in front of it.
    EXPECT_TRUE(EntityTouchController::GestureHitsObject(drag, far->Owner()));
    EXPECT_FALSE(EntityTouchController::GestureHitsObject(drag, camera->Owner()));
    // A gesture that has ended hits nothing, even at a point where both houses lie.
    drag.Phase = GesturePhase::End;
    EXPECT_FALSE(EntityTouchController::GestureHitsAnyObject(drag));
    drag = {};
    drag.Position = kGround;
    EXPECT_FALSE(EntityTouchController::GestureHitsAnyObject(drag));
}

TEST_F(TouchTest, TheMostImportantPointerWins) {
    const auto manager = Template::Parse(R"(<object><CursorManager>
        <cursor tag="attack"/><cursor tag="hand"/><cursor tag="arrow"/></CursorManager></object>)",
                                         "cursor.xml")
                             ->Instantiate()
                             ->GetComponent<CursorManager>();
    const auto pointerAfter = [&](std::initializer_list<const char*> wishes) {
        // The order in the template decides, not the order of the wishes, so attack beats hand
        // either way. Wishes last for one frame, and without any the pointer falls back to the
        // last entry.
        for (const char* wish : wishes) manager->CursorSet(wish);
        player.Step();
        return manager->Shown();
    };
    EXPECT_EQ(pointerAfter({"hand", "attack"}), "attack");
    EXPECT_EQ(pointerAfter({"attack", "hand"}), "attack");
    EXPECT_EQ(pointerAfter({}), "arrow");
}

TEST_F(TouchTest, TheGroundIsFoundBelowAPoint) {
    camera->Owner().SetPosition({5, 10, 0});
    camera->Owner().SetAngles({90, 0, 0});
    // The camera looks straight down from (5, 10, 0), so the ray through the middle of the screen
    // meets the height 1 at (5, 1, 0).
    const Vector3 point = ZNTouchManager::GroundPositionFromScreenAndYOffGround({960, 540}, 1);
    EXPECT_NEAR(glm::length(point - Vector3(5, 1, 0)), 0, 0.001);
    camera->Owner().SetAngles({-90, 0, 0});
    // Looking up, the ray never meets the ground, and the result is the zero vector. A caller
    // can't tell this from a hit at the origin.
    EXPECT_EQ(ZNTouchManager::GroundPositionFromScreenAndYOffGround({960, 540}), Vector3(0));
}

TEST_F(TouchTest, AManagerWithDetectorsOfItsOwnHearsOfHoversAndStopsTaps) {
    // The shared input is blocked, so what is heard below comes from the detectors on the new
    // object.
    InputSystem::Instance()->Disable();
    const auto direct = Template::Parse(R"(<object><FingerHoverDetector/><TapDetector/>
        <ZNTouchManager fingerHoverDetector="this" tapDetector="this"/></object>)",
                                        "touches.xml")
                            ->Instantiate()
                            ->GetComponent<ZNTouchManager>();
    direct->playState = state;
    std::string heard;
    ZNTouchManager::Gesture.Add(direct.Get(), [&](const ZNGestureEvent& gesture) {
        const auto* hover = gesture.As<ZNFingerHoverEvent>();
        heard += !hover ? Word(gesture) : hover->hoverPhase == HoverPhase::Enter ? "enter " : "exit ";
    });
    const auto tap = [&] {
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) Finger(phase, kHouses);
        // One more frame after the release gives the hover time to end, so that its exit is part
        // of this tap.
        player.Step();
        return std::exchange(heard, "");
    };
    player.Step();
    const std::string all = tap();
    // Only the presence of the words is checked, not their order.
    for (const char* word : {"enter", "exit", "TAP"}) EXPECT_NE(all.find(word), std::string::npos) << all;
    // Unlike the manager that joined the input system, one with its own detectors tells nobody of
    // a gesture while this is off.
    direct->ProcessInput = false;
    EXPECT_EQ(tap(), "");
}

}  // namespace
