// What opens by itself when the player comes to the main screen.
#include "city/City.h"
#include "city/LocalPopHintManager.h"
#include "net/ModelManager.h"
#include "player/NoticeModel.h"
#include "ui/AutomaticPopupManager.h"
#include "ui/UIManager.h"

namespace {
constexpr double kPopupDelay = 0.1, kHintDelay = 1;
}

void City::ExpectPopups() {
    CancelCall(&City::LateShowPopup);
    CancelCall(&City::RefreshPopHint);
    CallAfter(kPopupDelay, &City::LateShowPopup);
    CallAfter(kHintDelay, &City::RefreshPopHint);
}

void City::LateShowPopup() {
    const auto popups = AutomaticPopupManager::Instance();
    if (!popups || !UIManager::CurrentUI() || LocalPopHintManager::IsBusy()) return;
    const auto notices = Model<NoticeModel>();
    if (notices && std::exchange(notices->isForce, false))
        popups->AddPopup(AutomaticPopupManager::PopupLayer::Notice, UIName::UI_NoticeInGame_win);
    popups->ShowPopup();
}

void City::RefreshPopHint() {
    const auto hints = LocalPopHintManager::Instance();
    if (!hints || !UIManager::CurrentUI()) return;
    if (!UIManager::IsShowingRewards()) return hints->RefreshTips();
    CancelCall(&City::RefreshPopHint);
    CallAfter(kHintDelay, &City::RefreshPopHint);
}
