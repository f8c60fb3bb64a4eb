#pragma once

namespace engine {
class XmlFile;
}
namespace pugi {
class xml_node;
}

// Notes that one instrument plays one after the other. Times count in the sound's beats.
struct SoundPart {
    enum class Wave { Sine, Triangle, Saw, Pluck, Bell, Pad, Drum, Noise, Voice, Speech };
    Wave wave = Wave::Sine;
    std::string instrument;  // recorded instrument that plays instead of a wave, such as "Oboe"; Soundfont has them
    // Recording of something real that sounds instead of a wave, such as "perc_door", and the second at which it
    // begins. Each take plays the next one of several, such as "man_hurt3 man_hurt4".
    std::string recording;
    float from = 0;
    // "C5 E5+G5 - 1": notes, chords, rests, and notes of the sound's own chord, from its lowest one.
    std::string notes = "C5";
    std::string to;                   // note to which each note glides; may be empty
    float octave = 0;                 // number of octaves by which all notes are raised
    float at = 0, until = 0;          // beat of the first note; beat at which a repeated part falls silent, 0: never
    float step = 0;                   // beats from one note to the next; usually the length
    float length = 0.2f;              // beats that each note lasts
    float attack = 0.004f, hold = 0;  // seconds in which a note grows loud; part of its length for which it stays loud
    float volume = 0.5f, pan = 0;     // pan: from -1 at the left to 1
    // Softens frequencies above this one, in Hertz; during each note it moves to brightTo.
    float bright = 0, brightTo = 0;
    // Above 0, only frequencies near `bright` pass, and fewer the higher it is. So noise whistles, hisses or scratches.
    float narrow = 0;
    // Only for a voice: who calls (Voice.cpp; "old" if empty), and which vowel, perhaps after an "h". Each take calls
    // the next one of several, such as "ho ai". For speech: who speaks (Syllables.h; "chu" if empty), and sentences:
    // "sela-vino-tan? ona-mivela."
    std::string speaker, says = "a";
    float throat = 1;    // above 1 for a smaller body, whose vowels are brighter
    float rough = 0.3f;  // part of the time for which it is hoarse
    float stray = 0;     // half tones by which it strays from the straight way between two notes, as real voices do
    float pace = 1;      // only for speech: above 1 for somebody who talks quickly
    // Numbers of the takes that have this part, such as "1 3 5"; empty: all. So blows differ in what is heard, not only
    // in pitch.
    std::string takes;

    BOUND_RECORD(SoundPart)
};

// A sound that is described instead of recorded. docs/templates.md has examples.
struct SoundLook {
    float beat = 1;       // seconds
    float length = 0;     // in beats; the parts repeat until then. 0: they play once
    bool loop = false;    // for endless repetition: notes that last beyond the end go on at the beginning
    float volume = 0.5f;  // volume of the loudest moment
    float drive = 0;      // raises all that is softer than that, up to this many times; above 1 it sounds rough
    float room = 0;       // loudness of the echo; 0: none
    // Half tones by which the pitch differs at most, by chance, each time a short sound is played. The loudness differs
    // by as many decibels, and the sound is duller at times. For sounds that are heard all the time. If a sound has
    // tones, its pitch stays, so that they are in tune with the music.
    float vary = 0;
    // Number of recordings. They differ as blows do that never meet the same place with the same force. One of them is
    // chosen by chance each time. For shots and hits.
    int takes = 1;
    bool climb = false;  // whether a short sound is a step higher each time that it is soon repeated
    // "A3 C4 E4 | F3 A3 D4 / F3 A3 C4": one chord or more for each bar, for parts whose notes are numbers
    std::string chords;
    float bar = 4;     // beats of a bar
    float treble = 1;  // only with chords: above 1, a piece of soft instruments is brighter
    // Part of the differences in loudness between passages that is taken away: at 0.5, one that would be 8 dB softer
    // than another is 4 dB softer. For long music that is heard on phones, below other sounds.
    float even = 0;
    // How freely music is played, from 0 to 1: how much its phrases swell, slow down at their end and leave room for a
    // breath, and how often its accompaniment varies a figure. For music without drums that plays alone: voices that
    // are heard together need 0, or they would drift apart.
    float free = 0;
    std::vector<SoundPart> parts;

    static constexpr bool kIsPartlyBound = true;  // XML elements give the others
    BOUND_RECORD(SoundLook)
};

// A voice that says and calls the same as another one, but belongs to somebody else:
//
//     <voice name="voice_steady" like="voice_warm" speaker="sal" higher="-3" throat="0.95" pace="0.9"/>
//
// All sounds whose names begin with that of the other voice are made for this one, too.
struct VoiceLook {
    std::string name, like;
    std::string speaker;                    // that of SoundPart; if empty, the same one speaks
    float higher = 0;                       // half tones by which words are higher; cries follow the size of the throat
    float throat = 1, pace = 1, rough = 1;  // factors for the values of the other voice's parts
    float volume = 1;                       // factor for the volume of words; cries stay as loud as they are

    BOUND_RECORD(VoiceLook)
};

// A sound of the game and what it is made of.
struct DescribedSound {
    std::string file;  // "SFX/Karnvelde_UI_00004.ogg"
    std::string text;  // description of the sound; the sound is built again if it changes
    SoundLook look;
};

// ReadSound and ReadSounds log mistakes with their lines, and leave out a sound that can't be played.
std::optional<SoundLook> ReadSound(const engine::XmlFile& file, const pugi::xml_node& element);
std::vector<DescribedSound> ReadSounds(const engine::XmlFile& file);
