#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// Something that a member of an alliance may do.
class AllianceManagerButtonCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a row of LeagueAuthority
    const AllianceModel::Right& GetRight() const { return info; }

private:
    BOUND(AllianceManagerButtonCell)
    Handle<Image> Icon;
    Handle<Text> NameText;
    Handle<SceneObject> RetTips;  // something waits there; may be nothing
    AllianceModel::Right info;
};
