// The login queue: the loading screen shows the player's place and the time that it may take.
#include "content/LoadingErrorPanel.h"
#include "engine/Engine.h"
#include "gds/ServerConfig.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "player/NoticeModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

void NoticeModel::StartLineUp(const Msg::LoginWaitInfo& info) {
    if (!std::exchange(isWaiting, true)) {
        firstPos = info.pos;
        firstTime = Clock::RealTime();
        OvrenLocalEventLogManager::RecordEvent("100151");
    }
    nowPos = info.pos;
    nowTime = WaitingTime();
    // Closes the loading overlay of the login request. Otherwise it would report a lost connection after a long wait in
    // the queue.
    if (UIManager::Instance()) UIManager::HideBlockLoadingUI();
    if (!inHint) ShowQueue();
}

void NoticeModel::EndLineUp() {
    if (std::exchange(isWaiting, false)) LoadingErrorPanel::Close();
    inHint = false;
}

// Estimates the seconds that the player still has to wait: from the speed at which the queue has moved so far, or from
// its usual speed if it has not moved yet.
double NoticeModel::WaitingTime() const {
    if (nowPos >= firstPos) return nowPos * ServerConfigManager::Instance()->GetLoginTime();
    return (Clock::RealTime() - firstTime) / (firstPos - nowPos) * nowPos;
}

void NoticeModel::ShowQueue() {
    const std::string text =
        LocalizationMgr::GetTextForKey("UI.LineUpNotice", {nowPos, fmt::format("{:.1f}s", nowTime)});
    LoadingErrorPanel::OpenOneButton(
        text, {LocalizationMgr::GetTextForKey("Btn.CancelLineup"), {this, &NoticeModel::ShowLinUpHint}});
}

void NoticeModel::ShowLinUpHint() {
    inHint = true;
    const auto leave = [] {
        OvrenLocalEventLogManager::RecordEvent("100152");
        Engine::Current().Quit();
    };
    const auto stay = [this] {
        inHint = false;
        ShowQueue();
    };
    LoadingErrorPanel::OpenTwoButton(LocalizationMgr::GetTextForKey("Tips.CancelLineup"),
                                     {LocalizationMgr::GetTextForKey("Btn.Confirm"), leave},
                                     {LocalizationMgr::GetTextForKey("Btn.Cancel"), {this, stay}});
}
