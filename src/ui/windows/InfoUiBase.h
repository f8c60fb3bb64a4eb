#pragma once
#include "ui/windows/UISounds.h"

// A panel that a window shows and hides, such as the page of a tab.
class InfoUiBase : public UISounds {
public:
    virtual void Hide();
    // Shows the panel. An override calls this first, then fills the panel.
    virtual void InitUIData(const Values& parameters);

private:
    BOUND(InfoUiBase)
};
