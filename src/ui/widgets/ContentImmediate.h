#pragma once

// Calculates at once the size that the SizeFitter of its object will choose.
class ContentImmediate : public Component {
public:
    Vector2 GetPreferredSize();
    // Returns the minimum or preferred size along this axis, whichever the SizeFitter uses.
    float HandleSelfFittingAlongAxis(Axis axis) const;

private:
    BOUND(ContentImmediate)
};

// Gives its object the size of another element when it starts. Later changes are ignored.
class SameSizeWithOtherRect : public Component {
public:
    void OnStart() override;

private:
    BOUND(SameSizeWithOtherRect)
    Handle<UIRect> OtherRect;
};
