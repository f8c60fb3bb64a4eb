#pragma once
#include "alliance/kingdom/offices/PublicOfficeAppointItem.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class InputField;
}

// The window in which the king finds any player by name, to appoint the player to an office.
class PublicOfficeAppointOtherUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the office]
    void Search();

private:
    BOUND(PublicOfficeAppointOtherUiInfo)
    void Refresh(const std::vector<Ref<Msg::AlliancePlayerInfo>>& players);
    void OnClickItem(Handle<BaseItemData> cell);
    void UpdateOfficeState();

    Handle<InputField> searchField;
    Handle<LoopScrollRect> scroll;
    Handle<PublicOfficeAppointItem> CurOfficeItem;  // row of the player whom the king has tapped last
    int officeId = 0;
};
