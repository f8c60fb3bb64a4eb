#pragma once
#include "core/DragSpeed.h"
#include "engine/input/TouchHold.h"
#include "core/ZNGestureEvent.h"

namespace engine {
class Camera;
}

// A camera that looks down on the ground in one fixed direction: a finger drags the ground along, two of them zoom, and
// it flies to what the game wants to show. Distances are measured along its line of sight, from the camera to the
// ground.
class GroundCamera : public Component, public IGestureListener, public PointerHandler {
public:
    using Action = Delegate<void()>;
    enum class ClampType : int32_t {
        None = 0,
        IsoWorld = 1,  // the ground in the middle of the camera's view stays between SpaceLimitMin and SpaceLimitMax
        Manual = 2,    // the camera stays within a rhombus over the ground, whose size depends on the camera's height
    };

    // ---- Flights. The scene takes no touches until they end, except on the way back from a window.

    // Flies until `position` is in the middle of the screen, seen from `distance`; a distance of 0 keeps the height.
    // The callback is called when the flight ends or is cut short, or at once without `delayCallback`. With `isRecord`,
    // ResetOriginFocus returns to the present height.
    void FocusAtLocation(Vector3 position, float distance, Action callback = {}, bool delayCallback = true,
                         float speedMultiplier = 1, bool isRecord = true);
    void FocusAtLocation(Vector3 position, float distance, float speedMultiplier, bool interruptCurrentTween,
                         bool clamped, Action callback, bool delayCallback);
    // Does the same as FocusAtLocation, with the main camera.
    static void FocusCameraAt(Vector3 position, float distance, Action callback = {}, bool delayCallback = true,
                              float speedMultiplier = 1);
    void FocusAtClampedLocation(Vector3 position, float distance);
    void RestorePreFocus();   // flies back to the view before the last flight
    void ResetOriginFocus();  // returns to the height before a flight to a building, and stays above the building
    bool IsFocusActive() const { return isFlying_; }
    void Stop();  // ends a flight, and the glide after a drag

    // ---- Position of the camera

    float GetPerspectiveDistance() const { return Owner().Position().y * angularScale; }
    // Returns the distance from the ground after the player's last zoom; flights don't change it.
    float GetDistanceForCamera() const { return originCameraPosition.y * angularScale; }
    static float GetNormalizedDistance();  // distance of the main camera from the ground: 0 is nearest, 1 is farthest
    static float GetNonNormalizedDistance(float part);
    // Returns how near the camera is to the ground at this distance: 1 for the smallest distance that it may have, 0
    // for the greatest.
    float GetScalar(float distance) const;
    // Returns the point of the ground that is seen at this offset in pixels from the middle of the screen.
    static Vector3 GetCameraFocus(Vector2 screenOffset = Vector2(0));

    Vector3 SetPosition(Vector3 position);  // moves the camera as far as the limits allow, and returns its new position
    Vector3 UpdatePosition(Vector3 displacement) { return SetPosition(Owner().Position() + displacement); }

    // ---- Fingers

    bool HandleGesture(const ZNGestureEvent& gesture) override;
    // Sets the factor by which the distance changes in each frame. It returns to 1 by itself.
    void Zoom(float target) { zoomTarget = target; }
    bool IsDragging() const { return isDragging; }
    // Returns whether the camera still glides after a drag, and so fast that the next touch should only stop it.
    bool IsGliding() const override;
    void ResetDragScreen();  // ends the drag and sends the event EndDragScreen
    void CancleResetDragScreen();

    void OnCreate() override;
    void OnLateFrame() override;

protected:
    void Begin();  // stores the camera's first position; call it at the start
    void EndFlight();
    bool WasDragged() const { return dragSpeed_.Get() != Vector3(0); }

    // ---- Functions that each scene's camera overrides, and its settings

    virtual bool MayDrag() const = 0;  // whether the player may move the camera now
    virtual void OnDragBegins() {}
    virtual bool HandleTap(const ZNTapEvent&) { return false; }
    virtual void OnMoved() {}  // called whenever the camera has been moved
    virtual void OnFlightEnds() {}
    // Called in every frame; tells the other parts of the game whether and why the camera moves.
    virtual void AnnounceMove(bool isFlying, bool isDragged) = 0;

    Handle<Camera> camera_;
    // Limits for the point of the ground in the middle of the view. The first component limits x, the second one z.
    Vector3 SpaceLimitMax{0}, SpaceLimitMin{0};
    Vector3 _dragVelocity{0};  // movement per second while the camera glides after a drag
    float wheelZoom_ = 0.15f;  // share by which one step of the mouse wheel changes the distance

private:
    BOUND(GroundCamera)
    static Handle<GroundCamera> OfMainCamera();

    Vector3 Limited(Vector3 position) const;
    Vector3 InsideDiamond(Vector3 position) const;

    void Fly(Vector3 end, float seconds, Action callback, bool delayCallback, bool clamped);
    void FlyOn();

    void HandleDrag(const ZNDragEvent& drag);
    bool BeginDrag(Vector2 from);  // returns false if this drag must not move the ground
    void TurnWheel(float time);
    void UpdateZoom(float time);

    // ---- Settings in the scene's file

    ClampType clampType = ClampType::IsoWorld;
    float maxPerspectiveDistancePhone = 4300, minPerspectiveDistancePhone = 2400;
    // Sides of the rhombus that limits the camera with ClampType::Manual: "Max" at the greatest distance from the
    // ground, "Min" at the smallest.
    float upBoundsMaxPhone = 2600, upBoundsMinPhone = 3150, downBoundsMaxPhone = -1300, downBoundsMinPhone = -960;
    float leftBoundsMaxPhone = -1200, leftBoundsMinPhone = -1000;
    float rightBoundsMaxPhone = 2200, rightBoundsMinPhone = 2300;
    float cameraFOVatMaxDist = 45, cameraFOVatMinDist = 30;
    float maxOrthographicSize = 140, minOrthographicSize = 40;
    // In seconds: how long a glide, a flight and a change of the zoom take, roughly.
    float cameraDeccelerationTime = 0.15f, focusSmoothDampTime = 0.5f, smoothZoom = 0.05f;
    float DragScrollCoefficient = 1.3f, ZoomSpeed = 1;

    float angularScale = 1;  // length of the line of sight per unit of height
    Vector3 originCameraPosition{0};

    bool isFlying_ = false, isClamped_ = false;
    Vector3 end_{0}, velocity_{0};
    float smoothTime_ = 0;
    Action arrived_;
    std::optional<TouchHold> hold_;  // blocks touches on the scene while the camera flies
    Vector3 cameraPosition{0}, _preFocusPos{0};
    float _preFocusSpeed = 1, _preFocusZoom = 0;
    bool isClickBuild = false,  // whether the camera has flown to something, so that ResetOriginFocus can undo it
        recordLastPos = true;   // false: ResetOriginFocus doesn't return to the height before the flight

    bool isDragging = false, isDragCancelled = false;
    Vector3 _dragAcceleration{0};
    DragSpeed dragSpeed_;  // speed of the latest drag
    float zoomRatio = 1, zoomTarget = 1, zoomVelocity = 0;
};
