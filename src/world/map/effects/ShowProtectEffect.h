#pragma once

// Switches a cover on a moment after its object has appeared.
class ShowProtectEffect : public Component {
public:
    void ShowProtect();
    void OnStart() override { CallAfter(WaitTime, &ShowProtectEffect::ShowProtect); }

private:
    BOUND(ShowProtectEffect)

    float WaitTime = 1.5f;
    Handle<SceneObject> effectGo;
};
