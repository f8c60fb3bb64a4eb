#include "rules/UselessItems.h"

#include "gds/PlayerLevel.h"
#include "gds/ServerConfig.h"
#include "gds/Vip.h"

bool IsUseless(int condition, int vipLevel, int playerLevel) {
    enum { kHighestVip = 1, kHighestLevel = 2, kHasSecondBuilders = 3 };
    switch (condition) {
        case kHighestVip: return !VipManager::Instance()->GetDataByID(vipLevel + 1);
        case kHighestLevel: return !PlayerLevelManager::Instance()->GetDataByID(playerLevel + 1);
        case kHasSecondBuilders: return vipLevel >= ServerConfigManager::Instance()->GetActivationSecondQueueLv();
        default: return false;
    }
}
