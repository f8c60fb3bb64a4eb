#pragma once

// Shows another object while its own is active, or only while it is not.
class ToggleActiveOtherObj : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(ToggleActiveOtherObj)
    bool IsActiveitySame = false;
    Handle<SceneObject> target;
};
