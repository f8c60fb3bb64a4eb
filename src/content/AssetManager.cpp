/*
 * Turns short names into paths and loads the content through AppResourceManager. The function for
 * each kind chooses the suffix and a default tag, and for prefabs a default folder too. Some kinds
 * try a second suffix, and sprites also an atlas. The tag decides what ReleaseTag lets go of
 * later, so content that should go together needs the same tag.
 */
#include "content/AssetManager.h"

#include "content/AppResourceManager.h"
#include "content/QualityManager.h"
#include "content/VideoClip.h"
#include "core/OvrenDebug.h"
#include "engine/content/SpriteAtlas.h"
#include "engine/content/TextAsset.h"
#include "engine/media/AudioClip.h"
#include "engine/render/Shader.h"

namespace {

// A text of nothing but blanks counts as missing; any other is returned unchanged, with its
// blanks. The result is a view, so the text behind it must outlive its use.
std::string_view Or(std::string_view text, std::string_view usual) {
    return text.find_first_not_of(" \t\r\n") == text.npos ? usual : text;
}

}  // namespace

AssetManager* AssetManager::Instance() {
    static AssetManager instance;
    return &instance;
}

// ---- Kinds of content ----

Ref<Template> AssetManager::LoadPrefab(Name name, Name folder, Name tag) {
    // Only an empty folder is replaced, whereas a tag of blanks is replaced too.
    return LoadAsset<Template>(name, ".prefab", folder.empty() ? NewPrefab_Path : folder, Or(tag, DefaultResTag));
}

Ref<ContentRequest> AssetManager::LoadPrefabAsync(Callback<Template> callback, Name name, Name folder, Name tag) {
    return LoadAssetAsync(std::move(callback), name, ".prefab", folder.empty() ? NewPrefab_Path : folder,
                          Or(tag, DefaultResTag));
}

Ref<Sprite> AssetManager::LoadSprite(Name name, Name folder, Name tag) {
    // The order decides if both files exist: the PNG wins. An error is logged only after both
    // suffixes and the atlas have failed.
    for (const Name suffix : {".png", ".jpg"})
        if (auto sprite = LoadAsset<Sprite>(name, suffix, folder, Or(tag, DefaultResTag))) return sprite;
    // No file has this name, but the atlas that belongs to the folder may contain the picture.
    const auto atlas = SpriteCatalog::Current().FindAtlas(folder);
    if (auto sprite = atlas ? atlas->FindOrOther(name) : nullptr) return sprite;
    OvrenDebug::LogError(fmt::format("{} 不存在，查一下：{}", name, folder));
    return nullptr;
}

// The caller's tag has no effect here. The atlas is loaded under the tag that LoadAtlasForRequest
// uses when it is given none.
Ref<Sprite> AssetManager::LoadSpriteFromAtlas(Name name, Name atlasName, Name) {
    const Ref<SpriteAtlas> atlas = LoadAtlasForRequest(atlasName);
    if (auto sprite = atlas ? atlas->FindOrOther(name) : nullptr) return sprite;
    OvrenDebug::LogError(fmt::format("{}:不存在于Atlas :{}", name, atlasName));
    return nullptr;
}

Ref<SpriteAtlas> AssetManager::GetSpriteAtlas(Name name, Name tag) {
    // Asked anew at each call, so a change of quality affects the atlases requested after it. The
    // same name must exist in both folders, as there is no second try in the other one.
    const Name folder = QualityManager::UseLowResource() ? Atlas_Low_Prefix_Path : Atlas_Prefix_Path;
    return LoadAsset<SpriteAtlas>(name, ".spriteatlas", folder, Or(tag, DefaultResTag));
}
Ref<SpriteAtlas> AssetManager::LoadAtlasForRequest(Name name, Name tag) {
    return GetSpriteAtlas(name, Or(tag, AtlasDefauktResTag));
}

Ref<Material> AssetManager::LoadMaterial(Name name, Name folder, Name tag) {
    return LoadAsset<Material>(name, ".mat", folder, Or(tag, DefaultResTag));
}
Ref<ContentRequest> AssetManager::LoadMaterialAsync(Callback<Material> callback, Name name, Name folder, Name tag) {
    return LoadAssetAsync(std::move(callback), name, ".mat", folder, Or(tag, DefaultResTag));
}
Ref<Material> AssetManager::LoadGrayMat() { return LoadMaterial("ImageGray", Material_Path); }
Ref<Material> AssetManager::LoadChooseMat() {
    return LoadMaterial("ef_Mat_BuildingSelection", Art_EffectMaterial_Path);
}

Ref<Texture> AssetManager::LoadTexture(Name name, Name folder, Name tag) {
    // The tag is passed on as it came, because LoadTexture2D puts in the default.
    auto texture = LoadTexture2D(name, ".png", folder, tag);
    return texture ? texture : LoadTexture2D(name, ".jpg", folder, tag);
}
// The suffix must include its dot, because PathOf adds none.
Ref<Texture> AssetManager::LoadTexture2D(Name name, Name suffix, Name folder, Name tag) {
    return LoadAsset<Texture>(name, suffix, folder, Or(tag, DefaultResTag));
}
Ref<RenderTexture> AssetManager::LoadRenderTexture(Name name, Name folder, Name tag) {
    return LoadAsset<RenderTexture>(name, ".renderTexture", folder, Or(tag, DefaultResTag));
}
Ref<Shader> AssetManager::LoadShader(Name name, Name folder, Name tag) {
    return LoadAsset<Shader>(name, ".shader", folder, Or(tag, DefaultResTag));
}

Ref<AudioClip> AssetManager::LoadAudioClip(Name name, Name folder, Name tag) {
    // Ogg is preferred; MP3 is tried only if there is no such clip.
    auto clip = LoadAsset<AudioClip>(name, ".ogg", folder, Or(tag, DefaultResTag));
    return clip ? clip : LoadAudioClipMP3(name, folder, tag);
}
Ref<AudioClip> AssetManager::LoadAudioClipMP3(Name name, Name folder, Name tag) {
    return LoadAsset<AudioClip>(name, ".mp3", folder, Or(tag, DefaultResTag));
}
Ref<VideoClip> AssetManager::LoadVideoClip(Name name, Name folder, Name tag) {
    return LoadAsset<VideoClip>(name, ".mp4", folder, Or(tag, DefaultResTag));
}
Ref<TextAsset> AssetManager::LoadTextAsset(Name name, Name folder, Name tag) {
    // No suffix is added, so the name must bring its own if the file has one. Texts also have
    // their own default tag.
    return LoadAsset<TextAsset>(name, "", folder, Or(tag, TextAssetResTag));
}

std::string AssetManager::GetArtMapMainCityPath(Name artSet) {
    // Ends with a slash, so the result can serve as the folder in the other functions.
    return fmt::format("{}{}/", ArtResMainMapMaincity_Path, artSet);
}

// ---- Functions that all kinds use ----

std::string AssetManager::PathOf(Name name, Name suffix, Name folder) {
    // The folder may be given with or without its last slash: "Prefab2" and "Prefab2/" both lead
    // to "Prefab2/Shop.prefab". An empty folder gives "Shop.prefab", without a slash in front.
    const char* separator = folder.empty() || folder.ends_with('/') ? "" : "/";
    return fmt::format("{}{}{}{}", folder, separator, name, suffix);
}

// The kind comes as a type_info, so one function serves them all. The result is a plain Asset that
// the caller has to cast.
Ref<Asset> AssetManager::Load(const std::type_info& type, const std::string& path, Name tag) {
    return AppResourceManager::Load(type, path, tag);
}
Ref<ContentRequest> AssetManager::LoadAsync(const std::type_info& type, Callback<Asset> callback,
                                            const std::string& path, Name tag) {
    // The callback runs once, and gets nothing if the content doesn't exist. Until then the load
    // can be cancelled through its tag.
    return AppResourceManager::LoadAsync(type, std::move(callback), path, tag);
}
// Affects everyone who loaded with this tag, not just one reference. With DefaultResTag, that
// includes content whose callers gave no tag, and loads that are still running are cancelled.
void AssetManager::ReleaseTag(Name tag) { AppResourceManager::ReleaseTags(tag); }
