/*
 * Shows two lists that AllianceModel holds: the player's own requests and those of others. Ask has
 * the model fetch them and then runs Refresh, which only reads the model. Refresh therefore also
 * serves the event from the cells and the callback of HelpAll, without a new request to the
 * server.
 */
#include "alliance/services/AllianceHelpUi.h"

#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceHelpUi, LoopScrollNeedHelps, LoopScrollHelpOthers, othersGroup, emptyGroup, noOwnGroup, HelpAll)

void AllianceHelpUi::InitUIData(const Values&) {
    AddEventHandler(EventName::RefreshAllianceHelpInfo, &AllianceHelpUi::Refresh);
    Ask();
    Model<AllianceModel>()->Follow({this, &AllianceHelpUi::Ask});
}

void AllianceHelpUi::Ask() { Model<AllianceModel>()->AskHelpList({this, &AllianceHelpUi::Refresh}); }

void AllianceHelpUi::Refresh() {
    const auto model = Model<AllianceModel>();
    const bool isNeeded = !model->GetHelpsOfOthers().empty();
    noOwnGroup->SetActive(model->GetOwnHelps().empty());
    othersGroup->SetActive(isNeeded);
    // This notice depends only on the requests of others; the player's own list has noOwnGroup.
    emptyGroup->SetActive(!isNeeded);
    FillCells(LoopScrollNeedHelps, model->GetOwnHelps());
    FillCells(LoopScrollHelpOthers, model->GetHelpsOfOthers());
}

void AllianceHelpUi::HelpAll() { Model<AllianceModel>()->AllianceHelpAll({this, &AllianceHelpUi::Refresh}); }
