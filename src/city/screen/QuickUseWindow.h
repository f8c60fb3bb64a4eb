#pragma once
#include "city/bag/BagModel.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class SliderValueAddEffectLogic;

// The base class of windows that offer items for immediate use: each item in its own cell, and the best combination of
// items with one tap.
class QuickUseWindow : public BaseUI {
public:
    void OnResume() override;
    static BagModel::Items FindBest(int quickUseId, int64_t need);

protected:
    void InitQuickUse();  // refreshes the offers whenever items change; call it when the window opens
    // Updates the window after an item has been used. If nothing is left to do, closes it.
    virtual void Refresh() = 0;
    // Refreshes the window a second later, and ignores taps until then. To be called if nothing is left to do and the
    // player hasn't brought this about: if the window closed at once, a tap that was meant for its buttons would reach
    // the window below, and could pay there.
    void CloseWhenNoticed();

    // Lists the items that the player has, then those that can be bought. `offer` says what they are used for.
    void ShowOffers(const ItemCellEntity& offer);
    static void Use(const BagModel::Items& items, int quickUseId, const std::string& target,
                    std::function<void()> action = {});

    // Moves the bar to `goal` in `seconds`, with a glow if `isGlowing`, and then calls `arrived`.
    Tweener& SlideBar(double goal, bool isGlowing, Delegate<void()> arrived = {}, float seconds = 0.5f);

    Handle<LoopScrollRect> loop;
    Handle<Slider> slider;  // progress bar of the window; optional in the XML file

private:
    BOUND(QuickUseWindow)
    void RefreshSoon();
    void FollowBag();
    void EndWait();

    Handle<SliderValueAddEffectLogic> glow;
    Tweener barTween_;
    int shownOffer_ = 0;
    std::vector<int> shownItems_;  // ids of the listed items
};
