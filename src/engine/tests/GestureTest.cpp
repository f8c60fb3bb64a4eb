#include "engine/input/FingerDetectors.h"
#include "engine/input/GestureDetectors.h"
#include "engine/tests/UITest.h"

namespace {

class Refusal : public GestureVeto {
public:
    bool CanBegin(const Gesture& gesture, std::span<const Touch>) override {
        return !dynamic_cast<const DragGesture*>(&gesture);
    }

private:
    BOUND(Refusal)
};
BIND(Refusal)

class GestureTest : public UITest {
protected:
    GestureTest() {
        const auto object = SceneObject::Create("detectors");
        up = object->AddComponent<FingerUpDetector>();
        tap = object->AddComponent<TapDetector>();
        doubleTap = object->AddComponent<TapDetector>();
        doubleTap->requiredTaps = 2;
        press = object->AddComponent<LongPressDetector>();
        drag = object->AddComponent<DragDetector>();
        pinch = object->AddComponent<PinchDetector>();
        twist = object->AddComponent<TwistDetector>();
        swipe = object->AddComponent<SwipeDetector>();
        const auto phase = [](const ContinuousGesture& gesture) { return "sue"[static_cast<int>(gesture.phase)]; };
        using std::lround;
        up->onFingerUp.Add([this](const Touch&) { seen += "up "; });
        tap->onTap.Add([this](const TapGesture&) { seen += "tap "; });
        doubleTap->onTap.Add([this](const TapGesture&) { seen += "double "; });
        press->onLongPress.Add([this](const LongPressGesture&) { seen += "press "; });
        swipe->onSwipe.Add([this](const SwipeGesture& g) { seen += fmt::format("swipe{} ", lround(g.way.x)); });
        drag->onDrag.Add([=, this](const DragGesture& g) {
            seen += fmt::format("drag-{}{}/{} ", phase(g), lround(g.delta.x), lround(g.totalMove.x));
        });
        pinch->onPinch.Add([=, this](const PinchGesture& g) {
            seen += fmt::format("pinch-{}{}/{} ", phase(g), lround(g.delta), lround(g.gap));
        });
        twist->onTwist.Add([=, this](const TwistGesture& g) {
            seen += fmt::format("twist-{}{}/{} ", phase(g), lround(g.delta), lround(g.total));
        });
    }
    // Applies these changes of fingers in one frame, runs all detectors and returns what they have reported.
    std::string After(std::initializer_list<Touch> changes, double seconds = 0.1) {
        for (const Touch& change : changes) Input::Current().PutTouch(change.finger, change.phase, change.position);
        engine.Frame(seconds);
        up->Advance();
        for (const auto& detector : up->Owner().GetComponents<GestureDetector>()) detector->Advance();
        return std::exchange(seen, {});
    }
    static constexpr auto kDown = TouchPhase::Began, kMove = TouchPhase::Moved, kUp = TouchPhase::Ended;

    Handle<FingerUpDetector> up;
    Handle<TapDetector> tap, doubleTap;
    Handle<LongPressDetector> press;
    Handle<DragDetector> drag;
    Handle<PinchDetector> pinch;
    Handle<TwistDetector> twist;
    Handle<SwipeDetector> swipe;
    std::string seen;
};

TEST_F(GestureTest, TapsAreShortAndStill) {
    EXPECT_EQ(After({{0, kDown, {100, 100}}}), "");
    EXPECT_EQ(After({{0, kUp, {103, 100}}}), "up tap ");
    EXPECT_EQ(After({{0, kDown, {100, 100}}}), "");
    EXPECT_EQ(After({{0, kUp, {100, 100}}}), "up tap double ");

    After({{0, kDown, {100, 100}}});
    EXPECT_EQ(After({}, 0.7), "press ");
    EXPECT_EQ(After({{0, kUp, {110, 110}}}), "up tap ") << "an old hand";
    After({{0, kDown, {100, 100}}});
    EXPECT_EQ(After({}, 2.5), "press ");
    EXPECT_EQ(After({{0, kUp, {100, 100}}}), "up ");

    // If two thumbs tap one after the other, both taps count. Two fingers at the same time make no tap.
    After({{0, kDown, {100, 100}}});
    EXPECT_EQ(After({{0, kUp, {100, 100}}, {1, kDown, {900, 100}}}), "up tap ");
    EXPECT_EQ(After({{1, kUp, {900, 100}}}), "up tap ");
    After({{0, kDown, {100, 100}}, {1, kDown, {200, 100}}});
    EXPECT_EQ(After({{0, kUp, {100, 100}}, {1, kUp, {200, 100}}}), "up up ");
}

TEST_F(GestureTest, ADragBeginsWithoutAJumpAndEndsWithTheFingerOrASecondOne) {
    After({{0, kDown, {100, 100}}});
    EXPECT_EQ(After({{0, kMove, {110, 100}}}), "");
    EXPECT_EQ(After({{0, kMove, {128, 100}}}), "drag-s8/8 ");
    EXPECT_EQ(After({}), "drag-u0/8 ");
    EXPECT_EQ(After({{0, kMove, {150, 100}}, {0, kUp, {168, 100}}}), "up drag-u40/48 drag-e0/48 ");

    After({{0, kDown, {100, 100}}});
    EXPECT_EQ(After({{0, kMove, {150, 100}}, {0, kUp, {200, 100}}}), "up drag-s80/80 drag-e0/80 ")
        << "all in one frame";

    After({{0, kDown, {100, 100}}});
    After({{0, kMove, {150, 100}}});
    EXPECT_EQ(After({{1, kDown, {300, 100}}}), "drag-e0/30 ");
    EXPECT_EQ(After({{1, kUp, {300, 100}}}), "up ");
    EXPECT_EQ(After({{0, kMove, {400, 100}}}), "");  // the remaining one of two fingers doesn't drag

    After({{0, kUp, {400, 100}}});
    drag->veto = drag->Owner().AddComponent<Refusal>();
    After({{0, kDown, {100, 100}}});
    EXPECT_EQ(After({{0, kMove, {200, 100}}}), "");
}

TEST_F(GestureTest, TwoFingersPinchAndTwist) {
    After({{0, kDown, {400, 500}}, {1, kDown, {600, 500}}});
    EXPECT_EQ(After({{1, kMove, {610, 500}}}), "");
    EXPECT_EQ(After({{1, kMove, {632, 500}}}), "pinch-s12/232 ");
    EXPECT_EQ(After({{0, kMove, {432, 500}}}), "pinch-u-32/200 ");
    EXPECT_EQ(After({{0, kUp, {432, 500}}}), "up pinch-e0/200 ");
    After({{1, kUp, {632, 500}}});

    // The angle passes the point where it jumps from 180 to -180 degrees.
    After({{0, kDown, {500, 500}}, {1, kDown, {402, 520}}});
    EXPECT_EQ(After({{1, kMove, {402, 480}}}), "twist-s13/13 ");
}

TEST_F(GestureTest, SwipesAreFastAndLong) {
    After({{0, kDown, {100, 100}}});
    After({{0, kMove, {250, 100}}});
    EXPECT_NE(After({{0, kUp, {400, 100}}}).find("swipe300"), std::string::npos);
    After({{0, kDown, {100, 100}}});
    After({{0, kMove, {250, 100}}}, 2);
    EXPECT_EQ(After({{0, kUp, {400, 100}}}).find("swipe"), std::string::npos);
}

}  // namespace
