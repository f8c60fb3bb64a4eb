/*
 * Turns an error type into localized texts and hands them to the dialog component beside this
 * singleton. The texts work without the dialog, so other classes can use them. Opening does
 * nothing visible while no instance exists.
 */
#include "content/DialogResourceError.h"

#include "core/OvrenDebug.h"
#include "ui/text/LocalizationMgr.h"

BIND(DialogResourceError)

namespace {

struct Keys {
    std::string_view text, button;
};

// Picks the button along with the text: errors of a transfer, such as Web or Hash, offer a retry,
// while Storage, Write, FileNotFound, NoAssetBundle and NoObject get "Btn.DownloadOK".
Keys KeysOf(AppResource::ErrorType type) {
    using enum AppResource::ErrorType;
    switch (type) {
        case Storage: return {"Tips.ErrorTypeStorage", "Btn.DownloadOK"};
        case Write: return {"Tips.ErrorTypeWrite", "Btn.DownloadOK"};
        case FileNotFound: return {"Tips.ErrorTypeFileNotFound", "Btn.DownloadOK"};
        case Web: return {"Tips.ErrorTypeWeb", "Btn.Retry"};
        case TimeOut: return {"Tips.ErrorTypeTimeOut", "Btn.Retry"};
        case ZeroByte: return {"Tips.ErrorTypeZeroByte", "Btn.Retry"};
        case Hash: return {"Tips.ErrorTypeHash", "Btn.Retry"};
        case NoAssetBundle: return {"Tips.ErrorTypeNoAssetBundle", "Btn.DownloadOK"};
        case NoObject: return {"Tips.ErrorTypeNoObject", "Btn.DownloadOK"};
        // Both keys stay empty, and TextOf turns them into empty texts without a lookup.
        default: return {};
    }
}

std::string TextOf(std::string_view key) { return key.empty() ? "" : LocalizationMgr::GetTextForKey(key); }

}  // namespace

std::string DialogResourceError::GetErrorText(ErrorType type) { return TextOf(KeysOf(type).text); }
std::string DialogResourceError::GetErrorBtnText(ErrorType type) { return TextOf(KeysOf(type).button); }

// Null if there is no instance, so callers must test the result before they use it.
Handle<OvrenUIDlcTipController> DialogResourceError::Dialog() {
    return Instance() ? Instance()->GetComponent<OvrenUIDlcTipController>() : nullptr;
}
bool DialogResourceError::IsActive() { return Dialog() && Dialog()->IsActive(); }

void DialogResourceError::OpenOneButton(ErrorType type, Action action) {
    OpenOneButton("", GetErrorText(type), {GetErrorBtnText(type), std::move(action)});
}
void DialogResourceError::OpenOneButton(const std::string& title, const std::string& content, Choice button) {
    // Logged before the dialog is looked up, so the error reaches the log even when nothing can be
    // shown. A title "A" with content "B" is logged as "A | B".
    OvrenDebug::LogError(title.empty() ? content : title + " | " + content);
    if (Dialog()) Dialog()->OpenOneButton(title, content, std::move(button));
}

void DialogResourceError::OpenTwoButton(ErrorType type, Action left, Action right) {
    // Returns before logging, so without a dialog this call leaves no trace, unlike OpenOneButton.
    if (!Dialog()) return;
    OvrenDebug::LogError(GetErrorText(type));
    OpenTwoButton("", GetErrorText(type), {TextOf("Btn.Cancel"), std::move(left)},
                  {TextOf("Btn.Retry"), std::move(right)});
}
// Doesn't log; the overload for error types does so before it calls this one.
void DialogResourceError::OpenTwoButton(const std::string& title, const std::string& content, Choice left,
                                        Choice right) {
    if (Dialog()) Dialog()->OpenTwoButton(title, content, std::move(left), std::move(right));
}
