#pragma once
#include <vector>

namespace engine {
class Graphic;
class ScrollView;
}  // namespace engine

// Lets a scroll view come to rest with one of its children in the middle. That one is larger than the others.
class OvrenUICenterOnChild : public Component {
public:
    static constexpr int kFrameOrder = 1;  // after the scroll view has moved

    Delegate<void(int index)> centerChanged;  // another child is now in the middle, or on its way there

    void SetCenterChild(int index);
    int CurCenterChildIndex() const { return center_; }
    Handle<SceneObject> CurCenterChildItem() const;

    void OnStart() override;
    void OnLateFrame() override;

protected:
    virtual void CenterChanged(int index) { centerChanged(index); }

    float CenterChildScale = 1.3f;
    float OtherChildScale = 0.1f;  // how much smaller each is than the one before, seen from the middle
    float TransformSpeed = 20, ScaleSpeed = 20, OpacitySpeed = 10;
    std::vector<Handle<Graphic>> ChildMasks;  // one over each child, if the others are to be darker
    float MaskOpacity = 0.4f;

private:
    BOUND(OvrenUICenterOnChild)
    std::span<SceneObject* const> Children() const;
    Vector2 WayTo(int index) const;
    int FindClosestChild(Vector2 ahead) const;
    void ShowSizes(float seconds);

    Handle<ScrollView> scroll_;
    int center_ = 0;
    bool isHeld_ = false;  // by a finger
};
