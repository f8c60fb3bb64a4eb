#pragma once

// The player's tutorial, as far as it has a say about windows. Whoever runs it puts itself in place with
// UIManager::SetTutorial.
class IWindowTutorial {
public:
    virtual ~IWindowTutorial() = default;
    // The first steps, which every player must go: windows open only as UIManager::openUIHandle allows.
    virtual bool IsForced() const = 0;
    virtual void OnWindowOpened() = 0;  // a lesson about the window that is now on top may begin
};
