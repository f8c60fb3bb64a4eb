#pragma once
#include <map>
#include <string>
#include <string_view>

#include "engine/Engine.h"
#include "engine/content/SpriteFile.h"
#include "engine/render/Sprite.h"

namespace engine {

class XmlFile;

// Sprites that belong together, as a file in assets/sprites describes them. Each is drawn when it is first asked
// for; all of them share a few textures, so that a canvas can draw them together.
class SpriteAtlas : public Asset {
public:
    explicit SpriteAtlas(const XmlFile& file);

    // Where the game expects the sprites: "UISprite/Bust/"; empty when it knows them by the atlas only.
    const std::string& Folder() const { return described_.folder; }

    Ref<Sprite> Find(std::string_view name);  // nothing when the atlas does not list it
    // For a name that is not listed: what the file says of `other`s, in a colour that the name decides.
    Ref<Sprite> StandIn(std::string_view name);
    // The one or the other; nothing when the file neither lists the name nor says anything of `other`s.
    Ref<Sprite> FindOrOther(std::string_view name);

private:
    Ref<Sprite> Draw(const SpriteLook& look, const std::string& name);

    SpriteFile described_;
    std::map<std::string, Ref<Sprite>, std::less<>> drawn_;
    // The texture that is being filled, row by row.
    Ref<Texture> sheet_;
    int left_ = 0, top_ = 0, rowHeight_ = 0;
};

// All the described sprites of the game, by their names.
class SpriteCatalog : public Module {
public:
    static SpriteCatalog& Current() { return Engine::Get<SpriteCatalog>(); }
    SpriteCatalog();

    // By its name, or by the folder of its sprites: "UISprite/Bust/".
    Ref<SpriteAtlas> FindAtlas(std::string_view name) const;
    // "item_icon/gold" of an atlas, "UISprite/Bust/knight" by its folder, or just "gold".
    Ref<Sprite> Find(std::string_view name) const;
    Ref<Sprite> StandIn(std::string_view name) const;

private:
    void ReadAtlases();

    std::map<std::string, Ref<SpriteAtlas>, std::less<>> atlases_;
    Ref<SpriteAtlas> unknown_;  // draws what belongs to no atlas
};

}  // namespace engine
