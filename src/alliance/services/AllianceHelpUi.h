#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// Who needs help in the alliance, and how much the player has got himself.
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
    Handle<SceneObject> othersGroup, emptyGroup;  // somebody else needs help, or nobody
    Handle<SceneObject> noOwnGroup;               // the player has not asked for any
};
