#include "ui/widgets/SliderControl.h"

#include "engine/canvas/Mask.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Scrollbar.h"
#include "ui/widgets/NestedScrollRect.h"
#include "ui/widgets/SelectTab.h"

BIND(SliderControl, m_Scrollbar, m_ScrollRect, Toggles, OnValueChange0, OnValueChange1)

static constexpr float SMOOTH_TIME = 0.2f;

void SliderControl::OnCreate() { nestedScrolls = Owner().GetComponentsInChildren<NestedScrollRect>(true); }

void SliderControl::OnEnable() { TogglesChange(currentPage ? currentPage() : mindex); }

void SliderControl::TogglesChange(int index) {
    for (int i = 0; const auto& toggle : Toggles)
        if (i++ != index) toggle->SetOn(false);
    Toggle& chosen = *Toggles.at(index);
    SelectTab(chosen);
}

void SliderControl::OnValueChange0(bool on) {
    if (on) Select(0);
}

void SliderControl::OnValueChange1(bool on) {
    if (on) Select(1);
}

void SliderControl::Select(int index) {
    mindex = index;
    ShowRectMask(true);
    RefreshCellsStates();
    mNeedMove = true;
    onSelect(index);
}

void SliderControl::OnPointerUp() {
    mNeedMove = true;
    mMoveSpeed = 0;
    TogglesChange(m_Scrollbar->GetValue() > 0.5f ? 1 : 0);
}

void SliderControl::OnFrame() {
    if (!mNeedMove) return;
    const float now = m_Scrollbar->GetValue(), goal = static_cast<float>(mindex);
    if (std::abs(now - goal) >= 0.01f)
        return m_Scrollbar->SetValue(SmoothDamp(now, goal, mMoveSpeed, SMOOTH_TIME, Clock::DeltaTime()));
    m_Scrollbar->SetValue(goal);
    mNeedMove = false;
    ShowRectMask(false);
    RefreshCellsStates(mindex);
}

void SliderControl::ShowRectMask(bool isShow) {
    if (const auto mask = m_ScrollRect->GetComponent<RectMask>()) mask->SetEnabled(isShow);
}

void SliderControl::RefreshCellsStates() {
    for (const auto& page : nestedScrolls) page->SetRaycastActive(true);
}

void SliderControl::RefreshCellsStates(int index) {
    if (index < 0 || index >= std::ssize(nestedScrolls)) return;
    for (int i = 0; const auto& page : nestedScrolls) page->SetRaycastActive(i++ == index);
}
