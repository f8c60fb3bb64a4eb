#pragma once
#include "ui/tips/SlideTipItem.h"

// The content of one kind of notice, and the window that a tap on it opens. SlideTipManager shows it.
class SlideTipControl : public Object {
public:
    virtual void CancleSlide();                             // removes the notice at once
    virtual void InitData(const Values& /*parameters*/) {}  // fills the notice and lets it slide in
    virtual void SlideClick() {}

    // Creates the notice outside the screen. Returns false if its template is missing.
    bool InitSlideTipControl(CellSource& source, const Handle<SceneObject>& parent);
    void OnClick();

protected:
    Handle<SlideTipItem> Item;
};
