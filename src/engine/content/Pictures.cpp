#include "engine/content/Assets.h"
#include "engine/content/SpriteAtlas.h"
#include "engine/content/XmlFile.h"

namespace engine {

namespace {

Ref<Sprite> WholePicture(Ref<Texture> texture) {
    auto sprite = MakeRef<Sprite>();
    sprite->area = {0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    sprite->texture = std::move(texture);
    return sprite;
}

// Returns a stand-in for "atlas/sprite" of an atlas that isn't loaded. It becomes the real sprite once the atlas
// arrives.
Ref<Sprite> AwaitAtlas(const std::string& name) {
    const size_t slash = name.find('/');
    const auto& wanted = Assets::Current().onAtlasWanted;
    if (slash == std::string::npos || name.find('/', slash + 1) != std::string::npos || wanted.Count() == 0)
        return nullptr;
    auto sprite = MakeRef<Sprite>(*SpriteCatalog::Current().StandIn(name));
    wanted(name.substr(0, slash), Assets::AtlasAnswer([=](Ref<SpriteAtlas> atlas) {
               if (const auto real = atlas ? atlas->Find(name.substr(slash + 1)) : nullptr) *sprite = *real;
           }));
    return sprite;
}

const bool knowsTextures = Assets::Teach<Texture>({
    .word = "picture",
    .suffixes = {".png", ".jpg"},
    .read = [](const AssetFile& file) -> Ref<Asset> { return Texture::Decode(file.bytes); },
    // A name without a file may belong to a texture into which a camera draws.
    .make = [](const std::string& name) -> Ref<Asset> { return Assets::Current().Find<RenderTexture>(name); },
    .standIn = [](const std::string&) -> Ref<Asset> {
        const SpriteLook look{.glyph = "image-broken", .frame = SpriteLook::Frame::Panel};
        auto texture = MakeRef<Texture>(look.width, look.height);
        std::ranges::copy(DrawSprite(look), texture->Edit().begin());
        texture->Apply();
        return texture;
    },
});

const bool knowsSprites = Assets::Teach<Sprite>({
    .word = "sprite",
    .suffixes = {".png", ".jpg"},
    .read = [](const AssetFile& file) -> Ref<Asset> { return WholePicture(Texture::Decode(file.bytes)); },
    .make = [](const std::string& name) -> Ref<Asset> { return SpriteCatalog::Current().Find(name); },
    .await = [](const std::string& name) -> Ref<Asset> { return AwaitAtlas(name); },
    .standIn = [](const std::string& name) -> Ref<Asset> { return SpriteCatalog::Current().StandIn(name); },
    .isUsual = false,
});

const bool knowsAtlases = Assets::Teach<SpriteAtlas>({
    .word = "atlas",
    .suffixes = {".spriteatlas"},
    .read = [](const AssetFile& file) -> Ref<Asset> {
        const XmlFile source(file.name, file.Text());
        return MakeRef<SpriteAtlas>(source);
    },
    .make = [](const std::string& name) -> Ref<Asset> { return SpriteCatalog::Current().FindAtlas(name); },
});

}  // namespace

}  // namespace engine
