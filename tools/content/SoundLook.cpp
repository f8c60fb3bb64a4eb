#include "SoundLook.h"

#include <pugixml.hpp>

#include "Description.h"
#include "Synthesizer.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"

BIND(SoundPart, wave, instrument, recording, from, notes, to, octave, at, until, step, length, attack, hold, volume,
     pan, bright, brightTo, narrow, speaker, says, throat, rough, stray, pace, takes)
BIND(SoundLook, beat, length, loop, volume, drive, room, vary, takes, climb, chords, bar, treble, even, free)
BIND(VoiceLook, name, like, speaker, higher, throat, pace, rough, volume)

namespace {

// Reports a sound that can't be played, and returns false.
bool IsPlayable(const SoundLook& look, const XmlFile& file, const pugi::xml_node& element) {
    try {
        CheckSound(look);
    } catch (const std::exception& mistake) {
        file.Report(element, mistake.what());
        return false;
    }
    return true;
}

// Lets somebody with this voice say and call what the sound says.
void ChangeVoice(SoundLook& look, const VoiceLook& voice) {
    if (look.parts.front().wave == SoundPart::Wave::Speech) look.volume *= voice.volume;
    for (SoundPart& part : look.parts) {
        const bool isSpeech = part.wave == SoundPart::Wave::Speech;
        part.octave += isSpeech ? voice.higher / 12 : std::log2(voice.throat);
        if (!isSpeech) continue;
        if (!voice.speaker.empty()) part.speaker = voice.speaker;
        part.throat *= voice.throat;
        part.pace *= voice.pace;
        part.rough *= voice.rough;
    }
}

// Adds the sounds of a voice that is like another one.
void AddVoice(std::vector<DescribedSound>& sounds, const std::string& folder, const XmlFile& file,
              const pugi::xml_node& element) {
    VoiceLook voice;
    ReadFields(file, element, &voice, VoiceLook::StaticClass(), {});
    const std::string other = folder + voice.like;
    const size_t count = sounds.size();
    for (size_t i = 0; i < count; ++i) {
        DescribedSound sound = sounds[i];
        if (!sound.file.starts_with(other)) continue;
        sound.file.replace(0, other.size(), folder + voice.name);
        sound.text += TextOf(element);
        ChangeVoice(sound.look, voice);
        if (!IsPlayable(sound.look, file, element)) return;
        sounds.push_back(std::move(sound));
    }
    if (sounds.size() == count)
        file.Report(element, fmt::format("there is no voice \"{}\" above this one", voice.like));
}

}  // namespace

std::optional<SoundLook> ReadSound(const XmlFile& file, const pugi::xml_node& element) {
    SoundLook look;
    ReadFields(file, element, &look, SoundLook::StaticClass(), {"name"});
    for (const pugi::xml_node& child : element.children("part"))
        ReadFields(file, child, &look.parts.emplace_back(), SoundPart::StaticClass());
    return IsPlayable(look, file, element) ? std::optional(look) : std::nullopt;
}

std::vector<DescribedSound> ReadSounds(const XmlFile& file) {
    std::vector<DescribedSound> sounds;
    const std::string folder = file.Root().attribute("folder").value();
    for (const pugi::xml_node& node : file.Root().children("sound")) {
        const auto look = ReadSound(file, node);
        if (!look) continue;
        // Things that sound alike share a description: name="building_Lancers building_Sages".
        for (const std::string_view name : engine::Split(node.attribute("name").value(), " "))
            sounds.push_back({fmt::format("{}{}.ogg", folder, name), TextOf(node), *look});
    }
    for (const pugi::xml_node& node : file.Root().children("voice")) AddVoice(sounds, folder, file, node);
    return sounds;
}
