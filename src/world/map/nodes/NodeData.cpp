/*
 * Ties a node's server data to its view. Data and range state are stored even while there is no
 * view, and InitOvrenEntity hands both to the object it takes from the pool. Removal recycles the
 * view at once or, after a defeat, leaves that to DelayRecycle.
 */
#include "world/map/nodes/NodeData.h"

#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "world/map/WorldMapManager.h"
#include "world/map/ground/WorldMapLayer.h"
#include "world/map/nodes/NodeSelectHelp.h"
#include "world/map/nodes/OvrenComponent.h"

void NodeData::InitData(const Ref<Msg::WorldNodeData>& data, int key) {
    ServerData = data;
    nodeDataKey = key;
}

void NodeData::UpdateData(const Ref<Msg::WorldNodeData>& data, bool isUpdate) {
    ServerData = data;
    if (ovren) ovren->UpdateData(data, isUpdate);
}

void NodeData::SetIsInRectRange(bool isInside) {
    isInRectRange_ = isInside;
    if (ovren) ovren->ResetInRectRangeState(isInside);
}

void NodeData::InitOvrenEntity(bool isFlyIn) {
    const auto world = WorldMapManager::Instance();
    if (!world || !world->CityLayer) return;
    ovren = OvrenObjectPool::Spawn<OvrenComponent>("OvrenEntity", AssetManager::Model_ParentPrefab_Path,
                                                   &world->CityLayer->Owner());
    if (!ovren) return;
    ovren->Owner().SetActive(true);
    ovren->IsInRectRange = isInRectRange_;
    ovren->InitData(ServerData, isFlyIn ? OvrenComponent::kFliesIn : 0);
}

bool NodeData::RemoveOvrenEntity(bool serverDel) {
    if (NodeSelectHelp* mark = std::exchange(nodeSelect, nullptr)) mark->HideSelectEffect();
    if (!ovren) return false;
    const bool showsDefeat = serverDel && ovren->BattleDefeat();
    // While the defeat is shown, ovren stays set, because DelayRecycle needs it to release the
    // view.
    showsDefeat ? ovren->ChangeParent() : RecycleView();
    return showsDefeat;
}

void NodeData::DelayRecycle() {
    // Without a map manager, the handle is only dropped and nothing goes back to the pool.
    if (ovren && WorldMapManager::Instance()) RecycleView();
    ovren = nullptr;
}

void NodeData::RecycleView() {
    // The view has to give back its model and HUD before it returns to the pool itself.
    ovren->Recycle();
    OvrenObjectPool::Recycle(std::exchange(ovren, nullptr));
}
