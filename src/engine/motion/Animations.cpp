#include "engine/motion/Animations.h"

#include "engine/motion/AnimationClip.h"

namespace engine {

// Only empties the component's entry in the list, because the list may be in use right now. The next frame removes the
// entry.
void Animations::Remove(const Component& component) {
    for (Running& running : running_)
        if (running.component == &component) running = {};
}

void Animations::OnPhase(Phase phase) {
    if (phase != Phase::Motion) return;
    std::erase_if(running_, [](const Running& running) { return !running.component; });
    const float seconds = Clock::DeltaTime();
    const size_t count = running_.size();
    for (size_t i = 0; i < count; ++i) {
        const Running running = running_[i];
        if (running.component)
            Guarded(*running.component, "its animation", [&] { running.animated->Animate(seconds); });
    }
}

void PlayCues(const std::vector<const ClipCue*>& cues, Component& component) {
    for (const ClipCue* cue : cues) {
        if (!component.IsAlive()) return;
        if (!cue->sound.empty()) Animations::Current().onSound(cue->sound, component.Owner());
        RunCalls(cue->calls, component);
    }
}

}  // namespace engine
