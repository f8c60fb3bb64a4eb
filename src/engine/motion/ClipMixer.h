#pragma once
#include "engine/motion/AnimationClip.h"

namespace engine {

// The difference between a part of a model and the same part at rest.
struct PartPose {
    Vector3 move{0}, turn{0}, scale{1};
    Quaternion pose{1, 0, 0, 0};  // rotation of the part, as far as `poseWeight` says
    float poseWeight = 0;
    Color color;
    bool isActive = true;
    uint32_t kinds = 0;  // which values the clips change: one bit for each ClipTrack::Kind

    void Add(const AnimationClip& clip, const ClipTrack& track, float time, float weight);
    bool Has(ClipTrack::Kind kind) const { return kinds >> static_cast<int>(kind) & 1; }
};

// Plays one clip at a time. When another one starts, the model blends from the previous clip into it.
class ClipMixer {
public:
    // Starts a clip. If `clip` is null, the parts return to rest.
    void Play(const AnimationClip* clip, float blendSeconds, float startTime = 0);
    void Stop() { *this = ClipMixer(); }

    // Advances the clip by `seconds`, and calls `onCue` for each cue in this time. Returns whether the clip has reached
    // its end; a repeated clip reaches it in each round.
    template <class OnCue>
    bool Advance(float seconds, const OnCue& onCue);

    const AnimationClip* Clip() const { return now_.clip; }
    float Time() const { return now_.time; }  // position in the clip in seconds; keeps growing when the clip repeats
    bool IsOver() const { return !now_.clip || (!now_.clip->isLoop && now_.time >= now_.clip->length); }

    // Calls `visit(clip, time, weight)` for each clip that currently affects the model.
    template <class Visit>
    void ForEach(const Visit& visit) const {
        const float share = blend_ < blendTime_ ? blend_ / blendTime_ : 1;
        if (share < 1 && before_.clip) visit(*before_.clip, before_.time, 1 - share);
        if (now_.clip) visit(*now_.clip, now_.time, share);
    }

private:
    struct Playing {
        const AnimationClip* clip = nullptr;
        float time = 0;
    };
    // Returns whether the clip has reached the time `moment` on its way from the time `from` (excluded) to `to`
    // (included). A repeated clip reaches it in each round.
    static bool IsPassed(const AnimationClip& clip, float moment, float from, float to);

    Playing now_, before_;
    float blend_ = 0, blendTime_ = 0;
    bool isFresh_ = true;  // whether the clip has just started, so that a sound or call at its first moment is due
};

template <class OnCue>
bool ClipMixer::Advance(float seconds, const OnCue& onCue) {
    blend_ += seconds;
    before_.time += seconds;
    const AnimationClip* clip = now_.clip;
    if (!clip) return false;
    const float from = std::exchange(isFresh_, false) ? now_.time - 1e-6f : now_.time;
    const float to = now_.time += seconds;
    const bool isAtEnd = IsPassed(*clip, clip->length, from, to);
    for (const ClipCue& cue : clip->cues)
        if (IsPassed(*clip, cue.time, from, to)) onCue(cue);
    return isAtEnd;
}

}  // namespace engine
