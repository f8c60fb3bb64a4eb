#pragma once
#include <string>

class SoundPlayLogic;

// Plays a sound when its object is switched on, for example because something has been unlocked.
class UnlockingAudioPlayer : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { StopPlay(); }

private:
    BOUND(UnlockingAudioPlayer)
    void PlaySfx();  // a looping sound only plays if the object is still active
    void StopPlay();

    std::string AudioName;
    float DelayPlay = 0, EndTime = 0;  // seconds from when the object is switched on; an end of 0: as long as it lasts
    bool isLoop = false;
    Handle<SoundPlayLogic> soundLogic;
};
