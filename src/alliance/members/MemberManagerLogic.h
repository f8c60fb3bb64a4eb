#pragma once
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"

class BaseItemData;

// A menu beside a member of an alliance: what the player may do about him.
class MemberManagerLogic : public Component {
public:
    void ShowHud(const AllianceModel::Member& member);
    void SetPos(float x, float y, float z, const UIRect& bounds);  // from the middle; aside where it would overhang
    void HideHud();

private:
    BOUND(MemberManagerLogic)

    void OnChosen(Handle<BaseItemData> button);

    Handle<SceneObject> ButtonsTransform;  // the panel; the buttons stand in it
    OvrenUtils::Cells ItemManagers;
    AllianceModel::Member member_;
};
