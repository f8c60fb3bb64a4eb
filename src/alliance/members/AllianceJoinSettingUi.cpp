/*
 * Selects the toggle that matches the alliance's record, and sends the setting to the server only
 * if the player has changed it.
 */
#include "alliance/members/AllianceJoinSettingUi.h"

#include "alliance/members/AllianceModel.h"
#include "engine/controls/Toggle.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
#include "protocol/RouteName.h"

BIND(AllianceJoinSettingUi, openToggle, closedToggle, SureToChangeJob)
TEMPLATES(AllianceJoinSettingUi, "AllianceJoinSetting_win")

void AllianceJoinSettingUi::InitUIData(const Values&) {
    const bool isOpen = Model<AllianceModel>()->GetAllianceInfo()->isOpen;
    (isOpen ? openToggle : closedToggle)->SetOn(true);
}

void AllianceJoinSettingUi::SureToChangeJob() {
    const bool isOpen = openToggle->IsOn();
    if (isOpen == Model<AllianceModel>()->GetAllianceInfo()->isOpen) return CloseImmediate(false);
    // The window closes in the callback, not on the tap, so it stays open while the request is
    // under way.
    AskServer(RouteName::SetOpen, Msg::SetOpen{.open = isOpen}, {this, [this] { CloseImmediate(false); }});
}
