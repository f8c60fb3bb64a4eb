#pragma once
#include "core/OvrenUtils.h"
#include "ui/windows/BaseUI.h"

// Lists the buffs that a city can have, in groups. Those that work stand first.
class CityBuffViewUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OpenHelpDetail();

private:
    BOUND(CityBuffViewUI)
    void BuffData();

    std::vector<Handle<SceneObject>> groups;  // one for each BuffStateType
    std::vector<OvrenUtils::Cells> cells_;
};
