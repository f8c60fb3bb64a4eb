#pragma once
#include "city/tech/TechModel.h"
#include "ui/windows/BaseUI.h"

class ActiveStrategyCell;
class LoopScrollRect;
class StrategyPlans;
namespace engine {
class Text;
}

// The skills that the player's strategies give him, and the button that calls for the selected one.
class ActiveStrategyUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void OnDestroy() override;
    void ActiveStrategy();

private:
    BOUND(ActiveStrategyUi)
    void Refresh();
    void OnClickItem(Handle<BaseItemData> cell);
    void OfferPlan();
    void ActiveStrategyNow();
    bool CanUseActiveSkill() const;
    void UseSkill();

    Handle<StrategyPlans> plans;
    Handle<LoopScrollRect> LoopScroll;
    Handle<Text> skillName, DescText;
    Handle<SceneObject> UseButton, CheckButton;  // for a skill that he has, and for others

    Handle<ActiveStrategyCell> itemData;  // that is selected
    Ref<Ovren::GDS::PlayerActiveSkill> activeSkill;
};
