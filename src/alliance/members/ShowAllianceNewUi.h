#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;

// The page with the log of the player's alliance.
class ShowAllianceNewUi : public InfoUiBase {
public:
    void OnCreate() override;
    void InitUIData(const Values& parameters) override;

private:
    BOUND(ShowAllianceNewUi)
    void Ask();
    void Refresh(const AllianceModel::News& news);

    Handle<LoopScrollRect> LoopScroll;
};
