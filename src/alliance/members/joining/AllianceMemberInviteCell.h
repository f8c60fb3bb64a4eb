#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A player who could be invited. A tap on his button goes to the list.
class AllianceMemberInviteCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<Msg::AlliancePlayerInfo>
    int64_t GetUid() const { return info->playerUid; }
    void ShowInfo();

private:
    BOUND(AllianceMemberInviteCell)
    Handle<Image> Icon;
    Handle<Text> NameText, LevelText, CombateText, LanguageText;
    Handle<SceneObject> BtnObj, TipObj;  // the button, and what stands there when he has an alliance
    AllianceModel::Member info;
};
