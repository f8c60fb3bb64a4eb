#pragma once
#include "ui/windows/BaseUI.h"

// The window that sets whether players can join the alliance at once or have to be accepted.
class AllianceJoinSettingUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void TogglePos1(bool on);  // called by a toggle: chooses that players can join at once, without being accepted
    void TogglePos2(bool on);
    void SureToChangeJob();

private:
    BOUND(AllianceJoinSettingUi)
    std::vector<Handle<Toggle>> Toggles;
    bool isOpen = false;  // whether players can join at once, without being accepted
};
