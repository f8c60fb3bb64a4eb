#pragma once

// A hand that shows a drag, again and again, also while the game stands still.
class MoveHandAnimationLogic : public Component {
public:
    static Handle<MoveHandAnimationLogic> Create(const Handle<SceneObject>& parent);

    // Shows a drag from `pos` to `pos0`, two positions on the canvas in world space.
    void PlayHandAnimation(Vector3 pos, Vector3 pos0);
    // Makes the hand a child of `parent`, and shows a drag there. With `isLocal`, the hand moves to the right and down
    // across its own rectangle; otherwise only sideways.
    void PlayHandAnimation(const Handle<SceneObject>& parent, bool isLocal);
    // Shows a drag along a line of length `Height`, turned by the angles `pos0` from straight up.
    void PlayHandAnimation(const Handle<SceneObject>& parent, Vector3 pos0, float Height);
    void OnClick();  // removes the hand

    Handle<UIRect> ButtonRect;  // area of the hand, for guides that let the player tap it

private:
    BOUND(MoveHandAnimationLogic)
    void ShowIn(const Handle<SceneObject>& parent);
    void Repeat(Tweener move);

    Handle<Image> LineImage;
    Handle<SceneObject> HandImage;
    Tweener movement;
};
