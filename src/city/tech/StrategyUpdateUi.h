#pragma once
#include "city/tech/TechModel.h"
#include "ui/windows/BaseUI.h"

// The window of a talent: what it does, what it needs, and a button that raises it on the shown plan.
class StrategyUpdateUi : public BaseUI {
public:
    static void Open(const TechModel::Talent& talent);  // opens the window for passive or for active talents
    static void ShowPicture(const Ovren::GDS::PlayerTech& talent, const Handle<Image>& icon,
                            const Handle<Image>& background);
    // Returns one of the talent's texts. If the talent brings a skill, {0} in the text is the value of the skill's
    // effect, and {1} is its duration in seconds.
    static std::string TextOf(const Ovren::GDS::PlayerTech& talent, const std::string& key);

    void InitUIData(const Values& parameters) override;  // `parameters`: [TechModel::Talent]
    void ShowTips();                                     // opens the list of the talent's levels

protected:
    static constexpr int needAllMoney = 1;  // points that one level of a talent costs
    // Raises the talent by `levels`; shows a notice and returns false if the player has too few points.
    bool Raise(int levels);

    Handle<SceneObject> FullLevelObj, NotFullLevelObj, CanResearchObj;
    TechModel::Talent tech;
    int indexLevel = 0;

private:
    BOUND(StrategyUpdateUi)
    Handle<Image> Icon, BackImage;
    Handle<Text> NameText, DescText, TechLevelText, CostText;
    std::vector<Handle<Text>> UnlockText;
    Handle<SceneObject> startFinishBtn;
};

// The window of a passive talent, whose effect grows with each level.
class StrategyUpdatepassiveUi : public StrategyUpdateUi {
public:
    void InitUIData(const Values& parameters) override;
    void Upgrade();
    void UpgradeAll();  // raises the talent by as many levels as the player's points pay for

private:
    BOUND(StrategyUpdatepassiveUi)
    Handle<Text> Level0Text, Level1Text, EffectNameText, Effect0Text, Effect1Text, CostAllText;
    Handle<SceneObject> Arrow, AllBtn;
    int show = 0;  // number of levels that the player can afford
};

// The window of a talent that brings an active skill.
class StrategyUpdateActiveUi : public StrategyUpdateUi {
public:
    void Upgrade();

private:
    BOUND(StrategyUpdateActiveUi)
};
