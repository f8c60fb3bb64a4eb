#pragma once
#include <memory>
#include <string>

#include "engine/Engine.h"
#include "engine/Ref.h"

namespace engine {

// A scene that is being loaded while the current one goes on.
class SceneLoad : public Object {
public:
    SceneLoad(std::string name, bool mayActivate);
    ~SceneLoad() override;

    const std::string& Name() const { return name_; }
    // 0 to 1. It stays at 0.9 until the scene may take over. Asking also does a piece of the work, so that
    // somebody who waits within one frame gets on.
    float Progress();
    bool IsDone() const { return isActive_; }
    // From the next frame on it may replace the current scene.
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

    // Takes over as soon as it is read, at the beginning of a frame; or with `Held`, when it is allowed to.
    enum class Activation { AtOnce, Held };
    Ref<SceneLoad> Load(const std::string& name, Activation activation = Activation::AtOnce);
    void Abort();  // whatever is being loaded never takes over, and no longer holds up later ones

    const std::string& ActiveName() const { return activeName_; }
    int ActiveIndex() const { return activeIndex_; }  // as the scene's file says; -1 when it says nothing
    double TimeSinceLoad() const;                     // game time

    void OnPhase(Phase phase) override;

private:
    void Activate(SceneLoad& load);

    std::vector<Ref<SceneLoad>> loads_;
    std::string activeName_;
    int activeIndex_ = -1;
    double activeSince_ = 0;
};

}  // namespace engine
