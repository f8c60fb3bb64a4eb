#pragma once
#include "engine/controls/SlidingControl.h"

namespace engine {

// A scroll bar. The position and length of its handle show which part of a list or text is visible; moving the handle
// scrolls.
class Scrollbar : public SlidingControl {
public:
    float GetValue() const { return value_; }  // place of the handle, 0 to 1
    // Sets the value. If it changes, calls the listeners at once.
    void SetValue(float value);
    void RaiseChange(float value);

    BoundCalls change;       // calls that the XML file defines; they run before `onChange`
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
