#pragma once
#include "engine/controls/SlidingControl.h"

namespace engine {

// Shows which part of something long is in view, by the place and the length of its handle, and moves it.
class Scrollbar : public SlidingControl {
public:
    float GetValue() const { return value_; }  // 0 to 1
    // Those who listen hear of it at once, but only of a real change.
    void SetValue(float value);
    void RaiseChange(float value);

    BoundCalls change;       // what its template says; comes first
    Signal<float> onChange;  // what code has added

    float ShownShare() const { return share_; }  // 0 to 1; 1: all is in view
    void SetShownShare(float share);

private:
    BOUND(Scrollbar)
    double Part() const override { return value_; }
    void SetPart(double part) override { SetValue(static_cast<float>(part)); }
    float HandleShare() const override;

    float value_ = 0, share_ = 1;
};

}  // namespace engine
