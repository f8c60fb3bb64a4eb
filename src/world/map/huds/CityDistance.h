#pragma once

// The arrow that points to the player's city while the camera is far from it, with the distance. It moves along the
// edge of a rectangle in the middle of the screen, and nearer to the middle where a control of the main screen lies.
class CityDistance : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    void initAngle();
    // `toPos`: the point of the ground in the middle of the screen, in world coordinates; `point`: its tile.
    void UpdateCurPos(Vector3 toPos, const Msg::WPoint& point);
    // Moves the arrow to the edge of the rectangle; `angle`: direction in degrees from straight up, positive to the
    // left.
    void UpdatePos(float angle);
    void MoveToCity();

    void OnFrame() override;

private:
    BOUND(CityDistance)
    void Show();
    void Approach(Vector3 place);
    // Returns this place, or one further inside if controls lie there.
    Vector3 BesideControls(Vector3 place) const;

    Handle<SceneObject> dirGo, trans;  // dirGo: parent of all visible parts; trans: the arrow
    Handle<Text> disText;
    float minShowDis = 10;  // in tiles: if the city is no farther away, the arrow is hidden
    float moveSpeed = 10;
    Vector2 offset{1600, 600};  // size of the rectangle along whose edge the arrow moves

    bool isFar_ = false;  // whether the camera is far from the city
    Vector2 half_{0};     // half of the rectangle's size, limited by the screen
    // Direction from the middle of the rectangle to its upper corner, in degrees from straight up.
    float screenAngle = 0;
    Vector3 edge_{0};  // place on the rectangle's edge
    Vector3 targetPos{0};
    int magnification = 1;  // factor for the arrow's speed while it has far to go
};
