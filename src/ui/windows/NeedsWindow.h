#pragma once
#include <string>

// For buttons that lead to a window which may not be part of the game yet: <NeedsWindow window="MailWrite_win"/> hides
// its object until somebody has made it.
class NeedsWindow : public Component {
public:
    void OnCreate() override;

private:
    BOUND(NeedsWindow)
    std::string window;
};
