#pragma once
#include "ui/tips/SlideTipItem.h"

// What one kind of notice says, and what a tap on it opens. SlideTipManager shows it.
class SlideTipControl : public Object {
public:
    virtual void CancleSlide();                             // it goes at once
    virtual void InitData(const Values& /*parameters*/) {}  // fills the item and calls its OnEnter
    virtual void SlideClick() {}

    bool InitSlideTipControl(CellSource& source,
                             const Handle<SceneObject>& parent);  // false: nobody has made its template
    void OnClick();

protected:
    Handle<SlideTipItem> Item;
};
