#include "alliance/kingdom/PlanetBattleModel.h"
#include "rules/ItemId.h"
#include "tests/support/Crusader.h"
#include "tests/support/GameTest.h"
#include "ui/windows/UIManager.h"

namespace {

class CourtTest : public GameTest {
protected:
    static constexpr int kCity = Crusader::kKingsCity, kMarshal = 2, kFool = 8;

    CourtTest() {
        lord.Start();
        lord.BecomeKing([] { EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_FightingOutpost); });
    }

    bool IsLive(std::string_view button) { return Find(button)->GetComponent<Button>()->IsInteractable(); }
    void OpenBoard() { lord.Open(kCity, "MapButton.Offices", UIName::UI_PublicOffice); }
    void OpenRights() { lord.Open(kCity, "MapButton.Rights", UIName::UI_KingsRight); }

    int Appoint(int office, int64_t uid) {
        return Ask(RouteName::AppointCastleOffice, Msg::AppointCastleOffice{kCity, office, uid}).errorCode;
    }
    int Dismiss(int office) {
        return Ask(RouteName::CancelCastleOffice, Msg::CancelCastleOffice{kCity, office}).errorCode;
    }
    int Grant(int gift, int64_t uid) { return Ask(RouteName::GrantGift, Msg::GrantGift{gift, uid}).errorCode; }
    int Fly(int flag) { return Ask(RouteName::SetCastleFlag, Msg::SetCastleFlag{flag}).errorCode; }

    // Orla is king, and the player her marshal.
    void Abdicate() {
        Change([this](server::Player& player) {
            server::Kingdom::Of(player.world).court = {{CastleRules::kKingsOffice, lord.ally}, {kMarshal, player.uid}};
        });
    }

    Crusader lord{*this};
};

TEST_F(CourtTest, AStrangerIsFoundAppointedAndDismissed) {
    OpenBoard();
    Tap("Court Jester");
    Tap("Appoint someone else");
    Type("searchField", "Orla");
    Tap("Search");
    WaitUntilGone("appointButton#2");
    Tap("appointButton");
    Tap("confirm");
    WaitForWindow(UIName::UI_PublicOfficeAppointOther);
    EXPECT_FALSE(IsLive("appointButton"));

    Type("searchField", "");
    Tap("Search");
    Tap("appointButton#3");
    WaitFor("Somebody already holds this office.");
    EXPECT_EQ(CountSent(RouteName::AppointCastleOffice), 1);

    Back();
    Tap("Court Jester");
    WaitFor("Nobody enjoys holding this title.");
    Tap("Dismiss");
    WaitFor("Appoint a member");
    Back();
    EXPECT_FALSE(Sees("Orla"));
}

TEST_F(CourtTest, WhatIsRefusedIsNotShownAsDone) {
    ExpectError("error code");
    const int noRight = server::Refusal("ErrorCode_NoRight").code;
    ASSERT_EQ(Appoint(kFool, lord.ally), 0);
    OpenBoard();
    Tap("Court Jester");
    RefuseNext(RouteName::CancelCastleOffice, noRight);
    Tap("Dismiss");
    Wait(0.5);
    EXPECT_TRUE(Model<PlanetBattleModel>()->GetCastleOffice(kFool));
    EXPECT_FALSE(Sees("The office is free again."));
    Tap("Dismiss");
    WaitFor("The office is free again.");

    Tap("Appoint a member");
    Tap("appointButton");
    RefuseNext(RouteName::AppointCastleOffice, noRight);
    Tap("confirm");
    Wait(0.5);
    EXPECT_FALSE(Sees("The office has been filled."));
    EXPECT_EQ(TopWindow(), UIName::UI_OfficeConfirm);
}

TEST_F(CourtTest, OnASlowLineADoubleTapCountsOnce) {
    DelayServer(1);
    const auto tapTwice = [this](const char* button) {
        TapTwice(button);
        Wait(4);
    };
    OpenRights();
    Tap("grantButton");
    Wait(3);
    tapTwice("appointButton#2");
    EXPECT_EQ(CountSent(RouteName::GrantGift), 1);
    EXPECT_THAT(Model<PlanetBattleModel>()->xxx1(ItemId::HeroesBox),
                testing::Optional(testing::ElementsAre(lord.ally)));

    OpenBoard();
    Wait(3);
    Tap("Court Jester");
    Tap("Appoint a member");
    Wait(3);
    Tap("appointButton");
    tapTwice("confirm");
    EXPECT_EQ(CountSent(RouteName::AppointCastleOffice), 1);
    Back();
    Tap("Court Jester");
    tapTwice("Dismiss");
    EXPECT_EQ(CountSent(RouteName::CancelCastleOffice), 1);
}

TEST_F(CourtTest, OthersOnlyLookAtTheBoard) {
    Abdicate();
    OpenBoard();
    Tap("Marshal");
    WaitForWindow(UIName::UI_OfficeDetail);
    EXPECT_FALSE(IsLive("greenButton")) << "the player's own profile";
    EXPECT_FALSE(Sees("orangeButton"));
    Back();
    Tap("Steward");
    WaitFor("Only the king can fill offices.");
    EXPECT_FALSE(Sees("greenButton"));
    Back();
    Tap("King");
    Tap("Profile");
    WaitForWindow(UIName::UI_OtherPlayerInfo_win);
}

TEST_F(CourtTest, TheServerChecksEveryOrder) {
    int64_t stranger = 0;
    Change([&](server::Player& player) { stranger = MapSetup::PutStranger(player, 0); });
    const auto expect = [](int code, const std::string& refusal) {
        EXPECT_EQ(code, refusal.empty() ? 0 : server::Refusal("ErrorCode_" + refusal).code) << refusal;
    };
    expect(Appoint(CastleRules::kKingsOffice, lord.ally), "NoSuchThing");
    expect(Appoint(99, lord.ally), "NoSuchThing");
    expect(Appoint(kMarshal, 987654), "NoSuchPlayer");
    expect(Appoint(kMarshal, Uid()), "AlreadyDone");
    expect(Appoint(kMarshal, lord.ally), "");
    expect(Appoint(kMarshal, stranger), "AlreadyDone");
    expect(Appoint(kFool, lord.ally), "AlreadyDone");
    expect(Dismiss(CastleRules::kKingsOffice), "NoSuchThing");
    expect(Grant(1, lord.ally), "NoSuchThing");
    expect(Grant(ItemId::HeroesBox, stranger), "NotInAlliance");
    expect(Grant(ItemId::HeroesBox, lord.ally), "");
    expect(Grant(ItemId::HeroesBox, lord.ally), "AlreadyDone");
    expect(Fly(99), "NoSuchThing");
    expect(Fly(2), "");
    expect(Fly(3), "AlreadyDone");
    Change([](server::Player& player) { EXPECT_EQ(player.world.Get<Msg::CastleProtectorRightInfo>(0).flagId, 2); });
    Abdicate();
    for (const int code : {Appoint(kFool, stranger), Dismiss(kMarshal), Grant(ItemId::HeroesBox, Uid()), Fly(3)})
        expect(code, "NoRight");
}

TEST_F(CourtTest, TheLastGiftComesByMailAndEndsItsKind) {
    Change([](server::Player& player) {
        for (const auto& gift : player.world.Get<Msg::CastleProtectorRightInfo>(0).gift) gift->count = 1;
    });
    OpenRights();
    Tap("grantButton");
    Tap("appointButton");
    WaitFor("Left: 0");
    EXPECT_EQ(Sent<Msg::GrantGift>(RouteName::GrantGift).at(0)->id, ItemId::HeroesBox) << "the lowest id stands first";
    EXPECT_FALSE(IsLive("appointButton"));
    EXPECT_EQ(Grant(ItemId::HeroesBox, lord.ally), server::Refusal("ErrorCode_NoItem").code);
    Back();
    WaitFor("All handed out");
    EXPECT_FALSE(IsLive("grantButton"));
    EXPECT_TRUE(IsLive("grantButton#2"));

    BackToMainScreen();
    Tap(Word("UI.MainMail"));
    Tap(Word("Mail.Tab2"));
    WaitFor("The lord's gift");
    ScrollTo("scrollView/A new king", "Mail(Clone)/scrollView");
}

TEST_F(CourtTest, TheFlagThatFliesIsChosenWhenThePageOpens) {
    OpenRights();
    Tap("Flag");
    WaitFor("Sun");
    EXPECT_TRUE(IsLive("confirmButton"));
    Tap("ChooseFlag_cell(Clone)#5");
    EXPECT_FALSE(Sees("Select#2"));
    Tap("Fly this flag");
    Tap(Word("Btn.Confirm"));
    OpenRights();
    Tap("Flag");
    WaitFor("Comet");
    EXPECT_FALSE(IsLive("confirmButton"));
    Model<PlanetBattleModel>()->SetCastleFlag(5);
    Settle();
    EXPECT_EQ(CountSent(RouteName::SetCastleFlag), 1);
}

}  // namespace
