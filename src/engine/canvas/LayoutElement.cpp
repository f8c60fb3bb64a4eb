/*
 * Stores the sizes that an object asks for; each setter marks the rectangle, so the next layout
 * reads the new values.
 */
#include "engine/canvas/LayoutElement.h"

#include "engine/canvas/UIRect.h"

namespace engine {

BIND(LayoutElement, minWidth_, minHeight_, preferredWidth_, preferredHeight_, flexibleWidth_, flexibleHeight_,
     priority_, isLeftAlone_)

void LayoutElement::SetMinSize(Vector2 size) {
    // With {200, -1}, only the width is asked for; the height is left to the other components.
    minWidth_ = size.x;
    minHeight_ = size.y;
    Changed();
}

void LayoutElement::SetPreferredSize(Vector2 size) {
    preferredWidth_ = size.x;
    preferredHeight_ = size.y;
    Changed();
}

void LayoutElement::SetFlexibleSize(Vector2 shares) {
    flexibleWidth_ = shares.x;
    flexibleHeight_ = shares.y;
    Changed();
}

void LayoutElement::SetLeftAlone(bool leftAlone) {
    isLeftAlone_ = leftAlone;
    Changed();
}

void LayoutElement::Changed() { Layout::Mark(*Owner().Rect()); }

}  // namespace engine
