#pragma once
#include "engine/content/BoundCall.h"
#include "engine/input/PointerEvent.h"

namespace engine {

// Passes the touch events of its object on to other code that can't derive from PointerHandler. It takes only the kinds
// of events that have a handler. Handlers may be added and removed while a finger is down.
class PointerListener : public Component, public PointerHandler {
public:
    using Handlers = Signal<Handle<SceneObject>>;  // handlers get the object of this component

    Handlers onPointerEnter, onPointerExit;
    Handlers onPointerDown, onPointerUp, onPointerClick;
    Handlers onInitializePotentialDrag, onBeginDrag, onDrag, onEndDrag, onDrop;
    Handlers onScroll;
    Handlers onSelect, onDeselect, onUpdateSelected, onMove, onSubmit, onCancel;

    // Calls that the XML file defines; they run before the handlers.
    BoundCalls enter, exit, down, up, click, beginDrag, drag, endDrag, drop;

    bool HandlesPress() const override;
    bool HandlesDrag() const override;
    bool HandlesDrop() const override { return IsAwaited(drop, onDrop); }
    bool HandlesScroll() const override { return onScroll.Count() > 0; }
    bool HandlesKeys() const override;

    void OnPointerEnter(const PointerEvent&) override { Tell(enter, onPointerEnter); }
    void OnPointerExit(const PointerEvent&) override { Tell(exit, onPointerExit); }
    void OnPointerDown(const PointerEvent&) override { Tell(down, onPointerDown); }
    void OnPointerUp(const PointerEvent&) override { Tell(up, onPointerUp); }
    void OnPointerClick(const PointerEvent&) override { Tell(click, onPointerClick); }
    void OnInitializePotentialDrag(const PointerEvent&) override { Tell({}, onInitializePotentialDrag); }
    void OnBeginDrag(const PointerEvent&) override { Tell(beginDrag, onBeginDrag); }
    void OnDrag(const PointerEvent&) override { Tell(drag, onDrag); }
    void OnEndDrag(const PointerEvent&) override { Tell(endDrag, onEndDrag); }
    void OnDrop(const PointerEvent&) override { Tell(drop, onDrop); }
    void OnScroll(const PointerEvent&) override { Tell({}, onScroll); }
    void OnSelect() override { Tell({}, onSelect); }
    void OnDeselect() override { Tell({}, onDeselect); }
    void OnUpdateSelected() override { Tell({}, onUpdateSelected); }
    void OnMove(Vector2) override { Tell({}, onMove); }
    void OnSubmit() override { Tell({}, onSubmit); }
    void OnCancel() override { Tell({}, onCancel); }

private:
    BOUND(PointerListener)
    static bool IsAwaited(const BoundCalls& calls, const Handlers& handlers) {
        return !calls.empty() || handlers.Count() > 0;
    }
    void Tell(const BoundCalls& calls, const Handlers& handlers);
};

}  // namespace engine
