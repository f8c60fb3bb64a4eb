#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A button that uses one of the player's rights in the alliance or over a member; see AllianceModel::ManagerAlliance.
class AllianceManagerButtonCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a row of LeagueAuthority
    const AllianceModel::Right& GetRight() const { return info; }

private:
    BOUND(AllianceManagerButtonCell)
    Handle<Image> Icon;
    Handle<Text> NameText;
    // Red dot, shown while something waits behind the button; empty if the template has none.
    Handle<SceneObject> RetTips;
    AllianceModel::Right info;
};
