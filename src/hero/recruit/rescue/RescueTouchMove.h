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
    // Angles in degrees by which the parts of the sky and the camera turn for each pixel of a drag.
    float bgSpeed = 0.04f, cloudSpeed = 0.04f, starSpeed = 0.04f, camSpeed = 0.04f;
    // If the finger moves by at most this many pixels in a frame, it counts as resting: the sky no longer follows it,
    // but slows down.
    float blockSize = 5;

private:
    BOUND(RescueTouchMove)
    void FindStar();
    void OnMoved(Vector2 pointer);
    void StartSwing();
    void Swing();
    void MoveItem(float baseSpeed);
    void MoveCamera(float baseSpeed);

    Handle<SceneObject> cameraEff, cloud, star;
    // Factor for the speed of the swing; its argument is the part of the swing's time that is left, from 1 down to 0.
    Curve stop;
    float camRotationMax = 70;

    Handle<RescueUI> rescueUI;
    Handle<RescueUIFollowTarget> lastStar;
    Delegate<void()> ftueCb;
    Vector2 lastMousePos{0}, delta_{0};
    double movedAt_ = 0;  // real time of the finger's last movement
    float stopTime = 0;
    bool isStopAnim = false;  // whether the sky is swinging to a stop, instead of following the finger
    bool isStay = false;      // whether the finger rests on the screen, so that the sky has begun to slow down
    bool cameraMove = false;
};
