#pragma once
#include "ui/windows/BaseUI.h"

// The window for gift codes. The server checks the code that the player has typed.
class RedeemCodeUI : public BaseUI {
public:
    void OnClickSend();
    void OnGoEmail();  // opens the mails, which contain the gifts
    void ShowAnswer(int errorCode);
    void SetBtn(const std::string& name);  // shows errorText, checkingText or doneText, and hides the others

private:
    BOUND(RedeemCodeUI)

    Handle<Text> codeText;
    Handle<Text> errorText, checkingText, doneText;
    Handle<Button> sendBtn, goBtn;
};
