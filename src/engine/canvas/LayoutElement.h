#pragma once
#include "engine/canvas/Layout.h"

namespace engine {

// Sets the sizes that its object asks for in a layout, or excludes the object from the layout. If a size is negative,
// the object's other components decide.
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
