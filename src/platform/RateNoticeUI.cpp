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
    const auto player = Model<PlayerInfoModel>();
    if (!player->IsRateNoticeDue()) return CloseOnlyInCode();
    Preferences::SetText(PlayerPreferenceData::keyRateNotice + std::to_string(player->GetPlayerInfo()->uid),
                         std::to_string(OvrenUtils::GetCurrentSeverTime()));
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
