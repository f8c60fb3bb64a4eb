/*
 * Checks what the player's model derives from incoming records: growth of power, new levels,
 * waiting guides and the choice of tutorial. Receive plays the server's part, and two listeners in
 * the fixture record the events that follow. Several tests depend on the sequence of records, as
 * the model compares a new one with what came before.
 */
#include "player/PlayerInfoModel.h"

#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Preferences.h"
#include "net/ModelManager.h"
#include "ui/tests/WindowTest.h"

BIND(TestWindow)

namespace {

constexpr int64_t kUid = 1234;

class PlayerInfoModelTest : public WindowTest {
protected:
    PlayerInfoModelTest() {
        model = MakeRef<PlayerInfoModel>();
        ModelManager::GetInstance().RegisterModel(model);
        App::SetGameMode(GameMode::City);
        // Counts the announcements of changed power; the second listener keeps the growth that is
        // announced while the player draws.
        OvrenEventManager::RegisterMessage(EventName::ChangePower,
                                           {manager.Get(), [this](const Value&) { ++powerEvents; }});
        OvrenEventManager::RegisterMessage(
            EventName::Refresh_PowerUpWhenDrawing,
            {manager.Get(), [this](const Value& growth) { drawnGrowth = growth.As<int64_t>(); }});
    }
    ~PlayerInfoModelTest() override { ModelManager::GetInstance().UnRegisterModel(); }

    void Receive(int level, int64_t power) {
        model->ReceivePlayerInfoMessage(MakeRef<Msg::PlayerInfo>(
            Msg::PlayerInfo{.uid = kUid, .level = level, .fteStep = -1, .FightPower = power, .originalServerId = 7}));
    }

    Ref<PlayerInfoModel> model;
    int powerEvents = 0;
    int64_t drawnGrowth = 0;
};

TEST_F(PlayerInfoModelTest, FieldsAreFoundByTheirNames) {
    Receive(5, 10);
    EXPECT_EQ(BaseModel::GetValueFromProperty("level", model->GetPlayerInfo()), Value(5));
    // `point` is a message that is absent here, and `nothing` isn't a field at all.
    for (const char* name : {"point", "nothing"})
        EXPECT_EQ(BaseModel::GetValueFromProperty(name, model->GetPlayerInfo()), Value(""));
}

TEST_F(PlayerInfoModelTest, RequestsGoWhereThePlayerIsLoggedIn) {
    EXPECT_EQ(PlayerInfoModel::GetRouteName("Enter"), "Login.Enter");
    // A static call, so the login state isn't kept in this test's model; from here on routes start
    // with "Area".
    PlayerInfoModel::SetLoginResultForAreaId(0);
    EXPECT_EQ(PlayerInfoModel::GetRouteName("Enter"), "Area.Enter");
}

TEST_F(PlayerInfoModelTest, GrowingPowerIsShownOnceAndWhereThePlayerLooks) {
    Receive(1, 500);
    EXPECT_EQ(powerEvents, 1) << "the first record is no growth";
    EXPECT_EQ(model->OldPower, 500);
    Receive(1, 400);
    // A loss is announced as well, but OldPower keeps the 500 from before it.
    EXPECT_EQ(powerEvents, 2);
    EXPECT_EQ(model->OldPower, 500);

    // The window for drawing must be open for the next growth to be announced there.
    WriteWindow("DrawCard", "TypeMenu");
    UIManager::OpenMenuUI(UIName::UI_Gacha);
    // Growth is measured from the last record, 400, and not from OldPower: 5,000,000,400 - 400 =
    // 5,000,000,000. It goes to the drawing listener, so powerEvents stays at 2.
    Receive(1, 5'000'000'400);
    EXPECT_EQ(drawnGrowth, 5'000'000'000) << "also when it is more than 32 bits hold";
    EXPECT_EQ(powerEvents, 2);
    // Even without new growth, an equal record is announced in the usual way.
    Receive(1, 5'000'000'400);
    EXPECT_EQ(powerEvents, 3);
}

TEST_F(PlayerInfoModelTest, ANewLevelIsNewUntilItHasBeenSeen) {
    Receive(3, 0);
    EXPECT_FALSE(model->IsPlayerUpgrade()) << "the first one on this device";
    Receive(5, 0);
    EXPECT_TRUE(model->IsPlayerUpgrade());
    // Marks level 5 as seen, after which it is no longer new.
    model->UpdatePlayerLevel();
    EXPECT_FALSE(model->IsPlayerUpgrade());
}

TEST_F(PlayerInfoModelTest, WhatWaitsComesNewestFirstAndAShipLevelOnce) {
    const UpgradeBuildingTipsEntity ship{.data = 1, .buildingLevel = 4}, higher{.data = 1, .buildingLevel = 5};
    // The second `ship` equals the first and is dropped, so levels 4 and 5 are left. The two
    // player levels added next are both kept, which makes four entries to take out, last one
    // first.
    for (const auto& entry : {ship, higher, ship}) model->AddGuideToStack(entry);
    for (int i = 0; i < 2; ++i) model->AddGuideToStack(UpgradeBuildingTipsEntity{.isPlayerLevel = true});
    EXPECT_TRUE(model->StartStackGuide().As<UpgradeBuildingTipsEntity>().isPlayerLevel);
    EXPECT_TRUE(model->StartStackGuide().As<UpgradeBuildingTipsEntity>().isPlayerLevel);
    EXPECT_EQ(model->StartStackGuide().As<UpgradeBuildingTipsEntity>().buildingLevel, 5);
    EXPECT_EQ(model->StartStackGuide().As<UpgradeBuildingTipsEntity>().buildingLevel, 4);
    // An empty stack yields an empty value.
    EXPECT_FALSE(model->StartStackGuide());
}

TEST_F(PlayerInfoModelTest, ThePlayerIsAskedForAnOpinionOnceAMonth) {
    Receive(1, 0);
    const std::string key = "RateNotice" + std::to_string(kUid);
    // Takes the entry out again, so that a question from one check can't be mistaken for that of
    // the next.
    const auto isAsked = [&] {
        model->CheckRateNotice();
        return model->StartStackGuide().Is<RateNoticeEntity>();
    };
    EXPECT_TRUE(isAsked());
    // Thirty days are 2,592,000 seconds. The stored time is just too recent for the first check,
    // and the wait of 1.5 seconds completes the month.
    Preferences::SetText(key, std::to_string(1'700'000'001 - 30 * 24 * 3600));
    EXPECT_FALSE(isAsked());
    Wait(1.5);
    EXPECT_TRUE(isAsked());
    // A stored text that is no number means that the player isn't asked.
    Preferences::SetText(key, "yesterday");
    EXPECT_FALSE(isAsked());
}

TEST_F(PlayerInfoModelTest, HalfOfThePlayersGetTheOtherTutorial) {
    // Each case is version, uid and expected type. Uid 3 gets 0 in version 0 but 1 in version 2,
    // where its neighbour 4 gets 0, so version and uid both count.
    for (const auto& [version, uid, type] : {std::tuple(0, 3, 0), {1, 2, 1}, {2, 3, 1}, {2, 4, 0}}) {
        model->SetGuideTestType(version, uid);
        EXPECT_EQ(model->GuideTestType(), type) << version << " " << uid;
    }
}

}  // namespace
