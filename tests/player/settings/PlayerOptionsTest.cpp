#include "alliance/members/AllianceModel.h"
#include "city/scene/CityManager.h"
#include "engine/render/Quality.h"
#include "gds/LeagueLanguage.h"
#include "player/settings/LanguageSetUI.h"
#include "protocol/RouteName.h"
#include "tests/support/GameTest.h"
#include "tests/support/WarPlayer.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

using PlayerOptionsTest = GameTest;

TEST_F(PlayerOptionsTest, TheServerLearnsOfHiddenGiftsHoweverTheWindowIsClosed) {
    Start();
    Tap("portrait");
    Tap(Word("Btn.Settings"));
    Tap("General");
    Tap("CommonSetting_win(Clone)/close");
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::SetPlayerInfo), 1) << "also when nothing has changed";
    for (const bool isByKey : {true, false}) {
        Tap("General");
        Tap(Word("UI.HideAllianceGift"));
        isByKey ? Back() : Tap("CommonSetting_win(Clone)/close");
        Wait(1);
        EXPECT_EQ(OnServer<Msg::PlayerInfo>().hideAllianceGift, isByKey);
    }
    EXPECT_EQ(CountSent(RouteName::SetPlayerInfo), 3);
}

TEST_F(PlayerOptionsTest, TheBackKeyKeepsTheChosenNotifications) {
    Start();
    Tap("portrait");
    Tap(Word("Btn.Settings"));
    const auto chosen = [&] { return UIManager::GetCurrentUI()->Owner().FindInside("sleep")->GetComponent<Toggle>(); };
    for (const bool isQuietAtNight : {false, true}) {  // a new player begins with quiet nights
        Tap("Notifications");
        WaitForWindow(UIName::UI_NoticeSetting_win);
        EXPECT_NE(chosen()->IsOn(), isQuietAtNight);
        Tap("sleep");
        EXPECT_EQ(chosen()->IsOn(), isQuietAtNight);
        Back();
    }
}

TEST_F(PlayerOptionsTest, OneTickStandsForAllMessages) {
    Start();
    Tap("portrait");
    Tap(Word("Btn.Settings"));
    Tap("Notifications");
    WaitForWindow(UIName::UI_NoticeSetting_win);
    EXPECT_TRUE(Sees("all"));
    for (const bool areOn : {true, false, true}) {
        Tap(Word("NoticeSetting.All"));
        EXPECT_EQ(Sees("all"), areOn);
        EXPECT_EQ(Find("back_15")->GetComponent<Toggle>()->IsOn(), areOn);
    }
    Tap("buildComp_2");
    EXPECT_FALSE(Sees("all"));
}

TEST_F(PlayerOptionsTest, TheChosenNotificationsReachTheServerAfterALostConnection) {
    Start();
    Tap("portrait");
    Tap(Word("Btn.Settings"));
    StopServer();
    WaitUntil([] { return !OvrenNetworkManager::Instance()->IsNetWork(); }, "the end of the line");
    Tap("Notifications");
    WaitForWindow(UIName::UI_NoticeSetting_win);
    Back();
    StartServer();
    WaitUntilOnline();
    Wait(1);
    EXPECT_TRUE(OnServer<Msg::FMCPushSwitch>().set);
}

TEST_F(PlayerOptionsTest, AMemberSeesHisAllianceAndItsLeaderChoosesItsLanguage) {
    WarPlayer(*this).Enlist(/*position=*/4);
    Start();
    const auto alliance = Model<AllianceModel>()->GetAllianceInfo();
    Tap("options");
    WaitForWindow(UIName::UI_Option);
    EXPECT_EQ(TextOf("AllianceName"), alliance->name);
    EXPECT_EQ(TextOf("AlliancePos"), Word("AllianceCommander.R5"));
    BackToMainScreen();

    const auto languages = LeagueLanguageManager::Instance()->GetAllDataDict();
    const auto other =
        std::ranges::find_if(languages, [&](const auto& row) { return row.first != alliance->language; });
    const auto open = [&] {
        UIManager::OpenMenuUI(UIName::UI_LanguageSetting_win, {LanguageSetType::AllianceLanguageSet});
        WaitForWindow(UIName::UI_LanguageSetting_win);
    };
    open();
    Tap("Save");
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::SetAllianceLanguage), 0) << "it speaks that one already";
    open();
    Tap(Word(other->second->GetName()));
    Tap("Save");
    Wait(1);
    EXPECT_EQ(Model<AllianceModel>()->GetAllianceInfo()->language, other->first);
    EXPECT_EQ(TopWindow(), UIName::UI_City);
}

TEST_F(PlayerOptionsTest, AnotherPictureQualityLoadsTheCityAnew) {
    Start();
    const auto open = [&] {
        Tap("portrait");
        Tap(Word("Btn.Settings"));
        Tap(Word("UI.ImageQuality"));
        WaitForWindow(UIName::UI_FrameQualitySetting_win);
    };
    const Handle before(CityManager::GetInstance());
    open();
    Tap("ovrenButton");
    Wait(1);
    EXPECT_TRUE(before) << "nothing has changed";
    BackToMainScreen();
    open();
    Tap(Word("UI.ImageQuality.0"));
    Tap("ovrenButton");
    WaitForWindow(UIName::UI_City);
    EXPECT_FALSE(before);
    EXPECT_EQ(Quality::Level(), 0);
}

}  // namespace
