#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class UIMaskManager;

// The window that shows the contents of an opened chest. When it closes, the items fly to where they belong.
class DisplayUseItemUI : public BaseUI {
public:
    // `parameters`: [std::vector<Ref<Msg::BagInfo>> with the chest's contents]
    void InitUIData(const Values& parameters) override;
    void CloseUI() override { CloseFlyItem(); }
    void CloseFlyItem();

private:
    BOUND(DisplayUseItemUI)
    Handle<SceneObject> contentLess;  // parent of the cells of up to 4 items; scrollView shows more
    Handle<UIMaskManager> maskManager;
    Handle<LoopScrollRect> scrollView;
    std::vector<Ref<Msg::BagInfo>> bagInfoList;
};
