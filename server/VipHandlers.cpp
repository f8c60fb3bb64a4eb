#include "gds/Vip.h"
#include "msg/dataModel.h"
#include "server/Bag.h"
#include "server/Portraits.h"

namespace server {

static const Mirror<Msg::VipInfo> vip([](Player&, Msg::VipInfo& first) { first.vipLv = 1; });

static const ItemEffect points({1160}, [](Player& player, const ItemUse& use) {
    auto& vip = player.Get<Msg::VipInfo>();
    vip.vipExp += static_cast<int32_t>(use.amount);
    const auto next = [&] { return VipManager::Instance()->GetDataByID(vip.vipLv + 1); };
    for (auto row = next(); row && vip.vipExp >= row->GetNeedExp(); row = next()) {
        vip.vipExp -= row->GetNeedExp();
        ++vip.vipLv;
    }
    UnlockPortraits(player);
});

}  // namespace server
