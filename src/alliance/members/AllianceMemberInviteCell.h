#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A player who could be invited, or has just been.
class AllianceMemberInviteCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<Msg::AlliancePlayerInfo>
    void Invite();
    void ShowInfo();

private:
    BOUND(AllianceMemberInviteCell)
    Handle<Image> Icon;
    Handle<Text> NameText, LevelText, CombateText;
    Handle<SceneObject> BtnObj, TipObj;  // the button, and what stands there once he has been asked
    AllianceModel::Member info;
};
