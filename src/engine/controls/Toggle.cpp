#include "engine/controls/Toggle.h"

#include "engine/controls/ToggleGroup.h"
#include "engine/input/TouchRouter.h"

namespace engine {

BIND(Toggle, isOn_, mark_, offMark_, group_, change)

// A disabled toggle keeps its colour: the tab that is open is often disabled and shouldn't look so.
Toggle::Toggle() { disabledColor_ = Color(); }

void Toggle::OnCreate() {
    Control::OnCreate();
    SetGroup(group_);
    ShowMark();
}

void Toggle::OnDestroy() { SetGroup(nullptr); }

void Toggle::SetOn(bool on) {
    if (on == isOn_ || (!on && group_ && !group_->CanGoOff(*this))) return;
    isOn_ = on;
    ShowMark();
    if (on && group_) group_->SwitchOffOthers(*this);
    if (isOn_ == on) RaiseChange(on);
}

void Toggle::RaiseChange(bool on) { AnnounceChange(change, onChange, on); }

void Toggle::SetGroup(Handle<ToggleGroup> group) {
    if (group_) std::erase(group_->toggles_, this);
    group_ = std::move(group);
    if (!group_) return;
    group_->toggles_.push_back(this);
    if (isOn_) group_->SwitchOffOthers(*this);
}

void Toggle::OnPointerClick(const PointerEvent&) { OnSubmit(); }

void Toggle::OnSubmit() {
    if (!IsUsable()) return;
    const bool wasOn = isOn_;
    SetOn(!wasOn);
    if (isOn_ != wasOn) TouchRouter::Current().onControlUsed(*this);
}

void Toggle::ShowMark() {
    if (mark_) mark_->SetActive(isOn_);
    if (offMark_) offMark_->SetActive(!isOn_);
}

}  // namespace engine
