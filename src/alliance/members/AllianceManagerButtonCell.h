#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

// A button that uses one of the player's rights in the alliance or over a member; see AllianceModel::ManagerAlliance.
class AllianceManagerButtonCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a row of the table LeagueAuthority
    const AllianceModel::Right& GetRight() const { return info; }

private:
    BOUND(AllianceManagerButtonCell)
    Handle<Image> Icon;
    Handle<Text> NameText;
    // Red dot that shows that something behind the button waits for the player, such as an application; empty if the
    // window's XML has none.
    Handle<SceneObject> RetTips;
    AllianceModel::Right info;
};
