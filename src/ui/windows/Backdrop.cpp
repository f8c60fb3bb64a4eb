#include "ui/windows/Backdrop.h"

BIND(Backdrop)

namespace {
std::vector<Backdrop*> activeBackdrops;
int backdropsMade = 0;
}  // namespace

void Backdrop::OnCreate() {
    color_ = Owner().GetComponent<Graphic>();
    number_ = ++backdropsMade;
}

void Backdrop::OnEnable() { activeBackdrops.push_back(this); }
void Backdrop::OnDisable() { std::erase(activeBackdrops, this); }

float Backdrop::Opacity() const { return color_ ? color_->GetColor().a * CanvasGroup::StateOf(Owner()).alpha : 0; }

void Backdrop::OnLateFrame() {
    const float own = Opacity();
    if (own == 0) return;
    float above = 0;
    for (const Backdrop* other : activeBackdrops)
        if (other->number_ > number_) above = std::max(above, other->Opacity());
    // Opacity that this background still needs, so that it and the ones above are together as dark as one.
    const float missing = above < own ? 1 - (1 - own) / (1 - above) : 0;
    color_->SetTint(Color().WithAlpha(missing / own));
}
