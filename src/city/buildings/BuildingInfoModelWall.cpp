#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"
#include "rules/ShipLimit.h"

void BuildingInfoModel::ReceiveBridgeData(const Ref<Msg::BridgeInfo>& info) {
    const auto before = std::exchange(bridgeInfo_, info);
    OvrenEventManager::SendMessage(EventName::BuildingDefenseUpdate);
    const bool isSameFire = info->IsBurn && before && before->IsBurn && before->StartBurnTime == info->StartBurnTime;
    if (!isSameFire)
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, GetBlockIdByType(BuildType::Bridge));
}

// A fire is shown until it is out or the player has tapped it; the next one is shown again.
bool BuildingInfoModel::IsShowBridgeFire() const {
    return bridgeInfo_ && bridgeInfo_->IsBurn && bridgeInfo_->StartBurnTime != seenFire_;
}

void BuildingInfoModel::ShowBridgeFire() {
    if (bridgeInfo_) seenFire_ = bridgeInfo_->StartBurnTime;
}

// Between two pushes the wall's strength moves by itself: down while the city burns, then up again.
void BuildingInfoModel::OvrenUpdate(float) {
    if (!bridgeInfo_) return;
    Msg::BridgeInfo& wall = *bridgeInfo_;
    const auto config = ServerConfigManager::Instance();
    const int rate = wall.IsBurn ? config->GetReduceDefense() : config->GetRecoverDefense();
    const bool moves = wall.IsBurn ? wall.CurDefence > 0 : wall.CurDefence < wall.MaxDefence;
    if (!moves || rate <= 0) return;
    const int64_t points = (OvrenUtils::GetCurrentSeverTime() - wall.UpdateTime) * rate / 3600;
    if (points < 1) return;
    wall.UpdateTime = static_cast<int32_t>(OvrenUtils::GetCurrentSeverTime());
    const int64_t strength = wall.CurDefence + (wall.IsBurn ? -points : points);
    wall.CurDefence = static_cast<int32_t>(std::clamp<int64_t>(strength, 0, wall.MaxDefence));
}

// ---- How far the main ship may grow

void BuildingInfoModel::ReceiveShipLimit(const Ref<Msg::ShipLvLimitInfo>& limit) {
    shipLimit = limit;
    OvrenEventManager::SendMessage(EventName::UpdateShipLimit);
}

bool BuildingInfoModel::CheckLimitTime() const { return OvrenUtils::GetCurrentSeverTime() >= shipLimit->openTime; }

bool BuildingInfoModel::CheckShipCanUpdrade() const {
    return !shipLimit || MayShipGrow(*shipLimit, GetShipLevel(), OvrenUtils::GetCurrentSeverTime());
}

// ---- Who defends the wall

void BuildingInfoModel::ChangeDefenseHero(int heroId, bool add, Action action) {
    const auto answered = [action = std::move(action)](const Msg::Result& answer) {
        if (answer.errorCode >= 1) return OvrenUtils::ErrorCodeShow(answer.errorCode);
        if (action) action();
    };
    const auto network = OvrenNetworkManager::Instance();
    if (add)
        network->SendMessageByWebSocket(RouteName::AddDefenceHero, Msg::AddDefenceHero{.HeroId = heroId}, answered);
    else
        network->SendMessageByWebSocket(RouteName::RemoveDefenceHero, Msg::RemoveDefenceHero{.HeroId = heroId},
                                        answered);
}

void BuildingInfoModel::ChangeDefenseTitan(int titanId, Action action) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::SetDefenceTitan, Msg::SetDefenceTitan{.TitanId = titanId},
        [titanId, action = std::move(action)](const Msg::Result& answer) {
            if (answer.errorCode >= 1) return OvrenUtils::ErrorCodeShow(answer.errorCode);
            if (!action) return;  // nobody waits for what the next push will tell
            if (const auto wall = Model<BuildingInfoModel>()->GetBridgeInfo()) wall->TitanId = titanId;
            action();
        });
}
