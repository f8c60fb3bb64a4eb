// The player waits to be let in: the loading screen tells him how many are before him, and how long it may take.
#include "content/LoadingErrorPanel.h"
#include "engine/Engine.h"
#include "gds/ServerConfig.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "player/NoticeModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

void NoticeModel::StartLineUp(const Msg::LoginWaitInfo& info) {
    if (firstPos == 0) {
        firstPos = info.pos;
        firstTime = Clock::RealTime();
        OvrenLocalEventLogManager::RecordEvent("100151");
    }
    nowPos = info.pos;
    nowTime = WaitingTime();
    if (UIManager::Instance()) UIManager::HideBlockLoadingUI();  // it would take the long wait for a lost connection
    if (!inHint) ShowQueue();
}

void NoticeModel::EndLineUp() {
    if (std::exchange(firstPos, 0) != 0) LoadingErrorPanel::Close();
    inHint = false;
}

// As fast as it has gone so far; at first, as fast as it usually goes.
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
