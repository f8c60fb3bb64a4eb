/*
 * Presses and releases Escape in simulated frames of 0.02 seconds and looks whether the panel that
 * asks is open.
 */
#include <gtest/gtest.h>

#include "app/App.h"
#include "content/LoadingErrorPanel.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace {

// Tests of the back key before there are windows: it then asks whether to end the game.
class BackKeyTest : public testing::Test {
protected:
    BackKeyTest() {
        Clock::SetManual(1000);
        SceneObject::Create("App")->AddComponent<App>();
        Pass(1);
    }
    void Pass(double seconds) {
        // The margin absorbs rounding: 0.1 gives five frames, not a sixth for a tiny remainder.
        for (; seconds > 0.001; seconds -= 0.02) engine.Frame(0.02);
    }
    void Press(double seconds) {
        Input::Current().PutKey("Escape", true);
        Pass(seconds);
        Input::Current().PutKey("Escape", false);
        // One frame more, so that the release is noticed before the next press.
        Pass(0.02);
    }

    Engine engine;
};

TEST_F(BackKeyTest, APressCountsOnceHoweverLongItLasts) {
    for (const double seconds : {0.04, 0.16, 2.0}) {
        Press(seconds);
        EXPECT_TRUE(LoadingErrorPanel::IsActive()) << seconds;
        LoadingErrorPanel::Close();
        // The key is up by now, so a panel here would come from the same press.
        Pass(0.6);
        EXPECT_FALSE(LoadingErrorPanel::IsActive()) << seconds;
    }
}

TEST_F(BackKeyTest, ADoublePressCountsOnce) {
    Press(0.1);
    LoadingErrorPanel::Close();
    // With the frame after the release, the second press follows 0.1 seconds after the first.
    Pass(0.08);
    Press(0.1);
    EXPECT_FALSE(LoadingErrorPanel::IsActive());
}

}  // namespace
