#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

// Takes a gift code that the player types. Only the server knows which ones are good.
class RedeemCodeUI : public BaseUI {
public:
    void InitUIData(const Values&) override {}
    void OnClickSend();
    void OnGoEmail();  // opens the mails, which contain the gifts
    void ShowAnswer(int errorCode);
    void SetBtn(const std::string& name);  // shows this one of the three lines below

private:
    BOUND(RedeemCodeUI)

    Handle<Text> codeText;
    Handle<Text> errorText, checkingText, doneText;
    Handle<Button> sendBtn, goBtn;
};
