#pragma once
#include "hero/roster/growth/ExpsItem.h"
#include "hero/roster/growth/HeroGrowthWindow.h"

class LoopScrollRect;
class InfoUiBase;
class SliderHandleOnPress;
namespace engine {
class InputField;
}  // namespace engine

// The window in which a hero gains levels. The player chooses the target level, and the experience items are selected
// automatically.
class AddExpInfoUI : public HeroGrowthWindow {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<HeroData>]
    void AddTargetLevel() { ChooseLevel(currentLevel + 1); }
    void ReduceTargetLevel() { ChooseLevel(currentLevel - 1); }
    void OnSliderChange(int level) { ChooseLevel(level); }
    // Chooses the level that the player has typed; if the text isn't a number, the highest one.
    void OnValueChange(std::string text);
    void LevelUp();
    void ShowTips(Handle<SceneObject> element);
    void ShowItemOrigion();

protected:
    bool CanGrow(const HeroData& hero) const override { return hero.level < hero.GetMaxLevel(); }
    void ShowHero() override;

private:
    BOUND(AddExpInfoUI)
    void ShowNotes();
    // Returns the level that the hero reaches by gaining `experience`, limited by the hero's quality.
    int LevelAfter(int64_t experience) const;
    void ChooseLevel(int level);
    void ShowCapHint();
    bool IsWasteful() const;
    void UpNow();
    void OnLearnt();

    Handle<Image> heroIcon;
    Handle<InfoUiBase> SucceUiBase;  // preview of the hero after the change
    Handle<Text> TipsName;
    Handle<Text> heroExp;
    Handle<Slider> expSlider;                  // bar with the hero's experience since the last level
    Handle<SliderHandleOnPress> SliderHandle;  // selects the target level
    Handle<InputField> inputTargetField;
    Handle<LoopScrollRect> scrollView;
    Handle<SceneObject> NoExpItemsObj, LevelUpArea;
    Handle<Button> upButton;

    std::vector<ExpsItem> useItems;
    int currentLevel = 0, minLevel = 0, maxLevel = 0;
    bool isLearning_ = false;
};
