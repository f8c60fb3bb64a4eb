#pragma once
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;

// The page that lists the alliances that have invited the player. The window AllianceUiJoinListInfo shows and hides it.
class AllianceUiRequestListInfo : public InfoUiBase {
public:
    void OnCreate() override;
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AllianceUiRequestListInfo)
    void Refresh();
    // Each invitation comes with a mail, so the open page fetches its list again after a new mail.
    void FollowMails();

    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> NoListObj;
};
