#pragma once
#include "city/bag/TipsBubble.h"

class BuffDescTips;

// Tells which buffs and skills help the player now, and for how long, beside their icons.
class ShowBuffTips : public TipsBubble {
private:
    BOUND(ShowBuffTips)
    void ShowRows(const ShowItemTipsEntity& request) override;

    Handle<UIRect> bg;  // as high as its rows, until they have to scroll
    Handle<SceneObject> itemParent;
    std::vector<Handle<BuffDescTips>> rows_;
};
