#pragma once
#include "msg/bag.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class UIMaskManager;

// Shows what was in a chest. When it closes, the things fly to where they belong.
class DisplayUseItemUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [list of Ref<Msg::BagInfo>]
    void CloseUI() override { CloseFlyItem(); }
    void CloseFlyItem();

private:
    BOUND(DisplayUseItemUI)
    Handle<SceneObject> contentLess;  // a few things stand side by side
    Handle<UIMaskManager> maskManager;
    Handle<LoopScrollRect> scrollView;
    std::vector<Ref<Msg::BagInfo>> bagInfoList;
};
