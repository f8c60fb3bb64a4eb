#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/ModelViewer.h"

class TroopTraits;
class TroopPortrait;
namespace engine {
class Text;
}  // namespace engine

// Presents a kind of soldiers that a barracks can train from now on.
class ArmyUpgradeUnlockUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [type of the barracks, its new level]
    void DestoryCur() { CloseUI(); }
    void OnClosedByPlayer() override;  // the next news may follow
    void OnDestroy() override;

private:
    BOUND(ArmyUpgradeUnlockUI)
    Handle<Text> unitName, desc;
    Handle<TroopPortrait> icon;
    Handle<TroopTraits> traits;
    StagedModel staged_;
};
