#pragma once
#include "city/tech/PlanWindow.h"
#include "city/tech/TechModel.h"
#include "engine/input/TouchHold.h"

class ActiveStrategyCell;
class LoopScrollRect;

// The window of the active skills that the player's talents bring, with a button that uses the selected one.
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
    // UseButton uses a learned skill. CheckButton leads to the talent of a skill that isn't learned.
    Handle<SceneObject> UseButton, CheckButton;

    Handle<ActiveStrategyCell> itemData;  // the selected cell
    TechModel::Talent talent_;            // talent of the selected skill; the cell may scroll away and show another one
    TechModel::Skill activeSkill;
    TechModel::UseResult _result;
    std::optional<TouchHold> hold_;  // holds touches back until the window has closed
};
