#pragma once
#include <string>
#include <vector>

// Loads the large art of a scene, which isn't part of the scene's file, and releases it when the scene ends.
class SceneResourceLoader : public Component {
public:
    static constexpr const char* SceneArtResourceTag = "SceneArtResourceTag";

    void OnStart() override;
    void OnDestroy() override;

private:
    BOUND(SceneResourceLoader)
    void LoadLightmaps();

    std::vector<std::string> ResourcePrefabPath;                              // templates that are added to the scene
    std::vector<std::string> LightMapDir, LightMapColor, LightMapShadowMask;  // textures, one of each for a lightmap
    bool ClearDefaultTagRes = true;  // whether the scene's end also releases all content with the tag DefaultResTag
    std::vector<Handle<SceneObject>> ArtResObjects;
};
