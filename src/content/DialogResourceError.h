#pragma once
#include "content/AppResource.h"
#include "content/OvrenUIDlcTipController.h"
#include "core/Singleton.h"

// A dialog that tells the player of errors in the content. The game's scenes don't contain it: LoadingErrorPanel shows
// these errors, with the texts from this class.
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
