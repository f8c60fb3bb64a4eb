#include "city/scene/plain/MainPlainExpandUI.h"

#include "engine/motion/Animator.h"

BIND(MainPlainExpandUI, CloseAnimator, ShowTime)

static constexpr float kRead = 5, kNoticeLeaves = 0.5f;  // seconds

void MainPlainExpandUI::InitUIData(const Values&) { CallAfter(kRead, &MainPlainExpandUI::DelayCloseUI); }

void MainPlainExpandUI::DelayCloseUI() {
    if (ShowTime > playedTime) return;
    CancelCall(&MainPlainExpandUI::DelayCloseUI);
    CloseAnimator->SetBool("close", true);
    CallAfter(kNoticeLeaves, &MainPlainExpandUI::OnClose);
}

void MainPlainExpandUI::OnClose() {
    CancelCall(&MainPlainExpandUI::OnClose);
    CloseImmediate(false);
    OvrenEventManager::SendMessage(EventName::MainPlainExpandPlay, true);
}
