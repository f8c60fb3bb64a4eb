#include <gtest/gtest.h>

#include "city/scene/ZNRtsCameraController.h"
#include "engine/Engine.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"

namespace {

// The city's camera over an endless plain, moved by simulated drags and pinches.
class CityCameraTest : public testing::Test {
protected:
    CityCameraTest() {
        Clock::SetManual(1000);
        Screen::SetSize(1600, 900);
        camera = Template::Parse(R"(<object tag="MainCamera" position="-20 30 -20" angles="46 45 0"><Camera/>
            <ZNRtsCameraController minPerspectiveDistancePhone="18" maxPerspectiveDistancePhone="60"/></object>)",
                                 "camera.xml")
                     ->Instantiate()
                     ->GetComponent<ZNRtsCameraController>();
        camera->SetSpaceLimit({-20, -20, 0}, {20, 20, 0});
        Pass(0.1);
    }
    void Pass(double seconds) {
        for (; seconds > 0.001; seconds -= 0.02) engine.Frame(0.02);
    }

    void Drag(GesturePhase phase, Vector2 point) {
        if (phase == GesturePhase::Begin) finger = point;
        ZNDragEvent drag;
        drag.Phase = phase;
        drag.Position = point;
        drag.Delta = point - std::exchange(finger, point);
        camera->HandleGesture(drag);
        engine.Frame(0.02);
    }
    // Drags a finger over the screen at an even speed, without lifting it.
    void Pull(Vector2 from, Vector2 to, int steps = 10) {
        for (int i = 0; i <= steps; ++i)
            Drag(i == 0 ? GesturePhase::Begin : GesturePhase::InProgress,
                 from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
    }
    void Pinch(GesturePhase phase, Vector2 middle, float gap, float delta) {
        ZNPinchEvent pinch;
        pinch.Phase = phase;
        pinch.Position = middle;
        pinch.CurrentDistance = gap;
        pinch.DistanceDelta = delta;
        camera->HandleGesture(pinch);
        engine.Frame(0.02);
    }
    void ExpectNear(Vector3 a, Vector3 b, float tolerance = 0.05f) { EXPECT_LT(glm::distance(a, b), tolerance); }

    Engine engine;
    Vector2 finger{0};
    Handle<ZNRtsCameraController> camera;
};

TEST_F(CityCameraTest, TheGroundFollowsTheFingerAndGlidesOn) {
    const Vector3 seen = camera->GetCameraFocus({-100, 0});
    Pull({600, 300}, {700, 300});
    ExpectNear(camera->GetCameraFocus(), seen);
    Drag(GesturePhase::End, {700, 300});
    Pass(2);
    EXPECT_GT(glm::distance(camera->GetCameraFocus(), seen), 1);
}

TEST_F(CityCameraTest, ADragFromTheEdgeBelongsToTheDevice) {
    const Vector3 before = camera->GetCameraFocus();
    Pull({20, 450}, {700, 450});
    ExpectNear(camera->GetCameraFocus(), before);
}

TEST_F(CityCameraTest, ASwipeFromTheEdgeDoesNotGoOnWithAnEarlierDrag) {
    Pull({600, 300}, {700, 300});
    Drag(GesturePhase::End, {700, 300});
    Pass(3);
    const Vector3 before = camera->GetCameraFocus();
    Pull({20, 450}, {700, 450});
    Drag(GesturePhase::End, {700, 450});
    Pass(1);
    ExpectNear(camera->GetCameraFocus(), before);
}

TEST_F(CityCameraTest, AFlightBeyondTheLimitsEndsAtThem) {
    int arrivals = 0;
    camera->FocusAtLocation(
        {90, 0, 0}, 26, 1, /*interruptCurrentTween=*/true, /*clamped=*/true, [&] { ++arrivals; }, true);
    EXPECT_TRUE(TouchHold::IsSceneHeld());
    Pass(5);
    EXPECT_EQ(arrivals, 1);
    EXPECT_NEAR(camera->GetCameraFocus().x, 20, 1);
    EXPECT_FALSE(TouchHold::IsSceneHeld());
}

TEST_F(CityCameraTest, ItStopsAtItsLimits) {
    Pull({100, 450}, {1500, 450});
    EXPECT_NEAR(camera->GetCameraFocus().x, -20, 0.05);
    for (int i = 0; i < 40; ++i) Pinch(GesturePhase::InProgress, {800, 450}, 300, 40);
    Pass(1);
    EXPECT_NEAR(camera->GetPerspectiveDistance(), 18, 0.05);
    EXPECT_NEAR(camera->GetDistanceForCamera(), 18, 0.05) << "that is the usual distance now";
    EXPECT_NEAR(camera->GetComponent<Camera>()->fieldOfView, 30, 0.05);
}

TEST_F(CityCameraTest, AFlightTellsItsEndAndCanBeUndone) {
    const float usual = camera->GetPerspectiveDistance();
    const Vector3 before = camera->GetCameraFocus();
    int arrivals = 0;
    camera->FocusAtLocation({8, 0, 4}, 26, [&] { ++arrivals; });
    camera->FocusAtLocation({0, 0, 0}, 26, 1, /*interruptCurrentTween=*/false, /*clamped=*/false, {}, true);
    EXPECT_EQ(arrivals, 0);
    Pass(3);
    EXPECT_EQ(arrivals, 1);
    ExpectNear(camera->GetCameraFocus(), {8, 0, 4}, 1);
    EXPECT_NEAR(camera->GetPerspectiveDistance(), 26, 1);
    camera->ResetOriginFocus();
    EXPECT_FALSE(TouchHold::IsSceneHeld()) << "the way back holds nobody up";
    Pass(3);
    EXPECT_NEAR(camera->GetPerspectiveDistance(), usual, 1);
    camera->RestorePreFocus();
    Pass(3);
    ExpectNear(camera->GetCameraFocus(), before, 1);
}

}  // namespace
