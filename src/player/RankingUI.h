#pragma once
#include "ui/windows/BaseUI.h"

// The window with the menu of the kingdom's rankings.
class RankingUI : public BaseUI {
public:
    void SingPowerRanking();
    void SingKillRanking();
    void SingCityRanking();
    void AlliancePowerRanking();
    void AllianceKillRanking();
    void AllianceTerritoryRanking();

private:
    BOUND(RankingUI)
};
