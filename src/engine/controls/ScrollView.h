#pragma once
#include "engine/canvas/UIRect.h"
#include "engine/content/BoundCall.h"
#include "engine/input/PointerEvent.h"

namespace engine {

class Scrollbar;

// A window onto something larger, which the player drags to see the rest. Inside another one, it leaves drags
// in a direction in which it does not move to that.
//
// Lists that hold only the cells in view derive from this; they override what says where the content stands.
class ScrollView : public Component, public PointerHandler {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    enum class MovementType {
        Unrestricted,
        Elastic,  // can be pulled past its edges, and springs back
        Clamped,
    };
    MovementType movementType = MovementType::Elastic;
    bool horizontal = true, vertical = true;  // along which lines it moves
    float elasticity = 0.1f;                  // about how many seconds it takes to spring back
    bool inertia = true;                      // glides on after a drag
    float decelerationRate = 0.135f;          // the part of the speed that is left after a second
    float scrollSensitivity = 40;             // units for each step of the wheel
    float edgeFade = 0;  // over so many units its content fades out where there is more of it to see

    Handle<UIRect> Content() const { return content_; }
    void SetContent(Handle<UIRect> content) { content_ = std::move(content); }
    const UIRect& Viewport() const;  // what shows it: the object itself unless the template says another

    // Which part is in view, from 0 (left, bottom) to 1 (right, top); beyond that while it is overstretched.
    Vector2 Position() const { return {PositionAlong(Axis::Horizontal), PositionAlong(Axis::Vertical)}; }
    virtual float PositionAlong(Axis axis) const;
    virtual void SetPositionAlong(Axis axis, float position);
    void SetPosition(Vector2 position);

    BoundCalls change;         // what its template says; comes first
    Signal<Vector2> onChange;  // the new position, once a frame while it moves

    Vector2 Velocity() const { return velocity_; }
    void SetVelocity(Vector2 velocity) { velocity_ = velocity; }  // units a second
    void StopMovement() { velocity_ = Vector2(0); }
    bool IsDragged() const { return isDragged_; }
    bool IsGliding() const override;  // so fast that the player can't aim at anything in it

    // Bars that show the position and change it; either may be nothing.
    enum class ScrollbarVisibility {
        Permanent,
        AutoHide,  // hidden while everything is in view
        AutoHideAndExpandViewport,
    };
    Handle<Scrollbar> VerticalScrollbar() const { return verticalScrollbar_; }
    void SetVerticalScrollbar(Handle<Scrollbar> bar);

    // Others may hand on drags by calling these.
    bool DragsAlong(Vector2 way) const override;
    void OnInitializePotentialDrag(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnScroll(const PointerEvent& event) override;
    bool HandlesDrag() const override { return true; }
    bool HandlesScroll() const override { return true; }

    void OnEnable() override;
    void OnDisable() override;
    void OnLateFrame() override;

protected:
    // Everything below is in the space of the viewport.
    Rect ViewArea() const { return Viewport().LocalRect(); }
    // Where the content stands. A list that holds only a part of it says where all of it would.
    virtual Rect ContentPlace() const;
    // The same, but at least as large as the view.
    Rect ContentArea() const;
    // What is missing to bring an overstretched content back, if it first went so far.
    Vector2 Overstretch(Vector2 moved = Vector2(0)) const;

    // Scrolls; a list exchanges its cells here.
    virtual void MoveContent(Vector2 anchoredPosition);
    // Moves the content under the finger's hold, so that a drag or glide goes on as if nothing had happened.
    void ShiftContent(Vector2 distance);
    // How far the content follows a finger that has pulled it past its edge.
    virtual float Yield(float overstretch, float viewSize) const;
    virtual float ShownShare(Axis axis) const;  // of the whole content

private:
    BOUND(ScrollView)
    bool Moves(Axis axis) const { return axis == Axis::Horizontal ? horizontal : vertical; }
    void Glide(float seconds);
    void MeasureVelocity(float seconds);

    void ListenToBars(bool listen);
    void FollowHorizontalBar(float value);
    void FollowVerticalBar(float value);
    void ShowBars();
    void ShowBar(Axis axis);
    void MakeRoomForBars();
    void ShowFade(const Rect& view, const Rect& content);

    Handle<UIRect> content_, viewport_;
    Vector2 velocity_{0};
    bool isDragged_ = false;
    Vector2 fingerStart_{0}, contentStart_{0};

    Handle<Scrollbar> horizontalScrollbar_, verticalScrollbar_;
    ScrollbarVisibility horizontalScrollbarVisibility_ = ScrollbarVisibility::Permanent;
    ScrollbarVisibility verticalScrollbarVisibility_ = ScrollbarVisibility::Permanent;
    float horizontalScrollbarSpacing_ = 0, verticalScrollbarSpacing_ = 0;  // to a viewport that makes room for them
    bool isShowingBars_ = false;

    // As of the last frame.
    Vector2 previousPosition_{0};
    Rect previousView_, previousContent_;
};

}  // namespace engine
