#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class Text;
}

// Offers the items of a buff, to be used or bought.
class UseBuffItemUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [buff, list of ItemQuickUse]

private:
    BOUND(UseBuffItemUI)
    Handle<Text> title, desc;
    Handle<LoopScrollRect> loop;
};
