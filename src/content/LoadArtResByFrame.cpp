/*
 * Walks through two parallel lists in a routine and starts one material load per frame, which
 * spreads the work. Each material is set on its object when its load answers.
 */
#include "content/LoadArtResByFrame.h"

#include "content/AssetManager.h"
#include "content/QualityManager.h"
#include "engine/render/Renderer.h"

BIND(LoadArtResByFrame, DelayLoadGameObject, DelayLoadMetiral)

void LoadArtResByFrame::OnStart() { StartRoutine(LoadAll()); }

Routine LoadArtResByFrame::LoadAll() {
    // Entries without a partner in the other list are skipped.
    for (size_t i = 0; i < std::min(DelayLoadGameObject.size(), DelayLoadMetiral.size()); ++i) {
        Load(i, QualityManager::GetMaterialName(DelayLoadMetiral[i]));
        co_await EndOfFrame();
    }
}

void LoadArtResByFrame::Load(size_t index, const std::string& name) {
    const auto give = [this, index, name](const Ref<Material>& material) {
        const std::string& baseName = DelayLoadMetiral[index];
        // Falls back from the quality variant to the plain material. Comparing the names ends the
        // retries: if the plain one is missing too, the object keeps its material.
        if (!material && name != baseName) return Load(index, baseName);
        const auto object = DelayLoadGameObject[index];
        // The object may have gone while the material was loading.
        const auto renderer = object ? object->GetComponent<Renderer>() : nullptr;
        if (material && renderer) renderer->SetMaterial(material);
    };
    AssetManager::Instance()->LoadMaterialAsync({this, give}, name);
}
