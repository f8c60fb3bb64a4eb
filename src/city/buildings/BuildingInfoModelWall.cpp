#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/Rampart.h"
#include "rules/ShipLimit.h"

void BuildingInfoModel::ReceiveBridgeData(const Ref<Msg::BridgeInfo>& info) {
    const auto before = std::exchange(bridgeInfo_, info);
    OvrenEventManager::SendMessage(EventName::BuildingDefenseUpdate);
    const bool isSameFire = info->IsBurn && before && before->IsBurn && before->StartBurnTime == info->StartBurnTime;
    if (!isSameFire) RefreshWallTips();
}

// Refreshes the bubbles of all buildings that form the wall.
void BuildingInfoModel::RefreshWallTips() const {
    for (const auto& [block, row] : GetBuildingDatasByTyoe(BuildType::Bridge))
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block);
}

// Returns whether the wall's bubble shows its fire: until the fire is out or the player has tapped the bubble. The next
// fire is shown again.
bool BuildingInfoModel::IsShowBridgeFire() const {
    return bridgeInfo_ && bridgeInfo_->IsBurn && bridgeInfo_->StartBurnTime != seenFire_;
}

void BuildingInfoModel::ShowBridgeFire() {
    if (bridgeInfo_) seenFire_ = bridgeInfo_->StartBurnTime;
}

// Calculates the wall's points and fire, because the server only sends them from time to time.
void BuildingInfoModel::OvrenUpdate(float) {
    if (!bridgeInfo_) return;
    const bool wasBurning = bridgeInfo_->IsBurn;
    UpdateRampart(*bridgeInfo_, OvrenUtils::GetCurrentSeverTime());
    if (bridgeInfo_->IsBurn == wasBurning) return;
    OvrenEventManager::SendMessage(EventName::BuildingDefenseUpdate);
    RefreshWallTips();
}

// ---- How far the main ship may grow

void BuildingInfoModel::ReceiveShipLimit(const Ref<Msg::ShipLvLimitInfo>& limit) {
    shipLimit = limit;
    CheckBuildingUpgradeStatusByBlockId(kShipBlock);
    OvrenEventManager::SendMessage(EventName::UpdateShipLimit);
}

bool BuildingInfoModel::CheckLimitTime() const { return OvrenUtils::GetCurrentSeverTime() >= shipLimit->openTime; }

bool BuildingInfoModel::CheckShipCanUpdrade() const {
    return !shipLimit || MayShipGrow(*shipLimit, GetShipLevel(), OvrenUtils::GetCurrentSeverTime());
}

// ---- The heroes and the titan that defend the wall

void BuildingInfoModel::ChangeDefenseHero(int heroId, bool add, Action action) {
    const auto changed = IfAgreed([action = std::move(action)] {
        if (action) action();
    });
    if (add)
        SendUnlessPending(Msg::AddDefenceHero{.HeroId = heroId}, changed, /*isBlock=*/false);
    else
        SendUnlessPending(Msg::RemoveDefenceHero{.HeroId = heroId}, changed,
                          /*isBlock=*/false);
}

void BuildingInfoModel::ChangeDefenseTitan(int titanId, Action action) {
    const auto changed = [this, titanId, action = std::move(action)] {
        if (!action) return;  // without an action, the titan changes only with the server's next push
        if (const auto& wall = GetBridgeInfo()) wall->TitanId = titanId;
        action();
    };
    SendUnlessPending(Msg::SetDefenceTitan{.TitanId = titanId}, IfAgreed({this, changed}),
                      /*isBlock=*/false);
}
