#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that lists the players who want to join the player's alliance.
class AllianceApplyListInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void AgreeAll();
    void RefuseAll();

private:
    BOUND(AllianceApplyListInfo)
    void Ask();
    void Refresh();
    void ShowApplicants();
    void AgreeEnd();

    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> NoListObj, answers;
    int waitsFor_ = 0;  // number of responses that AgreeAll or RefuseAll still waits for
    int accepted_ = 0, failed_ = 0;
};
