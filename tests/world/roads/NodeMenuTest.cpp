/*
 * Checks the menu that opens over a map node, from the click to the march window, and the angles
 * at which a ring of menu buttons is laid out.
 */
#include "tests/support/GameTest.h"
#include "tests/support/MarchPlayer.h"
#include "world/map/WorldMapManager.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/menus/MenuButton.h"

class NodeMenu : public GameTest {
protected:
    MarchPlayer::Node LookAtDeposit() {
        marches.GiveArmy();
        marches.GoToMap();
        const auto deposit = marches.Find(MarchPlayer::kFindMetal);
        OnTheMap::LookAt(*this, *deposit->point);
        return deposit;
    }

    MarchPlayer marches{*this};
};

TEST_F(NodeMenu, LeadsFromADepositToTheDispatchWindow) {
    const auto deposit = LookAtDeposit();
    WorldMapManager::Instance()->OnWorldNodeClick(*deposit->point);
    WaitUntil([] { return MapCityMenuManager::Instance()->IsShowMenu(); }, "the menu");
    Tap("MapButton.Gather");
    WaitForWindow(UIName::UI_March);
    EXPECT_FALSE(MapCityMenuManager::Instance()->IsShowMenu());
}

// The click still waits for its detail when the menu opens for the home tile. Settle and the wait
// let the late answer come.
TEST_F(NodeMenu, ALateDetailDoesNotTakeTheMenuFromAnotherNode) {
    const auto deposit = LookAtDeposit();
    WorldMapManager::Instance()->OnWorldNodeClick(*deposit->point);
    WorldMapManager::Instance()->ShowMapButtonByPoint(OnTheMap::Home(), false);
    Settle();
    Wait(1);
    EXPECT_EQ(*MapCityMenuManager::Instance()->MenuNodeData()->point, OnTheMap::Home());
}

TEST(MenuRing, TheRightHalfOfAnEvenRingRunsFromTheOutsideIn) {
    // With four buttons the right half starts at the outer 90 and goes in to 135, while five run
    // from 270 to 90 in steps of 45.
    const std::vector<std::vector<float>> rings{{180}, {270, 90}, {270, 225, 90, 135}, {270, 225, 180, 135, 90}};
    for (const auto& ring : rings)
        for (int i = 0; i < std::ssize(ring); ++i)
            EXPECT_EQ(MenuButton::AngleOf(i, static_cast<int>(ring.size())), ring[i]);
}
