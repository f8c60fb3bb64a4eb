/*
 * Adds the named templates and lightmaps to a scene at its start and lets them go at its end. Both
 * kinds are loaded under one tag, so that a single release covers them.
 */
#include "content/SceneResourceLoader.h"

#include "content/AssetManager.h"
#include "engine/render/Environment.h"

BIND(SceneResourceLoader, ResourcePrefabPath, LightMapDir, LightMapColor, LightMapShadowMask, ClearDefaultTagRes)

void SceneResourceLoader::OnStart() {
    // A name without a template is skipped, and the others still load.
    for (const std::string& name : ResourcePrefabPath)
        if (const auto art =
                AssetManager::Instance()->LoadPrefab(name, AssetManager::ArtPrefabMap_path, SceneArtResourceTag))
            ArtResObjects.push_back(art->Instantiate(&Owner()));
    LoadLightmaps();
}

void SceneResourceLoader::LoadLightmaps() {
    const auto load = [](const std::vector<std::string>& names, size_t index, const char* suffix) -> Ref<Texture> {
        if (index >= names.size()) return nullptr;
        return AssetManager::Instance()->LoadTexture2D(names[index], suffix, AssetManager::ArtLightmap_path,
                                                       SceneArtResourceTag);
    };
    auto& lightmaps = Environment::Current().lightmaps;
    // The list belongs to the environment, so maps of an earlier scene go even if this scene names
    // none.
    lightmaps.clear();
    // LightMapDir sets the count: with two directions and one colour, the second lightmap has a
    // null colour.
    for (size_t i = 0; i < LightMapDir.size(); ++i)
        lightmaps.push_back({.color = load(LightMapColor, i, ".exr"),
                             .direction = load(LightMapDir, i, ".png"),
                             .shadowMask = load(LightMapShadowMask, i, ".png")});
}

void SceneResourceLoader::OnDestroy() {
    ArtResObjects.clear();
    AssetManager::Instance()->ReleaseTag(SceneArtResourceTag);
    if (ClearDefaultTagRes) AssetManager::Instance()->ReleaseTag(AssetManager::DefaultResTag);
}
