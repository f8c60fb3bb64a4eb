/*
 * Places children in a line and asks for the size that they need together. `Total` adds up the
 * children's sizes as `SizesOf` gives them, and `PlaceAlong` shares out the rectangle's room by
 * the same figures, so both have to treat spacing and empty children alike. `PlaceAcross` handles
 * the other axis child by child. Both place through `PlaceInRoom`.
 */
#include "engine/canvas/LineLayout.h"

#include "engine/canvas/Mirror.h"
#include "engine/canvas/UIRect.h"

namespace engine {

BIND(LineLayout, spacing_, controlsWidth_, controlsHeight_, expandsWidth_, expandsHeight_)
BIND(HorizontalLayout, isRead_)
BIND(VerticalLayout)

void LineLayout::SetSpacing(float spacing) {
    spacing_ = spacing;
    Changed();
}

void LineLayout::SetControlsSize(bool width, bool height) {
    controlsWidth_ = width;
    controlsHeight_ = height;
    Changed();
}

void LineLayout::SetExpands(bool width, bool height) {
    expandsWidth_ = width;
    expandsHeight_ = height;
    Changed();
}

LayoutSizes LineLayout::SizesOf(const UIRect& child) const {
    LayoutSizes sizes = Layout::Measure(child);
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
        const int i = IndexOf(axis);
        if (!Controls(axis)) {
            sizes.min[i] = sizes.preferred[i] = child.Size()[i];
            sizes.flexible[i] = 0;
        }
        // Comes after the reset to 0, so that a child that keeps its own size can still get more
        // room around it.
        if (Expands(axis)) sizes.flexible[i] = std::max(sizes.flexible[i], 1.0f);
    }
    return sizes;
}

// Returns whether a child, such as an empty text, takes no space. Then it gets no spacing either.
static bool IsEmpty(const LayoutSizes& sizes, int along) {
    return sizes.preferred[along] == 0 && sizes.min[along] == 0 && sizes.flexible[along] == 0;
}

LayoutSizes LineLayout::Total() const {
    const int along = IndexOf(direction_), across = 1 - along;
    LayoutSizes total;
    int count = 0;
    const auto add = [&](Vector2& sum, Vector2 size) {
        sum[along] += size[along];
        sum[across] = std::max(sum[across], size[across]);
    };
    ForEachChild([&](const UIRect& child) {
        const LayoutSizes sizes = SizesOf(child);
        add(total.min, sizes.min);
        add(total.preferred, sizes.preferred);
        add(total.flexible, sizes.flexible);
        if (!IsEmpty(sizes, along)) ++count;
    });
    Vector2 rest = PaddingSize();
    // Three children that aren't empty and a spacing of 10 add 20. The flexible shares get no
    // padding or spacing, as they are weights, not lengths.
    if (count > 0) rest[along] += spacing_ * static_cast<float>(count - 1);
    total.min += rest;
    total.preferred += rest;
    return total;
}

void LineLayout::PlaceChildren(Axis axis) {
    if (axis == direction_)
        PlaceAlong();
    else
        PlaceAcross(axis);
}

void LineLayout::PlaceInRoom(UIRect& child, Axis axis, float start, float room) const {
    const int i = IndexOf(axis);
    const float size = Controls(axis) ? room : child.Size()[i];
    child.PlaceAtEdge(axis, start + (room - size) * FreeSpaceBefore(alignment_)[i], size);
}

void LineLayout::PlaceAlong() {
    const int i = IndexOf(direction_);
    const LayoutSizes total = Total();
    const float size = GetRect().Size()[i], surplus = size - total.preferred[i];
    // If there is too little room, all children shrink by the same share of the way from their preferred size to their
    // smallest one.
    const float part = InverseLerp(total.min[i], total.preferred[i], size);
    const bool isShared = surplus > 0 && total.flexible[i] > 0;
    // `StartFor` subtracts the padding itself, so it is taken out of the total here.
    float at = surplus > 0 && !isShared ? StartFor(direction_, total.preferred[i] - PaddingSize()[i])
                                        : PaddingBefore(direction_);
    const auto place = [&](UIRect& child) {
        const LayoutSizes sizes = SizesOf(child);
        // With a minimum of 100, a preferred size of 200 and 150 available, `part` is 0.5, and a
        // child of 40 to 80 gets 60.
        float room = Lerp(sizes.min[i], sizes.preferred[i], part);
        // A surplus of 90 with shares of 1 and 2 adds 30 and 60.
        if (isShared) room += surplus * sizes.flexible[i] / total.flexible[i];
        PlaceInRoom(child, direction_, at, room);
        at += room + (IsEmpty(sizes, i) ? 0 : spacing_);
    };
    ForEachChild(place, BeginsWithLast());
}

void LineLayout::PlaceAcross(Axis axis) {
    const int i = IndexOf(axis);
    const float inner = GetRect().Size()[i] - PaddingSize()[i];
    ForEachChild([&](UIRect& child) {
        const LayoutSizes sizes = SizesOf(child);
        const float most = sizes.flexible[i] > 0 ? inner : std::min(inner, sizes.preferred[i]);
        // The minimum wins even over the inner size: with 100 inside, 140 preferred and at least
        // 120, the child gets 120 and sticks out.
        const float room = std::max(most, sizes.min[i]);
        PlaceInRoom(child, axis, StartFor(axis, room), room);
    });
}

static bool isReadFromRight = false;
void HorizontalLayout::SetReadFromRight(bool isSo) { isReadFromRight = isSo; }
// Mirroring already reverses how the children appear, so a second reversal here would cancel it.
bool HorizontalLayout::BeginsWithLast() const { return isRead_ && isReadFromRight && !Mirror::Holds(GetRect()); }

}  // namespace engine
