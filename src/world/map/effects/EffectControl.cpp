/*
 * Tints renderers through their own overrides. EffectControlManager passes one colour on to the
 * controls in its list, which AutoAddControll can rebuild.
 */
#include "world/map/effects/EffectControl.h"

#include "engine/render/Renderer.h"

BIND(EffectControl, render, ColorName, preColor)
BIND(EffectControlManager, controlls)

void EffectControl::OnCreate() {
    if (!render) render = GetComponentInChildren<Renderer>();
}

void EffectControl::ChangeColor(Color color) {
    if (render && color != preColor) render->overrides.Set(ColorName, color);
}

void EffectControlManager::SetColor(Color color) {
    for (const auto& control : controlls) control->ChangeColor(color);
}

void EffectControlManager::AutoAddControll() {
    controlls.clear();
    for (const auto& renderer : Owner().GetComponentsInChildren<Renderer>()) {
        controlls.push_back(renderer->Owner().GetOrAddComponent<EffectControl>());
        // Set after the component exists, because OnCreate may have chosen another renderer
        // further down.
        controlls.back()->render = renderer;
    }
}
