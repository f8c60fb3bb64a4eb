#pragma once
#include "core/OvrenUtils.h"
#include "ui/tips/AnchoredTips.h"

namespace engine {
class Text;
}

// The tip that explains an item or a piece of hero equipment and shows how many the player has. EventName::UpdataTips
// moves it to another item.
class HeroColourItemInfoTipsUi : public AnchoredTips {
public:
    void InitUIData(const Values& parameters) override;  // [item, position in world space, Holes]
    void OnPointerUp(const PointerEvent& event) override;

private:
    BOUND(HeroColourItemInfoTipsUi)
    void RefreshUI(const Value& parameters);
    void Refresh(const Values& parameters);

    Handle<Text> NameText, DescText, HaveText, LimitLevelText;
    Handle<SceneObject> LoopScroll;  // parent of the lines, one for each effect
    OvrenUtils::Cells itemManagers;
};
