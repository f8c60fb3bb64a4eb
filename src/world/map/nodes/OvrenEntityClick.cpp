/*
 * Turns a tap on a model into a request to the map manager for a menu; a node takes precedence
 * over a queue.
 */
#include "world/map/nodes/OvrenEntityClick.h"

#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/roads/MarchingQueue.h"

BIND(OvrenEntityClick)

void OvrenEntityClick::OnPointerClick(const PointerEvent&) {
    const auto world = WorldMapManager::Instance();
    // A tap on a window must not also act on the map beneath it.
    if (!world || UIManager::IsPointerOverUIObject() || !UIManager::CurrentUI()) return;
    if (node && world->EnabledShowButton()) world->ShowNodeMapButton(node, /*bClickMap=*/false);
    if (!node && queue && world->EnabledShowButton()) world->ShowQueueMapButton(queue, /*Click=*/true);
}
