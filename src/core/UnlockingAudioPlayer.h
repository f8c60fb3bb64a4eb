#pragma once
#include <string>

class SoundPlayLogic;

// Makes a sound while its object is there, such as the horn of something that has just been unlocked.
class UnlockingAudioPlayer : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { StopPlay(); }

private:
    BOUND(UnlockingAudioPlayer)
    void PlaySfx();  // plays a sound that doesn't loop even if the object has been switched off meanwhile
    void StopPlay();

    std::string AudioName;
    float DelayPlay = 0, EndTime = 0;  // seconds from when the object is switched on; an end of 0: as long as it lasts
    bool isLoop = false;
    Handle<SoundPlayLogic> soundLogic;
};
