#pragma once
#include "hero/roster/growth/ExpsItem.h"
#include "hero/roster/growth/HeroGrowthWindow.h"

class LoopScrollRect;
class InfoUiBase;
class SliderHandleOnPress;
namespace engine {
class Button;
class Image;
class InputField;
class Slider;
class Text;
}  // namespace engine

// Lets a hero learn: the player says up to which level, and the notes for it are chosen by themselves.
class AddExpInfoUI : public HeroGrowthWindow {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<HeroData>]
    void AddTargetLevel() { ChooseLevel(currentLevel + 1); }
    void ReduceTargetLevel() { ChooseLevel(currentLevel - 1); }
    void OnSliderChange(int level) { ChooseLevel(level); }
    void OnValueChange(std::string text);  // what is no number means the highest level
    void LevelUp();
    void ShowTips(Handle<SceneObject> element);
    void ShowItemOrigion();

protected:
    bool CanGrow(const HeroData& hero) const override { return hero.level < hero.GetMaxLevel(); }
    void ShowHero() override;

private:
    BOUND(AddExpInfoUI)
    void ShowNotes();
    int LevelAfter(int64_t experience) const;  // as far as the hero's quality allows
    void ChooseLevel(int level);
    void ShowCapHint();
    bool IsWasteful() const;
    void UpNow();
    void OnLearnt();

    Handle<Image> heroIcon;
    Handle<InfoUiBase> SucceUiBase;  // what he will be
    Handle<Text> TipsName;
    Handle<Text> heroExp;
    Handle<Slider> expSlider;                  // what he has
    Handle<SliderHandleOnPress> SliderHandle;  // what he is to reach
    Handle<InputField> inputTargetField;
    Handle<LoopScrollRect> scrollView;
    Handle<SceneObject> NoExpItemsObj, LevelUpArea;
    Handle<Button> upButton;

    std::vector<ExpsItem> useItems;
    int currentLevel = 0, minLevel = 0, maxLevel = 0;
    bool isLearning_ = false;
};
