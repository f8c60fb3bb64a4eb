/*
 * Draws a rectangle with a hole as four bands, and rebuilds them only when the hole's element has
 * moved or changed its size.
 */
#include "events/tutorial/pointer/GuideHighlightMask.h"

BIND(GuideHighlightMask, arrow)

void GuideHighlightMask::DoUpdate() {
    if (!arrow || (arrow->AnchoredPosition() == center && arrow->SizeDelta() == size)) return;
    Owner().SetPosition(arrow->Owner().Position());
    center = arrow->AnchoredPosition();
    size = arrow->SizeDelta();
    MeshChanged();
}

void GuideHighlightMask::BuildMesh(UIMesh& mesh) {
    const auto band = [&](Vector2 low, Vector2 high) {
        const auto corner = [this](float x, float y) { return UIVertex{{x, y, 0}, color_}; };
        mesh.AddQuad(corner(low.x, low.y), corner(low.x, high.y), corner(high.x, high.y), corner(high.x, low.y));
    };
    const Vector2 outerLow = -GetRect().Pivot() * GetRect().Size(), outerHigh = outerLow + GetRect().Size();
    const Vector2 holeLow = center - size / 2.0f, holeHigh = center + size / 2.0f;
    // The left and right bands take the full height, and the other two fill only the hole's width.
    // So with the hole inside the rectangle no bands overlap, and a translucent colour isn't laid
    // on twice.
    band(outerLow, {holeLow.x, outerHigh.y});
    band({holeLow.x, holeHigh.y}, {holeHigh.x, outerHigh.y});
    band({holeHigh.x, outerLow.y}, outerHigh);
    band({holeLow.x, outerLow.y}, {holeHigh.x, holeLow.y});
}

bool GuideHighlightMask::IsHit(Vector2 screenPoint) const { return !arrow || !arrow->ContainsScreenPoint(screenPoint); }
