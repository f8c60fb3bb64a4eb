#pragma once
#include "engine/OrderedMap.h"
#include "net/BaseModel.h"

namespace Msg {
struct InjuredSoldierInfo;
struct Job;
struct SoldierList;
struct TrainingTroopList;
}  // namespace Msg

// The player's army as the server tells it, and the soldiers who are being trained or healed. Those are jobs of their
// building, where they wait until they are collected.
class TroopModel : public BaseModel {
public:
    using Troops = OrderedMap<int32_t, int32_t>;  // how many of each kind, the best first

    const Troops& GetTroops() const { return troopsDic; }  // at home
    const Troops& GetWoundedSoiders() const { return _woundedTroopsDic; }
    const Troops& GetMarchTroops() const { return marchTroopDic; }
    int GetAllTroops() const;  // at home
    bool IsHaveWoundedTroop() const { return !_woundedTroopsDic.empty(); }
    Ref<Msg::InjuredSoldierInfo> GetInjuredSoldierInfo() const { return _injuredSoldierInfo; }

    void GetNewTroops(int blockId);         // takes in those whose training is over
    void GainWoundedSoldiers(int blockId);  // and those who have been healed there

    void InitAddServerMsgHandler() override;

private:
    void ReceiveServerTroopData(const Msg::SoldierList& list);
    void InitTrainList(const Msg::TrainingTroopList& list);
    void ReceiveServerInjuredSoldierInfo(const Ref<Msg::InjuredSoldierInfo>& info);

    Troops troopsDic, _woundedTroopsDic, marchTroopDic;
    Ref<Msg::InjuredSoldierInfo> _injuredSoldierInfo;
};
