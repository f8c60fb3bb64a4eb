#pragma once

// Loads art and lightmaps that the scene's file only names, and releases them when the scene ends. So far the scenes
// name none; they use this component to release the content with the tag DefaultResTag.
class SceneResourceLoader : public Component {
public:
    static constexpr const char* SceneArtResourceTag = "SceneArtResourceTag";

    void OnStart() override;
    void OnDestroy() override;

private:
    BOUND(SceneResourceLoader)
    void LoadLightmaps();

    std::vector<std::string> ResourcePrefabPath;  // names of templates that are added to the scene
    // Names of the lightmaps' textures: each lightmap has one for the direction of the light, one for its colour, and
    // one for shadows.
    std::vector<std::string> LightMapDir, LightMapColor, LightMapShadowMask;
    bool ClearDefaultTagRes = true;  // whether the scene's end also releases all content with the tag DefaultResTag
    std::vector<Handle<SceneObject>> ArtResObjects;
};
