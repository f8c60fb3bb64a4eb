/*
 * Spawns pooled name labels over the buildings when a drag begins and recycles them when it ends;
 * `names_` holds them between the two messages. Separately, each frame decides whether the HUD
 * root, the parent of these labels, is visible, so labels can exist while hidden.
 */
#include "city/scene/CityLabels.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BuildingNameTips.h"
#include "city/scene/CityManager.h"
#include "city/scene/FanPopup.h"
#include "city/scene/MainPlainExpandAni.h"
#include "core/OvrenConstant.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenObjectPool.h"
#include "net/ModelManager.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"

BIND(CityLabels)

void CityLabels::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::StartDragScreen, this, &CityLabels::ShowBuildName);
    OvrenEventManager::RegisterMessage(EventName::EndDragScreen, this, &CityLabels::HideBuildName);
}

void CityLabels::OnFrame() {
    const auto buildings = Model<BuildingInfoModel>();
    if (!buildings) return;  // the player leaves the game
    const auto viewer = UIManager::GetDisplayModel();
    const bool isCovered = viewer && viewer->GetModelObject();  // by a model that fills the screen
    const bool isHidden = isCovered || UIManager::IsHasBaseUi(UIName::UI_BuildingLevelUp) ||
                          MainPlainExpandAni::IsFlying() || buildings->IsSwapBuildingState;
    UIManager::GetHUDRoot()->SetActive(!isHidden);
}

// Told again and again while the finger moves.
void CityLabels::ShowBuildName() {
    // Labels left in the list belong to the current drag. Without this check, each repeated
    // message would spawn another set on top.
    if (!names_.empty()) return;
    const auto buildings = Model<BuildingInfoModel>();
    for (int block = 1; block <= OvrenConstant::INSIDE_CITY_MAX_BlOCKID; ++block) {
        const auto land = CityManager::GetInstance()->GetMainPlainLandByBlockId(block);
        // The ring around a building has its name already.
        if (!land || !land->baseBuilding || FanPopup::ShownAround(block)) continue;
        // Blocks that share a building get one label, on the block that the model names for them:
        // if 7 maps to 5, only 5 passes.
        if (buildings->GetDefultSameBuildId(block) != block) continue;
        const auto name = OvrenObjectPool::Spawn<BuildingNameTips>("BuildingName", "Prefab2/", UIManager::GetHUDRoot());
        name->Init(*land);
        name->Owner().SetActive(true);
        names_.push_back(name);
    }
}

void CityLabels::HideBuildName() {
    for (const auto& name : names_) OvrenObjectPool::Recycle(name);
    // The list must end up empty, or the next drag would show no names.
    names_.clear();
}
