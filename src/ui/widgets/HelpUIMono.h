#pragma once
#include "ui/windows/UIMaskManager.h"

// Opens a page of help: <HelpUIMono page="12"/>, with click="OnClickHelp" on a button.
class HelpUIMono : public Component {
public:
    int page = 0;  // id of a row of the table Help

    void OnClickHelp();

private:
    BOUND(HelpUIMono)
};

// Opens a page of help that the button names: click="OpenHelp(12)".
class ShowHelpTips : public HelpUIMono {
public:
    void OpenHelp(int other);

private:
    BOUND(ShowHelpTips)
};

// Explains another element with a tip. `page` is the id of a row of the table Tips.
class ShowDescTips : public HelpUIMono {
public:
    void OpenDescHelp();

private:
    BOUND(ShowDescTips)
    Handle<UIRect> parent;
    Handle<UIMaskManager> uIMaskManager;
};
