#pragma once

// Hides another object while its own object is active. With IsActiveitySame, shows it then and hides it otherwise.
class ToggleActiveOtherObj : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(ToggleActiveOtherObj)
    bool IsActiveitySame = false;
    Handle<SceneObject> target;
};
