#pragma once
#include "engine/canvas/LayoutGroup.h"

namespace engine {

// Places the children one after the other. SetControlsSize sets for each axis whether the children get the size that
// they ask for or keep their own. SetExpands sets for each axis whether the space that is left is shared out among
// them.
class LineLayout : public LayoutGroup {
public:
    float Spacing() const { return spacing_; }
    void SetSpacing(float spacing);
    void SetControlsSize(bool width, bool height);
    void SetExpands(bool width, bool height);

    Vector2 MinSize() override { return Total().min; }
    Vector2 PreferredSize() override { return Total().preferred; }
    Vector2 FlexibleSize() override { return Total().flexible; }
    void PlaceChildren(Axis axis) override;

protected:
    explicit LineLayout(Axis direction) : direction_(direction) {}

    bool Controls(Axis axis) const { return axis == Axis::Horizontal ? controlsWidth_ : controlsHeight_; }
    bool Expands(Axis axis) const { return axis == Axis::Horizontal ? expandsWidth_ : expandsHeight_; }
    LayoutSizes SizesOf(const UIRect& child) const;
    LayoutSizes Total() const;
    void PlaceAlong();
    void PlaceAcross(Axis axis);
    void PlaceInRoom(UIRect& child, Axis axis, float start, float room) const;

    virtual bool BeginsWithLast() const { return false; }

    const Axis direction_;
    float spacing_ = 0;
    bool controlsWidth_ = false, controlsHeight_ = false;
    bool expandsWidth_ = false, expandsHeight_ = false;

private:
    BOUND(LineLayout)
};

// Places the children of its object side by side.
class HorizontalLayout : public LineLayout {
public:
    HorizontalLayout() : LineLayout(Axis::Horizontal) {}

    // Sets whether the player's language is read from right to left. Layouts with the attribute `isRead` then reverse
    // the order of their children, because these are read as one line, such as "Buy", a coin and the price.
    static void SetReadFromRight(bool isSo);

private:
    BOUND(HorizontalLayout)
    bool BeginsWithLast() const override;

    bool isRead_ = false;
};

// Places the children of its object one below the other.
class VerticalLayout : public LineLayout {
public:
    VerticalLayout() : LineLayout(Axis::Vertical) {}

private:
    BOUND(VerticalLayout)
};

}  // namespace engine
