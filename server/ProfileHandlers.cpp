#include "gds/PlayerLevel.h"
#include "msg/dataModel.h"
#include "server/Bag.h"

namespace server {

static constexpr int kPortraits = 6;  // that everybody may use

static const OnEnter choosesPortrait([](Player& player) {
    auto& info = player.Get<Msg::PlayerInfo>();
    if (info.HeadId < 1) info.HeadId = static_cast<int32_t>(player.uid % kPortraits) + 1;
});

static const ItemEffect experience({1157}, [](Player& player, const ItemUse& use) {
    auto& info = player.Get<Msg::PlayerInfo>();
    info.exp += static_cast<int32_t>(use.amount);
    const auto next = [&] { return PlayerLevelManager::Instance()->GetDataByID(info.level + 1); };
    for (auto row = next(); row && info.exp >= row->GetNeedExp(); row = next()) {
        info.exp -= row->GetNeedExp();
        ++info.level;
    }
});

}  // namespace server
