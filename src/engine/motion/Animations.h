#pragma once
#include <vector>

#include "engine/Engine.h"
#include "engine/SceneObject.h"

namespace engine {

struct ClipCue;

// What moves by itself in every frame, after the game's own OnFrame and the tweens.
class Animated {
public:
    virtual ~Animated() = default;
    virtual void Animate(float seconds) = 0;
};

// Moves everything that is animated, in the order in which it was switched on.
class Animations : public Module {
public:
    static Animations& Current() { return Engine::Get<Animations>(); }

    // For a component while it is active.
    void Add(Component& component, Animated& animated) { running_.push_back({&component, &animated}); }
    void Remove(const Component& component);

    // A clip has come to a sound: its name, and the object that makes it.
    Signal<const std::string&, SceneObject&> onSound;

    void OnPhase(Phase phase) override;

private:
    struct Running {
        Component* component = nullptr;
        Animated* animated = nullptr;
    };
    std::vector<Running> running_;
};

// Makes a clip's sounds and calls, in their order.
void PlayCues(const std::vector<const ClipCue*>& cues, Component& component);

}  // namespace engine
