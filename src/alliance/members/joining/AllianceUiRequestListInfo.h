#pragma once
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;

// The page that lists the alliances that have invited the player. The window AllianceUiJoinListInfo shows and hides it.
class AllianceUiRequestListInfo : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AllianceUiRequestListInfo)
    void Refresh();

    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> NoListObj;
};
