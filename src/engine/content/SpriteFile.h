#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/content/SpriteLook.h"

namespace engine {

class XmlFile;

// The sprites that one file in assets/sprites describes.
struct SpriteFile {
    // Folder in the paths by which the game asks for these sprites, such as "UISprite/Bust/". Empty if the game names
    // only the atlas, which is this file's name.
    std::string folder;
    std::map<std::string, SpriteLook, std::less<>> looks;
    std::optional<SpriteLook> other;  // look of sprites whose names the file doesn't list

    // Reads the descriptions. Mistakes are logged with their lines.
    static SpriteFile Read(const XmlFile& file);
};

}  // namespace engine
