#pragma once
#include "core/OvrenUtils.h"
#include "ui/tips/AnchoredTips.h"

namespace engine {
class Text;
}

// Explains an item or a piece at a point of the screen, with how many the player has. EventName::UpdataTips moves it
// on.
class HeroColourItemInfoTipsUi : public AnchoredTips {
public:
    void InitUIData(const Values& parameters) override;  // [item, the point in the world, Holes]
    void OnPointerUp(const PointerEvent& event) override;

private:
    BOUND(HeroColourItemInfoTipsUi)
    void RefreshUI(const Value& parameters);
    void Refresh(const Values& parameters);

    Handle<Text> NameText, DescText, HaveText, LimitLevelText;
    Handle<SceneObject> LoopScroll;  // a line for each effect
    OvrenUtils::Cells itemManagers;
};
