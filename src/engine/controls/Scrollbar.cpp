#include "engine/controls/Scrollbar.h"

namespace engine {

BIND(Scrollbar, value_, share_, change)

namespace {
// Smallest share of the bar that the handle covers, so that a finger can hit it.
constexpr float kShortestHandle = 0.06f;
}  // namespace

void Scrollbar::SetValue(float value) {
    value = std::isnan(value) ? 0 : std::clamp(value, 0.0f, 1.0f);
    if (value == value_) return;
    value_ = value;
    ShowPart();
    RaiseChange(value);
}

void Scrollbar::RaiseChange(float value) { AnnounceChange(change, onChange, value); }

void Scrollbar::SetShownShare(float share) {
    share = std::isnan(share) ? 1 : std::clamp(share, 0.0f, 1.0f);
    if (share == share_) return;
    share_ = share;
    ShowPart();
}

float Scrollbar::HandleShare() const { return std::max(share_, kShortestHandle); }

}  // namespace engine
