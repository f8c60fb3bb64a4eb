#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

// A row in the list of an alliance's members.
class AllianceCheckMemberItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a Ref<Msg::AlliancePlayerInfo>
    void ShowHudTool() { OnClick(); }
    const AllianceModel::Member& GetMember() const { return info; }

private:
    BOUND(AllianceCheckMemberItem)
    Handle<Image> Icon;
    Handle<Text> NameText, JobText, LevelText, CombateText, OnLineText;
    Handle<SceneObject> CtrlButton;
    // A mark for each rank, from rank 1; only the mark of the member's rank is shown.
    std::vector<Handle<SceneObject>> AlliancePos;
    AllianceModel::Member info;
};
