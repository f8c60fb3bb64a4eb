#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
struct ItemInfoEntity;

// Shows what was in a chest. When it closes, the things fly to where they belong.
class DisplayUseItemUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [list of Ref<Msg::BagInfo>]
    void CloseUI() override { CloseFlyItem(); }
    void CloseFlyItem();

private:
    BOUND(DisplayUseItemUI)
    Handle<LoopScrollRect> scrollView;
    std::vector<Ref<ItemInfoEntity>> items_;
};
