#pragma once
#include "content/ContentNames.h"
#include "content/ContentRequest.h"

namespace engine {
class AudioClip;
class Material;
class RenderTexture;
class Shader;
class Sprite;
class SpriteAtlas;
class Template;
class TextAsset;
class Texture;
}  // namespace engine
class VideoClip;

// Loads the content that screens, scenes and effects show:
//
//     head->SetSprite(AssetManager::Instance()->LoadSprite(name, AssetManager::UISprite_Path_Avatar));
//
// Content from a bundle stays loaded until its tag is released. An empty tag means DefaultResTag, for texts
// TextAssetResTag. For missing content, the functions return nothing; for a missing picture, its atlas may provide a
// placeholder.
class AssetManager : public ContentNames {
public:
    static AssetManager* Instance();

    using Name = std::string_view;
    template <class T>
    using Callback = Delegate<void(Ref<T>)>;

    // Loads a template. An empty folder means the folder with the windows and cells.
    Ref<Template> LoadPrefab(Name name, Name folder = "", Name tag = "");
    Ref<ContentRequest> LoadPrefabAsync(Callback<Template> callback, Name name, Name folder = "", Name tag = "");

    Ref<Sprite> LoadSprite(Name name, Name folder, Name tag = "");
    // Loads the atlas and returns one of its pictures. `tag` has no effect: the atlas has a tag of its own.
    Ref<Sprite> LoadSpriteFromAtlas(Name name, Name atlas, Name tag = "");
    Ref<SpriteAtlas> GetSpriteAtlas(Name name, Name tag = "");
    Ref<SpriteAtlas> LoadAtlasForRequest(Name name, Name tag = "");

    Ref<Material> LoadMaterial(Name name, Name folder = "", Name tag = "");
    Ref<ContentRequest> LoadMaterialAsync(Callback<Material> callback, Name name, Name folder = "", Name tag = "");
    Ref<Material> LoadGrayMat();    // returns the material that draws disabled controls in gray
    Ref<Material> LoadChooseMat();  // returns the material that marks the selected building

    Ref<Texture> LoadTexture(Name name, Name folder = "", Name tag = "");
    Ref<Texture> LoadTexture2D(Name name, Name suffix, Name folder, Name tag = "");
    Ref<RenderTexture> LoadRenderTexture(Name name, Name folder = "", Name tag = "");
    Ref<Shader> LoadShader(Name name, Name folder = "", Name tag = "");
    Ref<AudioClip> LoadAudioClip(Name name, Name folder, Name tag = "");
    Ref<AudioClip> LoadAudioClipMP3(Name name, Name folder, Name tag = "");
    Ref<VideoClip> LoadVideoClip(Name name, Name folder, Name tag = "");
    Ref<TextAsset> LoadTextAsset(Name name, Name folder = "", Name tag = "");  // `name` includes the suffix

    template <class T>
    Ref<T> LoadAsset(Name name, Name suffix, Name folder, Name tag) {
        return Cast<T>(Load(typeid(T), PathOf(name, suffix, folder), tag));
    }
    template <class T>
    Ref<ContentRequest> LoadAssetAsync(Callback<T> callback, Name name, Name suffix, Name folder, Name tag) {
        return LoadAsync(
            typeid(T), [callback](Ref<Asset> asset) { callback(Cast<T>(asset)); }, PathOf(name, suffix, folder), tag);
    }

    // Releases everything that was loaded under the tag. Content that another tag holds as well stays.
    void ReleaseTag(Name tag);

    static std::string GetArtMapMainCityPath(Name artSet);  // returns the path of this subfolder of the city's art

private:
    static std::string PathOf(Name name, Name suffix, Name folder);
    static Ref<Asset> Load(const std::type_info& type, const std::string& path, Name tag);
    static Ref<ContentRequest> LoadAsync(const std::type_info& type, Callback<Asset> callback, const std::string& path,
                                         Name tag);
};
