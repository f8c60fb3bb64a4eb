#include "ui/widgets/MatchUiImmediate.h"

#include "engine/canvas/Canvas.h"

BIND(MatchUiImmediate)

static Rect ScreenAreaOn(const UIRect& canvas) {
    const Vector2 size = canvas.Size();
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

Vector2 TipPlacement::GetBoundsOffset(const Rect& box, UGUISide side, ArrowSide arrow) {
    static constexpr Vector2 kInwards[] = {{0, 1}, {1, 1}, {-1, 1}, {1, 0}, {-1, 0}, {0, -1}, {1, -1}, {-1, -1}};
    const auto index = static_cast<size_t>(side);
    const Vector2 offset =
        index < std::size(kInwards) ? kInwards[index] * Vector2(box.width, box.height) / 2.0f : Vector2(0);
    switch (arrow) {
        case ArrowSide::ToLeft: return {std::abs(offset.x), 0};
        case ArrowSide::ToRight: return {-std::abs(offset.x), 0};
        case ArrowSide::ToTop: return {0, -std::abs(offset.y)};
        case ArrowSide::ToBottom: return {0, std::abs(offset.y)};
        case ArrowSide::None: break;
    }
    return offset;
}

Vector2 TipPlacement::GetUiArea(const UIRect& target, const Rect& area, const UIRect& canvas) {
    const Rect box = target.BoundsIn(canvas);
    const auto way = [](float begin, float end, float least, float most) {
        return begin < least ? least - begin : std::min(most - end, 0.0f);
    };
    return {way(box.x, box.Right(), area.x, area.width / 2), way(box.y, box.Top(), area.y, area.height / 2)};
}

Vector2 TipPlacement::SetUiArea(UIRect& target, const Rect& area, const UIRect& canvas) {
    const Vector2 shift = GetUiArea(target, area, canvas);
    target.SetAnchoredPosition(target.AnchoredPosition() + shift);
    return shift;
}

// ---- Placing a panel beside another element ----

void TipPlacement::AnchorTo(const Handle<UIRect>& src, UGUISide srcSide, const Handle<UIRect>& tar, UGUISide tarSide,
                            const UIRect& canvas) {
    AutoMatchSide(src, srcSide, tar, tarSide, canvas, ArrowSide::None);
}

void TipPlacement::AutoMatchSide(const Handle<UIRect>& src, UGUISide srcSide, const Handle<UIRect>& tar,
                                 UGUISide tarSide, const UIRect& canvas, ArrowSide arrow) {
    if (!tar || tar == src) return;
    const Rect target = tar->BoundsIn(canvas);
    src->SetAnchoredPosition(target.Center() - GetBoundsOffset(target, tarSide, arrow) +
                             GetBoundsOffset(src->BoundsIn(canvas), srcSide, arrow));
}

void TipPlacement::SetPosition(const Handle<UIRect>& src, UGUISide srcSide, const Handle<UIRect>& tar, UGUISide tarSide,
                               const UIRect& canvas, ArrowSide arrow) {
    if (!src || !tar) return;
    AutoMatchSide(src, srcSide, tar, tarSide, canvas, arrow);
    SetUiArea(*src, ScreenAreaOn(canvas), canvas);
}

// ---- Placing a panel beside a rectangle ----

void TipPlacement::IntiAutoMatchCanvas(Handle<UIRect> canvas, Handle<UIRect> src, UGUISide srcSide,
                                       const Rect& tarBounds, UGUISide tarSide) {
    canvas_ = std::move(canvas);
    src_ = std::move(src);
    srcSide_ = srcSide;
    tarBounds_ = tarBounds;
    tarSide_ = tarSide;
    area_ = ScreenAreaOn(*canvas_);
}

void TipPlacement::Join(const Rect& srcBox, Vector2 position, ArrowSide arrow) {
    src_->SetAnchoredPosition(position + 2.0f * GetBoundsOffset(tarBounds_, tarSide_, arrow) +
                              GetBoundsOffset(srcBox, srcSide_, arrow));
    SetUiArea(*src_, area_, *canvas_);
}

void TipPlacement::AutoMatchSides(Vector2 position, ArrowSide arrow) {
    Join(src_->BoundsIn(*canvas_), position, arrow);
    Canvas::UpdateAll();
}

Routine TipPlacement::PlaceWhenSettled(Vector2 position, ArrowSide arrow) {
    co_await EndOfFrame();
    Canvas::UpdateAll();
    const Rect box = src_->BoundsIn(*canvas_);
    co_await EndOfFrame();
    Canvas::UpdateAll();
    Join(box, position, arrow);
    co_await EndOfFrame();
}

Routine MatchUiImmediate::AutoMatchSide(Vector2 position, ArrowSide arrow, Delegate<void()> action) {
    co_await PlaceWhenSettled(position, arrow);
    Canvas::UpdateAll();
    action();
}

AutoMatchUiUi* AutoMatchUiUi::Instance() {
    static AutoMatchUiUi placement;
    return &placement;
}

Routine AutoMatchUiUi::AutoMatchSide(Vector2 position, ArrowSide arrow) {
    co_await PlaceWhenSettled(position, arrow);
    co_await NextFrame();
}
