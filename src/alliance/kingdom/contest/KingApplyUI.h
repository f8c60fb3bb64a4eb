#pragma once
#include "core/OvrenTimeManager.h"
#include "events/activities/centre/ActivityPanel.h"

class DropItemInfoCell;

// The activity centre's panel about the war for the crown: its time, and the king's rewards.
class KingApplyUI : public ActivityPanel, public IOvrenTimeListener {
public:
    void MoveToKing();
    void OvrenUpdate(float delta) override;
    void OnCreate() override;
    void OnDisable() override;

private:
    BOUND(KingApplyUI)
    void ShowActivity() override;
    void ShowAnswer() override;
    void ShowPhase();

    Handle<Text> title, desTxt, timeTxt;
    Handle<DropItemInfoCell> holdReward;
    std::vector<Handle<DropItemInfoCell>> distributionReward;
};
