#pragma once
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;

// The alliances that have invited the player. The window that holds this page shows and hides it.
class AllianceUiRequestListInfo : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AllianceUiRequestListInfo)
    void Refresh();

    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> NoListObj;
};
