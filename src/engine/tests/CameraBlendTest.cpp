/*
 * Lets a CameraBlender lead the real camera `eye` between virtual cameras and checks its way from
 * frame to frame. The virtual camera with the highest priority sets the goal; enabling or
 * disabling one starts a blend. The clock is manual, so the progress depends only on the times
 * given to engine.Frame.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/motion/VirtualCamera.h"
#include "engine/render/Camera.h"

namespace {

class CameraBlendTest : public testing::Test {
protected:
    CameraBlendTest() { Clock::SetManual(1000); }
    Handle<VirtualCamera> Add(Vector3 position, int priority) {
        const auto object = SceneObject::Create("view");
        object->SetPosition(position);
        const auto camera = object->AddComponent<VirtualCamera>();
        camera->priority = priority;
        // Differs from the 60 of the real camera, so a test can tell whether the lens is taken
        // over, too.
        camera->fieldOfView = 30;
        return camera;
    }

    Engine engine;
    // The order matters: the camera needs the engine, and the blender is added to the camera's
    // object.
    Handle<Camera> eye = SceneObject::Create("eye")->AddComponent<Camera>();
    Handle<CameraBlender> blender = eye->Owner().AddComponent<CameraBlender>();
};

TEST_F(CameraBlendTest, TheViewGlidesToTheFirstCameraAndNeverJumps) {
    blender->SetEnabled(false);
    eye->Owner().SetPosition({0, 10, 0});
    const auto transfer = Add({0, 10, 0}, 10), closeUp = Add({10, 0, 0}, 20);
    closeUp->SetEnabled(false);
    engine.Frame(1);
    // A blender that is switched off leaves the camera alone.
    EXPECT_EQ(eye->fieldOfView, 60);

    blender->SetEnabled(true);
    engine.Frame(0.1);
    EXPECT_EQ(eye->Owner().Position(), Vector3(0, 10, 0));
    closeUp->SetEnabled(true);
    Vector3 before = eye->Owner().Position();
    for (int i = 0; i < 6; ++i) {
        engine.Frame(0.1);
        // The two views are about 14.1 apart, so a jump would exceed 8, while a blend spread over
        // several frames stays below it.
        EXPECT_LT(glm::distance(before, eye->Owner().Position()), 8);
        before = eye->Owner().Position();
    }
    EXPECT_EQ(before, Vector3(10, 0, 0));
    EXPECT_EQ(eye->fieldOfView, 30);

    closeUp->SetEnabled(false);
    engine.Frame(0.25);
    // Halfway after 0.25 seconds. The blend is then cut short: its cameras vanish and the blender
    // goes off, after which the position set by hand must last.
    EXPECT_NEAR(eye->Owner().Position().x, 5, 0.1);
    EXPECT_TRUE(blender->IsBlending());
    closeUp->Owner().DestroyNow();
    transfer->Owner().DestroyNow();
    blender->SetEnabled(false);
    eye->Owner().SetPosition({1, 2, 3});
    engine.Frame(1);
    EXPECT_EQ(eye->Owner().Position(), Vector3(1, 2, 3));
}

TEST_F(CameraBlendTest, AmongEqualsTheLatestWins) {
    const auto first = Add({1, 0, 0}, 10), second = Add({2, 0, 0}, 10);
    EXPECT_EQ(VirtualCamera::First(), second);
    // Enabling a camera again makes it the latest among those of equal priority.
    first->SetEnabled(false);
    first->SetEnabled(true);
    EXPECT_EQ(VirtualCamera::First(), first);
}

}  // namespace
