#pragma once

// The functions of the tutorial that UIManager and the windows call. The tutorial registers itself with
// UIManager::SetTutorial.
class IWindowTutorial {
public:
    virtual ~IWindowTutorial() = default;
    // Returns whether the first steps are running, which every player must follow. Then windows open only if
    // UIManager::openUIHandle allows it.
    virtual bool IsForced() const = 0;
    virtual void OnWindowOpened() = 0;  // called when a window has opened; may begin a lesson about it
};
