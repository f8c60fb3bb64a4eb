#pragma once
#include "ui/windows/InfoUiBase.h"

// The page of the alliance's land, with a tab each for its buildings, its beacons and its deposits.
class AllianceTerritoryUi : public InfoUiBase {
public:
    // `parameters`: [page of the alliance's window, tab of this page] or [tab]; if empty, the tab stays.
    void InitUIData(const Values& parameters) override;
    void Refresh();
    void OpenHelpDetail();

    void OnCreate() override;

private:
    BOUND(AllianceTerritoryUi)
    void ChangeTab(size_t tab, bool isOn);
    void AskAgain();

    std::vector<Handle<Toggle>> Toggls;
    std::vector<Handle<InfoUiBase>> TypesBaseUis;
    size_t _type = 0;
};
