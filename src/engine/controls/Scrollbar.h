#pragma once
#include "engine/controls/SlidingControl.h"

namespace engine {

// Shows by its handle's place and length which part of a content is visible. Moving the handle scrolls.
class Scrollbar : public SlidingControl {
public:
    float GetValue() const { return value_; }  // place of the handle, 0 to 1
    // Sets the value. If it changes, calls the listeners at once.
    void SetValue(float value);
    void RaiseChange(float value);

    BoundCalls change;       // calls from the template; they run before `onChange`
    Signal<float> onChange;  // listeners added by code

    float ShownShare() const { return share_; }  // visible share of the content, 0 to 1; 1 means all of it
    void SetShownShare(float share);

private:
    BOUND(Scrollbar)
    double Part() const override { return value_; }
    void SetPart(double part) override { SetValue(static_cast<float>(part)); }
    float HandleShare() const override;

    float value_ = 0, share_ = 1;
};

}  // namespace engine
