/*
 * Ties a window to one map node for as long as it is open. InitUIData stores the node, and
 * FollowNode then runs on each change of the node cache to refresh nodeData or close the window.
 */
#include "world/features/NodeDetailWindow.h"

#include "core/EventName.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/model/WorldItemModel.h"

BIND(NodeDetailWindow, collection)

void NodeDetailWindow::InitUIData(const Values& parameters) {
    if (!parameters[0].Is<Ref<Msg::WorldNodeData>>()) return;
    nodeData = parameters[0].As<Ref<Msg::WorldNodeData>>();
    collection->InitPoint(nodeData);
    AddEventHandler(EventName::OnMarch_UI_Close, &NodeDetailWindow::OnMarchUIClose);
    // Runs before ShowNode, so that the first display already uses the cached record if there is
    // one.
    FollowNode();
    ShowNode();
    WorldNodeCacheManager::Instance()->onChanged.Add(this, &NodeDetailWindow::FollowNode);
}

const Msg::S2CWorldGetDetail* NodeDetailWindow::Detail() const {
    const auto& detail = Model<WorldItemModel>()->WorldGetDetail;
    // The model holds a single answer, which may belong to another node, so its tile is compared
    // with this one.
    const bool isOurs = nodeData && detail && detail->point && detail->point->x == nodeData->point->x &&
                        detail->point->y == nodeData->point->y;
    return isOurs ? detail.Get() : nullptr;
}

void NodeDetailWindow::OnMarchUIClose() { CloseImmediate(false); }

void NodeDetailWindow::FollowNode() {
    if (IsLeaving()) return;
    const auto node = WorldNodeCacheManager::Instance()->GetServerNodeData(*nodeData->point);
    // A node of another type on the same tile counts as gone. The window closes only on the change
    // from there to gone; a node that was not cached at the start doesn't close it.
    const bool wasThere = std::exchange(isThere_, node && node->type == nodeData->type);
    if (isThere_) nodeData = node;
    if (!wasThere || isThere_) return;
    CloseImmediate(false);
    UIManager::ShowNoticeByLangueKey("ErrorCode_TargetGone");
}

void NodeDetailWindow::OnDestroy() {
    UIManager::DestroyWorldModel();
    BaseUI::OnDestroy();
}

void NodeDetailWindow::ShowItems(LoopScrollRect& list, const std::vector<int32_t>& itemIds) {
    auto items = itemIds;
    std::erase(items, 0);  // in the tables, 0 stands for no item
    FillCells(Handle(&list), items);
}
