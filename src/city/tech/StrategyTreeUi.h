#pragma once
#include "city/tech/TechModel.h"
#include "ui/windows/BaseUI.h"

class StrategyPlans;
class TreeView;
namespace engine {
class Button;
class Image;
class Text;
class Toggle;
}  // namespace engine

// The player's strategies: two trees of talents, on which he spends the points of his level, on several plans. What he
// changes goes to the server when he leaves a plan.
class StrategyTreeUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // nothing, or [plan, TechModel::Talent to open]
    void OnResume() override;
    void OnExit() override;

    void ToggleType(int type);  // 1: growth, 2: war
    void ActiveStrategy();      // this plan is to be used
    void ResetStrategy();
    void OpenHelpDetail();

    Handle<BaseItemData> GetCellObject(const Value& talent) override;
    void ScrollToCell(const Value& talent) override;

private:
    BOUND(StrategyTreeUi)
    void OnPlanChanged();
    void Refresh();
    void ShowTree();
    void InitResetBtn();

    Handle<StrategyPlans> plans;
    std::vector<Handle<Toggle>> types;
    Handle<Text> DevelopText, WarText, StrategyText;  // points that are spent, and left
    Handle<TreeView> tree;
    Handle<Button> ActiveButton, ResetButton;
    Handle<Text> ActiveButtonText, CostText;
    Handle<Image> CostImage;

    int planId = 1, typeId = 1;
};
