/*
 * Keeps the last accepted answer of the server and tells whether it can still serve a tile, judged
 * by its age and its vision block.
 */
#include "world/map/nodes/ServerNodeCache.h"

#include "world/map/MapGridManager.h"

static constexpr double kViewStaysFresh = 10;  // seconds for which stored nodes may be shown

void ServerNodeCache::SetCache(const Ref<Msg::S2CWorldGet>& answer) {
    // IsVisionCache reads the point without a test, so an answer lacking one isn't stored.
    if (!answer || !answer->point) return;
    serverData = answer;
    freshUntil_ = Clock::RealTime() + kViewStaysFresh;
}

bool ServerNodeCache::IsVisionCache(int x, int y) const {
    return serverData && Clock::RealTime() <= freshUntil_ &&
           BlockOf(x, y) == BlockOf(serverData->point->x, serverData->point->y);
}

std::pair<int, int> ServerNodeCache::BlockOf(int x, int y) const {
    return MapGridManager::GridPoint2ServerVision(x, y, cacheLev * cacheLev);
}
