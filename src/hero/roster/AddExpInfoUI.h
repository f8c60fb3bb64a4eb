#pragma once
#include "hero/roster/ExpsItem.h"
#include "hero/roster/HeroData.h"
#include "ui/windows/BaseUI.h"

class AddExpItem;
class HeroAttributesShowCtrl;
namespace engine {
class Button;
class Image;
class Slider;
class Text;
}  // namespace engine

// Lets a hero learn: the player says up to which level, and the notes for it are chosen by themselves.
class AddExpInfoUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<HeroData>]
    void AddTargetLevel() { ChooseLevel(currentLevel + 1); }
    void ReduceTargetLevel() { ChooseLevel(currentLevel - 1); }
    void OnSliderChange(int level) { ChooseLevel(level); }
    void LevelUp();

private:
    BOUND(AddExpInfoUI)
    int FindHighestLevel() const;
    void ChooseLevel(int level);
    void UpNow();
    void OnLearnt();

    Handle<Image> heroIcon;
    Handle<Text> heroName, oldLevel, newLevel, TipsName;
    Handle<HeroAttributesShowCtrl> AttributesShow;
    Handle<Slider> expSlider;
    std::vector<Handle<AddExpItem>> scrollView;
    Handle<SceneObject> NoExpItemsObj, LevelUpArea;
    Handle<Button> upButton;

    Ref<HeroData> mHeroData;
    std::vector<ExpsItem> useItems;
    int currentLevel = 0, minLevel = 0, maxLevel = 0;
};
