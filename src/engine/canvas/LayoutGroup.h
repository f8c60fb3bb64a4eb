#pragma once
#include "engine/canvas/Alignment.h"
#include "engine/canvas/Layout.h"

namespace engine {

// Space between the edges of a group and its children.
struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    bool operator==(const Padding&) const = default;
};

// Base of the components that place their object's children: HorizontalLayout, VerticalLayout and GridLayout. While
// disabled, it leaves the children where they are.
class LayoutGroup : public Component, public SizeAdvisor, public LayoutController {
public:
    Padding GetPadding() const { return {padding_.x, padding_.z, padding_.w, padding_.y}; }
    void SetPadding(const Padding& padding);
    Alignment GetAlignment() const { return alignment_; }
    void SetAlignment(Alignment alignment);  // position of all children together inside this rectangle

protected:
    UIRect& GetRect() const;
    // Calls `use` for each active child that isn't excluded from the layout.
    template <class Use>
    void ForEachChild(const Use& use, bool isLastFirst = false) const {
        for (size_t i = 0; i < Owner().Children().size(); ++i) {
            const size_t place = isLastFirst ? Owner().Children().size() - 1 - i : i;
            if (const SceneObject& child = *Owner().Children()[place]; TakesPart(child)) use(*child.Rect());
        }
    }
    int CountChildren() const;
    float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? padding_.x : padding_.w; }
    Vector2 PaddingSize() const { return {padding_.x + padding_.z, padding_.y + padding_.w}; }
    // Returns where the first child begins, from the left or from the top, if all children together need `room`.
    float StartFor(Axis axis, float room) const;
    void Changed();

    Vector4 padding_{0};  // left, bottom, right, top, like the border of a sprite
    Alignment alignment_ = Alignment::UpperLeft;

private:
    BOUND(LayoutGroup)
    static bool TakesPart(const SceneObject& child);
};

}  // namespace engine
