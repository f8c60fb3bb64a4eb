#pragma once
#include "content/AppResource.h"
#include "content/OvrenUIDlcTipController.h"
#include "core/Singleton.h"

// The dialog that tells the player of errors in the content. If the scene has no such dialog, nothing is shown. Its
// texts are also used by LoadingErrorPanel.
class DialogResourceError : public Singleton<DialogResourceError> {
public:
    using ErrorType = AppResource::ErrorType;
    using Choice = OvrenUIDlcTipController::Choice;
    using Action = Delegate<void()>;

    static void OpenOneButton(ErrorType type, Action action);
    static void OpenOneButton(const std::string& title, const std::string& content, Choice button);
    static void OpenTwoButton(ErrorType type, Action left, Action right);
    static void OpenTwoButton(const std::string& title, const std::string& content, Choice left, Choice right);
    static bool IsActive();

    // Returns the error's description in the player's language; empty if the error needs no explanation.
    static std::string GetErrorText(ErrorType type);
    static std::string GetErrorBtnText(ErrorType type);

private:
    BOUND(DialogResourceError)
    static Handle<OvrenUIDlcTipController> Dialog();
};
