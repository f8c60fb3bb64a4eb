#pragma once
#include "ui/tips/SlideTipItem.h"

// The content of one kind of notice, and the window that a tap on it opens. SlideTipManager shows it.
class SlideTipControl : public Object {
public:
    virtual void CancleSlide();                             // removes the notice at once
    virtual void InitData(const Values& /*parameters*/) {}  // fills the item and calls its OnEnter
    virtual void SlideClick() {}

    bool InitSlideTipControl(CellSource& source,
                             const Handle<SceneObject>& parent);  // returns false if there is no template
    void OnClick();

protected:
    Handle<SlideTipItem> Item;
};
