#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/content/SpriteLook.h"

namespace engine {

class XmlFile;

// The sprites that one file in assets/sprites describes.
struct SpriteFile {
    // Folder in which the game expects them: "UISprite/Bust/"; empty if the game only knows the atlas.
    std::string folder;
    std::map<std::string, SpriteLook, std::less<>> looks;
    std::optional<SpriteLook> other;  // look of names that the file doesn't list

    // Reads the descriptions. Mistakes are logged with their lines.
    static SpriteFile Read(const XmlFile& file);
};

}  // namespace engine
