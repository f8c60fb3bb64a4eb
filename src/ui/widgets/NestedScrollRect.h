#pragma once

class SliderControl;
namespace engine {
class ScrollView;
}

// One of the two pages of a SliderControl. It passes horizontal drags on to the scroll view around both pages, so that
// a swipe turns the page.
class NestedScrollRect : public Component, public PointerHandler {
public:
    Signal<> onTap;
    Signal<> onSwipe;  // sent when a drag begins; from then on the other page may be visible

    void SetRaycastActive(bool on);  // sets whether the page takes touches; it takes none while it is out of view

    bool HandlesPress() const override { return true; }
    bool HandlesDrag() const override { return true; }
    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override;
    void OnPointerClick(const PointerEvent&) override { onTap(); }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

    void OnCreate() override;

private:
    BOUND(NestedScrollRect)
    Handle<SliderControl> pages_;
    // The scroll view that contains the pages: the nearest one above this object, unless the template names another.
    Handle<ScrollView> anotherScrollRect;
    Handle<SceneObject> ObjNeedHide;
};
