#pragma once

// Hides `target` while its own object is active, and shows it otherwise. With IsActiveitySame, `target` is shown and
// hidden together with the object.
class ToggleActiveOtherObj : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(ToggleActiveOtherObj)
    bool IsActiveitySame = false;
    Handle<SceneObject> target;
};
