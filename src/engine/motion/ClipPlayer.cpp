/*
 * Looks up clips by name, runs them in a ClipMixer and shows the result on a Rig. OnEnable
 * registers the component with Animations and OnDisable removes it; Animate advances the mixer,
 * shows the pose and then plays the cues.
 */
#include "engine/motion/ClipPlayer.h"

namespace engine {

BIND(ClipPlayer, clips, autoPlay, speed, blend, Stop)

void ClipPlayer::OnEnable() {
    Animations::Current().Add(*this, *this);
    if (!autoPlay.empty()) Play(autoPlay);
}

void ClipPlayer::OnDisable() { Animations::Current().Remove(*this); }

bool ClipPlayer::Play(std::string_view name) {
    const AnimationClip* clip = clips ? clips->Find(name) : nullptr;
    if (!clip) return false;
    mixer_.Play(clip, blend);
    isPosed_ = false;
    return true;
}

void ClipPlayer::Play() {
    if (!autoPlay.empty())
        Play(autoPlay);
    else if (clips && !clips->All().empty())
        Play(clips->All().front().name);
}

void ClipPlayer::Pose(std::string_view name, float time) {
    const AnimationClip* clip = clips ? clips->Find(name) : nullptr;
    if (!clip) return;
    mixer_.Play(clip, 0, time);
    isPosed_ = true;
    // Shows the pose at once. Since isPosed_ is set, Animate doesn't advance the clip until Play
    // clears the flag.
    Animate(0);
}

void ClipPlayer::Stop() { mixer_.Play(nullptr, blend); }

bool ClipPlayer::IsPlaying() const { return !mixer_.IsOver() && !isPosed_; }
// IsPlaying() is false without a clip, so Clip() isn't null when its name is read.
bool ClipPlayer::IsPlaying(std::string_view name) const { return IsPlaying() && mixer_.Clip()->name == name; }
float ClipPlayer::NormalisedTime() const { return mixer_.Clip() ? mixer_.Time() / mixer_.Clip()->length : 0; }
std::string ClipPlayer::ClipName() const { return mixer_.Clip() ? mixer_.Clip()->name : ""; }

void ClipPlayer::Animate(float seconds) {
    const Ref<ClipSet> held = clips;  // keeps the clips alive, because a cue may set others
    std::vector<const ClipCue*> cues;
    // The cues are only collected here and played last, because a call such as Stop would change
    // the mixer while it is still advancing.
    if (!isPosed_) mixer_.Advance(seconds * speed, [&](const ClipCue& cue) { cues.push_back(&cue); });
    if (!rig_) rig_.emplace(Owner());
    rig_->Show(mixer_);
    PlayCues(cues, *this);
}

}  // namespace engine
