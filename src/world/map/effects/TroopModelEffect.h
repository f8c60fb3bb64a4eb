#pragma once

// An effect that is shown at several places of a model. Its copies are taken from the pool when the effect is first
// shown.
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

    std::vector<Handle<SceneObject>> parents, effects;  // the places on the model, and the copy of the effect at each
};
