/*
 * Turns the virtual event methods of PointerHandler into signals that other objects can subscribe
 * to. The Handles methods report which groups of events are wanted, judged by the handlers present
 * at that moment, and the On methods pass each event on to the signal of the same name. Handlers
 * get only the object, not the position or other details of the event.
 */
#pragma once

// Notifies handlers of touches on an object:
//
//     EventTriggerListener::GetListener(background)->onPointerUp.Add(this, &ItemTips::OnTapOutside);
//
// It takes only the kinds of events that have a handler. Handlers may be added and removed while a finger is down.
class EventTriggerListener : public Component, public PointerHandler {
public:
    using Handlers = Signal<Handle<SceneObject>>;  // handlers get the object of this component

    Handlers onPointerEnter, onPointerExit, onPointerDown, onPointerUp, onPointerClick;
    Handlers onInitializePotentialDrag, onBeginDrag, onDrag, onEndDrag, onDrop, onScroll;
    Handlers onSelect, onDeselect, onUpdateSelected, onMove, onSubmit, onCancel;

    // Returns the listener of the object; adds one if there is none.
    static Handle<EventTriggerListener> GetListener(const Handle<SceneObject>& object) {
        // Repeated calls give the same listener, so several users of one object share its signals.
        return object->GetOrAddComponent<EventTriggerListener>();
    }

    // One handler is enough to claim the whole group. Handlers for enter and exit count in none of
    // these methods: a listener with only those answers false to all five.
    bool HandlesPress() const override { return HasAny({&onPointerDown, &onPointerUp, &onPointerClick}); }
    bool HandlesDrag() const override {
        // onDrop is left out, because an object that receives drops need not be draggable itself.
        return HasAny({&onInitializePotentialDrag, &onBeginDrag, &onDrag, &onEndDrag});
    }
    bool HandlesDrop() const override { return HasAny({&onDrop}); }
    bool HandlesScroll() const override { return HasAny({&onScroll}); }
    bool HandlesKeys() const override {
        return HasAny({&onSelect, &onDeselect, &onUpdateSelected, &onMove, &onSubmit, &onCancel});
    }

    void OnPointerEnter(const PointerEvent&) override { onPointerEnter(&Owner()); }
    void OnPointerExit(const PointerEvent&) override { onPointerExit(&Owner()); }
    void OnPointerDown(const PointerEvent&) override { onPointerDown(&Owner()); }
    void OnPointerUp(const PointerEvent&) override { onPointerUp(&Owner()); }
    void OnPointerClick(const PointerEvent&) override { onPointerClick(&Owner()); }
    void OnInitializePotentialDrag(const PointerEvent&) override { onInitializePotentialDrag(&Owner()); }
    void OnBeginDrag(const PointerEvent&) override { onBeginDrag(&Owner()); }
    void OnDrag(const PointerEvent&) override { onDrag(&Owner()); }
    void OnEndDrag(const PointerEvent&) override { onEndDrag(&Owner()); }
    void OnDrop(const PointerEvent&) override { onDrop(&Owner()); }
    void OnScroll(const PointerEvent&) override { onScroll(&Owner()); }
    void OnSelect() override { onSelect(&Owner()); }
    void OnDeselect() override { onDeselect(&Owner()); }
    void OnUpdateSelected() override { onUpdateSelected(&Owner()); }
    // The direction is dropped here, so handlers learn only that a move took place.
    void OnMove(Vector2) override { onMove(&Owner()); }
    void OnSubmit() override { onSubmit(&Owner()); }
    void OnCancel() override { onCancel(&Owner()); }

private:
    BOUND(EventTriggerListener)
    static bool HasAny(std::initializer_list<const Handlers*> events) {
        // Counts anew at each call, so adding the first handler or removing the last one changes
        // the answer at once.
        return std::ranges::any_of(events, [](const Handlers* handlers) { return handlers->Count() > 0; });
    }
};
