#pragma once
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"

class BaseItemData;

// A menu beside a member of an alliance: the actions that the player may take.
class MemberManagerLogic : public Component {
public:
    void ShowHud(const AllianceModel::Member& member);
    // Moves the middle of the menu to this position in its parent. If the menu would leave the bounds there, moves it
    // above or below the position instead.
    void SetPos(float x, float y, float z, const UIRect& bounds);
    void HideHud();

private:
    BOUND(MemberManagerLogic)

    void OnChosen(Handle<BaseItemData> button);

    Handle<SceneObject> ButtonsTransform;  // panel that holds the buttons
    OvrenUtils::Cells ItemManagers;
    AllianceModel::Member member_;
};
