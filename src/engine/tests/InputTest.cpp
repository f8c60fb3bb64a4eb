#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace {

class InputTest : public testing::Test {
protected:
    InputTest() { Clock::SetManual(1000); }
    std::string TouchesOfNextFrame() {
        engine.Frame(0.1);
        std::string text;
        for (const Touch& touch : input.Touches())
            text += fmt::format("{}{}{},{} ", touch.finger, "bmsec"[static_cast<int>(touch.phase)], touch.position.x,
                                touch.delta.x);
        return text;
    }

    std::string TypedText() const {
        std::string text;
        for (const Keystroke& stroke : input.Keystrokes()) text += stroke.text;
        return text;
    }

    Engine engine;
    Input& input = Input::Current();
};

TEST_F(InputTest, EveryBeginningAndEndIsSeenEvenWithinOneFrame) {
    input.PutTouch(0, TouchPhase::Began, {10, 0});
    input.PutTouch(0, TouchPhase::Moved, {20, 0});
    input.PutTouch(0, TouchPhase::Moved, {25, 0});
    input.PutTouch(0, TouchPhase::Ended, {25, 0});
    input.PutTouch(0, TouchPhase::Began, {50, 0});
    EXPECT_EQ(TouchesOfNextFrame(), "0b10,0 ");
    EXPECT_EQ(TouchesOfNextFrame(), "0e25,15 ");
    EXPECT_EQ(TouchesOfNextFrame(), "0b50,0 ");
    EXPECT_EQ(TouchesOfNextFrame(), "0s50,0 ");
    EXPECT_EQ(input.PointerPosition().x, 50);
}

TEST_F(InputTest, OnlyTheFirstFingerCountsWithoutMultiTouch) {
    input.PutTouch(0, TouchPhase::Began, {10, 0});
    input.PutTouch(1, TouchPhase::Began, {90, 0});
    EXPECT_EQ(TouchesOfNextFrame(), "0b10,0 1b90,0 ");
    input.isMultiTouch = false;
    EXPECT_EQ(TouchesOfNextFrame(), "0s10,0 1c90,0 ");
    input.PutTouch(1, TouchPhase::Ended, {90, 0});
    input.PutTouch(2, TouchPhase::Began, {70, 0});
    EXPECT_EQ(TouchesOfNextFrame(), "0s10,0 ");
    input.PutTouch(0, TouchPhase::Ended, {10, 0});
    input.PutTouch(3, TouchPhase::Began, {30, 0});
    EXPECT_EQ(TouchesOfNextFrame(), "0e10,0 3b30,0 ");
}

TEST_F(InputTest, AThumbThatHoldsTheDeviceLeavesTheScreenToTheNextFinger) {
    const struct {
        const char* what;
        Vector2 place, moved;
        double rests;
        bool isThumb;
    } cases[] = {
        {"a thumb", {30, 500}, {35, 500}, 1, true},
        {"two fingers at once", {30, 500}, {30, 500}, 0.2, false},
        {"one that drags", {30, 500}, {90, 500}, 1, false},
        {"one in the middle", {500, 500}, {500, 500}, 1, false},
    };
    for (const auto& test : cases) {
        input.PutTouch(0, TouchPhase::Began, test.place);
        engine.Frame(test.rests);
        input.PutTouch(0, TouchPhase::Moved, test.moved);
        engine.Frame(test.rests);
        EXPECT_TRUE(input.Touches()[0].IsDown()) << test.what << ", alone";
        input.PutTouch(1, TouchPhase::Began, {700, 500});
        engine.Frame(0.03);
        engine.Frame(0.03);
        EXPECT_EQ(input.Touches().size(), test.isThumb ? 1 : 2) << test.what;
        EXPECT_EQ(input.Touches().back().isAlone, test.isThumb) << test.what;
        for (const int finger : {0, 1}) input.PutTouch(finger, TouchPhase::Ended, test.moved);
        engine.Frame(0.03);
        engine.Frame(0.03);
    }
}

TEST_F(InputTest, NothingStaysHeldInTheBackground) {
    input.PutTouch(0, TouchPhase::Began, {10, 0});
    input.PutKey("A", true);
    engine.Frame(0.1);
    engine.Pause(true);
    EXPECT_EQ(TouchesOfNextFrame(), "0c10,0 ");
    EXPECT_TRUE(input.IsKeyReleased("A"));
    EXPECT_FALSE(input.IsAnyKeyDown());

    input.PutText("a");
    input.PutTouch(1, TouchPhase::Began, {20, 0});
    input.PutKey("B", true);
    engine.Pause(true);
    for (const char* touches : {"", "1b20,0 ", "1c20,0 ", ""}) EXPECT_EQ(TouchesOfNextFrame(), touches);
    EXPECT_FALSE(input.IsAnyKeyDown()) << "they had not been seen yet";
}

TEST_F(InputTest, KeysAndTextKeepTheirOrder) {
    input.PutText("ab");
    input.PutKey("Backspace", true);
    input.PutKey("Backspace", true);  // a held key repeats
    input.PutText("c");
    input.PutKey("Backspace", false);
    engine.Frame(0.1);
    std::string strokes;
    for (const Keystroke& stroke : input.Keystrokes()) strokes += stroke.key + stroke.text + " ";
    EXPECT_EQ(strokes, "ab Backspace Backspace c ");
    EXPECT_EQ(TypedText(), "abc");
    EXPECT_TRUE(input.IsKeyPressed("Backspace") && input.IsKeyDown("Backspace"));
    engine.Frame(0.1);
    EXPECT_TRUE(input.IsKeyReleased("Backspace") && !input.IsKeyDown("Backspace"));
    EXPECT_TRUE(TypedText().empty());
}

TEST_F(InputTest, WhatIsTypedInOneFrameArrivesInIt) {
    for (const char* key : {"o", "n", "e", "Backspace", "Backspace", "x"}) {
        input.PutKey(key, true);
        if (key[1] == 0) input.PutText(key);
        input.PutKey(key, false);
    }
    engine.Frame(0.1);
    EXPECT_EQ(TypedText(), "one");
    EXPECT_EQ(input.Keystrokes().back().key, "Backspace");
    engine.Frame(0.1);
    EXPECT_EQ(input.Keystrokes().front().key, "Backspace") << "the second one is another press";
    EXPECT_TRUE(input.IsKeyReleased("o") && input.IsKeyPressed("Backspace"));
    EXPECT_EQ(TypedText(), "x");
    engine.Frame(0.1);
    EXPECT_FALSE(input.IsAnyKeyDown());
}

TEST_F(InputTest, AFingerThatMovesWhileAKeyRepeatsDoesNotFallBehind) {
    input.PutTouch(0, TouchPhase::Began, {10, 0});
    engine.Frame(0.1);
    for (const float x : {20, 30, 40}) {
        input.PutKey("A", true);
        input.PutTouch(0, TouchPhase::Moved, {x, 0});
    }
    input.PutTouch(0, TouchPhase::Ended, {50, 0});
    EXPECT_EQ(TouchesOfNextFrame(), "0m40,30 ");
    EXPECT_EQ(TouchesOfNextFrame(), "0e50,10 ");
}

class Window : public Component {
public:
    void OnChoose(int number) { said += fmt::format("choose {} ", number); }
    void OnClose() { said += "close "; }
    std::string said;

private:
    BOUND(Window)
};
BIND(Window, OnChoose, OnClose)

TEST_F(InputTest, ABoundCallFindsTheNearestComponentWithTheOperation) {
    const auto outer = SceneObject::Create("outer"), inner = SceneObject::Create("inner", outer);
    const auto far = outer->AddComponent<Window>(), near = inner->AddComponent<Window>();
    const auto control = SceneObject::Create("control", inner)->AddComponent<Window>();
    control->Owner().SetParent(inner);
    BoundCalls calls(4);
    calls[0].operation = "OnChoose";  // a call without arguments gets the control's value
    calls[1].operation = "OnChoose";
    calls[1].arguments = {7};
    calls[2].operation = "OnClose";
    calls[2].target = far;
    calls[3].operation = "OnClose";
    calls[3].isOn = false;
    RunCalls(calls, *near, 2.0f);
    EXPECT_EQ(near->said, "choose 2 choose 7 ");
    EXPECT_EQ(far->said, "close ");

    std::string logged;
    const auto sink = SetLogSink([&](LogLevel, std::string_view line) { logged = line; });
    calls[0].operation = "OnVanish";
    calls[0].Run(*control);
    SetLogSink(sink);
    EXPECT_NE(logged.find("outer/inner/control"), std::string::npos) << logged;
    EXPECT_NE(logged.find("OnVanish"), std::string::npos) << logged;
}

}  // namespace
