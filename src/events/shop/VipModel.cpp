/*
 * Keeps the player's VIP state from the server's pushes and answers questions about levels by
 * reading the VIP table. The static lookups need only the table; the others start from the
 * player's current level.
 */
#include "events/shop/VipModel.h"

#include "core/OvrenEventManager.h"
#include "gds/Vip.h"
#include "rules/EffectId.h"

namespace {

const std::vector<int32_t>* FindEffect(int vipLevel, int effectId) {
    const auto row = VipManager::Instance()->GetDataByID(vipLevel);
    if (!row) return nullptr;
    for (const auto& effect : row->GetEffect())
        if (effect.size() > 1 && effect[0] == effectId) return &effect;
    return nullptr;
}

// LAN_Key can occur with several values at a level, so id and value are matched as a pair.
bool HasPrivilege(int vipLevel, int value) {
    const auto row = VipManager::Instance()->GetDataByID(vipLevel);
    return row && std::ranges::find(row->GetEffect(), std::vector<int32_t>{EffectId::LAN_Key, value}) !=
                      row->GetEffect().end();
}

}  // namespace

void VipModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&VipModel::ReceiveVipInfo); }

void VipModel::ReceiveVipInfo(const Ref<Msg::VipInfo>& info) {
    vipInfo = info;
    OvrenEventManager::SendMessage(EventName::RefreshVip);
}

int VipModel::PointsTo(int level) const {
    // Points already earned count against the sum: with 30 points and steps of 100 and 200, two
    // levels up cost 270. A level already reached gives 0.
    int points = vipInfo ? -vipInfo->vipExp : 0;
    for (int next = GetVipLevel() + 1; next <= level; ++next)
        points += VipManager::Instance()->GetDataByID(next)->GetNeedExp();
    return std::max(0, points);
}

bool VipModel::IsVipBuy(int vipLv) const {
    return vipInfo && std::ranges::find(vipInfo->buyRewardLv, vipLv) != vipInfo->buyRewardLv.end();
}

bool VipModel::IsNewEffect(int vipId, int effectId, int effectVal) {
    // An ordinary effect is new if the level below lacks it; a higher value alone isn't new.
    if (effectId != EffectId::LAN_Key) return !FindEffect(vipId - 1, effectId);
    for (int level = 1; level < vipId; ++level)
        if (HasPrivilege(level, effectVal)) return false;
    return true;
}

std::optional<int> VipModel::EffectAt(int vipLevel, int effectId) {
    if (!VipManager::Instance()->GetDataByID(vipLevel)) return {};
    const auto effect = FindEffect(vipLevel, effectId);
    // A level without the effect gives 0, whereas a missing level gives no value.
    return effect ? effect->at(1) : 0;
}

int VipModel::IsCanGetMoreQueueCount() const {
    int highest = 0;
    // Runs to the end of the levels, so the last match wins; 0 means none.
    for (int level = GetVipLevel() + 1; VipManager::Instance()->GetDataByID(level); ++level)
        if (FindEffect(level, EffectId::MarchQueue)) highest = level;
    return highest;
}
