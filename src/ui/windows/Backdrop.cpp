#include "ui/windows/Backdrop.h"

BIND(Backdrop, frame)

namespace {
std::vector<Backdrop*> activeBackdrops;

constexpr float kMost = 0.45f;  // share of a window's area; a larger window above hides it

// Returns the object's place in the drawing order, which can be compared. A window that opened later may lie below a
// question that must be answered.
std::vector<int> PlaceOf(const SceneObject& object) {
    std::vector<int> place;
    for (const SceneObject* part = &object; part; part = part->Parent().Get()) place.push_back(part->SiblingIndex());
    std::ranges::reverse(place);
    return place;
}
}  // namespace

void Backdrop::OnCreate() { color_ = Owner().GetComponent<Graphic>(); }

void Backdrop::OnEnable() { activeBackdrops.push_back(this); }
void Backdrop::OnDisable() { std::erase(activeBackdrops, this); }

float Backdrop::Opacity() const { return color_ ? color_->GetColor().a * CanvasGroup::StateOf(Owner()).alpha : 0; }

bool Backdrop::IsCoveredBy(const Backdrop& other) const {
    const Vector2 size = frame->Owner().Rect()->Size(), cover = other.frame->Owner().Rect()->Size();
    return cover.x * cover.y > size.x * size.y * kMost;
}

void Backdrop::OnLateFrame() {
    float above = 0, covered = 0;
    const std::vector<int> place = PlaceOf(Owner());
    for (const Backdrop* other : activeBackdrops) {
        if (PlaceOf(other->Owner()) <= place) continue;
        above = std::max(above, other->Opacity());
        if (IsCoveredBy(*other)) covered = std::max(covered, CanvasGroup::StateOf(other->Owner()).alpha);
    }
    frame->SetAlpha(1 - covered);
    const float own = Opacity();
    if (own == 0) return;
    // Opacity that this background still needs, so that it and the ones above are together as dark as one.
    const float missing = above < own ? 1 - (1 - own) / (1 - above) : 0;
    color_->SetTint(Color().WithAlpha(missing / own));
}
