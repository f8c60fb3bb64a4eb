#include "engine/media/AudioSource.h"

#include "engine/media/Audio.h"
#include "engine/render/Camera.h"

namespace engine {

namespace {
constexpr float kSide = 0.6f;     // part of its volume by which a sound from the side is louder at one ear
constexpr float kDullest = 0.2f;  // clearness of the most distant sounds
}  // namespace

BIND(AudioSource, clip, volume, speed, mute, loop, playsAtOnce, spatial, fullDistance, lastDistance, falloff, Play,
     Pause, Stop)

void AudioSource::Play() {
    if (!IsActive()) return;
    if (voice_ && isPaused_ && !voice_->HasEnded()) {
        isPaused_ = false;
        OnLateFrame();  // the volume may have changed during the pause
        return voice_->SetPaused(false);
    }
    Stop();
    if (!clip) return;
    const Heard heard = VolumeAtEars();
    const double begin = from < 0 ? std::max(0.0, clip->Length() + from) : from;
    voice_ = Audio::Current().Play(clip->Play(speed), heard.left, heard.right, loop, begin / speed);
}

void AudioSource::Pause() {
    if (!voice_) return;
    isPaused_ = true;
    voice_->SetPaused(true);
}

void AudioSource::Stop() {
    if (voice_) voice_->SetPaused(true);  // nothing can resume the voice any more, so `Audio` removes it
    voice_ = nullptr;
    isPaused_ = false;
}

bool AudioSource::IsPlaying() const { return voice_ && voice_->IsPlaying(); }

void AudioSource::OnEnable() {
    if (playsAtOnce) Play();
}

void AudioSource::OnLateFrame() {
    if (!voice_ || isPaused_) return;
    const auto [left, right, clearness] = VolumeAtEars();
    voice_->SetVolume(left, right, clearness);
    voice_->SetLoop(loop);
}

AudioSource::Heard AudioSource::VolumeAtEars() const {
    const float full = mute ? 0 : std::clamp(volume, 0.0f, 1.0f);
    const auto ears = Camera::Main();
    if (spatial <= 0 || !ears) return {full, full};

    const Vector3 way = Owner().Position() - ears->Owner().Position();
    const float distance = std::max(glm::length(way), 0.001f);
    const float attenuation = falloff == Falloff::Linear ? 1 - InverseLerp(fullDistance, lastDistance, distance)
                                                         : std::min(fullDistance / distance, 1.0f);
    // The softer a sound is in one ear, the louder it is in the other. So a phone with one loudspeaker plays all sounds
    // at their full volume.
    const float side = std::clamp(glm::dot(way / distance, ears->Owner().Right()), -kSide, kSide);
    const auto hear = [&](float share) { return full * Lerp(1, attenuation * share, spatial); };
    return {hear(1 - side), hear(1 + side), Lerp(1, std::max(attenuation, kDullest), spatial)};
}

}  // namespace engine
