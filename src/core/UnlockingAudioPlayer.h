#pragma once

class SoundPlayLogic;

// Plays a sound when its object is switched on, for example because something has been unlocked.
class UnlockingAudioPlayer : public Component {
public:
    void OnEnable() override;
    void OnDisable() override { StopPlay(); }
    // Lets a speaker whose voice is still to be heard say as much as a line with so many letters: a word, a sentence or
    // two. The first line of a conversation gets them sooner. The sound of a word has the name of the voice and
    // "_brief".
    void SpeakLine(size_t letters, bool isFirst);

private:
    BOUND(UnlockingAudioPlayer)
    void PlaySfx();  // plays the sound; a looping one only while the object is active
    void StopPlay();

    std::string AudioName;
    // Seconds after the object is switched on at which the sound starts and is stopped. With an EndTime of 0 it isn't
    // stopped.
    float DelayPlay = 0, EndTime = 0;
    bool isLoop = false;
    int sentences_ = 1;  // number of sentences that a speaker still has to say; 0 means a single word
    std::string music;   // track of AudioManager::SetHigherBgm that begins at once, if any
    Handle<SoundPlayLogic> soundLogic;
};
