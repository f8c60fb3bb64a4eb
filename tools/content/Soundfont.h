#pragma once

struct _fluid_synth_t;

// Plays notes with recorded instruments, which have names such as "Oboe" and "French Horns".
class Soundfont {
public:
    // Returns the soundfont of this thread.
    static Soundfont& Current();

    // Returns by how many half tones a note is out of tune at a second after its beginning.
    using Sway = std::function<float(float second)>;

    // Returns the samples of a note, for the left and the right ear in turn. `pitch` is the note's number, and `force`
    // its loudness, from 0 to 1. After `seconds` the note is let go, and fades in its own way. `neighbour` chooses the
    // recording of a note that is so many half tones higher, and plays it lower: another player.
    std::vector<float> Play(const std::string& instrument, float pitch, float force, float seconds,
                            const Sway& sway = {}, int neighbour = 0);

    // Returns the samples of a drum's blow. `take` is 0, 1 or 2: the most important drums have so many recordings.
    // `higher` is the number of half tones by which the blow is higher than others.
    std::vector<float> Strike(const std::string& drum, float pitch, float force, float seconds, int take, float higher);

    // Returns the seconds after which such a note is heard: strings and winds need a moment for it.
    float AttackOf(const std::string& instrument, float pitch);

    // Returns whether the instrument is blown, bowed or sung, so that its notes last and follow each other without a
    // gap. Throws std::runtime_error if there is no such instrument.
    bool IsLasting(const std::string& instrument) {
        return Find(instrument).kind == Kind::Lasting || IsGroup(instrument);
    }
    // Returns whether it is brass or a choir, of which several play or sing each note, and begin it anew.
    bool IsGroup(const std::string& instrument) { return Find(instrument).kind == Kind::Group; }
    // Returns whether it is a guitar or a harp, whose chords are not played all at once.
    bool IsPlucked(const std::string& instrument) { return Find(instrument).kind == Kind::Plucked; }
    // Returns whether it is a drum or a noise, on which another note isn't a tone of another pitch.
    bool IsDrum(const std::string& instrument) { return Find(instrument).kind == Kind::Drum; }

private:
    Soundfont();

    enum class Kind { Other, Plucked, Lasting, Group, Drum };
    static Kind KindOf(int bank, int program);
    struct Instrument {
        int font = 0, bank = 0, program = 0;
        Kind kind = Kind::Other;
        int channel = -1;              // plays it, once it has been needed
        std::map<int, float> attacks;  // by the note's number
    };
    Instrument& Find(const std::string& instrument);

    std::shared_ptr<_fluid_synth_t> player_;
    int channels_ = 0;
    std::map<std::string, Instrument, std::less<>> instruments_;
};
