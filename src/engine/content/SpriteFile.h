#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/content/SpriteLook.h"

namespace engine {

class XmlFile;

// The sprites that one file in assets/sprites describes.
struct SpriteFile {
    std::string folder;  // where the game expects them: "UISprite/Bust/"; empty when it knows the atlas only
    std::map<std::string, SpriteLook, std::less<>> looks;
    std::optional<SpriteLook> other;  // of names that the file does not list

    // Mistakes are logged with their lines.
    static SpriteFile Read(const XmlFile& file);
};

}  // namespace engine
