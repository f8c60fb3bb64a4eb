#include "city/scene/plain/MainPlainExpandUI.h"

#include "engine/motion/Animator.h"
#include "ui/windows/UIManager.h"

BIND(MainPlainExpandUI, CloseAnimator, ShowTime)

// In seconds: how long the notice can be read, how often it checks whether it may close, and its closing animation.
static constexpr float kRead = 2.5f, kLooksAgain = 1, kNoticeLeaves = 0.5f;

void MainPlainExpandUI::InitUIData(const Values&) { CallAfter(kRead, &MainPlainExpandUI::DelayCloseUI); }

void MainPlainExpandUI::DelayCloseUI() {
    // Keeps the notice open while another window covers it, so that the player can read it before the new land is
    // shown.
    const bool isOnTop = UIManager::GetCurrentUI().Get() == this;
    if (!isOnTop || ShowTime > playedTime) return CallAfter(kLooksAgain, &MainPlainExpandUI::DelayCloseUI);
    CloseAnimator->SetBool("close", true);
    CallAfter(kNoticeLeaves, &MainPlainExpandUI::OnClose);
}

void MainPlainExpandUI::OnClose() {
    CancelCall(&MainPlainExpandUI::OnClose);
    CloseImmediate(false);
    OvrenEventManager::SendMessage(EventName::MainPlainExpandPlay, true);
}
