/*
 * Keeps the areas that stay tappable under a covering element and finds the first one that
 * contains a tapped point. Areas whose elements are gone stay in the list until LiveAreas removes
 * them, so the hit test has to skip them itself.
 */
#include "ui/windows/UIMaskManager.h"

BIND(UIMaskManager, rectList)

void UIMaskManager::AddClickArea(Handle<UIRect> area) {
    if (std::find(rectList.begin(), rectList.end(), area) == rectList.end()) rectList.push_back(std::move(area));
}

void UIMaskManager::ClearAllClickArea() {
    rectList.clear();
    lastHit_ = nullptr;
}

std::vector<Handle<UIRect>> UIMaskManager::LiveAreas() {
    std::erase_if(rectList, [](const Handle<UIRect>& area) { return !area; });
    return rectList;
}

Handle<UIRect> UIMaskManager::OnClickScreen(Vector2 screenPoint) {
    const auto hit = std::find_if(rectList.begin(), rectList.end(), [&](const Handle<UIRect>& area) {
        return area && area->Owner().IsActiveInScene() && area->ContainsScreenPoint(screenPoint);
    });
    // Three taps on hole A return A, nothing, A: the second tap also clears lastHit_, so the third
    // counts as new.
    const bool isNew = hit != rectList.end() && *hit != lastHit_;
    lastHit_ = isNew ? *hit : nullptr;
    return lastHit_;
}
