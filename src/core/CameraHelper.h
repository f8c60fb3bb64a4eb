#pragma once

namespace engine {
class TweenAnimation;
}

// Moves the view of the world map a little aside while a window covers a part of it, and back again. The window
// sends the offset with EventName::WorldCameraMoveHelp; an offset of zero moves the view back.
class CameraHelper : public Component {
public:
    // Receives the current offset of the view. The camera that follows a march sets this function, so that it can apply
    // the same offset.
    static inline Delegate<void(Vector3 offset)> SetFollowOffset;

    void moveTo(const Value& offset);
    // Passes the current offset of the view to SetFollowOffset; called in each frame while the view moves.
    void OnUpdate();
    // Passes the final offset to SetFollowOffset; called when the view is back in its usual place.
    void OnRewindHandle();

    void OnStart() override;
    void OnDisable() override;

private:
    BOUND(CameraHelper)
    void CamerMoveTowards(Vector3 offset);
    void CameraAnimatorBack();

    // Moves the view; the TweenAnimation on this object, unless the scene's XML sets another.
    Handle<TweenAnimation> cameraTween;
    Vector3 endPos{0};  // offset towards which the view moves
};
