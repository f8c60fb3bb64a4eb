#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window with the members who need help, and with the player's own requests for help.
class AllianceHelpUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void HelpAll();
    void OpenHelpDetail();

private:
    BOUND(AllianceHelpUi)
    void Ask();
    void Refresh();

    Handle<LoopScrollRect> LoopScrollNeedHelps, LoopScrollHelpOthers;
    Handle<SceneObject> othersGroup, emptyGroup;  // shown if other members need help; shown if none does
    Handle<SceneObject> noOwnGroup;               // shown if the player has no open request
};
