#pragma once
#include "ui/windows/BaseUI.h"

// The base class of windows with a tab for each of the player's talent plans. Some plans need a VIP level. The plan in
// use is marked.
class PlanWindow : public BaseUI {
public:
    void TogglePlanA(bool isOn) { TogglePlan(1, isOn); }
    void TogglePlanB(bool isOn) { TogglePlan(2, isOn); }
    void TogglePlanC(bool isOn) { TogglePlan(3, isOn); }

protected:
    virtual void RefreshPage(int page) = 0;
    virtual void LeavePage(int /*page*/) {}
    virtual void SetPageState();

    static bool IsUnlocked(int page);
    void SelectPlan(int page);

    std::vector<Handle<Toggle>> tog;
    int planId = 1;

private:
    BOUND(PlanWindow)
    void TogglePlan(int page, bool isOn);

    std::vector<Handle<SceneObject>> InUseObjects, Locked;
};
