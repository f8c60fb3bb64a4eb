#pragma once
#include "engine/Engine.h"

namespace engine {

struct ClipCue;

// Interface for everything that moves by itself in each frame, after all OnFrame calls.
class Animated {
public:
    virtual ~Animated() = default;
    virtual void Animate(float seconds) = 0;
};

// Moves all animated components, in the order in which they were enabled.
class Animations : public Module {
public:
    static Animations& Current() { return Engine::Get<Animations>(); }

    // A component calls `Add` when it is enabled and `Remove` when it is disabled.
    void Add(Component& component, Animated& animated) { running_.push_back({&component, &animated}); }
    void Remove(const Component& component);

    // Emitted when a clip reaches a sound: the sound's name, and the object that makes it.
    Signal<const std::string&, SceneObject&> onSound;

    void OnPhase(Phase phase) override;

private:
    struct Running {
        Component* component = nullptr;
        Animated* animated = nullptr;
    };
    std::vector<Running> running_;
};

// Plays the sounds of these cues and makes their calls, in order. `component` is the one that plays the clip.
void PlayCues(const std::vector<const ClipCue*>& cues, Component& component);

}  // namespace engine
