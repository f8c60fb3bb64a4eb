#pragma once
#include "city/tech/PlanWindow.h"

class LoopScrollRect;

// The window of the player's strategies: two trees of talents, on several plans. The player gets points with each new
// player level and spends them on talents. Changes are sent to the server when the player leaves a plan.
class StrategyTreeUi : public PlanWindow {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: nothing, or [plan, TechModel::Talent to open]
    void OnResume() override;
    void OnExit() override;

    void TabDevelop(bool isOn) { ToggleType(1, *DevelopText, isOn); }
    void TabWar(bool isOn) { ToggleType(2, *WarText, isOn); }
    void ActiveStrategy();  // makes the shown plan the one in use
    void ResetStrategy();

    void ScrollToCell(const Value&) override;  // scrolls to the column that was tapped last

private:
    BOUND(StrategyTreeUi)
    void Show(int page);
    void RefreshPage(int page) override;
    void LeavePage(int page) override { SetTalentPage(page); }
    static void SetTalentPage(int page);
    void SetPageState() override;
    void ActiveState();
    void ToggleType(int type, Text& label, bool isOn);
    void RefreshType(int type);
    void RefreshItem();
    void RefreshSrtategyValue();
    void RemainTalentPoint();
    void OnClickItem(Handle<BaseItemData> cell);
    void InitResetBtn();

    std::vector<Handle<Text>> IsActive;  // labels with the state of each plan
    Handle<Toggle> firstType;
    // On the shown plan: spent points of each tree, and points that are left.
    Handle<Text> DevelopText, WarText, StrategyText;
    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> ActiveButton, ResetButton;
    Handle<Text> ActiveButtonText, CostText;
    Handle<Image> CostImage;

    int typeId = -1;
    int index = -1;       // column to which the list returns when the talent's window closes; -1: none
    int shownPrice_ = 0;  // price of a reset, in diamonds; reset items are used first
};
