#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class HeroItemBaseInfoShow;
class LoopScrollRect;
class UIMaskManager;

// The window that lists the offered and the running explorations. The player can replace the offered ones.
class HeroArchaeologyListUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ResetNow();
    void ShowTips();
    Handle<BaseItemData> GetCellObject(const Value& key) override;

private:
    BOUND(HeroArchaeologyListUi)
    void Refresh();
    int Price() const;
    void ShowPrice();
    void ShowCd();
    void PayForReset(int shown);  // buys new explorations; `shown`: the price in diamonds that the player has seen
    void Reset();

    Handle<Text> CdText, CostText;
    Handle<Image> CostIcon;
    Handle<LoopScrollRect> LoopScroll;
    Handle<UIMaskManager> maskManager;
    Handle<SceneObject> reset;
    Ref<Msg::ArchaeologysTaskList> archaeology;
    Ref<Sprite> icon;
    int shownPrice_ = 0;  // price of new explorations in diamonds; 0 if they are free or paid with an item
};

// The window of a running exploration with its team and the remaining time. Parameter: Ref<Msg::ArchaeologysTask>.
class HeroArchaeologyInProgressUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void CancleArchaeologys();

private:
    BOUND(HeroArchaeologyInProgressUi)
    void ShowCd();
    void CallBack();
    void Leave() { CloseImmediate(false); }

    Handle<Text> CdText;
    std::vector<Handle<HeroItemBaseInfoShow>> HeroCells;
    Handle<Slider> mSlider;
    Ref<Msg::ArchaeologysTask> data;
};
