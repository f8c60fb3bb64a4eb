#pragma once
#include "city/bag/ShowItemTipsEntity.h"
#include "ui/tips/AnchoredTips.h"

// A tip that pops out of the tapped place. A tap on another element with a tip moves it there.
class TipsBubble : public AnchoredTips {
public:
    // `parameters`: [Ref<ShowItemTipsEntity>, the content and place of the tip]
    void InitUIData(const Values& parameters) override;
    void RefreshData(const Values& parameters);  // shows new content, and moves the tip to its element
    void OnPointerUp(const PointerEvent& event) override;

    // Opens the tip with this name. If it is already on top, shows the new content there and moves the tip.
    static void Show(std::string_view uiName, const Ref<ShowItemTipsEntity>& request);

protected:
    virtual void ShowRows(const ShowItemTipsEntity& request) = 0;

private:
    BOUND(TipsBubble)
    void PlayAnimation();

    Vector3 mousePosition{0};
    Tweener popIn_;
};
