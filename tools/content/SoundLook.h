#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/Bind.h"

namespace engine {
class XmlFile;
}
namespace pugi {
class xml_node;
}

// Notes that one instrument plays one after the other. Times count in the sound's beats.
struct SoundPart {
    enum class Wave { Sine, Triangle, Saw, Pluck, Bell, Pad, Drum, Noise };
    Wave wave = Wave::Sine;
    // "C5 E5+G5 - 1": notes, chords, rests, and notes of the sound's own chord, from its lowest one.
    std::string notes = "C5";
    std::string to;                   // the note to which each of them glides
    int octave = 0;                   // moves all of them
    float at = 0;                     // when the first one comes
    float step = 0;                   // beats from one note to the next; usually the length
    float length = 0.2f;              // beats that each note lasts
    float attack = 0.004f, hold = 0;  // seconds until it is loud; the part of its length for which it stays so
    float volume = 0.5f, pan = 0;     // pan: from -1 at the left to 1
    float bright = 0, brightTo = 0;   // softens what is above, in Hertz, and where that moves during a note

    BOUND_RECORD(SoundPart)
};

// A sound that is described instead of recorded. docs/templates.md has examples.
struct SoundLook {
    float beat = 1;       // seconds
    float length = 0;     // in beats; then the parts repeat until it ends. Otherwise they play once.
    bool loop = false;    // whatever rings on at its end is heard at its beginning
    float volume = 0.5f;  // volume of the loudest moment
    float room = 0;       // how much it sounds like in a hall
    std::string chords;   // "A3 C4 E4 | F3 A3 C4": one after the other, for the parts that play their notes
    float bar = 4;        // beats that a chord lasts
    std::vector<SoundPart> parts;

    BOUND_RECORD(SoundLook)
};

// A sound of the game and what it is made of.
struct DescribedSound {
    std::string file;  // "SFX/Karnvelde_UI_00004.ogg"
    std::string text;  // its description; as long as that is the same, so is the sound
    SoundLook look;
};

// Mistakes are logged with their lines; a sound that cannot be played is left out.
std::optional<SoundLook> ReadSound(const engine::XmlFile& file, const pugi::xml_node& element);
std::vector<DescribedSound> ReadSounds(const engine::XmlFile& file);
