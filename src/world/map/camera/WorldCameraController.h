#pragma once
#include "core/ZNGestureEvent.h"
#include "world/map/camera/ZoomTweener.h"

namespace Msg {
struct WPoint;
}
namespace engine {
class Camera;
}

// Carries the camera over the world map: as fingers want it, gliding to a place, or following a march. It looks in one
// fixed direction, and says with EventName::CenterChange when another tile has come into the middle of the screen.
class WorldCameraController : public Component, public IGestureListener {
public:
    enum class ClampType : int32_t {
        None = 0,
        IsoWorld = 1,  // the point in the middle of the screen stays within the limits
        Manual = 2,    // slanted bounds that depend on the distance
    };
    using Action = Delegate<void()>;

    static constexpr float kCloseDistance = 200;  // from which something is shown to the player

    static const Handle<WorldCameraController>& Instance() { return instance_; }  // nothing outside the world map

    // ---- Where it looks
    const Ref<Msg::WPoint>& CurCamerGrid() const { return mCurCamerGrid; }  // as last told; it is changed in place
    Msg::WPoint GetCurCamerGrid() const;                                    // right now
    Vector3 CameraGridPosition() const;                                     // the same as a point of the ground
    Vector3 GetCameraOffset() const;                                        // from there up to the camera
    static Vector3 GetCameraFocus(Vector2 offset);  // the ground so many pixels beside the middle of the screen
    void SetCameraMove() { bCameraMove = true; }    // for those who move its object themselves

    // ---- Moving (WorldCameraFocus.cpp). While it glides, the scene can't be touched.
    void MoveCameraDirect(Vector3 point, bool interruptCurrentTween);
    void MoveCameraDirect(const Msg::WPoint& point);
    // A distance of 0 keeps the present one. Without `delayCallback`, the callback is called at the beginning.
    void FocusAtLocation(Vector3 position, float distance, float speedMultiplier, bool interruptCurrentTween,
                         bool clamped, Action callback, bool delayCallback);
    void FocusAtLocation(Vector3 position, float distance, Action callback = {}, bool delayCallback = true,
                         float speedMultiplier = 1);
    static void FocusCameraAt(Vector3 position, float distance, Action callback = {}, bool delayCallback = true,
                              float speedMultiplier = 1);
    void FocusAtClampedLocation(Vector3 position, float distance);
    void MoveCameraWithFocus(const Msg::WPoint& point);    // at once from close by; from afar it glides down
    void SmoothMoveCameraWithFocus(int gridX, int gridY);  // down to the tile, and up again
    void ResetOriginFocus();                               // back to the distance from before the last glide
    void RestorePreFocus();                                // and to the place as well
    bool IsFocusActive() const { return focusTweener.Active; }
    void Zoom(float target) { zoomTarget = target; }  // by which the distance is multiplied each frame; it fades to 1

    // ---- Following (WorldCameraFocus.cpp)
    void SetFollowTarget(const Handle<SceneObject>& target);           // nothing ends it
    void SetFollowTargetWithFocus(const Handle<SceneObject>& target);  // from afar it glides down first
    bool IsFollowTarget() const { return bool(FollowTarget); }
    const Handle<SceneObject>& GetFollowTarget() const { return FollowTarget; }
    Vector3 FollowedTargetDis() const { return followedTargetDis + followOffset; }
    void ResetFollowTargetDis();
    Vector3 followOffset{0};  // makes room for a window

    // ---- Limits; their x and y are the scene's x and z
    void InitOrginSpaceLimit();  // those of the map's size
    void SetorginSpaceLimit(Vector3 max, Vector3 min);
    void SetSpaceLimit(Vector3 max, Vector3 min);  // for a while
    void ResetSpaceLimit();
    Vector3 orginSpaceLimitMax{0}, orginSpaceLimitMin{0};

    // ---- Distances, along its line of sight
    float GetPerspectiveDistance() const;
    float GetDistanceForCamera() const;    // as the player has last zoomed
    static float GetNormalizedDistance();  // 0 at the nearest, 1 at the farthest
    static float GetNonNormalizedDistance(float part);
    float GetScalar(float distance) const;  // 1 at the nearest, 0 at the farthest

    // ---- Fingers (WorldCameraGestures.cpp)
    bool HandleGesture(const ZNGestureEvent& gesture) override;
    eTouchType TouchType() const override { return eTouchType::WorldMap; }
    bool IsDragging() const { return isDragging; }
    void SetIsDragging(bool isOn);
    bool IsAutoMove() const;      // it is dragged, or has been
    bool IsEditorMode = false;    // something is being placed
    static bool IsHeldByGuide();  // a guided task decides when the scene may be touched
    static void SetTouchEnable(bool isOn);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    BOUND(WorldCameraController)

    static Handle<WorldCameraController> OfMainCamera();
    static bool IsZero(Vector3 way);

    Vector3 SetPosition(Vector3 newPosition);  // as far as the limits allow
    Vector3 UpdatePosition(Vector3 delta);
    Vector3 Limited(Vector3 position, float distance) const;
    void AnnounceMove();
    void UpdateZoom(float time);
    void AnnounceCenter();

    void HandlePinch(const ZNPinchEvent& pinch);
    void HandleDrag(const ZNDragEvent& drag);
    bool HandleTap(const ZNTapEvent& tap);
    void TurnWheel();

    static inline Handle<WorldCameraController> instance_;

    // What the scene says
    ClampType clampType = ClampType::IsoWorld;
    float maxPerspectiveDistancePhone = 4300, minPerspectiveDistancePhone = 2400;
    float upBoundsMaxPhone = 2600, upBoundsMinPhone = 3150;  // at the farthest and the nearest distance
    float downBoundsMaxPhone = -1300, downBoundsMinPhone = -960;
    float leftBoundsMaxPhone = -1200, leftBoundsMinPhone = -1000;
    float rightBoundsMaxPhone = 2200, rightBoundsMinPhone = 2300;
    float cameraFOVatMaxDist = 45, cameraFOVatMinDist = 30;
    float maxOrthographicSize = 140, minOrthographicSize = 40;
    float cameraDeccelerationTime = 0.15f, focusSmoothDampTime = 0.5f, smoothZoom = 0.05f;  // seconds
    float DragScrollCoefficient = 1.3f, ZoomSpeed = 1;
    Vector3 SpaceLimitMax{24000, 24000, 0}, SpaceLimitMin{0};
    Vector3 SpaceLimitMaxOffset{0}, SpaceLimitMinOffset{0};

    Handle<Camera> camera_;
    float angularScale = 1;  // its distance for each unit of its height
    Vector3 originCameraPosition{0};
    Ref<Msg::WPoint> mCurCamerGrid;
    bool bCameraMove = false, isStartDragging = false;

    ZoomTweener focusTweener;
    Vector3 cameraPosition{0}, _preFocusPos{0};
    float _preFocusZoom = 0, _preFocusSpeed = 1;
    bool isClickBuild = false;  // there is a glide that can be taken back

    Handle<SceneObject> FollowTarget;
    Vector3 followedTargetDis{0};

    bool isDragging = false, isDragCancelled = false;
    Vector3 _dragVelocity{0}, _dragAcceleration{0};  // the velocity is a way for each frame
    Vector3 _dragScrollDistance{0};                  // the last step of a drag
    float zoomRatio = 1, zoomTarget = 1, zoomVelocity = 0;
};
