#pragma once
#include "msg/bag.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class UIMaskManager;

// The window that shows the contents of an opened chest. When it closes, the items fly to where they belong.
class DisplayUseItemUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [list of Ref<Msg::BagInfo>]
    void CloseUI() override { CloseFlyItem(); }
    void CloseFlyItem();

private:
    BOUND(DisplayUseItemUI)
    Handle<SceneObject> contentLess;  // row that shows the items side by side if there are only a few
    Handle<UIMaskManager> maskManager;
    Handle<LoopScrollRect> scrollView;
    std::vector<Ref<Msg::BagInfo>> bagInfoList;
};
