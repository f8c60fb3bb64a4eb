#pragma once

namespace engine {
class TweenAnimation;
}

// Moves the view of the world map a little aside while a window covers a part of it, and back again. The window
// sends the offset with EventName::WorldCameraMoveHelp; an offset of zero moves the view back.
class CameraHelper : public Component {
public:
    // A function that receives the current offset, because the camera that follows a march needs it, too.
    static inline Delegate<void(Vector3 offset)> SetFollowOffset;

    void moveTo(const Value& offset);
    void OnUpdate();        // sends the present offset to SetFollowOffset; called in each frame of a movement
    void OnRewindHandle();  // sends the final offset to SetFollowOffset; called when the view is back in its place

    void OnStart() override;
    void OnDisable() override;

private:
    BOUND(CameraHelper)
    void CamerMoveTowards(Vector3 offset);
    void CameraAnimatorBack();

    Handle<TweenAnimation> cameraTween;  // the tween of this object, unless the template names another
    Vector3 endPos{0};                   // offset towards which the view moves
};
