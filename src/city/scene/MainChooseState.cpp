#include "city/scene/MainChooseState.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "content/AssetManager.h"
#include "engine/render/MeshRenderer.h"
#include "net/ModelManager.h"

void MainChooseState::ShowChooseState(const MainPlainLand& block) {
    ClearChooseState();
    const Ref<Material> shine = AssetManager::Instance()->LoadChooseMat();
    if (!shine) return;
    Model<BuildingInfoModel>()->DoSameBuildAction(block.blockId, [&](int blockId) {
        const auto land = CityManager::FindLand(blockId);
        if (!land) return;
        for (const auto& part : land->BuildingNode->GetComponentsInChildren<MeshRenderer>()) {
            // If the part has no material of its own, an empty one keeps its usual look under the highlight.
            if (part->Materials().empty()) part->AddMaterial(nullptr);
            part->AddMaterial(shine);
            chooseTarget.push_back(part);
        }
    });
}

void MainChooseState::ClearChooseState() {
    for (const auto& part : std::exchange(chooseTarget, {}))
        if (part) part->RemoveLastMaterial();
}
