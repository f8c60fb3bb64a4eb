#pragma once
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;

// The page of the alliance's shop: what members can buy with their honour.
class AllianceShopUi : public InfoUiBase {
public:
    void OnCreate() override;
    void InitUIData(const Values& parameters) override;
    void OpenSupplementDetail();  // opens the list of all goods that officers can order
    void OpenHelpDetail();

private:
    BOUND(AllianceShopUi)
    void Ask();
    void GetAllianceShopInfo(const std::map<int, int>& stock);

    Handle<SceneObject> Noitem;
    Handle<LoopScrollRect> LoopScroll;
};
