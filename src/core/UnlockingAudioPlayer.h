#pragma once

class SoundPlayLogic;

// Plays a sound when its object is switched on, for example because something has been unlocked.
class UnlockingAudioPlayer : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { StopPlay(); }

private:
    BOUND(UnlockingAudioPlayer)
    void PlaySfx();  // plays the sound; a looping one only while the object is active
    void StopPlay();

    std::string AudioName;
    // Seconds after the object is switched on at which the sound starts and is stopped. With an EndTime of 0 it isn't
    // stopped.
    float DelayPlay = 0, EndTime = 0;
    bool isLoop = false;
    std::string music;  // track of AudioManager::SetHigherBgm that begins at once, if any
    Handle<SoundPlayLogic> soundLogic;
};
