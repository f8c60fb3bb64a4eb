#pragma once
#include "city/bag/TipsBubble.h"

class BuffDescTips;

// The tip beside the buff icons. It lists the running buffs and skills and the time that each has left.
class ShowBuffTips : public TipsBubble {
private:
    BOUND(ShowBuffTips)
    void ShowRows(const ShowItemTipsEntity& request) override;

    Handle<UIRect> bg;  // panel that grows with its rows up to a limit; then the rows scroll
    Handle<SceneObject> itemParent;
    std::vector<Handle<BuffDescTips>> rows_;
};
