#include "events/tutorial/pointer/ShowMaskHight.h"

#include "engine/motion/TweenAnimation.h"

BIND(ShowMaskHight, animation, center, down, left, right, up, objSize)

void ShowMaskHight::ShowHighlight(Vector3 centerPosition, Vector2 size) {
    constexpr float kBeside = 1.25f;  // room for the finger beside a large button
    constexpr float kLeast = 260;
    // While the highlight appears, an animation shrinks it to its normal size. `centerPosition` is meant for that size,
    // so the highlight is placed with a scale of 1.
    const Vector3 scale = Owner().LocalScale();
    Owner().SetLocalScale(Vector3(1));
    center->Owner().SetPosition(centerPosition);
    const Vector2 place(Owner().PointToLocal(Vector3(size, 0)) - Owner().PointToLocal(Vector3(0)));
    center->SetSize(glm::max(place * kBeside, kLeast));
    for (const auto& panel : {left, right}) panel->SetHeight(center->Height());
    if (GetShowStatus()) return Owner().SetLocalScale(scale);

    Fit(*up, MaskPosition::UP);
    Fit(*down, MaskPosition::DOWN);
    Fit(*left, MaskPosition::LEFT);
    Fit(*right, MaskPosition::RIGHT);
    Owner().SetLocalScale(Vector3(2));
    Owner().SetActive(true);
    animation->Restart();
}

void ShowMaskHight::Fit(UIRect& panel, MaskPosition side) const {
    constexpr float kMargin = 200;
    const Vector2 screen = Owner().Rect()->Size() + kMargin, half = screen / 2.0f;
    const float y = center->Owner().LocalPosition().y;
    if (side == MaskPosition::UP) return panel.SetSize({2 * screen.x, half.y - (y + objSize)});
    if (side == MaskPosition::DOWN) return panel.SetSize({2 * screen.x, half.y + std::abs(y - objSize)});
    panel.SetSize({std::abs(Owner().PointToLocal(panel.Owner().Position()).x) + half.x, center->Height()});
}

void ShowMaskHight::HideHightLight() { Owner().SetActive(false); }
bool ShowMaskHight::GetShowStatus() const { return Owner().IsActive(); }
