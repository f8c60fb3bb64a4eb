/*
 * Adds weighted clip values to a part's change from rest, and finds the moments that a playing
 * clip passes. PartPose::Add accumulates, so a pose has to start fresh before the clips of each
 * frame are added.
 */
#include "engine/motion/ClipMixer.h"

#include "engine/motion/TweenChange.h"

namespace engine {

void PartPose::Add(const AnimationClip& clip, const ClipTrack& track, float time, float weight) {
    const Vector4 value = clip.ValueAt(track, time);
    const Vector3 vector(value);
    switch (track.kind) {
        case ClipTrack::Kind::Move: move += vector * weight; break;
        case ClipTrack::Kind::Turn: turn += vector * weight; break;
        case ClipTrack::Kind::Pose:
            poseWeight += weight;
            // Using the share of the total so far gives a weighted average: after weights 0.3 and
            // 0.7, the pose lies 0.7 of the way from the first clip to the second.
            if (poseWeight > 0) pose = glm::slerp(pose, FromAngles(vector), weight / poseWeight);
            break;
        case ClipTrack::Kind::Scale: scale *= Between(Vector3(1), vector, weight); break;
        case ClipTrack::Kind::Color:
            color = color * Between(Color(), Color{value.x, value.y, value.z, value.w}, weight);
            break;
        case ClipTrack::Kind::Active: isActive = value.x > 0.5f; break;
    }
    kinds |= 1u << static_cast<int>(track.kind);
}

void ClipMixer::Play(const AnimationClip* clip, float blendSeconds, float startTime) {
    // If a blend is still running, its older clip is dropped at once.
    before_ = now_;
    now_ = {clip, startTime};
    blend_ = 0;
    blendTime_ = before_.clip ? blendSeconds : 0;
    isFresh_ = true;
}

bool ClipMixer::IsPassed(const AnimationClip& clip, float moment, float from, float to) {
    if (!clip.isLoop) return from < moment && moment <= to;
    // Compares the rounds completed at both times. With length 2 and moment 0.5, going from 2.4 to
    // 2.6 gives floor(1.05) = 1 above floor(0.95) = 0.
    return std::floor((to - moment) / clip.length) > std::floor((from - moment) / clip.length);
}

}  // namespace engine
