#include "platform/RateNoticeUI.h"

#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Preferences.h"
#include "net/ModelManager.h"
#include "platform/OvrenHelpShiftManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "platform/PluginManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/windows/UIManager.h"

BIND(RateNoticeUI, OnClickGotoStore, OnClickAi)

void RateNoticeUI::InitUIData(const Values&) {
    constexpr int64_t kPause = 30 * 24 * 3600;
    const std::string key =
        PlayerPreferenceData::keyRateNotice + std::to_string(Model<PlayerInfoModel>()->GetPlayerInfo()->uid);
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    if (now - std::atoll(Preferences::GetText(key).c_str()) < kPause) return CloseOnlyInCode();
    Preferences::SetText(key, std::to_string(now));
}

void RateNoticeUI::OnClickGotoStore() {
    OvrenLocalEventLogManager::RecordEventByGameServer(GameEventType::ratenotice, "open");
    UIManager::CloseUI();
    PluginManager::GotoEvaluate();
}

void RateNoticeUI::OnClickAi() {
    OvrenLocalEventLogManager::RecordEventByGameServer(GameEventType::ratenotice, "click");
    UIManager::CloseUI();
    OvrenHelpShiftManager::ShowConversation();
}
