#pragma once
#include "city/tech/PlanWindow.h"
#include "city/tech/TechModel.h"
#include "core/TouchHold.h"

class ActiveStrategyCell;
class LoopScrollRect;
namespace engine {
class Text;
}

// The skills that the player's strategies give him, and the button that calls for the selected one.
class ActiveStrategyUi : public PlanWindow {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void OnExit() override;
    void OnDestroy() override;
    void ActiveStrategy();

private:
    BOUND(ActiveStrategyUi)
    void Refresg();
    void RefreshPage(int page) override;
    void OnClickItem(Handle<BaseItemData> cell);
    void ActiveStrategyNow();
    void UseSkill();
    void PlayBeforeUseing();
    void ShowEffect();
    void WaitPlayEffect();

    Handle<LoopScrollRect> LoopScroll;
    Handle<Text> skillName, DescText;
    Handle<SceneObject> UseButton, CheckButton;  // for a skill that he has, and for others

    Handle<ActiveStrategyCell> itemData;  // that is selected
    TechModel::Talent talent_;            // the cell may scroll away and show another
    TechModel::Skill activeSkill;
    TechModel::UseResult _result;
    std::optional<TouchHold> hold_;  // until the window has gone
};
