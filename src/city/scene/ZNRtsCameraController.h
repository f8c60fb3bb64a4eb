#pragma once
#include "core/GroundCamera.h"

// The camera over the city.
class ZNRtsCameraController : public GroundCamera {
public:
    static constexpr int kFrameOrder = -60;  // runs before components that follow the view
    static const Handle<ZNRtsCameraController>& Instance() { return instance_; }

    Vector3 getTransformPosition() const { return Owner().Position(); }
    Quaternion getTransformRotation() const { return Owner().Rotation(); }
    void BeginAt(Vector3 position);               // as if the scene had placed the camera there
    void setTransformPosition(Vector3 position);  // moves the camera at once, even beyond its limits
    void setTransformRotation(const Quaternion& rotation) { Owner().SetRotation(rotation); }
    void SetSpaceLimit(Vector3 min, Vector3 max);

    void OnCreate() override;
    void OnStart() override;
    void OnLateFrame() override;

private:
    BOUND(ZNRtsCameraController)
    bool MayDrag() const override;
    void AnnounceMove(bool isFlying, bool isDragged) override;

    static inline Handle<ZNRtsCameraController> instance_;
    bool isStartDragging = false;  // whether the camera has begun to move and EndCameraMove hasn't been sent yet
};
