#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

class AllianceLogoImageGroup;
namespace engine {
class Text;
}

// An alliance in a list, and the button with which a player without one gets into it.
class AllianceUiJoinItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<Msg::AllianceInfo>
    void OpenInfoUi();
    void JoinInAlliance();
    void ApplyJoinAlliance();
    void CanceApplying();

private:
    BOUND(AllianceUiJoinItem)
    void SetButtonState();

    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> nameText, LeaderNameText, LanguageText, CountText, CombateText;
    Handle<SceneObject> ApplyNow, Apply, Applying;  // one of these buttons is shown
    AllianceModel::Alliance info;
};
