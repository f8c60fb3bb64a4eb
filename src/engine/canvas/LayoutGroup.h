#pragma once
#include "engine/canvas/Alignment.h"
#include "engine/canvas/Layout.h"

namespace engine {

struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    bool operator==(const Padding&) const = default;
};

// Places its object's children; see HorizontalLayout, VerticalLayout and GridLayout. Switched off, it
// leaves them where they are.
class LayoutGroup : public Component, public SizeAdvisor, public LayoutController {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    Padding GetPadding() const { return {paddingLeft_, paddingRight_, paddingTop_, paddingBottom_}; }
    void SetPadding(const Padding& padding);
    Alignment GetAlignment() const { return alignment_; }
    void SetAlignment(Alignment alignment);  // of all children together, inside this rectangle

protected:
    UIRect& GetRect() const;
    std::vector<UIRect*> Children() const;  // those that are active and take part
    float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? paddingLeft_ : paddingTop_; }
    float PaddingOf(Axis axis) const {
        return axis == Axis::Horizontal ? paddingLeft_ + paddingRight_ : paddingTop_ + paddingBottom_;
    }
    // Where children that take so much room together begin, from the left or from the top.
    float StartFor(Axis axis, float room) const;
    void Changed();

    float paddingLeft_ = 0, paddingRight_ = 0, paddingTop_ = 0, paddingBottom_ = 0;
    Alignment alignment_ = Alignment::UpperLeft;
};

}  // namespace engine
