#pragma once
#include "engine/controls/SlidingControl.h"

namespace engine {

// Chooses a number within a range; without a handle, a bar that shows one. Large amounts stay exact in it.
class Slider : public SlidingControl {
public:
    double GetValue() const { return value_; }
    // Held within the range. Those who listen hear of it at once, but only of a real change; they may set it again.
    void SetValue(double value);
    // Tells everyone as if it had changed, and leaves it as it is.
    void RaiseChange(double value);

    BoundCalls change;        // what its template says; comes first
    Signal<double> onChange;  // what code has added

    double Min() const { return min_; }
    double Max() const { return max_; }
    void SetMax(double max) { SetRange(min_, max); }
    void SetRange(double min, double max);  // the value may change with it
    void SetWholeNumbers(bool whole);

    // Where the value stands between the ends, 0 to 1.
    double Fraction() const { return Part(); }
    void SetFraction(double fraction) { SetPart(fraction); }

    void OnCreate() override;

private:
    BOUND(Slider)
    double Part() const override;
    void SetPart(double part) override { SetValue(min_ + (max_ - min_) * part); }
    double Fit(double value) const;

    double min_ = 0, max_ = 1, value_ = 0;
    bool wholeNumbers_ = false;
};

}  // namespace engine
