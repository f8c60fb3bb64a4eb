#pragma once

// Darkens its rectangle and catches all touches, except in a hole that follows an element.
class GuideHighlightMask : public Graphic {
public:
    Handle<UIRect> arrow;  // the element that the hole follows and leaves bright

    void BuildMesh(UIMesh& mesh) override;
    bool IsHit(Vector2 screenPoint) const override;
    void OnFrame() override { DoUpdate(); }

private:
    BOUND(GuideHighlightMask)
    void DoUpdate();

    Vector2 center{0}, size{100};  // center and size of the hole
};
