#pragma once
#include "city/bag/BagModel.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// A window that offers items to be used at once: each in a cell of its own, or those that fit best together.
class QuickUseWindow : public BaseUI {
public:
    void OnResume() override;

protected:
    void InitQuickUse();         // to be called when it opens
    virtual void Refresh() = 0;  // something has been used

    // Lists what the player holds, then what he can buy. The entity says what for.
    void ShowOffers(const ItemCellEntity& offer);
    BagModel::Items FindBest(int quickUseId, int64_t need) const;
    static int CountOf(const BagModel::Items& items);
    static void Use(const BagModel::Items& items, int quickUseId, const std::string& target,
                    std::function<void()> action = {});

private:
    BOUND(QuickUseWindow)
    Handle<LoopScrollRect> loop;
    int shownOffer_ = 0;
};
