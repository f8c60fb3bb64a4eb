#pragma once

// Stands in a scene or window that brings its own camera: the one over the city rests as long as this exists.
class ShowAnotherMainCamera : public Component {
public:
    void OnCreate() override;
    void OnDestroy() override;

private:
    BOUND(ShowAnotherMainCamera)
    Handle<SceneObject> camera_anim;  // if there is one, the city is seen from there afterwards
    Handle<SceneObject> resting_;
};
