#include "alliance/members/AllianceModel.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/ServerPrompt.h"
#include "net/ModelManager.h"
#include "protocol/ErrorCode.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

static constexpr int kNotice = 1, kPopup = 2;  // column Type of the table ServerPrompt: how an error is shown

std::string OvrenUtils::GetErrorText(int code) {
    const auto prompt = ServerPromptManager::Instance()->GetDataByID(code);
    const std::string key = prompt ? prompt->GetDesc() : fmt::format("ErrorCode_{}", code);
    const auto alliances = Model<AllianceModel>();
    const std::string text = LocalizationMgr::GetTextForKey(
        key, code == kJoinsLater && alliances ? Values{alliances->SecondsUntilJoining()} : Values{});
    return text == key ? LocalizationMgr::GetTextForKey("ErrorCode_UnknownError") : text;
}

void OvrenUtils::ErrorCodeShow(int code) {
    const auto prompt = ServerPromptManager::Instance()->GetDataByID(code);
    if (!prompt) return OvrenDebug::LogError(fmt::format("ServerPrompt 表中不存在id：{}，请策划同学修改配置", code));
    if (prompt->GetType() == kPopup)
        UIManager::OpenConfirmPopupUI({GetErrorText(code), 0, LocalizationMgr::GetTextForKey("Btn.Confirm")});
    if (prompt->GetType() == kNotice) UIManager::ShowNotice(GetErrorText(code));
    if (prompt->GetType() == kPopup || prompt->GetType() == kNotice) AudioManager::PlaySfx(AudioManager::BtnGraySound);
    OvrenDebug::LogError(fmt::format(
        "error code ==== {0}，如果中屏幕提示ErrorCode_Error1 ，请策划同学修改配置表：ServerPrompt，id={0}", code));
}
