#include "app/App.h"
#include "core/OvrenUtils.h"
#include "engine/content/Scenes.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "platform/LocalPlatform.h"
#include "platform/OvrenAppsFlyerManager.h"
#include "platform/OvrenSDKListiner.h"
#include "platform/PluginManager.h"
#include "platform/SDKManager.h"
#include "platform/TranslateManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"

namespace {

using testing::HasSubstr;
using testing::Not;

class PlatformTest : public GameTest {
protected:
    void OpenAccount() {
        Tap("portrait");
        Tap("Account");
        WaitForWindow(UIName::UI_AccountInfo);
    }
    void ComeBack() {
        WaitUntil([] { return App::GetGameMode() == GameMode::StartLoading; }, "the loading screen");
        ReachCity();
        BackToMainScreen();
    }
    void Say(const std::string& text) {
        Device::AnswerFromNative(OvrenSDKListiner::kObject, "AndroidMsg", text);
        Step(2);
    }
    static void ListenTo(const std::string& func) { SceneObject::FindComponent<OvrenSDKListiner>()->Register(func); }
    static std::string Journal() { return Files::ReadText(LocalPlatform::JournalFile()); }
    static int64_t PlayerId() { return Model<PlayerInfoModel>()->GetPlayerInfo()->uid; }
};

// An account can be worth months of play.
TEST(LocalPlatformTest, ADamagedFileCostsNoAccount) {
    const std::string folder = fmt::format("{}karnvelde-account-{}", testing::TempDir(), getpid());
    const std::string secret = folder + "/data/platform/secret";
    const auto account = [&] {
        const Engine engine;
        Files::SetDeviceFolder(folder);
        return LocalPlatform::Current().Account();
    };
    const auto first = account();
    const std::string whole = Files::ReadText(secret);
    std::string changed = whole;
    changed[10] = changed[10] == 'a' ? 'b' : 'a';
    for (const std::string& file : {secret, secret + ".copy"})
        for (const std::string& content : {std::string(), whole.substr(0, 40), changed}) {
            Files::Write(file, content);
            EXPECT_EQ(account(), first) << content;
            EXPECT_EQ(Files::ReadText(file), whole);
        }
    Files::Delete(secret + ".copy");
    Files::Write(secret, whole.substr(0, 64));  // as the game kept it before
    EXPECT_EQ(account(), first);

    const auto without = [&] {
        for (const std::string& file : {secret, secret + ".copy"}) Files::Write(file, "");
        return account();
    };
    EXPECT_NE(without(), without()) << "other devices would have it, too";
    Files::Delete(folder);
}

TEST_F(PlatformTest, APlayerChangesToAnotherAccountAndBack) {
    Start();
    const int64_t first = PlayerId();
    OpenAccount();
    Tap("Switch account");
    WaitFor(Word("Tips.OtherAccount"));
    Tap("Cancel");
    Wait(1);
    EXPECT_EQ(PlayerId(), first);
    Tap("Switch account");
    Tap("Confirm");
    patience = 60;
    WaitUntil([] { return Scenes::Current().ActiveName() == "OpeningAnimation"; }, "a new player's opening");
    const int64_t second = PlayerId();
    EXPECT_NE(second, first);

    Restart();  // now the player has finished the tutorial
    EXPECT_EQ(PlayerId(), second);
    OpenAccount();
    Tap("Switch account");
    Tap("Confirm");
    ComeBack();
    EXPECT_EQ(PlayerId(), first);
}

TEST_F(PlatformTest, SigningOutAsksFirstAndALoginThatIsTurnedDownIsOfferedAgain) {
    Start();
    OpenAccount();
    Tap(Word("Account.SignOut"));
    WaitFor(Word("Tips.Restarttips4"));
    Tap("Cancel");
    Wait(1);
    EXPECT_THAT(Journal(), Not(HasSubstr(R"({"funcType":2})")));
    LocalPlatform::Current().loginsToCancel = 2;
    Tap(Word("Account.SignOut"));
    Tap("Confirm");
    ComeBack();
    EXPECT_EQ(LocalPlatform::Current().loginsToCancel, 0);
    EXPECT_THAT(Journal(), HasSubstr(R"({"funcType":2})"));
}

TEST_F(PlatformTest, WhatIsMalformedOrUnknownChangesNothingAndNoSecretIsLogged) {
    Start();
    const std::string token = SDKManager::Instance().GetCheckQkInfo.qkToken;
    for (const char* error : {"empty message", "malformed message", "nobody listens"}) ExpectError(error);
    for (const char* text : {"", "null", R"({"token":"s3cret" x)", R"({"token":"s3cret"})",
                             R"({"func":"OnQKLoginFinished","uid":"other","token":"s3cret"})",
                             R"({"func":"loginResult","type":0,"cid":"c","token":"s3cret","gamechannel":"g"})"})
        Say(text);
    EXPECT_EQ(SDKManager::Instance().GetCheckQkInfo.qkToken, token);
    EXPECT_EQ(SDKManager::Instance().GetCheckInfo.cid, "");
    EXPECT_THAT(LastLog(), Not(HasSubstr("s3cret")));
    EXPECT_THAT(Journal(), Not(HasSubstr(token)));
}

TEST_F(PlatformTest, ThePublishersCallbacksWorkOnceTheyAreListenedTo) {
    Start();
    for (const char* func : {"AccountInfo", "ErrorMsg", "FCMessagingToken", "loginResult"}) ListenTo(func);
    OpenAccount();
    Say(R"({"func":"AccountInfo","email":"ada@karnvelde.example","google":null})");
    WaitFor("ada@karnvelde.example");
    EXPECT_TRUE(Sees("Link#2") && !Sees("Link#3"));
    Say(R"({"func":"ErrorMsg","errorMsg":"cancle","errorType":"0"})");
    EXPECT_THAT(Describe(), HasSubstr(Word("ErrorCode_UnknownError")));
    EXPECT_EQ(CountSent(RouteName::RegisterFireBaseToken), 0);
    Say(R"({"func":"FCMessagingToken","token":"here"})");
    Say(R"({"func":"loginResult","type":1,"cid":"c7","token":"t","gamechannel":"g"})");
    ComeBack();
    EXPECT_EQ(Preferences::GetText("OvrenKarnveldeCid"), "c7");
    EXPECT_EQ(OnServer<Msg::RegisterFireBaseToken>().token, "here");
}

TEST_F(PlatformTest, TheLaunchIsCountedAndTheServersEventIsConfirmedOnlyWhenItIs) {
    Start();
    for (const char* event : {"app_open", "sdk_start", "af_login", "ld100100", "ld100160", "VIP0"})
        EXPECT_THAT(Journal(), HasSubstr(event));
    EXPECT_NE(OnServer<Msg::AppsflyerId>().flyerId, "");
    for (const bool isOpen : {true, false}) {
        OvrenAppsFlyerManager::Instance()->isOpen = isOpen;
        Push(Msg::AfServerEvent{.eventName = "first_week", .eventTime = "77"});
        Wait(0.5);
        EXPECT_EQ(CountSent(RouteName::OnSendAfServerEvent), 1);
    }
    EXPECT_THAT(Journal(), HasSubstr(R"("event":"first_week","values":{"time":"77"})"));
}

TEST_F(PlatformTest, TheHelpDeskLearnsWhichPlayerAsks) {
    Start();
    Tap("portrait");
    const std::string profile = TopWindow();
    Tap("Help");
    WaitFor(Word("Support.Question1"));
    const Json asked = LocalPlatform::Current().Heard("HelpDesk").back();
    EXPECT_EQ(asked["configuration"]["issue-metadata"]["UserID"].AsInteger(), PlayerId());
    Press("Escape");
    WaitUntilGone(Word("Support.Question1"));
    Wait(0.5);
    EXPECT_EQ(TopWindow(), profile);
}

TEST_F(PlatformTest, TheDeviceTellsOfWorkThatEndsWhileThePlayerIsAway) {
    Start();
    const int now = static_cast<int>(OvrenUtils::GetCurrentSeverTime());
    Msg::BuffList shields;
    for (const auto& [id, left] : {std::pair(99, 300), {1, 17 * 3600}})
        shields.buffList.push_back(MakeRef<Msg::Buff>(Msg::Buff{id, now, now + left}));
    Push(shields);
    ASSERT_LT(Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = 1}).errorCode, 1);
    Preferences::SetText("OvrenLocalNotifitionSleep", "");
    const auto whileAway = [] {
        Engine::Current().Pause(true);
        std::map<std::string, double> delays;
        for (const Notification& each : Device::Current().Scheduled()) delays[each.title] = each.delay;
        Engine::Current().Pause(false);
        EXPECT_TRUE(Device::Current().Scheduled().empty());
        return delays;
    };
    const std::string built = Word("PushNotificationTitle2"), shield = Word("PushNotificationTitle12"),
                      gift = Word("PushNotificationTitle19");
    auto delays = whileAway();
    EXPECT_GT(delays[built], 0);
    EXPECT_GT(delays[gift], 0);
    EXPECT_NEAR(delays[shield], 17 * 3600 - 600, 5);

    Preferences::SetText("buildComp", "off");
    Preferences::SetText("OvrenLocalNotifitionSleep", "off");  // the shield fades at two, the gift comes at midnight
    delays = whileAway();
    for (const std::string& title : {built, shield, gift}) EXPECT_FALSE(delays.contains(title)) << title;
}

TEST_F(PlatformTest, TheServiceTranslatesOnlyWhatItKnows) {
    Start();
    const auto manager = TranslateManager::Instance();
    manager->StartRoutine(manager->InitTkk());
    WaitUntil([&] { return manager->lastTkkTime > 0; }, "the seed");
    for (const auto& [text, meaning] : {std::pair("تغيير الحساب", "Switch account"), {"a&b #c=d", ""}}) {
        std::optional<std::string> translation;
        manager->Translate(text, [&](const std::string& given) { translation = given; });
        WaitUntil([&] { return translation.has_value(); }, "the translation");
        EXPECT_EQ(translation, meaning);
    }
}

TEST_F(PlatformTest, LanguageAndCountryAreReadOffTheDevice) {
    for (const auto& [device, language, country] : {std::tuple("zh_TW", "zh_hant", "tw"),
                                                    {"zh_CN", "zh_hans", "cn"},
                                                    {"zh_SG", "zh_sg", "sg"},
                                                    {"en_GB", "en", "gb"},
                                                    {"ar", "ar", "ar"}}) {
        Device::Current().facts.language = device;
        EXPECT_EQ(PluginManager::GetLanguage(), language);
        EXPECT_EQ(PluginManager::GetCountry(), country);
    }
}

}  // namespace
