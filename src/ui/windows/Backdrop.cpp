#include "ui/windows/Backdrop.h"

BIND(Backdrop, frame)

namespace {
std::vector<Backdrop*> activeBackdrops;
int backdropsMade = 0;

constexpr float kMost = 0.45f;  // share of a window's area; a larger window above hides it
}  // namespace

void Backdrop::OnCreate() {
    color_ = Owner().GetComponent<Graphic>();
    number_ = ++backdropsMade;
}

void Backdrop::OnEnable() { activeBackdrops.push_back(this); }
void Backdrop::OnDisable() { std::erase(activeBackdrops, this); }

float Backdrop::Opacity() const { return color_ ? color_->GetColor().a * CanvasGroup::StateOf(Owner()).alpha : 0; }

bool Backdrop::IsCoveredBy(const Backdrop& later) const {
    const Vector2 size = frame->Owner().Rect()->Size(), cover = later.frame->Owner().Rect()->Size();
    return cover.x * cover.y > size.x * size.y * kMost;
}

void Backdrop::OnLateFrame() {
    float above = 0, covered = 0;
    for (const Backdrop* later : activeBackdrops) {
        if (later->number_ <= number_) continue;
        above = std::max(above, later->Opacity());
        if (IsCoveredBy(*later)) covered = std::max(covered, CanvasGroup::StateOf(later->Owner()).alpha);
    }
    frame->SetAlpha(1 - covered);
    const float own = Opacity();
    if (own == 0) return;
    // Opacity that this background still needs, so that it and the ones above are together as dark as one.
    const float missing = above < own ? 1 - (1 - own) / (1 - above) : 0;
    color_->SetTint(Color().WithAlpha(missing / own));
}
