#pragma once
#include <map>

#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;
namespace engine {
class Text;
}

// The page of the alliance's shop: what members can buy with their honour.
class AllianceShopUi : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void OpenSupplementDetail();  // where officers order
    void OpenHelpDetail();

private:
    BOUND(AllianceShopUi)
    void GetAllianceShopInfo(const std::map<int, int>& stock);

    Handle<Text> PlayerScore;
    Handle<SceneObject> orderButton, Noitem;
    Handle<LoopScrollRect> LoopScroll;
};
