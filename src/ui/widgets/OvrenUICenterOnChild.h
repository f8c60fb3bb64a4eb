#pragma once

namespace engine {
class ScrollView;
}  // namespace engine

enum class ScrollDir_UGUI : int32_t { Horizontal = 0, Vertical = 1 };

// Lets a scroll view come to rest with one of its children in the middle. That one is larger than the others.
class OvrenUICenterOnChild : public Component, public PointerHandler {
public:
    // Its frame callbacks run after those of the scroll view, which moves the content.
    static constexpr int kFrameOrder = 1;

    // Called with the index of the child that is in the middle or moves there: at first, after each change, and in
    // every frame of a drag.
    Delegate<void(int index)> _centerChanged;

    void SetCenterChild(int index);
    Handle<SceneObject> CurCenterChildItem() const;
    // Finds the child whose centred position is nearest to `currentPos`, and returns that position of the content.
    // Without children, `index` becomes -1.
    float FindClosestChildPos(float currentPos, int& index) const;
    float GetChildItemWidth(int index) const;
    float GetChildItemHeight(int index) const;
    bool MaskCheck() const;  // returns whether ChildMasks has exactly one mask for each child

    bool HandlesDrag() const override { return true; }
    bool DragsAlong(Vector2 way) const override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(OvrenUICenterOnChild)
    int Along() const { return static_cast<int>(Dir); }  // index of the vector component along which the view scrolls
    SceneObject& Content() const;
    int ChildCount() const;
    float PositionFor(int index) const;
    int NearestChild() const;
    void ShowSizes(float seconds);
    void ShowMasks(float seconds);

    ScrollDir_UGUI Dir = ScrollDir_UGUI::Horizontal;
    float CenterChildScale = 1.3f;
    // The neighbours of the middle child are smaller by this part, the next ones by twice as much.
    float OtherChildScale = 0.1f;
    float TransformSpeed = 20, ScaleSpeed = 20, OpacitySpeed = 10;
    bool AddMask = false;                     // whether the children that aren't in the middle are darkened
    std::vector<Handle<Graphic>> ChildMasks;  // dark graphics, one on top of each child
    float MaskOpacity = 0.4f;

    Handle<ScrollView> scroll_;
    int center_ = 0, lastTold_ = 0;
    bool isCentering_ = true, isNewsDue_ = true;
};
