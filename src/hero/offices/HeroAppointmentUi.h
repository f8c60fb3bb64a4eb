#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;

// The window with all offices and their heroes.
class HeroAppointmentUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void AppointAuto();
    Handle<BaseItemData> GetCellObject(const Value& index) override;
    void ScrollToCell(const Value&) override;  // scrolls to the first office with a free seat

private:
    BOUND(HeroAppointmentUi)
    void Refresh();
    Handle<LoopScrollRect> LoopScroll;
};

// The window that proposes heroes for all offices at once, and shows which effects would change.
class HeroAppointOneKeyUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void AutoAppoint();

private:
    BOUND(HeroAppointOneKeyUi)
    void OnAppointed();
    Handle<LoopScrollRect> LoopScroll;
};
