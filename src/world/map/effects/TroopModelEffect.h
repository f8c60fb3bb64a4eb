#pragma once

// An effect at some places of a model. Its copies are borrowed when it is first shown.
class TroopModelEffect : public Component {
public:
    void ShowEffect();
    void HideEffect() { EffectActive(false); }
    void LoadEffect();
    void EffectActive(bool active);
    void UnloadEffect();

    std::string effectName, effectPath;

private:
    BOUND(TroopModelEffect)

    std::vector<Handle<SceneObject>> parents, effects;  // a copy for each place
};
