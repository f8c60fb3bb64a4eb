/*
 * Keeps a list of screen areas and hands a tap to the first one that contains it, so among
 * overlapping areas the one added earliest wins. Bounds are taken once, at construction, and don't
 * follow an element that moves later.
 */
#include "ui/widgets/AreaClick.h"

#include "core/OvrenUtils.h"

ClickedBounds::ClickedBounds(const UIRect& element, UiClickEvent callback, const UIRect& canvas, bool allNotice)
    : UseOnce(allNotice), _bounds(element.BoundsIn(canvas)), m_callback(std::move(callback)), m_allNotice(allNotice) {}

bool ClickedBounds::IsContain(Vector2 pos) const { return OvrenUtils::PointInRect(pos, _bounds); }

void ClickedBounds::OnClick(Vector2 pos) {
    const bool isInside = IsContain(pos);
    if (!isInside && !m_allNotice) return;
    IsClick = isInside;
    m_callback(*this);
    if (isInside && UseOnce) AreaClick::Instance()->CancelCheck(id);
}

AreaClick* AreaClick::Instance() {
    static AreaClick areas;
    return &areas;
}

int AreaClick::AddCheck(Ref<ClickedBounds> area) {
    area->id = m_index++;
    return m_rects.emplace_back(std::move(area))->id;
}

bool AreaClick::OnClickScreen(Vector2 pos) {
    // Cancelled areas are dropped only here, so a callback can cancel an area without changing the
    // list during a tap.
    std::erase_if(m_rects, [this](const auto& area) { return m_deletes.contains(area->id); });
    m_deletes.clear();
    const auto found = std::ranges::find_if(m_rects, [&](const auto& area) { return area->IsContain(pos); });
    // This reference keeps the area alive even if its callback empties the list.
    const Ref<ClickedBounds> hit = found == m_rects.end() ? nullptr : *found;
    if (hit) hit->OnClick(pos);
    CurrentArea = hit;
    return bool(hit);
}
