#pragma once
#include "engine/content/SpriteLook.h"

namespace engine {

class XmlFile;

// The sprites that one file in assets/sprites describes.
struct SpriteFile {
    // Folder that stands before the sprites' names when the game requests them, such as "UISprite/Bust/". Empty if the
    // game names the atlas instead, which is called like this file.
    std::string folder;
    std::map<std::string, SpriteLook, std::less<>> looks;
    std::optional<SpriteLook> other;  // look of sprites whose names the file doesn't list

    // Reads the descriptions. Mistakes are logged with their lines.
    static SpriteFile Read(const XmlFile& file);
};

}  // namespace engine
