#pragma once

// Lets the world's camera glide to a place. When it is there or is stopped, the scene can be touched again.
class ZoomTweener {
public:
    // Without `delayCallback`, the callback is called now rather than at the end.
    void Setup(Handle<SceneObject> transform, Vector3 end, float smoothTime, Delegate<void()> callback,
               bool delayCallback);
    void Update();
    void Kill();

    bool Active = false;
    bool Clamped = false;  // the camera keeps to its limits on the way

private:
    Handle<SceneObject> _transform;
    Vector3 _endPosition{0}, _velocity{0};
    float _smoothTime = 0;
    Delegate<void()> _callback;
};
