/*
 * Stores whether a mask's own graphic is drawn and reports changes to its rectangle.
 */
#include "engine/canvas/Mask.h"

#include "engine/canvas/UIRect.h"

namespace engine {

BIND(RectMask, fade_)
BIND(Mask, showsGraphic_)

void Mask::SetShowsGraphic(bool shows) {
    showsGraphic_ = shows;
    Owner().Rect()->ContentChanged();
}

}  // namespace engine
