#pragma once
#include <functional>

#include "core/ZNGestureEvent.h"

namespace engine {
class Camera;
}

// The camera over the city: a finger drags it, two zoom it, and it flies to what the game wants to show. Distances are
// measured along the view, from the camera to the ground.
class ZNRtsCameraController : public Component, public IGestureListener {
public:
    static constexpr int kFrameOrder = -60;  // it moves before all that follows the view
    static const Handle<ZNRtsCameraController>& Instance() { return instance_; }
    using Action = std::function<void()>;

    // ---- Flights. The scene takes no touches until they end.

    // Brings `position` into the middle, seen from `distance`; 0 keeps the height. The callback comes when the flight
    // ends or is cut short, or else at once. `isRecord`: ResetOriginFocus returns to the height that it has now.
    void FocusAtLocation(Vector3 position, float distance, Action callback = {}, bool delayCallback = true,
                         float speedMultiplier = 1, bool isRecord = true);
    void FocusAtLocation(Vector3 position, float distance, float speedMultiplier, bool interruptCurrentTween,
                         bool clamped, Action callback, bool delayCallback);
    static void FocusCameraAt(Vector3 position, float distance, Action callback, bool delayCallback,
                              float speedMultiplier);
    void FocusAtClampedLocation(Vector3 position, float distance);
    void RestorePreFocus();   // back to what was seen before the last flight
    void ResetOriginFocus();  // up again, over the goal of the last flight

    // ---- Where it stands

    float GetPerspectiveDistance() const { return Owner().Position().y * angularScale; }
    float GetDistanceForCamera() const { return originCameraPosition.y * angularScale; }  // as the player last chose it
    static float GetNormalizedDistance();  // 0 as near as it goes, 1 as far
    static float GetNonNormalizedDistance(float t);
    float GetScalar(float distance) const;                            // 1 at the nearest, 0 at the farthest
    Vector3 GetCameraFocus(Vector3 screenOffset = Vector3(0)) const;  // the ground in the middle of the view
    float minPerspectiveDistance = 0, maxPerspectiveDistance = 1;

    Vector3 getTransformPosition() const { return Owner().Position(); }
    Quaternion getTransformRotation() const { return Owner().Rotation(); }
    void setTransformPosition(Vector3 position);  // also beyond the bounds
    void setTransformRotation(const Quaternion& rotation) { Owner().SetRotation(rotation); }

    enum class ClampType : int32_t { None = 0, IsoWorld = 1, Manual = 2 };
    void SetSpaceLimit(Vector3 min, Vector3 max);  // of the ground in the middle: x, and z in the second place
    Vector3 SetPosition(Vector3 position);         // as far as the bounds allow; returns where it stands then
    Vector3 UpdatePosition(Vector3 displacement) { return SetPosition(Owner().Position() + displacement); }

    // ---- Fingers

    bool HandleGesture(const ZNGestureEvent& gesture) override;
    void ResetDragScreen();
    void CancleResetDragScreen();

    void OnCreate() override;
    void OnStart() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    BOUND(ZNRtsCameraController)
    // The flight that is under way.
    class ZoomTweener {
    public:
        void Setup(SceneObject& moved, Vector3 end, float smoothTime, Action callback, bool delayCallback);
        void Step();
        void Kill();
        bool Active = false, Clamped = false;

    private:
        Action callback_;
        Handle<SceneObject> moved_;
        Vector3 end_{0}, velocity_{0};
        float smoothTime_ = 0;
    };

    void Drag(const ZNDragEvent& drag);
    void TurnWheel(float time);
    void TellMoves();
    void Zoom(float time);
    Vector3 InsideDiamond(Vector3 position) const;

    static inline Handle<ZNRtsCameraController> instance_;

    float cameraDeccelerationTime = 0.15f, DragScrollCoefficient = 1.3f, focusSmoothDampTime = 0.5f;
    float cameraFOVatMaxDist = 45, cameraFOVatMinDist = 30;
    float smoothZoom = 0.05f, ZoomSpeed = 1;
    float maxOrthographicSize = 140, minOrthographicSize = 40;
    float maxPerspectiveDistancePhone = 4300, minPerspectiveDistancePhone = 2400;
    ClampType clampType = ClampType::IsoWorld;
    Vector3 SpaceLimitMax{30, 28, 0}, SpaceLimitMin{-35, -17, 0};
    // The sides of the diamond of ClampType::Manual, at the greatest and at the smallest distance.
    float downBoundsMaxPhone = -1300, downBoundsMinPhone = -960, upBoundsMaxPhone = 2600, upBoundsMinPhone = 3150;
    float leftBoundsMaxPhone = -1200, leftBoundsMinPhone = -1000;
    float rightBoundsMaxPhone = 2200, rightBoundsMinPhone = 2300;

    Handle<Camera> camera_;
    float angularScale = 1;  // the view's length for a unit of height
    Vector3 originCameraPosition{0};

    ZoomTweener focusTweener;
    Vector3 cameraPosition{0}, _preFocusPos{0};
    float _preFocusSpeed = 1, _preFocusZoom = 0;
    bool isClickBuild = false, recordLastPos = true;

    bool isDragging = false, isDragCancelled = false, isStartDragging = false;
    Vector3 _dragVelocity{0}, _dragAcceleration{0}, _dragScrollDistance{0};  // in a frame
    float zoomRatio = 1, zoomTarget = 1, zoomVelocity = 0;
};
