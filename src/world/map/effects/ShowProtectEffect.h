#pragma once

// Shows the protection effect WaitTime seconds after its object was enabled. Since effects are reused, this happens
// each time.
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
