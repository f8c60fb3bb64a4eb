#pragma once
#include "content/AppResource.h"
#include "content/OvrenUIDlcTipController.h"
#include "core/Singleton.h"

// The message that tells the player of problems with the launch, downloads and the login. It lies over everything else
// and is created when it is first needed.
class LoadingErrorPanel : public Singleton<LoadingErrorPanel> {
public:
    using ErrorType = AppResource::ErrorType;
    using Choice = OvrenUIDlcTipController::Choice;
    using Action = Delegate<void()>;
    enum class Weight { Blocking, Passing };  // content errors replace a Passing message, but not a Blocking one

    static void OpenOneButton(ErrorType type, Action action);
    static void OpenOneButton(const std::string& content, Choice button, Weight weight = Weight::Blocking);
    static void OpenTwoButton(ErrorType type, Action left, Action right);
    static void OpenTwoButton(const std::string& content, Choice left, Choice right);
    static bool IsActive();  // returns whether a Blocking message is shown
    static void Close();     // closes the message; call it when the problem is solved

private:
    BOUND(LoadingErrorPanel)
    static OvrenUIDlcTipController& Show(Weight weight);

    Weight weight_ = Weight::Blocking;
};
