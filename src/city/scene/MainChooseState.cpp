#include "city/scene/MainChooseState.h"

#include "content/AssetManager.h"
#include "engine/render/MeshRenderer.h"

void MainChooseState::ShowChooseState(const SceneObject& building) {
    const Ref<Material> shine = AssetManager::Instance()->LoadChooseMat();
    if (!shine) return;
    for (const auto& part : building.GetComponentsInChildren<MeshRenderer>()) {
        if (part->Materials().empty()) part->AddMaterial(nullptr);  // its usual look stays below
        part->AddMaterial(shine);
        chooseTarget.push_back(part);
    }
}

void MainChooseState::ClearChooseState() {
    for (const auto& part : std::exchange(chooseTarget, {}))
        if (part) part->RemoveLastMaterial();
}
