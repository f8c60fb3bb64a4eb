#pragma once
#include "ui/windows/BaseUI.h"

class InfoUiBase;

// The window of the king's rights, with a page for each. Open it after PlanetBattleModel::GetCastleProtectorRight has
// fetched the rights.
class SupremeProtectorUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ToggleCheck(bool isOn);

private:
    BOUND(SupremeProtectorUIInfo)
    std::vector<Handle<Toggle>> toggles;
    std::vector<Handle<InfoUiBase>> uiInfos;
};
