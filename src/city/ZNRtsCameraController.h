#pragma once
#include <functional>

#include "core/ZNGestureEvent.h"

namespace engine {
class Camera;
}

// The camera over the city: it is dragged, zoomed by two fingers, and flies to buildings. Distances are measured along
// the view, from the camera to the ground.
class ZNRtsCameraController : public Component, public IGestureListener {
public:
    static constexpr int kFrameOrder = -60;  // it moves before all that follows the view
    static const Handle<ZNRtsCameraController>& Instance() { return instance_; }

    enum class Callback { AtOnce, OnArrival };
    // Moves until `position` is in the middle, seen from `distance`; 0 keeps the height. `speed` 2 is twice as fast.
    void FocusAtLocation(Vector3 position, float distance, std::function<void()> callback = {},
                         Callback when = Callback::OnArrival, float speed = 1);
    void ResetOriginFocus();  // back to the usual height over that place

    float GetPerspectiveDistance() const { return Owner().Position().y * slope_; }
    float GetNearness() const {  // 0 as far away as it goes, 1 as near
        return (maxDistance - GetPerspectiveDistance()) / (maxDistance - minDistance);
    }
    float GetDistanceForCamera() const { return usualHeight_ * slope_; }  // as the player last chose it
    Vector3 GetCameraFocus(Vector2 offset = Vector2(0)) const;            // the ground under the middle of the screen
    void SetSpaceLimit(Vector3 min, Vector3 max);                         // of that point: x, and z in the second place
    Vector3 SetPosition(Vector3 position);
    Vector3 UpdatePosition(Vector3 step) { return SetPosition(Owner().Position() + step); }

    bool HandleGesture(const ZNGestureEvent& gesture) override;

    void OnCreate() override { instance_ = this; }
    void OnStart() override;
    void OnLateFrame() override;

private:
    BOUND(ZNRtsCameraController)
    void Drag(const ZNDragEvent& drag);
    void Pinch(const ZNPinchEvent& pinch);
    void EndDrag();
    void StartMove(Vector3 end, float time, std::function<void()> callback);
    void EndMove();
    void Move();
    void Zoom(float deltaTime);
    void Glide(float deltaTime);
    void TellMoves();

    static inline Handle<ZNRtsCameraController> instance_;

    float minDistance = 18, maxDistance = 60;
    float fieldOfViewNear = 30, fieldOfViewFar = 40;
    float focusTime = 0.35f, glideTime = 0.15f, zoomTime = 0.05f;
    float glideShare = 1.3f;  // of the last step of a drag, when the finger lifts

    Handle<Camera> camera_;
    float slope_ = 1;  // the view's length for a unit of height
    float usualHeight_ = 0;
    Vector2 limitMin_{-20, -17}, limitMax_{15, 25};

    bool isMoving_ = false;  // to a building
    Vector3 moveEnd_{0}, moveVelocity_{0}, returnPosition_{0};
    float moveTime_ = 0;
    std::function<void()> moveCallback_;

    bool isDragging_ = false, isDragIgnored_ = false, isMoveTold_ = false;
    Vector3 dragStep_{0}, glide_{0}, glideChange_{0};
    float zoom_ = 1, zoomTarget_ = 1, zoomVelocity_ = 0;
};
