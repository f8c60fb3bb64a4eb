#pragma once
#include "core/OvrenUtils.h"
#include "ui/tips/AnchoredTips.h"

// The tip that explains an item or a piece of hero equipment and shows how many the player has. EventName::UpdataTips
// would move it to another item, but the game doesn't send that event.
class HeroColourItemInfoTipsUi : public AnchoredTips {
public:
    // `parameters`: [id of the item, position in world space, Holes]
    void InitUIData(const Values& parameters) override;
    void OnPointerUp(const PointerEvent& event) override;

private:
    BOUND(HeroColourItemInfoTipsUi)
    void RefreshUI(const Value& parameters);
    void Refresh(const Values& parameters);

    Handle<Text> NameText, DescText, HaveText, LimitLevelText;
    Handle<SceneObject> LoopScroll;  // parent of the lines that show the effects
    OvrenUtils::Cells itemManagers;
};
