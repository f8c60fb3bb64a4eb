#pragma once
#include "core/GroundCamera.h"

// The camera over the world map. It can also follow a march, and says with EventName::CenterChange when another tile
// has come into the middle of the screen.
class WorldCameraController : public GroundCamera {
public:
    static constexpr float kCloseDistance = 200;  // height of the camera when it shows a place to the player

    // Returns nothing outside the world map.
    static const Handle<WorldCameraController>& Instance() { return instance_; }

    // ---- The place that the camera looks at
    // Returns the tile of the last CenterChange event. The object is reused for the next event.
    const Ref<Msg::WPoint>& CurCamerGrid() const { return mCurCamerGrid; }
    Msg::WPoint GetCurCamerGrid() const;  // the tile in the middle of the screen now
    Vector3 CameraGridPosition() const;   // returns the point of the ground in the middle of the screen
    // Returns the vector from the point of the ground in the middle of the screen to the camera.
    Vector3 GetCameraOffset() const;
    // Marks the camera as moved; to be called after moving its object directly.
    void SetCameraMove() { bCameraMove = true; }

    // ---- Moving (WorldCameraFocus.cpp)
    void MoveCameraDirect(Vector3 point, bool interruptCurrentTween);
    void MoveCameraDirect(const Msg::WPoint& point);
    // Moves the camera to a tile: at once if it is so low that models are shown, otherwise by gliding down.
    void MoveCameraWithFocus(const Msg::WPoint& point);
    // Glides so that both tiles are in view, and neither lies behind the buttons. Stays if they are so far apart that
    // the map would have to show icons in place of models.
    void ShowTogether(const Msg::WPoint& one, const Msg::WPoint& other);
    // Glides down to the tile, then up to an overview of its surroundings.
    void SmoothMoveCameraWithFocus(int gridX, int gridY);

    // ---- Following (WorldCameraFocus.cpp)
    void SetFollowTarget(const Handle<SceneObject>& target);           // an empty `target` ends the following
    void SetFollowTargetWithFocus(const Handle<SceneObject>& target);  // if the camera is high up, it glides down first
    bool IsFollowTarget() const { return bool(FollowTarget); }
    const Handle<SceneObject>& GetFollowTarget() const { return FollowTarget; }
    Vector3 FollowedTargetDis() const { return followedTargetDis + followOffset; }
    void ResetFollowTargetDis();
    Vector3 followOffset{0};  // shifts the camera while it follows a march, to make room for a window

    // ---- Limits; their x and y are the scene's x and z
    void InitOrginSpaceLimit();  // limits the camera to the map in its current size
    void SetorginSpaceLimit(Vector3 max, Vector3 min);
    void SetSpaceLimit(Vector3 max, Vector3 min);  // limits the camera to this area until ResetSpaceLimit
    void ResetSpaceLimit();
    Vector3 orginSpaceLimitMax{0}, orginSpaceLimitMin{0};

    // ---- Fingers
    eTouchType TouchType() const override { return eTouchType::WorldMap; }
    bool IsAutoMove() const { return IsDragging() || WasDragged(); }
    bool IsEditorMode = false;  // whether the player is choosing a place for a city or building

    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    BOUND(WorldCameraController)
    bool MayDrag() const override;
    void OnDragBegins() override;
    bool HandleTap(const ZNTapEvent& tap) override;
    void OnMoved() override { SetCameraMove(); }
    void OnFlightEnds() override { ResetFollowTargetDis(); }
    void AnnounceMove(bool isFlying, bool isDragged) override;
    void AnnounceCenter();

    static inline Handle<WorldCameraController> instance_;

    // Shift the limits of the camera's movement; scenes can set them, but none does so far.
    Vector3 SpaceLimitMaxOffset{0}, SpaceLimitMinOffset{0};
    Ref<Msg::WPoint> mCurCamerGrid;
    bool bCameraMove = false, isStartDragging = false;
    Handle<SceneObject> FollowTarget;
    Vector3 followedTargetDis{0};
};
