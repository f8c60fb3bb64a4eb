#pragma once
#include "ui/windows/BaseUI.h"

// The pop-up with a question that has two answers. Its parameters: [message, title, label to confirm, label to cancel];
// all but the first may be left out.
class ConfirmPopupWithTwoButton : public BaseUI {
public:
    Delegate<void()> confirmCallback, CancleCallback;  // called for the player's answer; the window is fading out then

    void InitUIData(const Values& parameters) override;
    void ClickConfirmBtn();
    void ClickCancleBtn();

private:
    BOUND(ConfirmPopupWithTwoButton)
    Handle<Text> TitleText, content;
    Handle<Text> ConfirmText, CancleText;
};
