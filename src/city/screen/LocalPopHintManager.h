#pragma once
#include "core/Singleton.h"

// Tells the player by itself what has happened: new levels, new land, new soldiers, and what had to wait for a quiet
// moment in his city. It opens one window at a time; the next one comes when he is back on the main screen.
class LocalPopHintManager : public Singleton<LocalPopHintManager> {
public:
    // Looks for news and shows the latest. `showLastLevel`: of the ship, and not the one after the last that was told.
    void RefreshTips(bool showLastLevel = false);
    void RefreshPlayerUpgrade();  // the same, but looks only for a new level of his own

    // A building has reached a new level; in a barracks, that may bring new soldiers.
    void ShowArmyUpgradeUI(int blockID);
    void DelayShowArmyUpgradeUI(int blockId);  // once the city has heard of it

    static bool IsBusy();  // the player is being led through something, and nothing may lie over it

    void OnCreate() override;

private:
    BOUND(LocalPopHintManager)
    void ShowUnlockBuildTypeTips(bool showLastLevel);
    void PlayerUpgradeFinish();
    void GetShowRecommendAllianceData();
    void ShowGuideTips();  // the latest
    void PlayerLevelUpgradeAward();
    void ShipUpgrade(int level);
    void CityLevelUpgradeAward();
    void CityUpgradeShow();
    void AfterExpansion();
};
