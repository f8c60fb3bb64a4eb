#pragma once
#include "core/OvrenObjectPool.h"

namespace engine {
class AudioSource;
}

// One sound that AudioManager plays. It is destroyed when the sound ends, so that a handle never leads to another
// sound:
//
//     if (engineNoise) engineNoise->InLowVol();
class SoundPlayLogic : public Component {
public:
    Delegate<void()> callBack;  // called when the sound has ended or faded out, but not when another one replaces it

    const std::string& GetAudioName() const { return name_; }
    double Length() const;  // in seconds, at the usual speed
    float GetVolume() const;
    void SetVolume(float volume);
    void IsPlayVolume(bool isPlay);  // if `isPlay` is false, the sound goes on muted

    void RecycleSound();  // ends the sound; if it loops, it fades out first
    // Ends the sound. If it loops, it fades out and then calls `callBack`; otherwise it stops at once without
    // `callBack`.
    void ClearSound();
    void StopNow();  // ends any sound at once, without `callBack`
    bool IsEnding() const { return isEnding_; }
    // Returns whether the sound may end by itself in the next scene, such as the tune of a victory. Sounds that loop or
    // come from a place end with their scene.
    bool RingsOut() const;

    // PauseSound and ResumeSound are only for sounds that loop. Other sounds end when they are paused.
    void PauseSound();
    void ResumeSound();
    float HighVol() const { return originVol_; }  // volume to which InHighVol raises the sound
    void InHighVol();  // raises the sound to the volume that it had at its start, within a second
    // Replaces the volume that the sound had at its start. If the sound hasn't been lowered, it changes at once.
    void ChangeHighVol(float volume);
    void FadeTo(float volume);     // like ChangeHighVol, but moves towards the new volume within a second
    void InLowVol();               // fades to silence within a second; the sound goes on unheard
    bool CheckMoveInPlay() const;  // returns whether the sound is quieter than at its start

    // Plays the clip of the AudioSource on this object; AudioManager finds the sound by `name`. A silent sound is heard
    // after InHighVol.
    void Play(std::string name, bool isSilent);
    void OnFrame() override;

private:
    BOUND(SoundPlayLogic)
    void End();

    Handle<AudioSource> source_;
    std::string name_;
    float originVol_ = 0;
    std::optional<float> targetVol_;  // volume towards which the current one moves
    bool isEnding_ = false;
};

// Stops the sound of its object when the object pool no longer needs the object.
class PooledSound : public Component, public IOvrenObjectPoolListener {
public:
    void ReleaseObject() override;

private:
    BOUND(PooledSound)
};
