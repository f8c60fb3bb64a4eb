#include "SoundLook.h"

#include <pugixml.hpp>
#include <sstream>

#include "Synthesizer.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"

BIND(SoundPart, wave, notes, to, octave, at, step, length, attack, hold, volume, pan, bright, brightTo)
BIND(SoundLook, beat, length, loop, volume, room, chords, bar)

namespace {

template <class Record>
void Fill(const XmlFile& file, const pugi::xml_node& node, Record& record) {
    for (const pugi::xml_attribute attribute : node.attributes()) {
        const std::string_view name = attribute.name();
        if (name == "name" || name == "folder") continue;
        try {
            engine::FillField(&record, Record::StaticClass(), name, attribute.value());
        } catch (const std::exception& mistake) {
            file.Report(node, mistake.what());
        }
    }
}

std::string TextOf(const pugi::xml_node& node) {
    std::ostringstream text;
    node.print(text, "", pugi::format_raw);
    return text.str();
}

}  // namespace

std::vector<DescribedSound> ReadSounds(const XmlFile& file) {
    std::vector<DescribedSound> sounds;
    const std::string folder = file.Root().attribute("folder").value();
    for (const pugi::xml_node& node : file.Root().children("sound")) {
        SoundLook look;
        Fill(file, node, look);
        for (const pugi::xml_node& child : node.children("part")) Fill(file, child, look.parts.emplace_back());
        try {
            CheckSound(look);
        } catch (const std::exception& mistake) {
            file.Report(node, mistake.what());
            continue;
        }
        // Things that sound alike share a description: name="building_Lancers building_Sages".
        for (const std::string_view name : engine::Split(node.attribute("name").value(), " "))
            sounds.push_back({fmt::format("{}{}.ogg", folder, name), TextOf(node), look});
    }
    return sounds;
}
