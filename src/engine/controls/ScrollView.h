#pragma once
#include "engine/canvas/UIRect.h"
#include "engine/content/BoundCall.h"
#include "engine/input/PointerEvent.h"

namespace engine {

class Scrollbar;

// Shows a part of a larger content; the player drags the content to see the rest. A scroll view inside another one
// passes on drags in a direction in which it can't scroll.
//
// Lists that create only the visible cells derive from this class and override the functions about the content's place.
class ScrollView : public Component, public PointerHandler {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    enum class MovementType {
        Unrestricted,
        Elastic,  // can be pulled past its edges, and springs back
        Clamped,
    };
    MovementType movementType = MovementType::Elastic;
    bool horizontal = true, vertical = true;  // directions in which the content scrolls
    float elasticity = 0.1f;          // seconds, roughly, in which content that was pulled past its edge springs back
    bool inertia = true;              // whether the content glides on after a drag
    float decelerationRate = 0.135f;  // share of the gliding speed that is left after a second
    float scrollSensitivity = 40;     // canvas units that a step of the mouse wheel scrolls
    float edgeFade = 0;  // canvas units over which the content fades out at an edge beyond which it continues

    Handle<UIRect> Content() const { return content_; }
    void SetContent(Handle<UIRect> content) { content_ = std::move(content); }
    const UIRect& Viewport() const;  // the rectangle that shows the content; by default the object's own

    // Returns which part of the content is visible, from 0 (left, bottom) to 1 (right, top). Other values mean that the
    // content is pulled past its edge.
    Vector2 Position() const { return {PositionAlong(Axis::Horizontal), PositionAlong(Axis::Vertical)}; }
    virtual float PositionAlong(Axis axis) const;
    virtual void SetPositionAlong(Axis axis, float position);
    void SetPosition(Vector2 position);

    BoundCalls change;         // calls from the XML file; they run before `onChange`
    Signal<Vector2> onChange;  // gets the new position after each frame in which the content or the view has changed

    Vector2 Velocity() const { return velocity_; }
    void SetVelocity(Vector2 velocity) { velocity_ = velocity; }  // `velocity`: canvas units a second
    void StopMovement() { velocity_ = Vector2(0); }
    bool IsDragged() const { return isDragged_; }
    // Returns whether the content moves too fast for the player to aim at something in it.
    bool IsGliding() const override;

    // When a scroll bar is visible.
    enum class ScrollbarVisibility {
        Permanent,
        AutoHide,  // hidden while everything is in view
        AutoHideAndExpandViewport,
    };
    // Returns nothing if the view has no vertical scroll bar.
    Handle<Scrollbar> VerticalScrollbar() const { return verticalScrollbar_; }
    void SetVerticalScrollbar(Handle<Scrollbar> bar);

    // These functions scroll the content by a drag. Other components can call them, too, to pass on a drag.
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
    // ViewArea, ContentPlace, ContentArea and Overstretch measure in the space of the viewport.
    Rect ViewArea() const { return Viewport().LocalRect(); }
    // Returns the place of the content. A list that creates only some cells returns the place that all cells would
    // take.
    virtual Rect ContentPlace() const;
    // Returns the place of the content, enlarged to at least the size of the view.
    Rect ContentArea() const;
    // Returns the movement that brings the content back if it has been pulled past its edge; 0 if it hasn't. `moved` is
    // added to the content's position first.
    Vector2 Overstretch(Vector2 moved = Vector2(0)) const;

    // Scrolls the content. Lists that create only the visible cells override this function, so that it also replaces
    // cells.
    virtual void MoveContent(Vector2 anchoredPosition);
    // Moves the content without interrupting a drag or glide: the finger then holds the content at another point.
    void ShiftContent(Vector2 distance);
    // Returns by how much the content really moves past its edge if the finger has pulled it by `overstretch`.
    virtual float Yield(float overstretch, float viewSize) const;
    virtual float ShownShare(Axis axis) const;  // visible share of the whole content, 0 to 1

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
    // Distance between a scroll bar and the viewport, if the viewport makes room for the bar
    // (AutoHideAndExpandViewport).
    float horizontalScrollbarSpacing_ = 0, verticalScrollbarSpacing_ = 0;
    bool isShowingBars_ = false;

    // The content's position, and the places of view and content, in the last frame. If one has changed, `onChange` is
    // called.
    Vector2 previousPosition_{0};
    Rect previousView_, previousContent_;
};

}  // namespace engine
