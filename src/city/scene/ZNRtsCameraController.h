#pragma once
#include <functional>

#include "core/ZNGestureEvent.h"

namespace engine {
class Camera;
}

// The camera over the city. What the fingers have taken hold of stays under them, be it to move or to zoom; it glides
// on when they let go, gives way a little at the limits, and comes back. It also flies to buildings. Distances are
// measured along the view, from the camera to the ground.
class ZNRtsCameraController : public Component, public IGestureListener {
public:
    static constexpr int kFrameOrder = -60;  // it moves before all that follows the view
    static const Handle<ZNRtsCameraController>& Instance() { return instance_; }

    enum class Callback { AtOnce, OnArrival };
    // Moves until `position` is in the middle, seen from `distance`; 0 keeps the height. `speed` 2 is twice as fast.
    // The player may stop it, unless something is to happen on arrival.
    void FocusAtLocation(Vector3 position, float distance, std::function<void()> callback = {},
                         Callback when = Callback::OnArrival, float speed = 1);
    void ResetOriginFocus();  // back to the usual height, unless the player has moved on himself

    float GetPerspectiveDistance() const { return Owner().Position().y * slope_; }
    float GetNearness() const {  // 0 as far away as it goes, 1 as near
        return (maxDistance - GetPerspectiveDistance()) / (maxDistance - minDistance);
    }
    float GetDistanceForCamera() const { return usualHeight_ * slope_; }  // as the player last chose it
    Vector3 GetCameraFocus() const;                                       // the ground in the middle of the view
    // Where that may be: x, and z in the second place.
    void SetSpaceLimit(Vector3 min, Vector3 max);

    bool HandleGesture(const ZNGestureEvent& gesture) override;

    void OnCreate() override { instance_ = this; }
    void OnStart() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    BOUND(ZNRtsCameraController)
    void Show(Vector3 focus, float distance);
    Vector3 Inside(Vector3 focus) const;

    // ---- Fingers
    void Drag(const ZNDragEvent& drag);
    void Pinch(const ZNPinchEvent& pinch);
    void TakeHold(Vector2 point);
    void PullTo(Vector2 point, float distance);
    void LetGo();
    void TurnWheel(float time);

    // ---- By itself
    void StartMove(Vector3 end, float time, std::function<void()> callback);
    void StopMove();
    void Arrive();
    void Move();
    void FollowFingers(float time);
    void Glide(float time);
    void TellMoves();

    static inline Handle<ZNRtsCameraController> instance_;

    float minDistance = 18, maxDistance = 60;
    float fieldOfViewNear = 30, fieldOfViewFar = 40;
    float focusTime = 0.35f, glideTime = 0.28f;

    Handle<Camera> camera_;
    float slope_ = 1;  // the view's length for a unit of height
    float usualHeight_ = 0;
    Vector3 limitMin_{-20, 0, -17}, limitMax_{15, 0, 25};

    bool isMoving_ = false;  // to a building
    bool isLed_ = false;     // it shows what somebody has chosen, even beyond the limits
    bool mayReturn_ = false;
    Vector3 moveEnd_{0}, moveVelocity_{0}, returnPosition_{0};
    float moveTime_ = 0;
    std::function<void()> moveCallback_;

    bool isHeld_ = false, isDragIgnored_ = false, isMoveTold_ = false;
    Vector3 held_{0};           // the point of the ground that the fingers have taken hold of
    float wantedDistance_ = 0;  // by the fingers, which may want more than they get
    Vector3 lastFocus_{0}, glide_{0};

    bool isWheelTurning_ = false;
    Vector2 wheelPoint_{0};
    float wheelDistance_ = 0, wheelVelocity_ = 0;
};
