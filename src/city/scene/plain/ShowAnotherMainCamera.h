#pragma once

// For scenes and windows with a camera of their own: disables the city's camera as long as this component exists.
class ShowAnotherMainCamera : public Component {
public:
    void OnCreate() override;
    void OnDestroy() override;

private:
    BOUND(ShowAnotherMainCamera)
    Handle<SceneObject> camera_anim;  // where the city's camera is placed when this component is destroyed; optional
    Handle<SceneObject> resting_;
};
