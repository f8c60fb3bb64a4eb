#pragma once
#include <string>
#include <vector>

// Brings the heavy art of a scene, which is no part of the scene's file, and lets go of it together with the scene.
class SceneResourceLoader : public Component {
public:
    static constexpr const char* SceneArtResourceTag = "SceneArtResourceTag";

    void OnStart() override;
    void OnDestroy() override;

private:
    BOUND(SceneResourceLoader)
    void LoadLightmaps();

    std::vector<std::string> ResourcePrefabPath;                              // templates
    std::vector<std::string> LightMapDir, LightMapColor, LightMapShadowMask;  // textures, one of each for a lightmap
    bool ClearDefaultTagRes = true;  // also releases what other code has loaded for the scene
    std::vector<Handle<SceneObject>> ArtResObjects;
};
