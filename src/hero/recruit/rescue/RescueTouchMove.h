#pragma once
#include "engine/Curve.h"

class RescueUI;
class RescueUIFollowTarget;
namespace engine {
class Camera;
}

// The sky in which the player looks for somebody before a call. A finger turns it and tilts the view, both swing on for
// a moment, and the star in the middle tells what it is.
class RescueTouchMove : public Component {
public:
    void SetUIController(Handle<RescueUI> overlay) { rescueUI = std::move(overlay); }
    void SetFtueCB(Delegate<void()> cb) { ftueCb = std::move(cb); }  // called once, when a star has been found
    void SetCameraMove();                                            // the flight to it begins

    void OnStart() override;
    void OnFrame() override;

    Handle<SceneObject> bg;
    Handle<Camera> cam;
    float bgSpeed = 0.04f, cloudSpeed = 0.04f, starSpeed = 0.04f, camSpeed = 0.04f;  // degrees for a pixel
    float blockSize = 5;  // pixels in a frame; a finger that moves no more rests, and the sky swings on

private:
    BOUND(RescueTouchMove)
    void FindStar();
    void OnMoved(Vector2 pointer);
    void StartSwing();
    void Swing();
    void MoveItem(float baseSpeed);
    void MoveCamera(float baseSpeed);

    Handle<SceneObject> cameraEff, cloud, star;
    Curve stop;  // how much of the swing is left, by its time from 1 down to 0
    float camRotationMax = 70;

    Handle<RescueUI> rescueUI;
    Handle<RescueUIFollowTarget> lastStar;
    Delegate<void()> ftueCb;
    Vector2 lastMousePos{0}, delta_{0};
    double movedAt_ = 0;  // real time
    float stopTime = 0;
    bool isStopAnim = false;  // it swings
    bool isStay = false;      // the finger rests, and the sky has begun to swing
    bool cameraMove = false;
};
