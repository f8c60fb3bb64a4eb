#pragma once

// The red glow around the screen while hostile marches are on the radar, unless the warnings are silenced.
class HitMaskUI : public Component {
public:
    static void CreateOnce();  // creates the glow, unless this login already has one
    void OpenAttack(const Value& isNew);

    void OnCreate() override;

private:
    BOUND(HitMaskUI)
    void ShowGlow();
    Handle<SceneObject> MaskIcon;  // the glow itself
    static inline Handle<SceneObject> shown_;
};
