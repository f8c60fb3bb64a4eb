#pragma once
#include "content/AppResource.h"
#include "content/OvrenUIDlcTipController.h"
#include "core/Singleton.h"

// Tells the player what is wrong with the content, in a dialog of its own or with texts for another one. Without a
// dialog in the scene, it only writes to the log.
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

    // Returns the text in the player's language; empty if the error needs no explanation.
    static std::string GetErrorText(ErrorType type);
    static std::string GetErrorBtnText(ErrorType type);

private:
    BOUND(DialogResourceError)
    static Handle<OvrenUIDlcTipController> Dialog();
};
