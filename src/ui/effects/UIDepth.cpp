#include "ui/effects/UIDepth.h"

#include "engine/canvas/Canvas.h"
#include "engine/render/Renderer.h"

BIND(UIDepth, isUI, order)

void UIDepth::OnStart() {
    if (isUI) return Owner().GetOrAddComponent<Canvas>()->SetOrder(order);
    for (const auto& renderer : Owner().GetComponentsInChildren<Renderer>()) renderer->sortingOrder = order;
}
