#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/BaseUI.h"

namespace engine {
class Button;
class Image;
class Slider;
class Text;
}  // namespace engine

// Turns shards that fit every hero of a rarity into those of one hero: [Ref<HeroData>, how many he needs].
class HeroPartExchangeUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void AddTargetLevel() { Choose(currentLevel + 1); }
    void ReduceTargetLevel() { Choose(currentLevel - 1); }
    void OnSliderChange(int amount) { Choose(amount); }
    void Exchange();

private:
    BOUND(HeroPartExchangeUI)
    void Choose(int amount);

    std::vector<Handle<Image>> Icons, QualityIcons;  // from the first to the second
    std::vector<Handle<Text>> Names, Counts;
    Handle<Text> TipsText;
    Handle<Slider> slider;
    Handle<Button> ExchangeButton;

    Ref<HeroData> mHeroData;
    int currentLevel = 1, maxLevel = 0;  // the amount, and what he has
};
