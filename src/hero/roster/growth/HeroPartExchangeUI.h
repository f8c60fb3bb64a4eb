#pragma once
#include "hero/roster/growth/HeroGrowthWindow.h"

class SliderHandleOnPress;
namespace engine {
class InputField;
}  // namespace engine

// The window that converts common shards of a rarity into those of one hero. Parameters: [Ref<HeroData>, number of
// shards needed].
class HeroPartExchangeUI : public HeroGrowthWindow {
public:
    void InitUIData(const Values& parameters) override;
    void AddTargetLevel() { Choose(currentLevel + 1); }
    void ReduceTargetLevel() { Choose(currentLevel - 1); }
    void OnSliderChange(int amount) { Choose(amount); }
    void OnValueChange(std::string text);
    void Exchange();

protected:
    bool CanGrow(const HeroData& hero) const override;
    void ShowHero() override;

private:
    BOUND(HeroPartExchangeUI)
    void ShowNeed(int needCount);
    void Choose(int amount);

    std::vector<Handle<Image>> Icons, QualityIcons;  // index 0 for the common shards, 1 for those of the hero
    std::vector<Handle<Text>> Names, Counts;
    Handle<Text> TipsText;
    Handle<SliderHandleOnPress> SliderHandle;
    Handle<InputField> inputTargetField;
    Handle<Button> ExchangeButton;

    int currentLevel = 1, maxLevel = 0;  // the chosen amount, and the player's number of common shards
};
