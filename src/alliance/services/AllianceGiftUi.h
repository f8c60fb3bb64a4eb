#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window with the presents that the player has got from the alliance, and with the box for the alliance's gift
// level.
class AllianceGiftUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void GetLevelGift();
    void OpenTips();  // shows the possible contents of the box for the alliance's gift level
    void GetAllGift();
    void ClearOutTime();

private:
    BOUND(AllianceGiftUi)
    void Ask();
    void ShowLevel();
    void Refresh();
    void ShowCurBox(int level);

    Handle<Text> NameText, LevelText, ExpText;
    Handle<Slider> ExpSlider;
    // GiftLevelObj shows the box for the alliance's gift level. If the tables have no box for this level, NoGiftObj is
    // shown instead.
    Handle<SceneObject> GiftLevelObj, NoGiftObj;
    Handle<Image> LevelGiftImage;
    Handle<Text> LevelGiftText;
    Handle<SceneObject> levelGiftButton, CanGetEffect, getAllButton, clearButton, emptyGroup;
    Handle<LoopScrollRect> LoopScroll;
    int box_ = 0;  // id of the shown box in the table LeagueGift
};
