#include <gtest/gtest.h>

#include "city/scene/ZNRtsCameraController.h"
#include "core/ZNTouchManager.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"

namespace {

// A camera over an endless plain, and the fingers on it.
class CityCameraTest : public testing::Test {
protected:
    CityCameraTest() {
        Clock::SetManual(1000);
        Screen::SetSize(1600, 900);
        const auto object = SceneObject::Create("camera");
        object->SetTag("MainCamera");
        object->SetAngles({46, 45, 0});
        object->SetPosition({-20, 30, -20});
        object->AddComponent<Camera>();
        camera = object->AddComponent<ZNRtsCameraController>();
        camera->SetSpaceLimit({-20, -20, 0}, {20, 20, 0});
        Pass(0.1);
    }
    void Pass(double seconds) {
        for (; seconds > 0.001; seconds -= 0.02) engine.Frame(0.02);
    }
    static Vector3 GroundAt(Vector2 point) { return ZNTouchManager::GroundPositionFromScreenAndYOffGround(point); }

    void Drag(GesturePhase phase, Vector2 point) {
        ZNDragEvent drag;
        drag.Phase = phase;
        drag.Position = point;
        camera->HandleGesture(drag);
        engine.Frame(0.02);
    }
    // Pulls the plain along, at an even speed.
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
    Handle<ZNRtsCameraController> camera;
};

TEST_F(CityCameraTest, TheGroundStaysUnderTheFinger) {
    const Vector3 held = GroundAt({600, 300});
    Pull({600, 300}, {900, 420});
    ExpectNear(GroundAt({900, 420}), held);
}

TEST_F(CityCameraTest, ItGlidesOnUnlessTheFingerHasComeToRest) {
    Pull({900, 450}, {700, 450});
    Vector3 before = camera->GetCameraFocus();
    Drag(GesturePhase::End, {700, 450});
    Pass(2);
    EXPECT_GT(glm::distance(camera->GetCameraFocus(), before), 1);

    Pull({700, 450}, {900, 450});
    for (int i = 0; i < 20; ++i) Drag(GesturePhase::InProgress, {900, 450});
    before = camera->GetCameraFocus();
    Drag(GesturePhase::End, {900, 450});
    Pass(1);
    ExpectNear(camera->GetCameraFocus(), before);
}

TEST_F(CityCameraTest, ADragFromTheEdgeBelongsToTheDevice) {
    const Vector3 before = camera->GetCameraFocus();
    Pull({20, 450}, {700, 450});
    ExpectNear(camera->GetCameraFocus(), before);
}

TEST_F(CityCameraTest, BeyondTheLimitsItGivesWayAndComesBack) {
    for (int i = 0; i < 4; ++i) Pull({300, 450}, {1300, 450});
    EXPECT_LT(camera->GetCameraFocus().x, -20.5f);
    EXPECT_GT(camera->GetCameraFocus().x, -28);
    Drag(GesturePhase::End, {1300, 450});
    Pass(2);
    EXPECT_NEAR(camera->GetCameraFocus().x, -20, 0.1);
}

TEST_F(CityCameraTest, TwoFingersZoomAroundThePlaceBetweenThem) {
    const Vector2 middle(1100, 600);
    const Vector3 held = GroundAt(middle);
    const float before = camera->GetPerspectiveDistance();
    Pinch(GesturePhase::Begin, middle, 200, 0);
    for (float gap = 210; gap <= 300; gap += 10) Pinch(GesturePhase::InProgress, middle, gap, 10);
    EXPECT_NEAR(camera->GetPerspectiveDistance(), before * 200 / 300, 0.5);
    ExpectNear(GroundAt(middle), held);
    for (int i = 0; i < 40; ++i) Pinch(GesturePhase::InProgress, middle, 300, 40);
    Pinch(GesturePhase::End, middle, 300, 0);
    Pass(2);
    EXPECT_NEAR(camera->GetPerspectiveDistance(), 18, 0.1) << "not nearer than that";
}

TEST_F(CityCameraTest, ItReturnsFromABuildingUnlessThePlayerHasMovedOn) {
    const float usual = camera->GetPerspectiveDistance();
    bool isThere = false;
    camera->FocusAtLocation({8, 0, 4}, 26, [&] { isThere = true; });
    EXPECT_FALSE(isThere);
    Pass(2);
    EXPECT_TRUE(isThere);
    ExpectNear(camera->GetCameraFocus(), {8, 0, 4});
    EXPECT_NEAR(camera->GetPerspectiveDistance(), 26, 0.1);
    camera->ResetOriginFocus();
    Pass(2);
    ExpectNear(camera->GetCameraFocus(), {8, 0, 4});
    EXPECT_NEAR(camera->GetPerspectiveDistance(), usual, 0.1);

    camera->FocusAtLocation({8, 0, 4}, 26);
    Pass(0.1);
    Pull({900, 450}, {700, 450});
    Drag(GesturePhase::End, {700, 450});
    Pass(2);
    const Vector3 chosen = camera->GetCameraFocus();
    camera->ResetOriginFocus();
    Pass(2);
    ExpectNear(camera->GetCameraFocus(), chosen);
}

}  // namespace
