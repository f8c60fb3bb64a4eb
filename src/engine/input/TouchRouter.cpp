#include "engine/input/TouchRouter.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/UIRect.h"
#include "engine/input/Input.h"
#include "engine/input/TapJudge.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"

namespace engine {

namespace {

using Kind = bool (PointerHandler::*)() const;
using PointerCallback = void (PointerHandler::*)(const PointerEvent&);

// Calls `use` for each active handler of the object that takes events of this kind. If `kind` is null, all handlers
// count.
template <class Use>
void ForEachHandler(const Handle<SceneObject>& object, Kind kind, const Use& use) {
    if (!object) return;
    for (const Handle<Component>& component : object->GetComponents<Component>()) {
        auto* handler = dynamic_cast<PointerHandler*>(component.Get());
        if (handler && component->IsActive() && (!kind || (handler->*kind)())) use(*component, *handler);
    }
}

template <class Test>
bool HasHandler(const Handle<SceneObject>& object, Kind kind, const Test& test) {
    bool found = false;
    ForEachHandler(object, kind, [&](Component&, PointerHandler& handler) { found |= test(handler); });
    return found;
}

// Returns the nearest object, from this one upwards, that takes this kind of event. If a canvas group disables that
// object, the event has no effect.
Handle<SceneObject> FindHandler(Handle<SceneObject> object, Kind kind) {
    while (object && !HasHandler(object, kind, [](PointerHandler&) { return true; })) object = object->Parent();
    return object && CanvasGroup::IsInteractable(*object) ? object : nullptr;
}

Handle<SceneObject> FindDragged(const Handle<SceneObject>& touched, Vector2 way) {
    const auto nearest = FindHandler(touched, &PointerHandler::HandlesDrag);
    const auto wantsIt = [&](PointerHandler& handler) { return handler.DragsAlong(way); };
    for (auto object = nearest; object; object = object->Parent())
        if (HasHandler(object, &PointerHandler::HandlesDrag, wantsIt)) return object;
    return nearest;
}

void Tell(const Handle<SceneObject>& object, Kind kind, PointerCallback callback, const PointerEvent& event) {
    ForEachHandler(object, kind, [&](Component& component, PointerHandler& handler) {
        Guarded(component, "a pointer event", [&] { (handler.*callback)(event); });
    });
}

template <class... Arguments>
void TellSelected(const Handle<SceneObject>& object, void (PointerHandler::*callback)(Arguments...),
                  Arguments... arguments) {
    ForEachHandler(object, nullptr, [&](Component& component, PointerHandler& handler) {
        Guarded(component, "a key event", [&] { (handler.*callback)(arguments...); });
    });
}

bool Contains(const std::vector<Handle<SceneObject>>& objects, const Handle<SceneObject>& object) {
    return std::find(objects.begin(), objects.end(), object) != objects.end();
}

bool Glides(PointerHandler& handler) { return handler.IsGliding(); }

bool IsGliding(const SceneObject* touched) {
    if (!touched || !touched->Rect()) return TouchRouter::IsSceneGliding();
    for (Handle<SceneObject> object = const_cast<SceneObject*>(touched); object; object = object->Parent())
        if (HasHandler(object, nullptr, &Glides)) return true;
    return false;
}

bool IsBody(const Handle<SceneObject>& object) { return object && !object->Rect(); }

}  // namespace

bool TouchRouter::IsOverUI() const { return IsOn() && Canvas::GraphicAt(Input::Current().PointerPosition()); }

bool TouchRouter::IsSceneGliding() {
    const Handle<Camera> camera = Camera::Main();
    return camera && HasHandler(&camera->Owner(), nullptr, &Glides);
}

Handle<SceneObject> TouchRouter::TargetAt(Vector2 screenPoint) const {
    if (!IsOn()) return nullptr;
    if (const Handle<Graphic> graphic = Canvas::GraphicAt(screenPoint)) return &graphic->Owner();
    const Handle<Camera> camera = Camera::Main();
    if (!camera) return nullptr;
    const Ray ray = camera->ScreenRay(screenPoint);
    const RayHit hit = Physics::RayCast(ray);
    return hit ? &hit.Object() : nullptr;
}

void TouchRouter::Route() {
    const Input& input = Input::Current();
    for (const Touch& touch : input.Touches()) Follow(touch);
    if (input.Touches().empty() && input.HasMouse()) {
        Pointer& mouse = PointerOf(Input::kMouseFinger);
        mouse.event.position = input.PointerPosition();
        Hover(mouse, TargetAt(mouse.event.position));
    }
    RouteWheel();
    RouteKeys();
}

// ---- Fingers ----

TouchRouter::Pointer& TouchRouter::PointerOf(int finger) {
    for (const auto& pointer : pointers_)
        if (pointer->event.finger == finger) return *pointer;
    pointers_.push_back(std::make_unique<Pointer>());
    pointers_.back()->event.finger = finger;
    return *pointers_.back();
}

void TouchRouter::Follow(const Touch& touch) {
    Pointer& pointer = PointerOf(touch.finger);
    pointer.event.position = touch.position;
    pointer.event.delta = touch.delta;
    pointer.event.pressPosition = touch.pressPosition;
    Hover(pointer, TargetAt(touch.Aim()));
    if (touch.phase == TouchPhase::Began) Press(pointer);
    if (touch.delta != Vector2(0)) Drag(pointer);
    if (touch.IsDown()) return;

    Release(pointer, touch);
    // A mouse still points at the object after its button has been released, so the object gets no exit event yet.
    if (touch.finger == Input::kMouseFinger && Input::Current().HasMouse()) return;
    Hover(pointer, nullptr);
    std::erase_if(pointers_, [&](const auto& other) { return other.get() == &pointer; });
}

void TouchRouter::Hover(Pointer& pointer, Handle<SceneObject> target) {
    if (target == pointer.event.target && target) return;  // if both are null, the old object may have been destroyed
    pointer.event.target = target;
    std::vector<Handle<SceneObject>> under;
    for (Handle<SceneObject> object = target; object; object = object->Parent()) under.push_back(object);
    const auto before = std::exchange(pointer.entered, under);
    for (const auto& object : before)
        if (!Contains(under, object)) Tell(object, nullptr, &PointerHandler::OnPointerExit, pointer.event);
    for (const auto& object : under)
        if (!Contains(before, object)) Tell(object, nullptr, &PointerHandler::OnPointerEnter, pointer.event);
}

bool TouchRouter::CanPress(const SceneObject* target, Vector2 point) {
    const bool isInScene = !target || !target->Rect();
    const bool isHeld = !IsOn() || (isInScene && TouchHold::IsSceneHeld()) || TapHold::IsAt(point);
    return !isHeld && !IsGliding(target) && TapJudge::Current().IsMeant(target, point);
}

// Releases the pressed button without a click, although the finger is still down.
void TouchRouter::LetGo(PointerEvent& event) {
    event.isCancelled = true;
    Tell(event.pressed, &PointerHandler::HandlesPress, &PointerHandler::OnPointerUp, event);
    event.isCancelled = false;
    event.pressed = nullptr;
}

void TouchRouter::Press(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    event.isDragging = false;
    event.dragged = nullptr;
    // TapJudge only knows what has changed since the latest press, so the presses of other fingers are judged now.
    TapJudge& judge = TapJudge::Current();
    for (const auto& other : pointers_)
        if (PointerEvent& held = other->event; held.pressed && !held.isDragging && !judge.IsStillMeant(*held.pressed))
            LetGo(held);
    // An ignored press can still begin a drag, but not during a hold, because then no object is found below the finger.
    wasIgnored_ = !CanPress(event.target.Get(), event.position);
    event.pressed = wasIgnored_ ? nullptr : FindHandler(event.target, &PointerHandler::HandlesPress);
    judge.NotePress(event.target, event.position, wasIgnored_);
    pointer.touched = event.target;

    // Deselects the previous text field first, so that it passes on its text before the new object receives the press.
    Select(wasIgnored_ ? nullptr : FindHandler(event.target, &PointerHandler::HandlesKeys));
    Tell(event.pressed, &PointerHandler::HandlesPress, &PointerHandler::OnPointerDown, event);
    // Informs all objects around the touched one that can be dragged: a touch on a slider also stops the list around
    // it.
    for (auto object = FindHandler(event.target, &PointerHandler::HandlesDrag); object; object = object->Parent())
        Tell(object, &PointerHandler::HandlesDrag, &PointerHandler::OnInitializePotentialDrag, event);
}

void TouchRouter::Drag(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    if (!event.isDragging) {
        const Vector2 way = event.position - event.pressPosition;
        const Handle<SceneObject> dragged = FindDragged(pointer.touched, way);
        const bool atOnce = HasHandler(dragged, &PointerHandler::HandlesDrag,
                                       [](PointerHandler& handler) { return handler.DragsAtOnce(); });
        if (!dragged || (!atOnce && glm::length(way) <= FarthestRoll())) return;

        event.isDragging = true;
        event.dragged = dragged;
        if (event.pressed != dragged) LetGo(event);  // for example the touched cell, when a list scrolls
        Tell(dragged, &PointerHandler::HandlesDrag, &PointerHandler::OnBeginDrag, event);
    }
    Tell(event.dragged, &PointerHandler::HandlesDrag, &PointerHandler::OnDrag, event);
}

void TouchRouter::Release(Pointer& pointer, const Touch& touch) {
    PointerEvent& event = pointer.event;
    const Handle<SceneObject> pressed = event.pressed;
    event.isCancelled = touch.phase == TouchPhase::Cancelled;
    TapJudge& judge = TapJudge::Current();
    judge.NoteRelease();
    Tell(pressed, &PointerHandler::HandlesPress, &PointerHandler::OnPointerUp, event);
    if (!event.isDragging) {
        // An object of the 3D scene may have moved away from under a resting finger. The tap on it still counts if the
        // finger is now over another object of the scene, not over a canvas.
        const bool isBody = IsBody(pressed);
        const bool isThere = isBody ? touch.IsTap() && IsBody(event.target) && !TouchHold::IsSceneHeld()
                                    : pressed && pressed == FindHandler(event.target, &PointerHandler::HandlesPress);
        const bool isClick = !event.isCancelled && isThere && judge.IsStillMeant(*pressed);
        hasTappedBody_ = isClick && isBody;
        if (isClick) Tell(pressed, &PointerHandler::HandlesPress, &PointerHandler::OnPointerClick, event);
    } else {
        if (!event.isCancelled)
            Tell(FindHandler(event.target, &PointerHandler::HandlesDrop), &PointerHandler::HandlesDrop,
                 &PointerHandler::OnDrop, event);
        Tell(event.dragged, &PointerHandler::HandlesDrag, &PointerHandler::OnEndDrag, event);
    }
    event.isDragging = event.isCancelled = false;
    event.pressed = event.dragged = pointer.touched = nullptr;
}

void TouchRouter::RouteWheel() {
    const Input& input = Input::Current();
    if (input.Wheel() == 0) return;
    PointerEvent event;
    event.position = input.PointerPosition();
    event.scroll = input.Wheel();
    event.target = TargetAt(event.position);
    Tell(FindHandler(event.target, &PointerHandler::HandlesScroll), &PointerHandler::HandlesScroll,
         &PointerHandler::OnScroll, event);
}

// ---- Keys ----

void TouchRouter::Select(Handle<SceneObject> object) {
    if (object == selected_) return;
    TellSelected(std::exchange(selected_, object), &PointerHandler::OnDeselect);
    // A handler of OnDeselect may have selected another object.
    if (selected_ == object) TellSelected(object, &PointerHandler::OnSelect);
}

void TouchRouter::RouteKeys() {
    if (!selected_) return;
    const Input& input = Input::Current();
    TellSelected(selected_, &PointerHandler::OnUpdateSelected);
    const auto axis = [&](const char* less, const char* more) {
        return static_cast<float>(input.IsKeyPressed(more)) - static_cast<float>(input.IsKeyPressed(less));
    };
    const Vector2 direction(axis("Left", "Right"), axis("Down", "Up"));
    if (direction != Vector2(0)) TellSelected(selected_, &PointerHandler::OnMove, direction);
    if (input.IsKeyPressed("Return")) Submit();
    if (input.IsKeyPressed("Escape")) TellSelected(selected_, &PointerHandler::OnCancel);
}

// The Return key works like a tap on the selected object. It has no effect if a finger couldn't tap the object now.
void TouchRouter::Submit() {
    const UIRect* const rect = selected_ ? selected_->Rect() : nullptr;
    if (!rect) return;
    const Vector2 middle = rect->LocalToScreen(rect->LocalRect().Center());
    const Handle<SceneObject> target = TargetAt(middle);
    if (!target || !target->IsInside(*selected_)) return;
    const bool isIgnored = !CanPress(target.Get(), middle);
    TapJudge::Current().NotePress(target, middle, isIgnored);
    if (!isIgnored) TellSelected(selected_, &PointerHandler::OnSubmit);
}

}  // namespace engine
