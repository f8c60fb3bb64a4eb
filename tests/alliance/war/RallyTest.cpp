#include "protocol/RouteName.h"
#include "rules/ChatType.h"
#include "rules/ItemId.h"
#include "server/alliance/Alliance.h"
#include "server/social/BotPhrases.h"
#include "server/world/marches/Garrison.h"
#include "tests/support/GameTest.h"
#include "tests/support/LandPlayer.h"
#include "tests/support/WarPlayer.h"
#include "ui/text/LocalizationMgr.h"

namespace {

class RallyTest : public GameTest {
protected:
    void CallRallyOnSwarm(const char* choice = nullptr) {
        OnTheMap::TapTile(*this, war.PutSwarm());
        Tap("MapButton.Rally");
        WaitForWindow(UIName::UI_RallyTimeChoose_win);
        if (choice) Tap(choice);
        war.CallRally();
    }
    // Keeps rallies from setting out before their time is over. Bots that have joined one stay in it.
    void LetRallyWait() {
        Change([](server::Player& player) { server::QuietenNeighbours(player.world); });
    }
    void OpenOwnGarrison() {
        Model<WorldItemModel>()->GetGarrisonDetail(OnServer<Msg::PlayerInfo>().point, /*joint=*/false,
                                                   /*jUpdate=*/false);
        WaitForWindow(UIName::UI_RallyDetail);
    }
    void Confirm(const char* button) {
        Tap(button);
        Settle();
        Wait(1);
    }

    WarPlayer war{*this};
};

TEST_F(RallyTest, ThePlayerLeadsNeighboursAgainstASwarm) {
    war.Enlist();
    war.GoToMap();
    CallRallyOnSwarm("choice#2");
    EXPECT_EQ(Sent<Msg::C2SWorldMarch>(RouteName::WorldMarch).at(0)->rallyTime, 2);
    EXPECT_EQ(war.OwnMarch()->endTime - war.OwnMarch()->startTime, 1200);
    war.OpenOwnGroup();
    EXPECT_EQ(TextOf("destinationText"), "Swarm");
    EXPECT_EQ(TextOf("playerCountText"), "1/5");
    EXPECT_FALSE(Sees("speedUpButton"));
    const int asked = CountSent(RouteName::RallyDetailGet);
    Wait(30);
    EXPECT_EQ(CountSent(RouteName::RallyDetailGet), asked + 6);
    EXPECT_EQ(TextOf("playerCountText"), "4/5");
    LetRallyWait();

    TapTwice("shareButton");
    Settle();
    EXPECT_EQ(CountSent(RouteName::SendChat), 1) << "a double tap is one call";
    const auto call = Sent<Msg::SendChat>(RouteName::SendChat).at(0)->Content->RallyMsg;
    EXPECT_EQ(call->RallyType, 13);
    EXPECT_EQ(call->MarchId, war.OwnMarch()->id);
    Pass(600);
    WaitFor("readyGo");
    Confirm("opearteGo");
    EXPECT_FALSE(Sees("Withdraw"));
    Tap("Send home");
    Confirm("normalGroup");
    EXPECT_EQ(TextOf("playerCountText"), "3/5");

    war.FinishLeg();
    Wait(1);
    EXPECT_EQ(TextOf("desTipsText"), "The rally is on its way.");
    Tap("speedUpButton");
    WaitForWindow(UIName::UI_MarchSpeedUp);
    Back();
    war.FinishLeg();
    WaitUntil([] { return !UIManager::IsHasBaseUi(UIName::UI_RallyDetail); }, "the window closes");
    Pass(120);
    EXPECT_TRUE(Model<WorldItemModel>()->GetRecords().empty());
    war.OpenWars();
    Tap("history");
    WaitFor("Attack won");
}

TEST_F(RallyTest, AgainstAFortressItIsNamedAfterTheBuilding) {
    LandPlayer land(*this);
    land.Prepare();
    land.ClearGround();
    war.Enlist();
    war.GoToMap();
    land.RaiseForStranger(0, 0);
    Ask(RouteName::UseBuffItem, Msg::UseBuffItem{.itemId = ItemId::Shield8H, .count = 1, .isBuy = true});
    OnTheMap::TapTile(*this, land.At().Point());
    Tap("MapButton.Rally");
    WaitFor(Word("March.protectBrokenTips"));
    Tap("normalGroup");
    war.CallRally();
    war.OpenOwnGroup();
    EXPECT_EQ(TextOf("destinationText"), "Fortress");
    Confirm("shareButton");
    const auto call = Sent<Msg::SendChat>(RouteName::SendChat).at(0)->Content->RallyMsg;
    EXPECT_EQ(call->RallyType, 3);
    EXPECT_EQ(call->DefenceAllianceShortName, "OTH");
    Back();
    war.OpenWars();
    WaitFor("[OTH]Fortress");
    war.FinishLeg();
    war.FinishLeg();
    WaitUntilGone("[OTH]Fortress");
    Tap("history");
    WaitFor("Attack won");
}

TEST_F(RallyTest, CallingItOffTakesTheItemOrItsPrice) {
    war.Enlist();
    war.GoToMap();
    CallRallyOnSwarm();
    OnTheMap::TapTile(*this, war.PutSwarm());
    Tap("MapButton.Rally");
    WaitFor(Word("Rally.AlreadyExist"));

    GiveRiches(1000, /*diamonds=*/0);
    war.OpenOwnGroup();
    Tap("disbandButton");
    Confirm("costGroup");
    Tap("normalGroup");
    WaitForWindow(UIName::UI_Shop);
    EXPECT_EQ(CountSent(RouteName::DisbandedRally), 0);
    Back();
    war.OpenOwnGroup();

    GiveItem(ItemId::DisbandRally);
    Tap("disbandButton");
    Confirm("costGroup");
    EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_RallyDetail));
    EXPECT_TRUE(Model<WorldItemModel>()->GetRecords().empty());
}

TEST_F(RallyTest, TheMenuKeepsItsMemberWhenTheRowsChangeUnderIt) {
    war.Enlist();
    war.GoToMap();
    CallRallyOnSwarm();
    Pass(30);
    LetRallyWait();
    Pass(370);
    war.OpenOwnGroup();
    auto members = Model<WorldItemModel>()->RallyDetail->marchs;
    std::ranges::sort(members, {}, [](const auto& member) { return std::pair(member->endTime, member->uid); });
    Tap("opearteGo#2");
    const float before = Find("memOperate")->Position().y;
    Change([&](server::Player& player) {
        server::Player first(player.world, members.at(1)->uid);
        server::BringAllHome(first);
    });
    Wait(6);
    EXPECT_GT(Find("memOperate")->Position().y, before + 50) << "it follows the member's row";
    Tap("Send home");
    Confirm("normalGroup");
    EXPECT_EQ(Sent<Msg::RepatriateRally>(RouteName::RepatriateRally).at(0)->uid, members.at(2)->uid);
    Tap("opearteGo");
    Tap("titleText");
    EXPECT_FALSE(Sees("Send home"));
}

TEST_F(RallyTest, AnAllyCallsARallyForAPlayerWhoWantsToFightTogether) {
    war.Enlist();
    Start();
    const std::string answer = Word("Chat.RallyForPlayer");
    const auto countRalliesAfter = [&](const std::string& text) {
        const auto line = MakeRef<Msg::ChatContent>(Msg::ChatContent{ChatContentType::ChatNormal, text});
        EXPECT_EQ(Ask(RouteName::SendChat, Msg::SendChat{ChatChannelType::ChatTypeAlliance, line}).errorCode, 0);
        Pass(30);
        int64_t answers = 0;
        Change([&](server::Player& player) {
            const auto& lines = player.world.Read<Msg::ChatMsgs>(server::AllianceIdOf(player.world, player.uid)).Msgs;
            answers = std::ranges::count(lines, answer, [](const auto& each) { return each->content->Chars; });
        });
        return answers;
    };
    EXPECT_EQ(countRalliesAfter("Who attacks a colossus with me?"), 1);
    war.OpenWars();
    Tap("Details");
    WaitForWindow(UIName::UI_RallyDetail);
    EXPECT_TRUE(Sees("joinButton"));
    EXPECT_EQ(countRalliesAfter("Can somebody help me kill a boss?"), 1) << "the next one comes hours later";
}

TEST_F(RallyTest, AShortAnswerToTheCallToTheDailyHuntLeadsToARally) {
    war.Enlist();
    Start();
    const auto isAnsweredWith = [&](const std::string& text, const std::vector<std::string>& phrases) {
        const auto line = MakeRef<Msg::ChatContent>(Msg::ChatContent{ChatContentType::ChatNormal, text});
        EXPECT_EQ(Ask(RouteName::SendChat, Msg::SendChat{ChatChannelType::ChatTypeAlliance, line}).errorCode, 0);
        Pass(13);
        bool isAnswered = false;
        Change([&](server::Player& player) {
            const auto& lines = player.world.Read<Msg::ChatMsgs>(server::AllianceIdOf(player.world, player.uid)).Msgs;
            isAnswered = std::ranges::count(phrases, lines.back()->content->Chars) > 0;
        });
        return isAnswered;
    };
    const std::vector<std::string> waits = server::NumberedPhrases("Chat.RallyWaits{}", 3, /*isArabic=*/false);
    EXPECT_FALSE(isAnsweredWith("I'm coming!", {Word("Chat.RallyForPlayer")})) << "nobody has called yet";
    Pass(200);  // bots only call after two minutes of silence
    EXPECT_TRUE(isAnsweredWith("I'm coming!", {Word("Chat.RallyForPlayer")}));
    EXPECT_TRUE(isAnsweredWith("Where are they?", waits));
    EXPECT_TRUE(isAnsweredWith("How do I join?", waits));
    EXPECT_FALSE(isAnsweredWith("How do I change my name?", waits));
    EXPECT_FALSE(isAnsweredWith("They are coming for me!", waits)) << "this player needs soldiers";
    isAnsweredWith("My stepdad hits me", {});
    EXPECT_FALSE(isAnsweredWith("What should I do?", waits)) << "this isn't about the hunt";
}

TEST_F(RallyTest, AnAllyGuardsTheCityOfAPlayerWhoCallsForHelp) {
    war.Enlist();
    Start();
    const auto guardsAfter = [&](const Msg::ChatContent& call) {
        const Msg::SendChat request{ChatChannelType::ChatTypeAlliance, MakeRef<Msg::ChatContent>(call)};
        EXPECT_EQ(Ask(RouteName::SendChat, request).errorCode, 0);
        Pass(30 + 90);
        std::vector<bool> haveArrived;
        Change([&](server::Player& player) {
            const auto city = server::Atlas(player.world).At(server::HomeOf(player.world, player.uid)).value();
            for (const server::March* guard : server::GuardsOf(player.world, city))
                haveArrived.push_back(!guard->IsOutbound() && server::CountSoldiers({guard}) > 0);
        });
        return haveArrived;
    };
    const auto attack = MakeRef<Msg::MsgContentAllianceRally>();
    EXPECT_EQ(guardsAfter({.MsgType = ChatContentType::CallBackTeam, .RallyMsg = attack}), std::vector{true});
    EXPECT_EQ(guardsAfter({ChatContentType::ChatNormal, "Who can defend my city?"}), std::vector{true})
        << "the same soldiers still stand there";
    Change([](server::Player& player) {
        const auto& lines = player.world.Read<Msg::ChatMsgs>(server::AllianceIdOf(player.world, player.uid)).Msgs;
        EXPECT_EQ(
            std::ranges::count(lines, Word("Chat.GuardStays"), [](const auto& line) { return line->content->Chars; }),
            1);
    });
}

TEST_F(RallyTest, ThePlayerJoinsANeighboursRallyFromTheCityAndTravelsWithIt) {
    war.Enlist();
    Start();
    war.LetNeighbourRally();
    war.OpenWars();
    Tap("Details");
    WaitForWindow(UIName::UI_RallyDetail);
    EXPECT_TRUE(Sees("Power ????"));
    EXPECT_FALSE(Sees("detailGo") || Sees("opearteGo") || Sees("disbandButton"));
    Tap("joinButton");
    WaitForWindow(UIName::UI_March);
    EXPECT_FALSE(Sees("powerTipGo")) << "the odds of the player's march alone";
    war.SendTroops();
    ASSERT_EQ(war.OwnMarch()->march_type, Msg::MarchType::Union);
    Change([](server::Player& player) {
        EXPECT_TRUE(player.world.TimerEnd("AllyReacts", player.uid, server::kHelped)) << "an ally says thanks";
    });
    LetRallyWait();

    war.FinishLeg();
    war.OpenOwnGroup();
    EXPECT_EQ(TextOf("playerCountText"), "5/5");
    EXPECT_FALSE(Sees("Power ????") || Sees("joinButton"));
    Tap("opearteGo");
    EXPECT_TRUE(Sees("Withdraw"));
    EXPECT_FALSE(Sees("Speed up") || Sees("Send home"));
    Tap("memOperate/Details");
    WaitForWindow(UIName::UI_WorldGetMarch);
    Back();

    war.FinishLeg();
    ASSERT_EQ(war.OwnMarch()->march_state, Msg::MarchState::Follow);
    const int arrival = war.OwnMarch()->endTime;
    GiveItem(ItemId::SpeedUpMarch25);
    Tap("speedUpButton");
    WaitForWindow(UIName::UI_MarchSpeedUp);
    Confirm("Use");
    EXPECT_LT(war.OwnMarch()->endTime, arrival);
    Pass(3600);
    EXPECT_TRUE(Model<WorldItemModel>()->GetRecords().empty());
}

TEST_F(RallyTest, ACallInTheChatLeadsFromTheCityIntoTheRally) {
    war.Enlist();
    Start();
    war.LetNeighbourRally();
    Settle();
    Tap("chat button");
    Tap("Alliance");
    Tap("ChatShareCoordinate_cell(Clone)");
    war.SendTroops();
    EXPECT_EQ(war.OwnMarch()->march_type, Msg::MarchType::Union);
    war.FinishLeg();
    Wait(10);  // the rally sets out early, because only the player was missing
    EXPECT_EQ(war.OwnMarch()->march_state, Msg::MarchState::Follow);
}

TEST_F(RallyTest, WithAllMarchesOutACallInTheChatOffersToRecallOne) {
    war.Enlist();
    GiveBuilding(/*block=*/6, BuildType::Monastery, /*level=*/1);  // a higher one allows a second march
    war.GoToMap();
    war.Search(QuickFindType_R1);
    war.Choose("Gather");
    war.Send();
    war.FinishLeg();
    war.LetNeighbourRally();
    Restart();  // in the city, there is no list of marches
    Settle();
    Tap("chat button");
    Tap("Alliance");
    const auto join = [&] { TapTwice("ChatShareCoordinate_cell(Clone)"); };
    join();
    Tap("marchButton");
    Tap("ConfirmText");
    Settle();
    EXPECT_EQ(war.OwnMarch()->march_state, Msg::MarchState::Return);
    join();
    Tap("marchButton");
    WaitForWindow(UIName::UI_MarchSpeedUp);
    Back();
    war.FinishLeg();
    join();
    war.SendTroops();
    EXPECT_EQ(war.OwnMarch()->march_type, Msg::MarchType::Union);
}

TEST_F(RallyTest, TheHomePageOffersARallyAndThenTheGoalOfTheWeek) {
    war.Enlist();
    Start();
    war.LetNeighbourRally();
    Tap("Alliance");
    WaitForWindow(UIName::UI_Alliance);
    WaitFor("takePart/Join");
    EXPECT_NE(TextOf("goal").find("has called a rally!\nTarget: "), std::string::npos) << TextOf("goal");
    Tap("takePart");
    war.SendTroops();
    EXPECT_EQ(war.OwnMarch()->march_type, Msg::MarchType::Union);
    Tap("Alliance");
    WaitForWindow(UIName::UI_Alliance);
    Wait(1);
    Tap("takePart/Go");
    WaitFor("btnOneKey");
}

TEST_F(RallyTest, ThePlayerGuardsAnAllyAndWithdraws) {
    war.Enlist();
    Start();
    war.ThreatenAlly();
    war.OpenWars();
    Tap("Reinforce");
    war.SendTroops();
    war.OpenWars();
    Tap("Joined");
    WaitFor(Word("Garrison.AlreadyExistInTeam"));
    Tap("Details");
    WaitForWindow(UIName::UI_RallyDetail);
    EXPECT_EQ(TextOf("desTipsText"), "The attackers are on their way.");
    Tap("opearteGo");
    Tap("Withdraw");
    Tap("ConfirmText");
    WaitForWindow(UIName::UI_MarchSpeedUp);  // on their way it takes an item
    Back();

    war.FinishLeg();
    Wait(1);
    Tap("opearteGo");
    Tap("Withdraw");
    Confirm("ConfirmText");
    EXPECT_EQ(war.OwnMarch()->march_state, Msg::MarchState::Return);
    EXPECT_EQ(TextOf("playerCountText"), "0/10");
    Tap("joinButton");
    WaitForWindow(UIName::UI_March);
}

TEST_F(RallyTest, TheOwnGarrisonStaysOnShowWhileTroopsReachAnother) {
    war.Enlist();
    Start();
    war.ThreatenAlly();
    war.OpenWars();
    Tap("Reinforce");
    war.SendTroops();
    OpenOwnGarrison();
    war.FinishLeg();
    Wait(1);
    EXPECT_EQ(TextOf("playerCountText"), "0/10");
}

TEST_F(RallyTest, TheOwnGarrisonStaysOnShowWhileARallyEnds) {
    war.Enlist();
    war.GoToMap();
    CallRallyOnSwarm();
    LetRallyWait();
    OpenOwnGarrison();
    while (war.OwnMarch()->march_state != Msg::MarchState::Return) war.FinishLeg();
    Wait(1);
    EXPECT_EQ(TextOf("playerCountText"), "0/10");
}

TEST_F(RallyTest, ThePlayerSendsAGuestHomeFromTheCity) {
    war.Enlist();
    Change([](server::Player& player) {
        MapSetup::Send({player.world, MapSetup::PutAlly(player, 50)}, Msg::MarchType::YuanSolider,
                       server::HomeOf(player.world, player.uid), 50);
    });
    Start();
    Pass(300);
    BackToMainScreen();
    TapPlot(10);
    Tap("Allies");
    WaitForWindow(UIName::UI_RallyDetail);
    EXPECT_FALSE(Sees("joinButton") || Sees("timerGo") || Sees("tipsGo"));
    Tap("opearteGo");
    Tap("Send home");
    Confirm("normalGroup");
    EXPECT_EQ(TextOf("playerCountText"), "0/10");
}

}  // namespace
