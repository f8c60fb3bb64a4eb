#include "server/player/Level.h"

#include "gds/PlayerLevel.h"
#include "rules/EffectId.h"
#include "server/city/Bag.h"

namespace server {

static const ItemEffect learns({ItemEffectId::PlayerExp}, [](Player& player, const ItemUse& use) {
    GainExperience(player, static_cast<int>(use.amount));
});

void GainExperience(Player& player, int amount) {
    auto& info = player.Get<Msg::PlayerInfo>();
    Add(info.exp, amount);
    for (auto next = PlayerLevelManager::Instance()->GetDataByID(info.level + 1);
         next && info.exp >= next->GetNeedExp(); next = PlayerLevelManager::Instance()->GetDataByID(info.level + 1)) {
        info.exp -= next->GetNeedExp();
        ++info.level;
        Bag(player).Give(next->GetReward());
    }
}

}  // namespace server
