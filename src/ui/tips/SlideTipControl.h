#pragma once
#include "ui/tips/SlideTipItem.h"

// Fills one kind of notice, and decides which window a tap on it opens. Each kind has its own derived class.
// SlideTipManager shows the notices.
class SlideTipControl : public Object {
public:
    virtual void CancleSlide();                             // removes the notice at once
    virtual void InitData(const Values& /*parameters*/) {}  // overrides fill the notice and let it slide in
    virtual void SlideClick() {}

    // Creates the notice outside the screen. Returns false if its template is missing.
    bool InitSlideTipControl(CellSource& source, const Handle<SceneObject>& parent);
    void OnClick();

protected:
    Handle<SlideTipItem> Item;
};
