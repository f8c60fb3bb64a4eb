#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A row in the list of an alliance's members.
class AllianceCheckMemberItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a Ref<Msg::AlliancePlayerInfo>
    void ShowHudTool() { OnClick(); }
    const AllianceModel::Member& GetMember() const { return info; }

private:
    BOUND(AllianceCheckMemberItem)
    Handle<Image> Icon;
    Handle<Text> NameText, JobText, LevelText, CombateText, OnLineText;
    Handle<SceneObject> CtrlButton;
    std::vector<Handle<SceneObject>> AlliancePos;  // a mark for each rank, from rank 1
    AllianceModel::Member info;
};
