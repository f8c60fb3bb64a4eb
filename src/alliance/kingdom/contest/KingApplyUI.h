#pragma once
#include "core/OvrenTimeManager.h"
#include "events/activities/centre/ActivityPanel.h"

class DropItemInfoCell;

// The activity centre's panel about the war for the crown: its time, the reward for the winning alliance, and the gifts
// that the king can hand out.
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
