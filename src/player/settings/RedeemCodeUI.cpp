/*
 * Sends a typed gift code to the server and shows how it was received. OnClickSend displays the
 * checking text, and the answer comes back through ShowAnswer, which displays a refusal or swaps
 * the send button for the one that leads to the mails.
 */
#include "player/settings/RedeemCodeUI.h"

#include "core/OvrenUtils.h"
#include "net/OvrenNetworkManager.h"
#include "protocol/RouteName.h"
#include "social/mail/MailData.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(RedeemCodeUI, codeText, errorText, checkingText, doneText, sendBtn, goBtn, OnClickSend, OnGoEmail)

namespace {

// Error codes with a text of their own in this window; the others from 1 up go to ErrorCodeShow.
const std::map<int, const char*> kRefusals = {{1701, "Warn.RedeemCodeNon"},
                                              {1702, "Warn.RedeemCodeUsed"},
                                              {1703, "Warn.RedeemCodeOld"},
                                              {1704, "ErrorCode_ActCodeLimit"}};

}  // namespace

// A name that matches none of the three hides them all.
void RedeemCodeUI::SetBtn(const std::string& name) {
    errorText->Owner().SetActive(name == "errorText");
    checkingText->Owner().SetActive(name == "checkingText");
    doneText->Owner().SetActive(name == "doneText");
}

void RedeemCodeUI::OnClickSend() {
    // ShowAnswer takes this flag back when the answer arrives.
    UIManager::SetButtonInteractableWithGray(sendBtn, true);
    SetBtn("checkingText");
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::UseActivationCode, Msg::UseActivationCode{.key = codeText->GetText()},
        [self = Handle(this)](const Msg::Result& answer) {
            // The window may be gone by the time the server answers.
            if (self) self->ShowAnswer(answer.errorCode);
        },
        /*isBlock=*/true);
}

void RedeemCodeUI::ShowAnswer(int errorCode) {
    UIManager::SetButtonInteractableWithGray(sendBtn, false);
    if (const auto refusal = kRefusals.find(errorCode); refusal != kRefusals.end()) {
        SetBtn("errorText");
        errorText->SetText(LocalizationMgr::GetTextForKey(refusal->second));
    } else if (errorCode >= 1) {
        OvrenUtils::ErrorCodeShow(errorCode);
    } else {
        SetBtn("doneText");
        sendBtn->Owner().SetActive(false);
        goBtn->Owner().SetActive(true);
    }
}

void RedeemCodeUI::OnGoEmail() {
    // Must come first, or it would close the mail window too.
    UIManager::CloseAllUi();
    UIManager::OpenMenuUI(UIName::UI_Mail, {MailTypeSystem});
}
