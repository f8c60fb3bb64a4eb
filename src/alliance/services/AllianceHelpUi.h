#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window with the members who need help, and with the player's own requests for help.
class AllianceHelpUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void HelpAll();

private:
    BOUND(AllianceHelpUi)
    void Ask();
    void Refresh();

    Handle<LoopScrollRect> LoopScrollNeedHelps, LoopScrollHelpOthers;
    Handle<SceneObject> othersGroup, emptyGroup;  // requests of other members; notice that there are none
    Handle<SceneObject> noOwnGroup;               // notice that the player has no open request
};
