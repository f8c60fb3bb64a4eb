/*
 * Reads and writes settings as different players and on different days, to show what belongs to an
 * account, what belongs to the device, and what is told again the next day. LogIn hands a message
 * to the registered model, and the settings that follow use that player's uid and server in their
 * keys. Days pass only when a test advances the manual clock.
 */
#include <gtest/gtest.h>

#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/Engine.h"
#include "engine/device/Preferences.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

namespace {

class PlayerPreferenceTest : public testing::Test {
protected:
    PlayerPreferenceTest() {
        Clock::SetManual(1'700'000'000);
        OvrenUtils::serverTimeOffset = 0;
        // The model is registered before LogIn, so the account can be looked up through the
        // manager by the time settings are used.
        ModelManager::GetInstance().RegisterModel(model_);
        LogIn(42, 7);
    }
    // The manager isn't owned by the fixture, so it must let go of the model before the fixture's
    // members are destroyed.
    ~PlayerPreferenceTest() override { ModelManager::GetInstance().UnRegisterModel(); }

    void LogIn(int64_t uid, int server) {
        const auto player = MakeRef<Msg::PlayerInfo>();
        player->uid = uid;
        player->originalServerId = server;
        model_->ReceivePlayerInfoMessage(player);
    }
    static constexpr double kDay = 86400;

    Engine engine;

private:
    Ref<PlayerInfoModel> model_ = MakeRef<PlayerInfoModel>();
};

TEST_F(PlayerPreferenceTest, AccountsOnOneDeviceKeepTheirOwnSettings) {
    PlayerPreferenceData::IsSystemMusic.Set(false);
    PlayerPreferenceData::SystemMusic.Set(80);
    PlayerPreferenceData::GetImageQuality.Set(2);
    PlayerPreferenceData::SetAllianceWarehousePosInts({3, 1});
    EXPECT_EQ(Preferences::GetFloat("42_OriginServerId_7_SystemMusic"), 80);

    LogIn(43, 7);
    EXPECT_TRUE(PlayerPreferenceData::IsSystemMusic.Get());
    // A new account starts with the defaults, here 50. The image quality below is still 2 because
    // it is kept for the device.
    EXPECT_EQ(PlayerPreferenceData::SystemMusic.Get(), 50);
    EXPECT_EQ(PlayerPreferenceData::GetImageQuality.Get(), 2);
    EXPECT_EQ(PlayerPreferenceData::GetAllianceWarehousePosInts(), (std::vector{0, 1, 2, 3, 4}));

    LogIn(42, 7);
    EXPECT_FALSE(PlayerPreferenceData::IsSystemMusic.Get());
    EXPECT_EQ(PlayerPreferenceData::GetAllianceWarehousePosInts(), (std::vector{3, 1}));
}

TEST_F(PlayerPreferenceTest, GrowthIsToldOnce) {
    // The first 64-bit value is only remembered. A fall to 90 is stored without being told, so the
    // next growth counts from there: 5000000000 - 90.
    EXPECT_EQ(PlayerPreferenceData::CheckNeedShowValueUp(int64_t{100}, "power"), 0);
    EXPECT_EQ(PlayerPreferenceData::CheckNeedShowValueUp(int64_t{150}, "power"), 50);
    EXPECT_EQ(PlayerPreferenceData::CheckNeedShowValueUp(int64_t{90}, "power"), 0);
    EXPECT_EQ(PlayerPreferenceData::CheckNeedShowValueUp(5'000'000'000, "power"), 4'999'999'910);
    // The call with a plain int differs: a first value counts as growth from 0.
    EXPECT_EQ(PlayerPreferenceData::CheckNeedShowValueUp(100, "level"), 100);

    PlayerPreferenceData::SaveStringToPref("TeamInfoForFight_1", "12__7");
    // A team has five slots. The empty part between the underscores and the absent ones at the end
    // read as -1.
    EXPECT_EQ(PlayerPreferenceData::GetTeamInfo(1), (std::array{12, -1, 7, -1, -1}));
    // Six members are too many. The stored team is then removed rather than cut to five or left as
    // it was.
    PlayerPreferenceData::SetTeamInfoList({1, 2, 3, 4, 5, 6}, 1);
    EXPECT_EQ(PlayerPreferenceData::GetTeamInfo(1)[0], -1);
    EXPECT_FALSE(PlayerPreferenceData::HasKey("TeamInfoForFight_1"));
    // An empty list is saved as the default order, with an underscore after each number.
    PlayerPreferenceData::SetAllianceWarehousePosInts({});
    EXPECT_EQ(PlayerPreferenceData::GetStringFromPref("AllianceWarehouse"), "0_1_2_3_4_");
}

TEST_F(PlayerPreferenceTest, HintsComeAtMostOnceADay) {
    EXPECT_TRUE(PlayerPreferenceData::CanShowUpStarTips(5, 3));
    // One hint has been shown for 5 today, so a new second number must wait, while 6 has a day of
    // its own.
    EXPECT_FALSE(PlayerPreferenceData::CanShowUpStarTips(5, 4));
    EXPECT_TRUE(PlayerPreferenceData::CanShowUpStarTips(6, 3));
    Clock::Advance(kDay);
    // A pair that was shown once stays used up. The refused 5 and 4 were not recorded, so they can
    // still come today.
    EXPECT_FALSE(PlayerPreferenceData::CanShowUpStarTips(5, 3));
    EXPECT_TRUE(PlayerPreferenceData::CanShowUpStarTips(5, 4));

    // The first day allows three openings and later days one, until RemoveFirstJoin ends them for
    // good.
    for (const bool isFirstThree : {true, true, true, false})
        EXPECT_EQ(PlayerPreferenceData::IsOpenFirstJoinAlliance(), isFirstThree);
    Clock::Advance(kDay);
    EXPECT_TRUE(PlayerPreferenceData::IsOpenFirstJoinAlliance());
    EXPECT_FALSE(PlayerPreferenceData::IsOpenFirstJoinAlliance());
    PlayerPreferenceData::RemoveFirstJoin(true);
    Clock::Advance(kDay);
    EXPECT_FALSE(PlayerPreferenceData::IsOpenFirstJoinAlliance());

    // A stored text that can't be read counts as not seen yet, so the activity still opens.
    PlayerPreferenceData::SaveStringToPref("SkinActivity9", "broken_");
    EXPECT_TRUE(PlayerPreferenceData::IsOpenKeySkinActivity(9));
    PlayerPreferenceData::SaveSkinActivity(9);
    EXPECT_FALSE(PlayerPreferenceData::IsOpenKeySkinActivity(9));
}

}  // namespace
