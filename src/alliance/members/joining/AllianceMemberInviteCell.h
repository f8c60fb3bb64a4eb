#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

// A cell that shows a player who can be invited. A tap on the button is passed on to the list.
class AllianceMemberInviteCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a Ref<Msg::AlliancePlayerInfo>
    int64_t GetUid() const { return info->playerUid; }
    void ShowInfo();

private:
    BOUND(AllianceMemberInviteCell)
    Handle<Image> Icon;
    Handle<Text> NameText, LevelText, CombateText, LanguageText;
    // The invite button, and the text that replaces it if the player has an alliance.
    Handle<SceneObject> BtnObj, TipObj;
    AllianceModel::Member info;
};
