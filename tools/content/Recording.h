#pragma once

struct SoundPart;

// Plays a recording of something real, such as a slammed door. As C5 it sounds as it was recorded, and as C4 an octave
// lower, because it is played at half the speed.
class Recording {
public:
    // `pitch` and `to` are the notes at the beginning and at the end. Each take plays the next recording that the part
    // names. Throws std::runtime_error if there is no such recording.
    Recording(const SoundPart& part, int take, float pitch, float to);
    // Returns all samples of a recording for one ear. Its loudest moment is 1.
    static const std::vector<float>& SamplesOf(const std::string& name);
    // Returns the next sample, and 0 after the end. `over` is the fraction of the note that has been heard.
    float Next(float over);

private:
    const std::vector<float>& samples_;
    double place_;
    float pitch_, to_;
};
