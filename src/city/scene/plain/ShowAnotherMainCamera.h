#pragma once

// For scenes and windows with a camera of their own: disables the city's camera as long as this component exists.
class ShowAnotherMainCamera : public Component {
public:
    void OnCreate() override;
    void OnDestroy() override;

private:
    BOUND(ShowAnotherMainCamera)
    Handle<SceneObject> camera_anim;  // optional; afterwards the city camera is placed here
    Handle<SceneObject> resting_;
};
