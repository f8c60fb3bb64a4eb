#pragma once
#include <string>
#include "core/OvrenObjectPool.h"

namespace engine {
class AudioSource;
}

// One sound that AudioManager plays. It ends with its sound, so that a handle to it never means another one:
//
//     if (engineNoise) engineNoise->InLowVol();
class SoundPlayLogic : public Component {
public:
    Delegate<void()> callBack;  // it has come to its end or faded out; not when something else takes its place

    const std::string& GetAudioName() const { return name_; }
    float GetVolume() const;
    void SetVolume(float volume);
    void IsPlayVolume(bool isPlay);  // off: it goes on unheard

    void RecycleSound();  // ends it; one that loops fades out first
    void ClearSound();    // the same, but nobody is told of one that does not loop
    void FadeAway();      // whether it loops or not, and nobody is told
    void StopNow();
    bool IsEnding() const { return isEnding_; }

    // For sounds that loop. One that does not ends when it is paused.
    void PauseSound();
    void ResumeSound();
    void InHighVol();              // comes back to the volume that it began with, within a second
    void InLowVol();               // becomes silent in the same way, and goes on
    bool CheckMoveInPlay() const;  // quieter than it began

    void Play(std::string name);  // what its object's source is ready to play
    void OnFrame() override;

private:
    BOUND(SoundPlayLogic)
    void End();

    Handle<AudioSource> source_;
    std::string name_;
    float originVol_ = 0;
    std::optional<float> targetVol_;  // towards which it moves
    bool isEnding_ = false;
};

// Stands on the objects that play sounds, so that the pool ends those that are no longer needed.
class PooledSound : public Component, public IOvrenObjectPoolListener {
public:
    void ReleaseObject() override;

private:
    BOUND(PooledSound)
};
