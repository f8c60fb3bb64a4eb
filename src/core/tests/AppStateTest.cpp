/*
 * Checks the resolution that results from fitting the design size to wider and narrower screens.
 * The tests read it from Quality, and TearDown resets the shared sizes so that no test starts with
 * those of another.
 */
#include "core/AppState.h"

#include <gtest/gtest.h>

#include "core/PlayerPreferenceData.h"
#include "core/ZNGameState.h"
#include "engine/Engine.h"
#include "engine/device/Screen.h"
#include "engine/render/Quality.h"

namespace {

class DesignSizeTest : public testing::Test, AppState {
protected:
    void TearDown() override {
        scaleWidth = scaleHeight = 0;
        Quality::SetResolution({});
        Screen::SetSize(1280, 720);
    }
    static std::pair<int, int> Apply(int width, int height) {
        setDesignContentScale(width, height);
        return {Quality::Resolution().width, Quality::Resolution().height};
    }
};

TEST_F(DesignSizeTest, AWideScreenKeepsTheHeight) {
    Screen::SetSize(2400, 1080);
    EXPECT_NE(Apply(2400, 1080).second, 1080) << "nothing is saved that way";
    // 720 * 2400 / 1080 = 1600. The first call gives one pixel more, an equal second call the
    // exact width.
    EXPECT_EQ(Apply(1280, 720), std::pair(1601, 720));
    EXPECT_EQ(Apply(1280, 720), std::pair(1600, 720));
}

TEST_F(DesignSizeTest, ATabletKeepsTheWidth) {
    Screen::SetSize(2048, 1536);
    // 1280 * 1536 / 2048 = 960, again with one extra pixel in the width.
    EXPECT_EQ(Apply(1280, 720), std::pair(1281, 960));
}

TEST_F(DesignSizeTest, AfterAPauseOnlyTheSizeIsSetAgain) {
    Engine engine;
    Screen::SetSize(2400, 1080);
    const int before = Quality::Level();
    PlayerPreferenceData::GetImageQuality.Set(1);
    ZNGameState::SetGameQuality(/*applyAll=*/false);
    // The new preference must not reach the level without `applyAll`.
    EXPECT_EQ(Quality::Level(), before);
    EXPECT_EQ(Quality::Resolution().width, 1601);
}

}  // namespace
