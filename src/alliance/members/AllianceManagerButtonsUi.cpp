/*
 * Fills a list with the rights passed to the window, and hands the tapped one to the model to be
 * carried out.
 */
#include "alliance/members/AllianceManagerButtonsUi.h"

#include "alliance/members/AllianceManagerButtonCell.h"
#include "gds/LeagueAuthority.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceManagerButtonsUi, Scroll)

void AllianceManagerButtonsUi::InitUIData(const Values& parameters) {
    Scroll->RegisterHandler({this, &AllianceManagerButtonsUi::Refresh});
    FillCells(Scroll, parameters[0].As<AllianceModel::Rights>());
}

void AllianceManagerButtonsUi::Refresh(Handle<BaseItemData> cell) {
    const auto right = Cast<AllianceManagerButtonCell>(cell)->GetRight();
    // Closing is left to the callback, so the window stays open for a right with which the model
    // doesn't call it.
    Model<AllianceModel>()->ManagerAlliance(*right, {this, [this] { CloseImmediate(false); }});
}
