#pragma once

// The components that the XML files of effects and models use.

struct EffectName {
    static constexpr const char *EffectModLevelUp = "ef_Mod_LevelUp", *EffectModAdvanced = "ef_Mod_Advanced";
};

// The effects that a model in the model viewer shows while it strikes its pose.
class EffectConfigOnPosePLay : public Component {
public:
    void Play(bool isPlay);  // plays the effects from their beginning, or stops them

private:
    BOUND(EffectConfigOnPosePLay)
    std::vector<Handle<SceneObject>> EffectObjs;
};

// Switches an effect on and off.
class ParticleController : public Component {
public:
    void EnableGo();
    void DisableGo();

private:
    BOUND(ParticleController)
    Handle<SceneObject> ps;
};

// Delays an effect: Init hides it, and shows it again after `delayTime`.
class Delay : public Component {
public:
    void Init();

private:
    BOUND(Delay)
    void DelayFunc();

    float delayTime = 1;  // seconds until the effect appears
};

// An object that is drawn only behind the loading picture. Shaders and textures are then ready before the first effect
// needs them.
class LoadingLook : public Component {
public:
    void OnCreate() override;

private:
    BOUND(LoadingLook)
    void End();
};
