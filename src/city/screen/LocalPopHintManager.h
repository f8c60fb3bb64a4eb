#pragma once
#include "core/Singleton.h"

// Announces events automatically: new levels, new land, new soldiers, and news that had to wait until the player was
// free in the city. It opens one window at a time. The next one opens when the player returns to the main screen.
class LocalPopHintManager : public Singleton<LocalPopHintManager> {
public:
    // Looks for news and shows the latest. For the main ship it normally announces the level after the last announced
    // one; with `showLastLevel`, the current level.
    void RefreshTips(bool showLastLevel = false);
    void RefreshPlayerUpgrade();  // looks only for a new level of the player, and then shows the latest announcement

    // Announces new soldiers if a barracks has unlocked some with its new level.
    void ShowArmyUpgradeUI(int blockID);
    void DelayShowArmyUpgradeUI(int blockId);  // calls ShowArmyUpgradeUI a second later, when the new level has arrived

    // Offers the month card if the ship has reached one of certain levels since the last call. To be called when the
    // player comes back to the city: right after the new level, the offer would spoil the moment.
    void OfferMonthCard();

    // Returns whether no window may open, because a guide leads the player or the camera flies over new land.
    static bool IsBusy();
    // Returns whether a new level of the main ship will be announced as soon as the main screen is on top. A chapter's
    // reward waits for that, because the next chapter would open over the announcement.
    static bool IsShipNewsDue();

    // Whether the player has only seen the night's news. New levels, feasts and the like are announced right after the
    // gift that follows, or after the first thing that the player does.
    bool isMorning = false;

    void OnCreate() override;

private:
    BOUND(LocalPopHintManager)
    void ShowUnlockBuildTypeTips(bool showLastLevel);
    void PlayerUpgradeFinish();
    void GetShowRecommendAllianceData();
    void ShowGuideTips();  // shows the latest announcement that is waiting
    void ShowWhenFree();
    static void SayGoodNight();
    void PlayerLevelUpgradeAward();
    void ShipUpgrade(int level);
    void CityLevelUpgradeAward();
    void CityUpgradeShow();
    void AfterExpansion();

    bool isMonthCardDue_ = false;
};
