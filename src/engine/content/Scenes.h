#pragma once
#include "engine/Engine.h"

namespace engine {

// A scene that is being loaded while the current one goes on.
class SceneLoad : public Object {
public:
    SceneLoad(std::string name, bool mayActivate);
    ~SceneLoad() override;

    const std::string& Name() const { return name_; }
    // Returns the progress, 0 to 1. It is at most 0.9 until the scene has replaced the current one. Each call also does
    // a part of the loading, so that a loop that waits within one frame comes to an end.
    float Progress();
    bool IsDone() const { return isActive_; }
    // Allows the scene to replace the current one, from the next frame on.
    void Allow() { mayActivate_ = true; }

private:
    friend class Scenes;
    struct Reading;
    bool IsRead() const;
    void ReadOn();

    std::string name_;
    bool mayActivate_, isActive_ = false;
    std::unique_ptr<Reading> reading_;
};

// Loads scenes, one after the other, from assets/scenes/NAME.xml. Objects that are kept across scenes stay.
class Scenes : public Module {
public:
    static Scenes& Current() { return Engine::Get<Scenes>(); }

    // When a scene takes over: `AtOnce` means as soon as it has been read, `Held` waits for SceneLoad::Allow as well.
    // Either happens at the beginning of a frame.
    enum class Activation { AtOnce, Held };
    Ref<SceneLoad> Load(const std::string& name, Activation activation = Activation::AtOnce);
    void Abort();  // cancels all loads, so that they don't delay later ones

    const std::string& ActiveName() const { return activeName_; }

    void OnPhase(Phase phase) override;

private:
    void Activate(SceneLoad& load);

    std::vector<Ref<SceneLoad>> loads_;
    std::string activeName_;
};

}  // namespace engine
