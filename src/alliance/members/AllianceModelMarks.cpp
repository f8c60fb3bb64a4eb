// The part of AllianceModel about the red dots (applications, help, gifts, attacks, defences) and the lists of the
// alliance's wars.
#include "alliance/members/AllianceModel.h"
#include "core/OvrenEventManager.h"
#include "net/ServerRequests.h"

void AllianceModel::UpdateAllianceRedPoint(const Msg::AllianceRedPoint& points) {
    redPoints_.clear();
    for (const int type : points.type) redPoints_.insert(static_cast<AllianceRedPointType::Id>(type));
    NotifyUITip(static_cast<int>(redPoints_.size()));
    ScheduleListRefresh();
}

void AllianceModel::AddAllianceRedPoint(AllianceRedPointType::Id type) {
    if (IsInAlliance() && redPoints_.insert(type).second) NotifyUITip(static_cast<int>(redPoints_.size()));
}

void AllianceModel::RemoveAllianceRedPoint(AllianceRedPointType::Id type) {
    redPoints_.erase(type);
    NotifyUITip(static_cast<int>(redPoints_.size()));
}

bool AllianceModel::IsHadAllianceInfoRed() const {
    return IsHadAllianceManager() || IsContainsPoint(AllianceRedPointType::Help) ||
           IsContainsPoint(AllianceRedPointType::Gifts);
}

int AllianceModel::GetRedPointCount() const {
    return IsInAlliance() && (!redPoints_.empty() || allianceInfo->techDonateCount > 0) ? 1 : 0;
}

// ---- Lists of the alliance's wars ----

void AllianceModel::OnAllianceBattle(AllianceBattleType kind, bool notify) {
    const auto take = [this, kind, notify](const Ref<Msg::AllianceBattleList>& list) {
        BattleList[kind] = list;
        if (notify) OvrenEventManager::SendMessage(EventName::AllianceBattle_Update, static_cast<int>(kind));
    };
    const auto ask = [&](const RoutedRequest& request) {
        FetchFromServer<Msg::AllianceBattleList>(request, {this, take});
    };
    switch (kind) {
        case AllianceBattleType::AllianceBattleType_All: return ask(Msg::GetAllianceBattle{});
        case AllianceBattleType::AllianceBattleType_Attack:
            RemoveAllianceRedPoint(AllianceRedPointType::Attacks);
            return ask(Msg::AllianceBattleAttack{});
        case AllianceBattleType::AllianceBattleType_Defence:
            RemoveAllianceRedPoint(AllianceRedPointType::Defences);
            return ask(Msg::AllianceBattleDefence{});
        case AllianceBattleType::AllianceBattleType_History: return ask(Msg::AllianceBattleHistory{});
        case AllianceBattleType::AllianceBattleType_None: return;
    }
}

Ref<Msg::AllianceBattleList> AllianceModel::GetAllianceBattleList(AllianceBattleType kind) const {
    const auto list = BattleList.find(kind);
    return list == BattleList.end() ? nullptr : list->second;
}
