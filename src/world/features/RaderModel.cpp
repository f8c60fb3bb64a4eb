#include "world/features/RaderModel.h"

#include "core/OvrenEventManager.h"
#include "msg/rader.h"

static bool IsAttack(const Msg::RaderInfo& march) { return march.raderType == static_cast<int>(RaderType::Attack); }

void RaderModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&RaderModel::ReceiveRaderData);
    RegisterWebSocketHandler(&RaderModel::AddRaderMessage);
    RegisterWebSocketHandler(&RaderModel::ReduceRaderMessage);
}

void RaderModel::ReceiveRaderData(const Msg::RaderData& data) {
    raderList = {};
    raderUnIgnoreList.clear();
    for (const auto& march : data.raderList) {
        if (raderList.Contains(march->marchId)) continue;
        raderList.Set(march->marchId, march);
        raderUnIgnoreList.insert(march->marchId);
    }
    IsIgnore = false;
    OvrenEventManager::SendMessage(EventName::Change_RaderData);
    if (IsPlayerAttack()) OvrenEventManager::SendMessage(EventName::PlayerAttack);
}

void RaderModel::AddRaderMessage(const Ref<Msg::RaderInfo>& march) {
    const bool isNew = !raderList.Contains(march->marchId);
    raderList.Set(march->marchId, march);
    if (isNew) {
        raderUnIgnoreList.insert(march->marchId);
        OvrenEventManager::SendMessage(EventName::Change_RaderData, true);
    }
    if (IsAttack(*march)) OvrenEventManager::SendMessage(EventName::PlayerAttack);
}

// When only marches are left that he has waved aside, there is nothing to warn of.
void RaderModel::ReduceRaderMessage(const Msg::RebarDel& gone) {
    const auto* found = raderList.Find(gone.marchid);
    if (!found) return;
    const bool wasAttack = IsAttack(**found);
    raderList.Remove(gone.marchid);
    raderUnIgnoreList.erase(gone.marchid);
    if (raderUnIgnoreList.empty()) IsIgnore = true;
    if (wasAttack) OvrenEventManager::SendMessage(EventName::PlayerAttack);
    OvrenEventManager::SendMessage(EventName::Change_RaderData);
    OvrenEventManager::SendMessage(EventName::Delete_RaderData, gone.marchid);
}

bool RaderModel::IsPlayerAttack() const {
    return std::ranges::any_of(raderList, [](const auto& entry) { return IsAttack(*entry.second); });
}

bool RaderModel::IsHostile(const Msg::RaderInfo& march) {
    const auto type = static_cast<RaderType>(march.raderType);
    return type == RaderType::Attack || type == RaderType::Detect || type == RaderType::Mass;
}

int64_t RaderModel::ArrivalOf(const Msg::RaderInfo& march) { return march.starTime + march.needTime; }
