#pragma once
#include "engine/Engine.h"
#include "engine/content/SpriteFile.h"
#include "engine/render/Sprite.h"

namespace engine {

class XmlFile;

// The sprites of one file in assets/sprites. Each is drawn at its first request. All share a few textures, so that a
// canvas can draw them together.
class SpriteAtlas : public Asset {
public:
    explicit SpriteAtlas(const XmlFile& file);

    // Returns the folder that stands before the sprites' names when the game requests them, such as "UISprite/Bust/".
    // Empty if the game names the atlas instead.
    const std::string& Folder() const { return described_.folder; }

    Ref<Sprite> Find(std::string_view name);  // returns the sprite that the atlas lists under this name, or null
    // Returns a sprite for a name that the atlas's file doesn't list. It looks as the file's element <other> says, or
    // shows a question mark if there is no such element. The colour of its frame depends on the name.
    Ref<Sprite> StandIn(std::string_view name);
    // Returns the sprite with this name. If the atlas's file doesn't list it, returns a stand-in, or null if the file
    // has no element <other>.
    Ref<Sprite> FindOrOther(std::string_view name);
    // Returns a variant of a sprite with a portrait: `arrange` changes the model before it is drawn. It gets `variant`,
    // which tells the variants apart.
    using Arrange = void (*)(SceneObject& model, int variant);
    Ref<Sprite> FindVariant(std::string_view name, Arrange arrange, int variant);

private:
    Ref<Sprite> Draw(const SpriteLook& look, const std::string& name, Arrange arrange = nullptr, int variant = 0);

    SpriteFile described_;
    std::map<std::string, Ref<Sprite>, std::less<>> drawn_;
    // The texture into which the next sprites are drawn, row by row.
    Ref<Texture> sheet_;
    int left_ = 0, top_ = 0, rowHeight_ = 0;
};

// All sprites that the files in assets/sprites describe.
class SpriteCatalog : public Module {
public:
    static SpriteCatalog& Current() { return Engine::Get<SpriteCatalog>(); }
    SpriteCatalog();

    // Returns an atlas by its name, or by the folder of its sprites: "UISprite/Bust/".
    Ref<SpriteAtlas> FindAtlas(std::string_view name) const;
    // Returns a sprite by its name: "item_icon/gold" with its atlas, "UISprite/Bust/knight" with its folder, or just
    // "gold".
    Ref<Sprite> Find(std::string_view name) const;
    Ref<Sprite> StandIn(std::string_view name) const;

private:
    void ReadAtlases();

    std::map<std::string, Ref<SpriteAtlas>, std::less<>> atlases_;
    Ref<SpriteAtlas> unknown_;  // draws stand-ins for names that belong to no atlas
};

}  // namespace engine
