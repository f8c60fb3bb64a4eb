#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Toggle;
}

// Whether players can join the alliance at once, or have to be accepted.
class AllianceJoinSettingUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void SureToChangeJob();

private:
    BOUND(AllianceJoinSettingUi)
    Handle<Toggle> openToggle, closedToggle;
};
