#pragma once
#include "engine/canvas/Layout.h"

namespace engine {

// Says by hand how large its object should be in a layout, or that the layout should leave it alone.
// A size below 0 leaves the matter to the object's other components.
class LayoutElement : public Component, public SizeAdvisor {
public:
    void SetMinSize(Vector2 size);
    void SetPreferredSize(Vector2 size);
    void SetFlexibleSize(Vector2 shares);
    bool IsLeftAlone() const { return isLeftAlone_; }
    void SetLeftAlone(bool leftAlone);

    Vector2 MinSize() override { return {minWidth_, minHeight_}; }
    Vector2 PreferredSize() override { return {preferredWidth_, preferredHeight_}; }
    Vector2 FlexibleSize() override { return {flexibleWidth_, flexibleHeight_}; }
    int SizePriority() const override { return priority_; }

private:
    BOUND(LayoutElement)
    void Changed();

    float minWidth_ = -1, minHeight_ = -1;
    float preferredWidth_ = -1, preferredHeight_ = -1;
    float flexibleWidth_ = -1, flexibleHeight_ = -1;
    int priority_ = 1;
    bool isLeftAlone_ = false;
};

}  // namespace engine
