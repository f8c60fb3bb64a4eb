#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that offers the items of a buff for use or purchase.
class UseBuffItemUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the buff, id of a row of ItemQuickUse]

private:
    BOUND(UseBuffItemUI)
    Handle<Text> title, desc;
    Handle<LoopScrollRect> loop;
};
