/*
 * Moves a hand image along a straight path in an endless loop. Create makes the object under a
 * parent; one of the PlayHandAnimation overloads then activates it and passes a tween to Repeat,
 * which keeps it in `movement`. OnClick destroys the whole object.
 */
#include "events/tutorial/pointer/MoveHandAnimationLogic.h"

#include "content/AssetManager.h"

BIND(MoveHandAnimationLogic, LineImage, HandImage, ButtonRect, OnClick)

static constexpr float kDragShown = 2, kDragLineWidth = 58;

Handle<MoveHandAnimationLogic> MoveHandAnimationLogic::Create(const Handle<SceneObject>& parent) {
    const auto hand = AssetManager::Instance()->LoadPrefab("ef_UI_MoveHand", AssetManager::Art_UIEffect_Path);
    return hand->Instantiate(parent)->GetComponent<MoveHandAnimationLogic>();
}

void MoveHandAnimationLogic::PlayHandAnimation(Vector3 pos, Vector3 pos0) {
    HandImage->SetPosition(pos);
    Repeat(Tweener::Move(HandImage, pos0, kDragShown));
    Owner().SetActive(true);
}

void MoveHandAnimationLogic::PlayHandAnimation(const Handle<SceneObject>& parent, bool isLocal) {
    ShowIn(parent);
    if (!isLocal) return Repeat(Tweener::MoveX(HandImage, std::abs(LineImage->GetRect().LocalRect().x), kDragShown));
    const Vector2 size = Owner().Rect()->Size(), from(HandImage->LocalPosition());
    Repeat(Tweener::MoveLocal(HandImage, {from.x + size.x, from.y - size.y / 2, 0}, kDragShown));
}

void MoveHandAnimationLogic::PlayHandAnimation(const Handle<SceneObject>& parent, Vector3 pos0, float Height) {
    ShowIn(parent);
    Owner().SetLocalAngles(pos0);
    UIRect& line = LineImage->GetRect();
    line.SetSize({line.LocalRect().x + Height, kDragLineWidth});
    // The path ends at the line's width, so the line has to get its size first. With a local x of
    // -50 and a `Height` of 300, the line becomes 250 wide and the hand climbs to y = 250.
    Repeat(Tweener::MoveLocal(HandImage, {0, line.Width(), 0}, kDragShown));
}

void MoveHandAnimationLogic::OnClick() { Owner().DestroyNow(); }

void MoveHandAnimationLogic::ShowIn(const Handle<SceneObject>& parent) {
    Owner().SetActive(true);
    Owner().SetParent(parent);
}

// Kills the tween that the new one replaces, or else two endless loops would pull the hand at
// once.
void MoveHandAnimationLogic::Repeat(Tweener move) { std::exchange(movement, move.SetLoops(-1).SetRealTime()).Kill(); }
