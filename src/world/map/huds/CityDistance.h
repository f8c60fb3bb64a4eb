#pragma once

namespace Msg {
struct WPoint;
}
namespace engine {
class Text;
}

// Points the way home while the camera looks elsewhere, from the edge of a rectangle in the middle of the screen.
class CityDistance : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    void initAngle();
    void UpdateCurPos(Vector3 toPos, const Msg::WPoint& point);  // what the camera looks at, and its tile
    void UpdatePos(float angle);                                 // degrees from straight up, to the left
    void MoveToCity();

    void OnFrame() override;

private:
    BOUND(CityDistance)
    void Show();

    Handle<SceneObject> dirGo, trans;  // all that is seen, and the arrow
    Handle<Text> disText;
    float minShowDis = 10;  // tiles
    float moveSpeed = 10;
    Vector2 offset{1600, 600};  // the size of the rectangle

    bool isFar_ = false;    // from home
    Vector2 half_{0};       // of the rectangle, as far as the screen has room
    float screenAngle = 0;  // from straight up to its corner
    Vector3 targetPos{0};
    int magnification = 1;  // of its speed, while it has far to go
};
