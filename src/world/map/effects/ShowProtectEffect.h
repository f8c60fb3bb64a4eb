#pragma once

// Switches a cover on a moment after its object has appeared; each time anew, because effects are used again.
class ShowProtectEffect : public Component {
public:
    void ShowProtect();

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(ShowProtectEffect)

    float WaitTime = 1.5f;
    Handle<SceneObject> effectGo;
};
