#pragma once

class PlaceSound;
class TroopModelEffect;

// A ship of a marching troop, with its effects. Each effect may be missing.
class TroopModelEffectControl : public Component {
public:
    void ShowFightEffect(bool active) { EffectControl(active, fight); }
    void ShowFailureEffect(bool active) { EffectControl(active, failure); }
    void ShowSpeedEffect(bool active) { EffectControl(active, speed); }
    void ShowMoveEffect(bool active) { EffectControl(active, move); }
    void ReloadMoveEffect(const std::string& effectName, const std::string& path);
    void LookAtTarget(const SceneObject& target);
    void UnLoadEffect();

private:
    BOUND(TroopModelEffectControl)
    static void EffectControl(bool active, const Handle<TroopModelEffect>& effect);

    Handle<TroopModelEffect> fight, failure, move, speed;
};

// The model of a marching troop: ships, of which more are shown the more soldiers there are.
class TroopModelControl : public Component {
public:
    void ShowModels(const std::vector<int32_t>& quantity);  // shows the ships with these indices and hides the others
    void SetLookTarget(const Handle<SceneObject>& enemy) { target = enemy; }

    void ShowFightEffect(bool active);
    void ShowFailureEffect(bool active);
    void ShowSpeedEffect(bool active);
    void ShowMoveEffect(const std::string& effectName);
    void UnLoadEffect();

    void OnFrame() override;
    void OnDisable() override { UnLoadEffect(); }
    void OnDestroy() override { UnLoadEffect(); }

private:
    BOUND(TroopModelControl)
    void SwitchOnShownShips(void (TroopModelEffectControl::*show)(bool), bool active);

    std::vector<Handle<TroopModelEffectControl>> models;
    Handle<SceneObject> target;
    Handle<PlaceSound> sound;
};
