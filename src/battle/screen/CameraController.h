#pragma once

namespace engine {
class Camera;
}

// Carries the camera along a battlefield. A finger drags it, two of them zoom, and the battle leads it to where
// something happens. Its object rests on the ground; the camera hangs from it.
class CameraController : public Component {
public:
    static const Handle<CameraController>& Instance() { return instance_; }

    Handle<Camera> camera;

    bool PauseUpdateFlag = false;  // it stands still
    bool StopFingerCtrl = false;   // fingers do something else
    bool IsDragging() const { return isDragging; }

    float rtsMoveSpeed = 5;  // how slowly it glides
    void MoveCamera(Vector3 place);
    void LetCamera() { isMoving = false; }                    // where it has got to
    void SetFollowTarget(const Handle<SceneObject>& target);  // nothing: nobody

    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(CameraController)
    void Glide();
    bool ReadZoom();
    void ReadDrag();
    void Follow();
    void Coast(float time);
    void Zoom(float time);
    void Pull(Vector3 step);

    static inline Handle<CameraController> instance_;

    // ---- What the scene may set

    float minXValue = -10, maxXValue = 100, minYValue = -12, maxYValue = 8;  // along x and z
    float minZoomY = -12, maxZoomY = 14;                                     // how far below and above its rest
    float moveSpeed = 1, zoomSpeed = 2;
    float cameraDeccelerationTime = 0.15f, DragScrollCoefficient = 2.6f, smoothZoom = 0.05f;

    bool isMoving = false;
    Vector3 mTargetPosition{0};
    Handle<SceneObject> FollowTarget;
    Vector3 followedTargetDis{0};

    bool mouseDown = false, isDragging = false;
    Vector2 curMousePosition{0};
    Vector3 _dragScrollDistance{0}, _dragAcceleration{0};         // what is left of a drag after the finger has lifted
    float zoomRatio = 0.5f, zoomTarget = 0.5f, zoomVelocity = 0;  // half: neither nearer nor farther
};
