#pragma once
#include "city/tech/StrategyTreeCellitemInfo.h"
#include "ui/windows/BaseUI.h"

class OvrenButton;
namespace engine {
class Button;
}

// A talent: what it does, what it needs, and the buttons that raise it on a plan. Talents that bring a skill of their
// own have another template, without values.
class StrategyUpdateUi : public BaseUI {
public:
    static void Open(const PlannedTalent& talent);
    static void ShowPicture(const Ovren::GDS::PlayerTech& talent, const Handle<Image>& icon,
                            const Handle<Image>& background);

    void InitUIData(const Values& parameters) override;  // [PlannedTalent]
    void Upgrade();
    void UpgradeAll();  // as far as the points go
    void ShowTips();    // all of its levels

private:
    BOUND(StrategyUpdateUi)
    void ShowResults();
    void ShowNeeds();
    int GetAffordable() const;  // levels
    void Raise(int levels);

    Handle<Image> Icon, BackImage;
    Handle<Text> NameText, DescText, TechLevelText;
    std::vector<Handle<BaseItemData>> li_result;  // only of those with values
    Handle<SceneObject> FullLevelObj, NotFullLevelObj, CanResearchObj;
    Handle<Text> UnlockText;
    Handle<Button> startFinishBtn, AllBtn;
    Handle<Text> CostText, CostAllText;

    PlannedTalent planned_;
};
