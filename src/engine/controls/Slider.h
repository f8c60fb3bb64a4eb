#pragma once
#include "engine/controls/SlidingControl.h"

namespace engine {

// A control for choosing a number within a range; without a handle, a progress bar. Its values are doubles, so that
// large amounts stay exact.
class Slider : public SlidingControl {
public:
    double GetValue() const { return value_; }
    // Sets the value, limited to the range. If it changes, calls the listeners at once; they may set it again.
    void SetValue(double value);
    // Calls the listeners as if the value had changed, but doesn't change it.
    void RaiseChange(double value);

    BoundCalls change;        // calls that the XML file defines; they run before `onChange`
    Signal<double> onChange;  // listeners added by code

    double Min() const { return min_; }
    double Max() const { return max_; }
    void SetMax(double max) { SetRange(min_, max); }
    void SetRange(double min, double max);  // sets the smallest and largest value, and limits the current one to them
    void SetWholeNumbers(bool whole);

    // Position of the value between both ends, 0 to 1.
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
