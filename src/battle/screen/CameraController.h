#pragma once
#include "core/DragSpeed.h"

namespace engine {
class Camera;
struct Touch;
}  // namespace engine

// Moves the camera over a battlefield. One finger drags it, two fingers zoom, and the battle moves it to important
// places. The camera moves with this component's object.
class CameraController : public Component {
public:
    static const Handle<CameraController>& Instance() { return instance_; }

    // The camera is updated after the battle, which stops the camera's glide when a finger touches the screen.
    static constexpr int kFrameOrder = 100;

    Handle<Camera> camera;

    bool PauseUpdateFlag = false;  // whether this component leaves the camera alone, so that other code can move it
    bool StopFingerCtrl = false;   // whether fingers can only zoom, not drag
    bool IsEditorMode = false;     // whether the camera stops when the finger lifts, instead of gliding on
    bool IsDragging() const { return isDragging; }
    bool IsAutoMove() const;  // whether the camera follows a finger, or still glides after a drag

    // ---- Going somewhere

    float rtsMoveSpeed = 5;  // in each frame, the camera moves by the remaining way divided by this number
    void MoveCamera(Vector3 place);
    void LetCamera() { isMoving = false; }  // stops a movement that MoveCamera has begun
    void MoveCameraDirect(Vector3 place);   // moves the camera so that it looks at this place
    void MoveCameraDirect(const Msg::WPoint& tile);
    void ScreenPanDirect(Vector2 cur, Vector2 last);

    Handle<SceneObject> FollowTarget;
    Vector3 followOffset{0};
    void SetFollowTarget(const Handle<SceneObject>& target);  // keeps following the target; an empty handle ends that
    bool IsFollowTarget() const { return bool(FollowTarget); }

    // ---- Looking closer

    float zoomSpeedFixOther = 10;  // a higher value zooms more slowly; used while the battle is slowed down or paused
    void ZoomForwardTarget(const Handle<SceneObject>& target);  // glides to the target, then zooms in
    void ZoomBackByTarget(const Handle<SceneObject>& target);   // glides to the target without zooming in
    void ZoomFov(float delta);
    void OnCameraComplete() { bCameraFiledGoBack = false; }

    // How near the camera is to the ground: 0 is its place in the scene's file, 1 is `nearestPlace`.
    float Nearness() const { return nearness; }
    void SetNearness(float wanted, float seconds);  // lets the camera glide there; half the way takes `seconds`
    void HoldNearness() { wantedNearness = nearness; }

    // ---- Keeping a fight in the picture

    // The free part of the picture, as shares of its width and height. Farther right than `corner`, it reaches down to
    // `lowest`, because only the lower left corner has buttons in two rows.
    struct Room {
        engine::Rect area;
        float corner = 0, lowest = 0;
    };
    // What the camera has to show: all points, and `middle` near the middle of the room. Without `middle`, the points
    // themselves are in the middle.
    struct Subject {
        std::vector<Vector3> points;
        std::optional<Vector3> middle;
    };
    // How the camera shows a subject: the place where this object has to be, and the subject's size there. Above 1, it
    // doesn't fit into the room.
    struct Framing {
        Vector3 place{0};
        float size = 0;
    };
    Framing Frame(const Subject& subject, const Room& room, float atNearness) const;
    // Returns the greatest nearness at which the subject fits into the room; 0 if it never does.
    float FindNearness(const Subject& subject, const Room& room) const;

    // ---- The place that the camera looks at. EventName::CenterChange is sent when it enters another cell of the grid.

    Vector3 CameraPosition() const { return Owner().Position(); }
    Vector3 GetCameraOffset() const;  // vector from the point on the ground that the camera looks at, to the camera
    Vector3 CameraGridPosition() const { return CameraPosition() - GetCameraOffset(); }
    const Ref<Msg::WPoint>& CurCamerGrid() const { return mCurCamerGrid; }
    Msg::WPoint Point2Grid(Vector3 point) const;
    Vector3 Grid2Point(int GridX, int GridY) const;

    // Logs the point `hit`, and the point where the ray meets the height 0.
    static void TestRay(const Ray& ray, Vector3 hit);

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    BOUND(CameraController)
    void SetCameraPosition(Vector3 place);
    void Glide();
    void ZoomTowardTarget();
    bool ReadZoom();
    void ReadDrag();
    void FollowFinger(const Touch& finger);
    void Follow();
    void Coast(float time);
    void SmoothZoom(float time);
    void SmoothNearness(float time);
    Vector3 PointedPlace() const;
    void ZoomForward(float delta);
    void Pull(Vector3 step);

    static inline Handle<CameraController> instance_;

    // ---- Settings that a scene can change

    int LayerIndex = 0;  // layer of the ground that can be dragged
    // Limits of the camera's position while a finger drags it: along x, and (named Y) along z.
    float minXValue = 140, maxXValue = 24140, minYValue = -120, maxYValue = 23880;
    // Limits of the height when fingers zoom; height after ZoomForwardTarget.
    float minZoomY = 125, maxZoomY = 175, defaultZoomY = 150;
    float moveSpeed = 0.5f, zoomSpeed = 2;
    float cameraDeccelerationTime = 0.15f, DragScrollCoefficient = 2.6f, smoothZoom = 0.05f;
    Vector2 mapOffset{0, 1200};
    float mapScale = 10;
    Vector3 nearestPlace{0};  // place of the viewing camera beside this object, for SetNearness

    Vector3 farthestPlace{0};
    float nearness = 0, wantedNearness = 0, nearnessTime = 1, nearnessVelocity = 0;
    bool isMoving = false, bZoomTowardTarget = false;
    bool bCameraFiledGoBack = false;  // whether fingers can't zoom; so far, nothing sets it to true
    bool bCameraMove = false;         // whether the camera has moved in this frame
    Vector3 mTargetPosition{0}, followedTargetDis{0};
    Ref<Msg::WPoint> mCurCamerGrid;

    bool mouseDown = false, isDragging = false;
    Vector2 curMousePosition{0};
    DragSpeed dragSpeed_;
    Vector3 _dragScrollDistance{0}, _dragAcceleration{0};  // speed of the camera after a drag, and how fast that falls
    // zoomRatio: the present zoom; 0.5 leaves the camera where it is, more moves it nearer, less farther away.
    // zoomTarget: the value that zoomRatio approaches. zoomVelocity: the speed of that change.
    float zoomRatio = 0.5f, zoomTarget = 0.5f, zoomVelocity = 0;
};
