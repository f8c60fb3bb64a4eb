/*
 * Switches the three sets of details by view level. Neighbouring sets overlap: A2 shows low and
 * medium, A3 medium and high.
 */
#include "world/map/ground/WorldMapLayer.h"

#include "engine/motion/TweenAnimation.h"

BIND(WorldMapLayer, lowLevel, midLevel, highLevel)

static void ShowDetail(const Handle<SceneObject>& detail, bool isOn) {
    // Without the check for a change, each call would restart the animation of details already
    // shown.
    if (!detail || detail->IsActive() == isOn) return;
    detail->SetActive(isOn);
    if (const auto appearing = detail->GetComponent<TweenAnimation>(); appearing && isOn) appearing->Restart();
}

void WorldMapLayer::Show(ViewLevel level) {
    using enum ViewLevel;
    ShowDetail(lowLevel, level == A1 || level == A5 || level == A2);
    ShowDetail(midLevel, level == A2 || level == A3);
    ShowDetail(highLevel, level == A3 || level == A4);
}
