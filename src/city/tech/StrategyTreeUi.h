#pragma once
#include "city/tech/PlanWindow.h"

class LoopScrollRect;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The player's strategies: two trees of talents, on which he spends the points of his level, on several plans. What he
// changes goes to the server when he leaves a plan.
class StrategyTreeUi : public PlanWindow {
public:
    void InitUIData(const Values& parameters) override;  // nothing, or [plan, TechModel::Talent to open]
    void OnResume() override;
    void OnExit() override;

    void TabDevelop(bool isOn) { ToggleType(1, *DevelopText, isOn); }
    void TabWar(bool isOn) { ToggleType(2, *WarText, isOn); }
    void ActiveStrategy();  // this plan is to be used
    void ResetStrategy();
    void OpenHelpDetail();

    void ScrollToCell(const Value&) override;  // the column that was tapped last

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

    std::vector<Handle<Text>> IsActive;  // how each plan stands
    Handle<Toggle> firstType;
    Handle<Text> DevelopText, WarText, StrategyText;  // points that are spent, and left
    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> ActiveButton, ResetButton;
    Handle<Text> ActiveButtonText, CostText;
    Handle<Image> CostImage;

    int typeId = -1;
    int index = -1;       // of the column that was tapped; the list stays there when its talent closes
    int shownPrice_ = 0;  // of a new beginning, in diamonds; items come before them
};
