#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

class AllianceLogoImageGroup;

// A cell that shows an alliance in the list of friends and enemies, with its relation to the player's alliance.
class AllianceRelationItem : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a Ref<Msg::AllianceInfo>
    void OnClick() override;
    void OpenInfoUi();
    void OpenRelationSettingUi();

private:
    BOUND(AllianceRelationItem)
    Handle<AllianceLogoImageGroup> Logo;
    Handle<Text> nameText, LanguageText, CountText, CombateText;  // despite its name, LanguageText shows the relation
    Handle<SceneObject> SetRelationButton;
    AllianceModel::Alliance info;
};
