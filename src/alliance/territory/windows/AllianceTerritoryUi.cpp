/*
 * Switches between the tabs of the page and fetches the buildings before showing one. InitUIData
 * settles the tab and sends the request, and Refresh then activates that tab's object and selects
 * its toggle. A toggle's change goes to ChangeTab, which fills or hides the tab and records the
 * current one for later refreshes.
 */
#include "alliance/territory/windows/AllianceTerritoryUi.h"

#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/SelectTab.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTerritoryUi, Toggls, TypesBaseUis, OpenHelpDetail)

void AllianceTerritoryUi::OnCreate() {
    InfoUiBase::OnCreate();
    for (size_t tab = 0; tab < Toggls.size(); ++tab)
        Toggls[tab]->onChange.Add({this, [this, tab](bool isOn) { ChangeTab(tab, isOn); }});
    Model<AllianceModel>()->Follow({this, &AllianceTerritoryUi::AskAgain});
}

// Fetches the buildings again, because one may have been destroyed or placed.
void AllianceTerritoryUi::AskAgain() {
    // The page may be hidden between the request and the answer, so its visibility is checked at
    // both times.
    const auto show = [this] {
        if (Owner().IsActiveInScene()) TypesBaseUis[_type]->InitUIData({});
    };
    if (Owner().IsActiveInScene()) Model<AllianceModel>()->GetAllianceBuilding({this, show});
}

void AllianceTerritoryUi::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    // A single value is the tab itself, while with more the tab comes second: [1] and [2, 1] both
    // open tab 1.
    if (!parameters.empty()) _type = parameters[parameters.size() == 1 ? 0 : 1].Or(0);
    Model<AllianceModel>()->GetAllianceBuilding({this, &AllianceTerritoryUi::Refresh});
}

void AllianceTerritoryUi::Refresh() {
    // Guards the indexing below: with three toggles, a tab of 5 falls back to 0.
    if (_type >= Toggls.size()) _type = 0;
    for (size_t tab = 0; tab < TypesBaseUis.size(); ++tab) TypesBaseUis[tab]->Owner().SetActive(tab == _type);
    SelectTab(*Toggls[_type]);
}

void AllianceTerritoryUi::ChangeTab(size_t tab, bool isOn) {
    if (!isOn) return TypesBaseUis[tab]->Hide();
    _type = tab;
    TypesBaseUis[tab]->InitUIData({});
}

void AllianceTerritoryUi::OpenHelpDetail() {
    static constexpr int kTerritoryHelp = 8;
    UIManager::OpenMenuUI(UIName::UI_Help, {kTerritoryHelp});
}
