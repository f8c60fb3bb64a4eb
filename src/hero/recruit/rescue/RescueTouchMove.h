#pragma once
#include "engine/Curve.h"

class RescueUI;
class RescueUIFollowTarget;
namespace engine {
class Camera;
}

// The sky that the player searches before a recruitment. A finger turns the sky and tilts the camera, and both continue
// to swing for a moment. The star in the middle of the view shows its description.
class RescueTouchMove : public Component {
public:
    void SetUIController(Handle<RescueUI> overlay) { rescueUI = std::move(overlay); }
    void SetFtueCB(Delegate<void()> cb) { ftueCb = std::move(cb); }  // `cb` is called once, when a star has been found
    void SetCameraMove();                                            // starts the flight to the star

    void OnStart() override;
    void OnFrame() override;

    Handle<SceneObject> bg;
    Handle<Camera> cam;
    float bgSpeed = 0.04f, cloudSpeed = 0.04f, starSpeed = 0.04f, camSpeed = 0.04f;  // degrees for each pixel of a drag
    float blockSize = 5;  // pixels in a frame; below that the finger counts as resting, and the sky continues to swing

private:
    BOUND(RescueTouchMove)
    void FindStar();
    void OnMoved(Vector2 pointer);
    void StartSwing();
    void Swing();
    void MoveItem(float baseSpeed);
    void MoveCamera(float baseSpeed);

    Handle<SceneObject> cameraEff, cloud, star;
    Curve stop;  // speed of the swing as a factor, by the part of its time that is left: from 1 down to 0
    float camRotationMax = 70;

    Handle<RescueUI> rescueUI;
    Handle<RescueUIFollowTarget> lastStar;
    Delegate<void()> ftueCb;
    Vector2 lastMousePos{0}, delta_{0};
    double movedAt_ = 0;  // real time of the finger's last movement
    float stopTime = 0;
    bool isStopAnim = false;  // whether the sky is swinging without the finger
    bool isStay = false;      // whether the finger is resting, and the swing has begun
    bool cameraMove = false;
};
