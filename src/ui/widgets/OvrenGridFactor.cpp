/*
 * Couples the strips inside a scroll view to its content. OnStart() collects them with their
 * factors, and each late frame then moves them and lets them refill their slots. Drags are
 * reported to the strip on the content, which can have the view switched off at a limit until the
 * drag ends.
 */
#include "ui/widgets/OvrenGridFactor.h"

#include "engine/controls/ScrollView.h"
#include "ui/widgets/ReuseGridLayoutGroup.h"

BIND(OvrenGridFactor)

void OvrenGridFactor::OnStart() {
    scroll = GetComponent<ScrollView>();
    target_grid = scroll->Content()->GetComponent<ReuseGridLayoutGroup>();
    for (const auto& strip : Owner().GetComponentsInChildren<ReuseGridLayoutGroup>(true))
        if (strip != target_grid) li_gridfactor.push_back({strip, strip->Factor});
}

void OvrenGridFactor::OnBeginDrag(const PointerEvent&) { target_grid->OnDragBegin(); }

void OvrenGridFactor::OnDrag(const PointerEvent& event) {
    if (event.delta.x != 0) target_grid->OnDrg(event.delta.x < 0, [this](bool isOn) { scroll->SetEnabled(isOn); });
}

void OvrenGridFactor::OnEndDrag(const PointerEvent&) {
    target_grid->OnDragEnd(scroll->Content()->AnchoredPosition().x);
    scroll->SetEnabled(true);
}

void OvrenGridFactor::OnLateFrame() {
    const float x = scroll->Content()->AnchoredPosition().x;
    for (const auto& [strip, factor] : li_gridfactor) {
        UIRect& rect = *strip->Owner().Rect();
        // With the content at -200, a factor of 0.5 puts the strip at -100.
        rect.SetAnchoredPosition({x * factor, rect.AnchoredPosition().y});
        strip->UpdateChildren();
    }
}
