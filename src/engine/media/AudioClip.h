#pragma once
#include "engine/data/Bytes.h"
#include "engine/media/SoundStream.h"

namespace engine {

// A sound that can be played, by many sources at a time.
class AudioClip : public Asset {
public:
    // Reads Ogg, MP3 or WAV; throws with the reason when that fails.
    static Ref<AudioClip> Decode(Bytes file);

    double Length() const { return length_; }  // in seconds
    // Returns the sound from its beginning. If a short sound's file has the tag "vary", pitch and loudness differ a
    // little each time; with the tag "tuned", only the loudness. With the tag "takes", the file has so many recordings,
    // and one returns only after half of the others. With the tag "climb", the sound is higher each time that it is
    // soon repeated. `speed` changes the pitch, too.
    std::unique_ptr<SoundStream> Play(double speed = 1) const;

private:
    // Returns by how many half tones a climbing sound is higher now.
    float Climb() const;

    double length_ = 0;
    float vary_ = 0;  // largest change of the pitch, in half tones, and of the loudness, in decibels
    bool isTuned_ = false, climbs_ = false;
    // Decoded content of a short sound: its recordings. The one that was played last is at the end.
    mutable std::vector<std::shared_ptr<const SampledSound::Samples>> takes_;
    mutable int step_ = 0;                    // current step of a climbing sound on its scale
    mutable double lastPlayed_ = -1'000'000;  // real time of the last step
    std::shared_ptr<const Bytes> file_;       // file of a long sound, which is decoded while it plays
};

}  // namespace engine
