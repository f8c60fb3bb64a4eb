#include "alliance/members/joining/RecommendAllianceModel.h"

#include "alliance/members/AllianceModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/LocalPopHintManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenTimeManager.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kLowestShip = 5, kFirstPause = 30;
// Names of the alarms (see OvrenTimeManager) after which the first recommendation, and each further one, is requested.
constexpr const char *kFirstOffer = "RecommendAllianceFirst", *kNextOffer = "RecommendAlliance";

}  // namespace

bool RecommendAllianceModel::IsShowRecommend() {
    return Model<BuildingInfoModel>()->GetShipLevel() >= kLowestShip && !Model<AllianceModel>()->IsInAlliance();
}

// ---- When an alliance is recommended ----

void RecommendAllianceModel::InitTimer() {
    if (initFlag || !IsShowRecommend()) return;
    initFlag = true;
    AskLater(kFirstOffer, kFirstPause);
}

void RecommendAllianceModel::AddAlarm() {
    ClearFindResult();
    if (isAddAlarm) AskLater(kNextOffer, ServerConfigManager::Instance()->GetLeagueRecommendTime());
}

void RecommendAllianceModel::AskLater(const char* alarm, int seconds) {
    OvrenTimeManager::Instance()->AddAlarm(alarm, OvrenUtils::GetCurrentSeverTime() + seconds, [self = Handle(this)] {
        if (self) self->RequestAlliance();
    });
}

void RecommendAllianceModel::ChangeAllianceInfo() {
    const int64_t now = Model<AllianceModel>()->GetAllianceInfo()->allianceId;
    const bool isOther = std::exchange(allianceId, now) != now;
    if (initFlag && now == 0) {
        isAddAlarm = true;
        return AddAlarm();
    }
    if (!isOther || now == 0) return;
    if (initFlag) OvrenTimeManager::Instance()->RemoveAlarm(kNextOffer);
    // Removes a recommendation that is still shown on the main screen, because the player has joined an alliance.
    ClearFindResult();
    OvrenEventManager::SendMessage(EventName::ShowRecommendAlliance);
}

// ---- Which alliance is recommended ----

void RecommendAllianceModel::RequestAlliance() {
    if (!IsShowRecommend()) return;
    FetchFromServer<Msg::FindAllianceCanJoinRes>(Msg::FindAllianceCanJoin{},
                                                 {this, &RecommendAllianceModel::ReceiveOffer}, /*isBlock=*/false);
}

void RecommendAllianceModel::ReceiveOffer(const Offer& offer) {
    if (offer->errorCode >= 1) {
        isAddAlarm = false;
        return OvrenDebug::Log(fmt::format("request recommend alliance error code is={}", offer->errorCode));
    }
    if (offer->allianceId < 1) return OvrenDebug::Log("request recommend alliance is null.");
    FindAlliance = offer;
    IsNew = true;
    const auto hints = LocalPopHintManager::Instance();
    // If the city's main screen is on top, the recommendation is shown at once; otherwise when the player returns
    // there.
    if (hints && UIManager::CurrentUI()) hints->RefreshTips();
}
