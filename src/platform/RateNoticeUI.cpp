#include "platform/RateNoticeUI.h"

#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Preferences.h"
#include "net/ModelManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "platform/PluginManager.h"
#include "player/PlayerInfoModel.h"

BIND(RateNoticeUI, OnClickGotoStore, OnClickAi)
TEMPLATES(RateNoticeUI, "RateNotice_win")

static constexpr const char* kEvent = "ratenotice";

void RateNoticeUI::InitUIData(const Values&) {
    const int64_t uid = Model<PlayerInfoModel>()->GetPlayerInfo()->uid;
    Preferences::SetText(PlayerPreferenceData::keyRateNotice + std::to_string(uid),
                         std::to_string(OvrenUtils::GetCurrentSeverTime()));
}

void RateNoticeUI::OnClickGotoStore() {
    OvrenLocalEventLogManager::RecordEventByGameServer(kEvent, "open");
    CloseImmediate(false);
    PluginManager::GotoAppStore();
}

void RateNoticeUI::OnClickAi() {
    OvrenLocalEventLogManager::RecordEventByGameServer(kEvent, "click");
    CloseImmediate(false);
    PluginManager::ShowFAQ();
}
