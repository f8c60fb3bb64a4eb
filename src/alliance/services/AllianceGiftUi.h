#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// The presents that the player has got as a member of his alliance, and what its level of presents brings.
class AllianceGiftUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void GetLevelGift();
    void OpenTips();  // shows the possible contents of the level's box
    void GetAllGift();
    void ClearOutTime();
    void OpenHelpDetail();

private:
    BOUND(AllianceGiftUi)
    void Ask();
    void ShowLevel();
    void Refresh();
    void ShowCurBox(int level);

    Handle<Text> NameText, LevelText, ExpText;
    Handle<Slider> ExpSlider;
    Handle<SceneObject> GiftLevelObj, NoGiftObj;  // the box of the next level; shown instead if there is none
    Handle<Image> LevelGiftImage;
    Handle<Text> LevelGiftText;
    Handle<SceneObject> levelGiftButton, CanGetEffect, getAllButton, clearButton, emptyGroup;
    Handle<LoopScrollRect> LoopScroll;
    int box_ = 0;  // row of LeagueGift that the box shows
};
