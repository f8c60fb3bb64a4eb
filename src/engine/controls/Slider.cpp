/*
 * Keeps a number within a range and tells listeners when it changes; SetValue passes new values
 * through Fit and ignores those that change nothing.
 */
#include "engine/controls/Slider.h"

namespace engine {

BIND(Slider, min_, max_, value_, wholeNumbers_, change)

void Slider::OnCreate() {
    value_ = Fit(value_);
    SlidingControl::OnCreate();
}

double Slider::Fit(double value) const {
    if (std::isnan(value)) return min_;  // not a number, for example after a division by 0
    // Rounds before limiting, so the limits win: with a maximum of 2.5, 2.7 becomes 3 and then
    // 2.5.
    if (wholeNumbers_) value = std::round(value);
    return std::max(min_, std::min(value, max_));
}

void Slider::SetValue(double value) {
    value = Fit(value);
    if (value == value_) return;
    value_ = value;
    ShowPart();
    RaiseChange(value);
}

void Slider::RaiseChange(double value) { AnnounceChange(change, onChange, value); }

void Slider::SetRange(double min, double max) {
    min_ = min;
    max_ = max;
    // Needed even if the value stays, because its place within the new range may differ and
    // SetValue then returns early.
    ShowPart();
    SetValue(value_);
}

void Slider::SetWholeNumbers(bool whole) {
    wholeNumbers_ = whole;
    SetValue(value_);
}

double Slider::Part() const { return max_ > min_ ? std::clamp((value_ - min_) / (max_ - min_), 0.0, 1.0) : 0; }

}  // namespace engine
