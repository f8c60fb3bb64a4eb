#pragma once
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;
class LoopScrollRect;
namespace engine {
class Slider;
class Text;
}  // namespace engine

// The player's VIP level, and a page for each level with what it brings and the gift that comes with it every day.
class VipUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [level whose page opens; otherwise his own]
    void OnResume() override;
    void ClickNextLevel() { TurnPage(1); }
    void ClickPreviousLevel() { TurnPage(-1); }
    void AddVipPoint();
    void GetDailyGift();
    void OpenHelpDetail();

private:
    BOUND(VipUI)
    void ShowAll();
    void ShowTitle();
    void ShowIndexData(int level);
    void ShowDailyGift();
    void CountDown();
    void TurnPage(int step);

    Handle<Text> vipLv, progress, vipName, vipGiftName, dailyGiftTime;
    Handle<Slider> slider;
    Handle<SceneObject> vipBtn, getGiftGo, previousLevelGo, nextLevelGo;
    Handle<SceneObject> win;  // the page
    Handle<LoopScrollRect> scrollRect;
    std::vector<Handle<ItemInfoDataCell>> gifts;

    int lv = 0;  // whose page is shown
    bool inTween = false;
};
