#include "alliance/members/joining/AllianceJoinSettingUi.h"

#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"

BIND(AllianceJoinSettingUi, Toggles, TogglePos1, TogglePos2, SureToChangeJob)

void AllianceJoinSettingUi::InitUIData(const Values&) {
    Toggles[Model<AllianceModel>()->GetAllianceInfo()->isOpen ? 0 : 1]->SetOn(true);
}

void AllianceJoinSettingUi::TogglePos1(bool on) {
    if (on) isOpen = true;
}
void AllianceJoinSettingUi::TogglePos2(bool on) {
    if (on) isOpen = false;
}

void AllianceJoinSettingUi::SureToChangeJob() {
    if (isOpen == Model<AllianceModel>()->GetAllianceInfo()->isOpen) return CloseImmediate(false);
    SendOrder(Msg::SetOpen{.open = isOpen}, {this, [this] { CloseImmediate(false); }});
}
