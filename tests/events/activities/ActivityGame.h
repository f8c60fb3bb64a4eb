#pragma once
#include "tests/support/GameTest.h"
#include "ui/windows/UIManager.h"

// The player in the two centres of activities.
class ActivityGame : public GameTest {
protected:
    ActivityGame() { GiveShipLevel(12); }  // both centres are open, and offers no longer wait for the new hero

    void Open(const char* centre, const std::string& title) {
        BackToMainScreen();
        std::string_view(centre) == "activityWeal" ? TapOffer(centre) : Tap(centre);
        WaitForWindow(UIName::UI_Activity);
        ScrollTo("loopScrollRect/" + title, "loopScrollRect");
        Tap("loopScrollRect/" + title);
        Wait(0.5);
    }
    // Taps it, and sees the rewards come and go.
    void Take(const std::string& button) {
        Tap(button);
        WaitUntil(UIManager::IsShowingRewards, "the rewards of " + button);
        WaitUntil([] { return !UIManager::IsShowingRewards(); }, "the rewards to go");
    }
};
