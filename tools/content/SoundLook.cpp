#include "SoundLook.h"

#include <pugixml.hpp>

#include "Description.h"
#include "Synthesizer.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"

BIND(SoundPart, wave, instrument, recording, from, notes, to, octave, at, until, step, length, attack, hold, volume,
     pan, bright, brightTo, narrow, speaker, says, throat, rough, stray, pace, takes)
BIND(SoundLook, beat, length, loop, volume, drive, room, vary, takes, climb, chords, bar, treble, even, free)

std::optional<SoundLook> ReadSound(const XmlFile& file, const pugi::xml_node& element) {
    SoundLook look;
    ReadFields(file, element, &look, SoundLook::StaticClass(), {"name"});
    for (const pugi::xml_node& child : element.children("part"))
        ReadFields(file, child, &look.parts.emplace_back(), SoundPart::StaticClass());
    try {
        CheckSound(look);
    } catch (const std::exception& mistake) {
        file.Report(element, mistake.what());
        return std::nullopt;
    }
    return look;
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
    return sounds;
}
