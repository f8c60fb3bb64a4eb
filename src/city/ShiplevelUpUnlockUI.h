#pragma once
#include "ui/BaseUI.h"

namespace engine {
class Text;
}

// Something that a level of the main ship opens.
struct UnclockType {
    int BuildID = 0;  // a type of buildings: the first, or one more of them
    int ShipID = 0;   // or an area of the plain
};

// Celebrates a new level of the main ship, with all that it opens.
class ShiplevelUpUnlockUI : public BaseUI {
public:
    // Opens when the ship has grown since the player last saw this, and there is something to see.
    static void ShowNewLevel();
    static std::vector<UnclockType> OpenedBy(int level);

    void InitUIData(const Values& parameters) override;  // [level]
    void CloseUI() override;

private:
    BOUND(ShiplevelUpUnlockUI)
    Handle<Text> levelText;
    std::vector<Handle<BaseItemData>> li_unlock;
    int level = 0;
};
