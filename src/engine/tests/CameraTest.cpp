/*
 * Checks the camera's conversions between world, screen and viewport, its rays, the choice of the
 * main camera and the visibility reports of renderers. With a screen of 1600 by 800 and a field of
 * view of 90 degrees, the view at depth d reaches d up and down and 2d to each side, which the
 * expected numbers follow from.
 */
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"

namespace {

// Evaluates the point once, and the loop makes the macro a single statement that takes a
// semicolon.
#define EXPECT_NEAR_POINT(point, x_, y_, z_) \
    do {                                     \
        const Vector3 seen = point;          \
        EXPECT_NEAR(seen.x, x_, 0.01);       \
        EXPECT_NEAR(seen.y, y_, 0.01);       \
        EXPECT_NEAR(seen.z, z_, 0.01);       \
    } while (false)

class CameraTest : public testing::Test {
protected:
    CameraTest() {
        Clock::SetManual(1000);
        Screen::SetSize(1600, 800);
        camera->fieldOfView = 90;
    }

    Engine engine;
    Handle<SceneObject> object = SceneObject::Create("camera");
    Handle<Camera> camera = object->AddComponent<Camera>();
};

TEST_F(CameraTest, FindsPointsOnTheScreenAndBack) {
    object->SetPosition({10, 0, 0});
    EXPECT_NEAR_POINT(camera->WorldToScreen({10, 0, 5}), 800, 400, 5);
    // At depth 5 the view is 10 wide to each side and 5 high: 5 to the right gives 800 + 800 * 5 /
    // 10 = 1200, and 5 up gives 800. The third number is the depth, negative behind the camera.
    EXPECT_NEAR_POINT(camera->WorldToScreen({15, 5, 5}), 1200, 800, 5);  // right of the middle, at the upper edge
    EXPECT_LT(camera->WorldToScreen({10, 0, -5}).z, 0);
    EXPECT_NEAR_POINT(camera->ScreenToWorld({1200, 800, 5}), 15, 5, 5);

    object->SetAngles({0, 90, 0});  // the camera now looks along +x, with -z on its right
    // Depth 4 and 4 to the right of a half width of 8: 0.5 + 0.5 * 4 / 8 = 0.75.
    EXPECT_NEAR_POINT(camera->WorldToViewport({14, 0, -4}), 0.75, 0.5, 4);

    camera->isOrthographic = true;
    // Half the height of the view in world units: y = 2 gives 400 + 400 * 2 / 4 = 600. The depth,
    // 300 - 10 = 290, no longer affects the place.
    camera->orthographicSize = 4;
    EXPECT_NEAR_POINT(camera->WorldToScreen({300, 2, 0}), 800, 600, 290);
    EXPECT_NEAR_POINT(camera->ScreenToWorld({800, 600, 290}), 300, 2, 0);
}

TEST_F(CameraTest, LeadsAFingerToTheGround) {
    object->SetPosition({0, 10, 0});
    object->SetAngles({45, 0, 0});
    const auto ground = camera->ScreenRay({800, 400}).MeetPlane({0, 0, 0}, {0, 1, 0});
    ASSERT_TRUE(ground);
    // From a height of 10, a view tilted down by 45 degrees meets the ground 10 ahead. The upper
    // edge lies 45 degrees higher and is therefore level.
    EXPECT_NEAR_POINT(*ground, 0, 0, 10);
    // This ray runs parallel to the ground.
    EXPECT_FALSE(camera->ScreenRay({800, 800}).MeetPlane({0, 0, 0}, {0, 1, 0}));
    const auto shifted = camera->ScreenRay(Vector2(camera->WorldToScreen({3, 0, 12}))).MeetPlane({0, 0, 0}, {0, 1, 0});
    ASSERT_TRUE(shifted);
    EXPECT_NEAR_POINT(*shifted, 3, 0, 12);
}

TEST_F(CameraTest, MainCameraIsTheActiveOneWithTheTag) {
    EXPECT_FALSE(Camera::Main());
    object->SetTag("MainCamera");
    EXPECT_EQ(Camera::Main(), camera);
    object->SetActive(false);
    EXPECT_FALSE(Camera::Main());
}

// Only changes are reported, one for each of the four frames: ahead of the camera, behind it,
// ahead again, and finally left out by a culling mask that lacks the cube's layer.
TEST_F(CameraTest, RenderersLearnWhetherTheyAreSeen) {
    class Watcher : public Object {
    public:
        void Changed(bool visible) { changes.push_back(visible); }
        std::vector<bool> changes;
    } watcher;
    const auto cube = SceneObject::Create("cube")->AddComponent<MeshRenderer>();
    cube->SetMesh(Mesh::Cube());
    cube->onVisibleChanged.Add(&watcher, &Watcher::Changed);
    cube->Owner().SetPosition({0, 0, 10});
    engine.Frame(0.1);
    cube->Owner().SetPosition({0, 0, -10});
    engine.Frame(0.1);
    cube->Owner().SetPosition({0, 0, 10});
    engine.Frame(0.1);
    camera->cullingMask = 1 << 7;
    engine.Frame(0.1);
    EXPECT_EQ(watcher.changes, (std::vector<bool>{true, false, true, false}));
}

}  // namespace
