#include "ui/widgets/SliderControl.h"

#include "engine/controls/Toggle.h"

BIND(SliderControl, Toggles)

SliderControl::SliderControl() {
    CenterChildScale = 1;
    OtherChildScale = 0;
}

void SliderControl::OnCreate() {
    for (int i = 0; const auto& toggle : Toggles) {
        toggle->onChange.Add({this, [this, i](bool isOn) {
                                  if (isOn) Select(i);
                              }});
        ++i;
    }
}

void SliderControl::Select(int index) {
    if (index < static_cast<int>(Toggles.size()) && !Toggles[index]->IsOn()) return TogglesChange(index);
    SetCenterChild(index);
    onSelect(index);
}

void SliderControl::TogglesChange(int index) {
    for (int i = 0; const auto& toggle : Toggles)
        if (i++ != index) toggle->SetOn(false);
    Toggle& chosen = *Toggles[index];
    chosen.IsOn() ? chosen.RaiseChange(true) : chosen.SetOn(true);
}

// Swiped there: its tab follows.
void SliderControl::CenterChanged(int index) {
    OvrenUICenterOnChild::CenterChanged(index);
    if (index < static_cast<int>(Toggles.size()) && !Toggles[index]->IsOn()) TogglesChange(index);
}
