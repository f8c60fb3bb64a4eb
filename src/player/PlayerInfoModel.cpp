#include "player/PlayerInfoModel.h"

#include "app/App.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Preferences.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "net/ModelManager.h"
#include "platform/DataStatisticsManager.h"
#include "platform/OvrenAIHelpManager.h"
#include "platform/OvrenAppsFlyerManager.h"
#include "platform/SDKManager.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"

namespace {

constexpr int64_t kRatePause = 30 * 24 * 3600;

bool IsInGuide() { return OvrenTaskManager::IsInGuide(); }

}  // namespace

void PlayerInfoModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&PlayerInfoModel::ReceivePlayerInfoMessage);
    RegisterWebSocketHandler(&PlayerInfoModel::ReceivePlayerBaseInfoMessage);
    RegisterWebSocketHandler(&PlayerInfoModel::UpdateStrengthData);
    RegisterWebSocketHandler(&PlayerInfoModel::ReceiveGuideTypeId);
    RegisterWebSocketHandler(&PlayerInfoModel::ReceiveAihelpRead);
    RegisterWebSocketHandler(&PlayerInfoModel::ReceiveServerEvent);
}

// ---- The player's records ----

void PlayerInfoModel::ReceivePlayerInfoMessage(const Ref<Msg::PlayerInfo>& info) {
    if (mPlayerInfo) OldPower = mPlayerInfo->FightPower;
    mPlayerInfo = info;
    // The game only stores this setting and never reads it.
    PlayerPreferenceData::OriginServerId.Set(fmt::format("OriginServerId_{}", info->originalServerId));
    if (OldPower == 0) OldPower = info->FightPower;  // the first record since the login: the power hasn't grown
    if (info->point) MapGridManager::DefaultServerId = info->point->serverId;
    if (guideTypeDict.empty()) InitGuideTypeData();
    if (!PlayerPreferenceData::HasKey(PlayerPreferenceData::SavePlayerLevel))
        PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::SavePlayerLevel, info->level);
    Preferences::SetInt(PlayerPreferenceData::AihelpVipLevel, info->aiHelpVip);
    IsStartGuideByPlayerLevel(info->level);
    NotifyUI();
    ShowPowerChange();
    TellPlatform();
}

// Reports the player and the progress to the support, the platform and the statistics.
void PlayerInfoModel::TellPlatform() const {
    if (const auto& support = OvrenAIHelpManager::Instance()) support->SetVip(mPlayerInfo->aiHelpVip);
    if (App::Instance()) SDKManager::SDKSender().SubmitInfoQk();
    DataStatisticsManager::SetUid(std::to_string(mPlayerInfo->uid));
}

void PlayerInfoModel::ShowPowerChange() const {
    const int64_t growth =
        PlayerPreferenceData::CheckNeedShowValueUp(mPlayerInfo->FightPower, PlayerPreferenceData::UserPower);
    if (growth < 1) return OvrenEventManager::SendMessage(EventName::ChangePower);
    if (!UIManager::Instance()) return;
    // If the recruiting window is open, leaves the growth to it: the window shows it together with the new heroes.
    if (UIManager::GetCurrentUIName() == UIName::UI_Gacha)
        OvrenEventManager::SendMessage(EventName::Refresh_PowerUpWhenDrawing, growth);
    else
        UIManager::ShowPowerTips(growth);
}

void PlayerInfoModel::UpdateStrengthData(const Ref<Msg::StrengthData>& data) {
    sd = data;
    NotifyUI();
}

// Forwards an event to the attribution service, and confirms it to the server.
void PlayerInfoModel::ReceiveServerEvent(const Msg::AfServerEvent& event) {
    OvrenDebug::Log("the server counts " + event.eventName);
    if (const auto& attribution = OvrenAppsFlyerManager::Instance())
        attribution->LogServerEvent(event.eventName, event.eventTime, [](const std::string& name) {
            OvrenNetworkManager::Instance()->SendMessageByWebSocket(RouteName::OnSendAfServerEvent,
                                                                    Msg::OnSendAfServerEvent{.eventName = name});
        });
}

int PlayerInfoModel::GetStellarId() {
    if (stellarId == -1) stellarId = OvrenUtils::GetStellarSystemId(mPlayerInfo->starUid);
    return stellarId;
}

Value PlayerInfoModel::GetValueForName(const std::string& name) const {
    if (name == "coordinate") return fmt::format("x:{}y:{}", mPlayerInfo->point->x, mPlayerInfo->point->y);
    if (name == "strength") return fmt::format("{}/{}", sd->curStrength, sd->maxStrength);
    if (name == "power") return std::to_string(mPlayerInfo->FightPower);
    if (name == "1") return std::to_string(mPlayerInfo->allianceScore);
    return "";
}

// ---- The player's level ----

bool PlayerInfoModel::IsPlayerUpgrade() const {
    return PlayerPreferenceData::GetIntFromPref(PlayerPreferenceData::SavePlayerLevel) < mPlayerInfo->level;
}

void PlayerInfoModel::UpdatePlayerLevel() const {
    if (IsPlayerUpgrade())
        PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::SavePlayerLevel, mPlayerInfo->level);
}

// ---- Windows about other players, and about rating the game ----

void PlayerInfoModel::CheckOtherInfo(int64_t uid) {
    if (uid < 1 || Model<PlayerInfoModel>()->IsMe(uid)) return;
    UIManager::OpenMenuUI(UIName::UI_OtherPlayerInfo_win, {uid});
}

void PlayerInfoModel::CheckRateNotice() {
    if (!GetFTE() && !IsInGuide() && IsRateNoticeDue()) AddGuideToStack(RateNoticeEntity{});
}

bool PlayerInfoModel::IsRateNoticeDue() const {
    const std::string asked =
        Preferences::GetText(PlayerPreferenceData::keyRateNotice + std::to_string(mPlayerInfo->uid));
    if (asked.empty()) return true;
    int64_t time = 0;
    const auto result = std::from_chars(asked.data(), asked.data() + asked.size(), time);
    return result.ec == std::errc() && OvrenUtils::GetCurrentSeverTime() - time > kRatePause;
}
