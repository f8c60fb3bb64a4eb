#include "alliance/members/AllianceUiController.h"
#include "alliance/members/joining/RecommendAllianceModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/Input.h"
#include "gds/ServerConfig.h"
#include "rules/SystemMailId.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"
#include "social/chat/ChatModel.h"
#include "tests/alliance/AllianceGame.h"
#include "tests/support/NumberIn.h"
#include "ui/widgets/LoopScrollRect.h"

namespace {

class MembershipScreensTest : public AllianceGame {
protected:
    void OpenList() {
        Tap("Alliance");
        Tap(Word("Btn.SeeAlliances"));
    }
    void OpenApplications(size_t count) {
        BeLeader();
        Change([=](server::Player& player) {
            server::Alliance::Of(player).Get().applicants = Loners(player.world, count);
        });
        UseRight("Applications");
        WaitForWindow(UIName::UI_AllianceApplyList);
    }
    void BeOffered() {
        Quit();
        GiveShipLevel(5);
        Start();
        Wait(31);
        WaitFor("LeagueRecommend(Clone)/desc");
    }
    // Taps the button of the recommendation, and expects to join the alliance that it names.
    void JoinTheOffered() {
        const std::string name = TextOf("LeagueRecommend(Clone)/name");
        Tap("LeagueRecommend(Clone)/" + Word("Btn.JoinRally"));
        WaitForWindow(UIName::UI_Alliance);
        EXPECT_EQ(OvrenUtils::CovrtToALlName(Mine().shortName, Mine().name), name);
    }
    static constexpr int kSomeRefusal = 1;
};

TEST_F(MembershipScreensTest, PagesOpenByTheirNumbers) {
    BeMember();
    const auto model = Model<AllianceModel>();
    model->OpenAllianceController(3, 0);
    WaitFor("AllianceShop_cell(Clone)");
    EXPECT_TRUE(Sees("allianceScoreText") && Sees("playerScoreText"));
    model->OpenAllianceController(4, 0);
    WaitFor("btnOneKey");
    EXPECT_FALSE(Sees("allianceScoreText"));
    model->OpenAllianceController(7, 0);
    WaitFor("ManagerButton");
    Tap("goal");
    WaitFor("btnOneKey");

    BackToMainScreen();
    Push(Msg::AllianceRedPoint{{2, 3}});
    model->OpenAllianceController(1, 0);
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_FALSE(model->IsHadAllianceWar());
    EXPECT_FALSE(Sees("AllianceShop_cell(Clone)"));
}

TEST_F(MembershipScreensTest, APushLeavesTheNewsOpen) {
    BeMember();
    Tap(Word("Tab.AllianceNews"));
    WaitFor("AllianceNews_cell(Clone)");
    const std::string before = TextOf("memberCount"), newest = TextOf("AllianceNews_cell(Clone)");
    Change([](server::Player& player) {
        server::Alliance::Of(player).Log(server::Alliance::Event::Researched, {"Orla"});
    });
    Admit(1);
    WaitUntil([&] { return TextOf("AllianceNews_cell(Clone)") != newest; }, "what has happened meanwhile");
    EXPECT_NE(TextOf("memberCount"), before);
    Tap("members");
    WaitForWindow(UIName::UI_AllianceMember);
    Back();
    WaitFor("AllianceNews_cell(Clone)");
}

TEST_F(MembershipScreensTest, WorkThatIsRunningCanAskForHelpAfterJoining) {
    UpgradeShip();
    std::vector<int> refreshed;
    const OvrenEventHandle listener([&](const Value& block) { refreshed.push_back(block.As<int>()); });
    OvrenEventManager::RegisterMessage(EventName::RefreshBuildTips, listener);
    Join(FirstThatIs(true));
    OvrenEventManager::UnRegisterMessage(EventName::RefreshBuildTips, listener);
    EXPECT_GT(std::ranges::count(refreshed, 1), 0);
    EXPECT_GT(Model<AllianceModel>()->IsJoinAlliance(), 0);
}

TEST_F(MembershipScreensTest, AFullAllianceIsNotEvenAsked) {
    Change([](server::Player& player) {
        for (server::Alliance alliance : server::Alliance::All(player.world))
            while (!alliance.IsFull()) alliance.Get().members.push_back(alliance.Leader());
    });
    OpenList();
    Tap("ApplyNow");
    WaitFor(Word("Balloon.GuildisFull"));
    EXPECT_EQ(CountSent(RouteName::JoinAlliance), 0);
}

TEST_F(MembershipScreensTest, AnAnsweredInvitationLeavesTheList) {
    Change([](server::Player& player) {
        const auto all = server::Alliance::All(player.world);
        player.Get<server::Membership>().invitations = {all[1].Id(), all[2].Id()};
    });
    const int64_t second = Search().at(2)->allianceId;
    OpenList();
    Tap(Word("Tab.Invitations"));
    Tap(Word("Btn.Decline"));
    WaitUntilGone("AllianceInvitation_cell(Clone)#2");
    Tap(Word("Btn.JoinRally"));
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_EQ(Mine().allianceId, second);
}

TEST_F(MembershipScreensTest, AnOpenListShowsANewInvitation) {
    OpenList();
    Tap(Word("Tab.Invitations"));
    WaitFor("AllianceInvitation_cell(Clone)");  // a neighbour has invited the player
    Change([](server::Player& player) {
        auto& invitations = player.Get<server::Membership>().invitations;
        for (const server::Alliance& other : server::Alliance::All(player.world))
            if (other.Id() != invitations[0]) invitations.resize(2, other.Id());
        server::SendAllianceMail(player, MailSubType::MailSubtypeAllianceInvite, invitations[1]);
    });
    WaitFor("AllianceInvitation_cell(Clone)#2");
}

TEST_F(MembershipScreensTest, ADeclinedInvitationIsNotShownAgainAtEachLogin) {
    const auto invitations = [&] { return OnServer<server::Membership>().invitations.size(); };
    ASSERT_EQ(invitations(), 1);
    OpenList();
    Tap(Word("Tab.Invitations"));
    Tap(Word("Btn.Decline"));
    WaitFor(Word("UI.NoInvitations"));
    Restart();
    EXPECT_EQ(invitations(), 0);
}

TEST_F(MembershipScreensTest, ALeaderOnASlowLineHasHisRightsButCannotDisbandWhileOthersAreMembers) {
    BeLeader();
    Admit(1);
    BackToMainScreen();
    DelayServer(3);
    Tap("Alliance");
    Hold("ManagerButton", 0.9);  // during the hold, the screen begins to wait for the server
    WaitFor(Word("Right.Disband"));
    DelayServer(0);
    Wait(5);
    Tap(Word("Right.Disband"));
    Settle();
    EXPECT_EQ(TopWindow(), UIName::UI_AllianceManager);
}

TEST_F(MembershipScreensTest, RefusingAllTellsOfAFailureAndClosesAfterTheLastAnswer) {
    OpenApplications(3);
    RefuseNext(RouteName::ReplyApply, kSomeRefusal);
    ExpectError("error code");
    Tap(Word("Btn.DeclineAll"));
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_EQ(CountSent(RouteName::ReplyApply), 3);
    EXPECT_TRUE(Model<AllianceModel>()->GetApplications().empty());
}

TEST_F(MembershipScreensTest, AcceptingAllCountsTheNewMembers) {
    OpenApplications(3);
    Change([](server::Player& player) { server::Alliance::Of(player).Get().applicants.pop_back(); });
    Tap(Word("Btn.AcceptAll"));
    WaitFor(Word("Tips.NotAllJoinLeagueSuccess", {2}));
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_EQ(Mine().playerCount, 3);
}

TEST_F(MembershipScreensTest, ADoubleTapAnswersOrInvitesOnlyOne) {
    OpenApplications(3);
    const auto tapTwice = [this](const std::string& button) {
        Tap(button), Settle();
        Tap(Input::Current().PointerPosition()), Settle();
    };
    tapTwice("AllianceApplyList_cell(Clone)/" + Word("Btn.Decline"));
    EXPECT_EQ(Model<AllianceModel>()->GetApplications().size(), 2);
    Back();
    UseRight("Invite");
    tapTwice("AllianceMemberInvite_cell(Clone)/" + Word("Btn.Invite"));
    EXPECT_EQ(CountSent(RouteName::InviteJoinAlliance), 1);
}

TEST_F(MembershipScreensTest, OnASlowLineEveryApplicantIsAnsweredOnce) {
    OpenApplications(3);
    DelayServer(0.4);
    Tap("AllianceApplyList_cell(Clone)/" + Word("Btn.Accept"));
    Tap(Word("Btn.AcceptAll"));
    WaitFor(Word("Tips.JoinLeagueSuccess", {2}));
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_EQ(CountSent(RouteName::ReplyApply), 3);
    EXPECT_EQ(Mine().playerCount, 4);

    DelayServer(0);
    Change([](server::Player& player) { server::Alliance::Of(player).Get().applicants = Loners(player.world, 3); });
    UseRight("Applications");
    WaitForWindow(UIName::UI_AllianceApplyList);
    DelayServer(0.4);
    TapTwice(Word("Btn.DeclineAll"));
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_EQ(CountSent(RouteName::ReplyApply), 6);
}

TEST_F(MembershipScreensTest, ARankThatIsFullIsNotGiven) {
    BeLeader();
    Admit(5, AllianceModel::kOfficer);
    Admit(1);
    Tap("members");
    Tap(Word("AllianceCommander.R1"));
    Tap("CtrlButton");
    Tap(Word("Right.ChangeRank"));
    Tap("JobToggles#2");
    Tap("JobToggles#4");
    Wait(0.2);
    EXPECT_TRUE(Find("JobToggles#2")->GetComponent<Toggle>()->IsOn());
    Tap("Save");
    WaitForWindow(UIName::UI_AllianceMember);
    EXPECT_EQ(Sent<Msg::SetAlliancePosition>(RouteName::SetAlliancePosition).at(0)->position, 1);
}

TEST_F(MembershipScreensTest, ARemovedMembersLinesLeaveTheLeadersChat) {
    BeLeader();
    Admit(1);
    Change([](server::Player& player) {
        const server::Alliance alliance = server::Alliance::Of(player);
        for (const int64_t member : alliance.Get().members)
            server::SayInAlliance(player.world, alliance.Id(), member, {.MsgType = 1, .Chars = "Hello"});
    });
    const auto count = [] {
        return std::ranges::count_if(Model<ChatModel>()->GetChatDataByCount(ChatChannelType::ChatTypeAlliance, 0),
                                     [](const auto& line) { return line->ContentStr() == "Hello"; });
    };
    ASSERT_EQ(count(), 2);
    Tap("members");
    Tap(Word("AllianceCommander.R1"));
    Tap("CtrlButton");
    Tap(Word("Right.Remove"));
    Tap("normalGroup");
    Wait(1);
    EXPECT_EQ(count(), 1);
}

TEST_F(MembershipScreensTest, AMemberWhoHasLeftGetsNoRank) {
    BeLeader();
    Admit(1);
    Tap("members");
    Tap(Word("AllianceCommander.R1"));
    Tap("CtrlButton");
    Tap(Word("Right.ChangeRank"));
    WaitForWindow(UIName::UI_AllianceJobChange_win);
    Change([](server::Player& player) {
        server::Alliance alliance = server::Alliance::Of(player);
        alliance.Part(alliance.Get().members.back());
    });
    Tap("JobToggles#2");
    ExpectError("error code");
    Tap("Save");
    WaitFor(Word("ErrorCode_HasLeft"));
}

TEST_F(MembershipScreensTest, ANeighbourWhoHasJoinedMeanwhileCannotBeInvited) {
    BeLeader();
    UseRight("Invite");
    const std::string invited = TextOf("AllianceMemberInvite_cell(Clone)/NameText");
    Tap("BtnObj");
    WaitUntilGone(invited);
    const auto joining = Model<AllianceModel>()->InvitePlayerInfos.front();
    Change([&](server::Player& player) { server::Alliance::Of(player).Admit(joining->playerUid, 0); });
    WaitUntilGone(joining->name);
    EXPECT_FALSE(Sees(invited)) << "the neighbour has not answered yet";
}

TEST_F(MembershipScreensTest, AnInvitedNeighbourMakesRoomForTheNext) {
    BeLeader();
    UseRight("Invite");
    for (int invited = 0; invited < 2; ++invited) {
        const std::string name = TextOf("AllianceMemberInvite_cell(Clone)/NameText");
        Tap("BtnObj");
        WaitUntilGone(name);
    }
    EXPECT_EQ(CountSent(RouteName::InviteJoinAlliance), 2);

    const int money = Model<ResourceModel>()->GameMoney;
    Tap("Cost");
    WaitFor(Word("Tips.ReleaseInvitation"));
    Tap(Word("Btn.FullServiceInvitation"));
    WaitFor(Word("Tips.FullServiceInvitationHasBeenSent"));
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, money - 50);
    const size_t before = Members().size();
    ExpectError("error code");
    Pass(30);
    Tap("Cost");
    Tap(Word("Btn.FullServiceInvitation"));
    WaitFor("Not yet. A little patience!");
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, money - 50) << "they have been asked already";
    Pass(600);
    EXPECT_GE(Members().size(), before + 5) << "neighbours without an alliance join";

    Tap("Cost");
    Tap(Word("Btn.FullServiceInvitation"));
    WaitFor("Everybody here has an alliance already.");
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, money - 50);
}

TEST_F(MembershipScreensTest, TheMenuStaysBesideItsMember) {
    BeLeader();
    Admit(6);
    const auto open = [this](const char* row) {
        OpenAlliance();
        Tap("members");
        WaitForWindow(UIName::UI_AllianceMember);
        Settle();
        Tap(row);
        return Find("ButtonsTransform")->Position().y;
    };
    const float anew = open("AllianceCheckMember_cell(Clone)#2"), before = open("AllianceCheckMember_cell(Clone)#3");
    EXPECT_NE(before, anew);
    const auto members = Model<AllianceModel>()->GetMemberListByType(AllianceModel::kAllMembers);
    const auto part = [this](int64_t uid) {
        Change([=](server::Player& player) { server::Alliance::Of(player).Part(uid); });
        Wait(2);
    };
    part(members.at(1)->playerUid);
    EXPECT_NEAR(Find("ButtonsTransform")->Position().y, anew, 1) << "the member's row is the second now";
    part(members.at(2)->playerUid);
    EXPECT_FALSE(Sees("ButtonsTransform")) << "the member has left";
}

TEST_F(MembershipScreensTest, ARefusedRelationChangesNothing) {
    BeLeader();
    UseRight("OtherAlliances");
    Tap("AllianceOther_cell(Clone)");
    Tap("SetRelationsButton");
    Tap(Word("UI.EnemyCoord"));
    RefuseNext(RouteName::SetAllianceRelationship, kSomeRefusal);
    ExpectError("error code");
    Tap("Save");
    Wait(1);
    EXPECT_EQ(TopWindow(), UIName::UI_AllianceRelationSetting);
    Tap("Save");
    WaitFor(Word("Tips.NowRelations", {Word("UI.EnemyCoord")}));
    Tap("RelationsButton");
    WaitFor("AllianceRelation_cell(Clone)");
}

TEST_F(MembershipScreensTest, TheFlagIsSavedAsThePlayerHasChosenIt) {
    FoundByTaps();
    GiveRiches();
    UseRight("Flag");
    Tap("FlagButton");
    WaitFor(Word("Tips.FlagNoChanged"));
    Tap("BottomColours/AllianceColour_cell(Clone)#2");
    Tap("FlagButton");
    Tap("Confirm");
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_EQ(Mine().logo, "103_3_2_104");
}

TEST_F(MembershipScreensTest, ADoubleTapOnASlowLinePaysOnce) {
    PlayerPreferenceData::IsOpenPaymentTips.Set(true);  // switches off the question before diamonds are spent
    OpenList();
    Tap(Word("Btn.FoundAlliance"));
    Type("NameField", "AdasCircle");
    Type("InputShortField", "ADA");
    DelayServer(0.4);
    TapTwice("create");
    WaitForWindow(UIName::UI_Alliance);
    Wait(1);
    UseRight("Flag");
    Tap("BottomColours/AllianceColour_cell(Clone)#2");
    for (int tap = 0; tap < 2; ++tap) Tap("FlagButton");
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_EQ(CountSent(RouteName::CreateAlliance), 1);
    EXPECT_EQ(CountSent(RouteName::SetAllianceLogo), 1);
}

TEST_F(MembershipScreensTest, ARemovedMemberIsBackInTheCity) {
    BeMember();
    Model<ChatModel>()->SetCurrentChatChannel(ChatChannelType::ChatTypeAlliance);
    Push(Msg::NoticeKickOutAlliance{});
    WaitFor(Word("Tips.RemoveAlliance01"));
    Wait(1);
    EXPECT_EQ(Model<ChatModel>()->CurrentChannelType(), ChatChannelType::ChatTypeStellar);
    EXPECT_TRUE(UIManager::CurrentUI());
    EXPECT_FALSE(Model<AllianceModel>()->IsInAlliance());
    EXPECT_EQ(Mine().shortName, "") << "the map would take former allies for allies";
}

TEST_F(MembershipScreensTest, ARecordThatComesTooLateBringsNoMemberBack) {
    BeMember();
    Model<AllianceModel>()->GetMyAllianceInfo({});
    Push(Msg::NoticeKickOutAlliance{});
    Settle();
    EXPECT_EQ(CountSent(RouteName::GetAllianceInfo), 2);
    EXPECT_FALSE(Model<AllianceModel>()->IsInAlliance());
}

TEST_F(MembershipScreensTest, AnOfferMakesWayForAGuideAndStaysAwayOnceClosed) {
    BeOffered();
    OvrenEventManager::SendMessage(EventName::HideRecommendAlliance, 0);
    EXPECT_FALSE(Sees("LeagueRecommend(Clone)/desc"));
    OvrenEventManager::SendMessage(EventName::HideRecommendAlliance, 1);
    Wait(1);
    Tap("LeagueRecommend(Clone)/close");
    Wait(1);
    OvrenEventManager::SendMessage(EventName::HideRecommendAlliance, 1);
    EXPECT_FALSE(Sees("LeagueRecommend(Clone)/desc"));
    Pass(ServerConfigManager::Instance()->GetLeagueRecommendTime());
    Wait(2);
    BackToMainScreen();
    Tap("LeagueRecommend(Clone)/" + Word("Btn.JoinRally"));
    WaitForWindow(UIName::UI_Alliance);
}

TEST_F(MembershipScreensTest, AnOfferKeepsItsButtonAfterAReconnect) {
    BeOffered();
    CutConnection();
    WaitUntilOnline();
    BackToMainScreen();
    Tap("Mail");
    BackToMainScreen();
    JoinTheOffered();
}

TEST_F(MembershipScreensTest, TheNextOfferReplacesTheNameOfTheFirst) {
    BeOffered();
    const std::string first = TextOf("LeagueRecommend(Clone)/name");
    CutConnection();
    Change([best = Model<RecommendAllianceModel>()->FindAlliance->allianceId](server::Player& player) {
        server::Alliance(player.world, best).Get().isOpen = false;
    });
    WaitUntilOnline();
    Pass(ServerConfigManager::Instance()->GetLeagueRecommendTime());
    Wait(2);
    BackToMainScreen();
    EXPECT_NE(TextOf("LeagueRecommend(Clone)/name"), first);
    JoinTheOffered();
}

TEST_F(MembershipScreensTest, TheSearchIsSentAgainUntilAnAnswerComes) {
    DelayServer(11);
    Tap("Alliance");
    Wait(9);
    EXPECT_EQ(CountSent(RouteName::SearchAlliance), 1);
    Wait(1.6);
    EXPECT_EQ(CountSent(RouteName::SearchAlliance), 2);
    DelayServer(0);
    Wait(22);
    EXPECT_EQ(CountSent(RouteName::SearchAlliance), 2);
}

TEST_F(MembershipScreensTest, TheWindowFillsWhenTheRecordComesAfterTheAnswer) {
    const std::string name = AllianceModel::GetAllianceAllName(*Search().front());
    OpenList();
    PushAfterAnswers();
    Tap(Word("Btn.JoinAny"));
    WaitForWindow(UIName::UI_Alliance);
    Wait(1);
    EXPECT_EQ(TextOf("nameText"), name);
    EXPECT_FALSE(Model<AllianceModel>()->GetSupplies().playerSupplyList.empty());
}

TEST_F(MembershipScreensTest, OtherNewsDoNotWipeAMarkThatIsNewerThanTheRecord) {
    BeLeader();
    Push(Msg::AllianceRedPoint{{5}});
    Push(Msg::AllianceTecInfo{});
    EXPECT_TRUE(Model<AllianceModel>()->IsContainsPoint(AllianceRedPointType::Gifts));
    OpenAlliance();
    EXPECT_FALSE(Model<AllianceModel>()->IsContainsPoint(AllianceRedPointType::Gifts)) << "the record counts none";
}

TEST_F(MembershipScreensTest, TheOpenHomePageMarksNewRequests) {
    BeLeader();
    OpenAlliance();
    ASSERT_FALSE(Sees("applicants") || Sees("helpDot"));
    Push(Msg::AllianceRedPoint{{1, 4}});
    EXPECT_TRUE(Sees("applicants") && Sees("helpDot"));
}

TEST_F(MembershipScreensTest, AnAllianceThatHasClosedMeanwhileGetsAnApplication) {
    const int64_t first = FirstThatIs(true);
    OpenList();
    WaitFor("AllianceUiJoin_cell(Clone)/ApplyNow");
    Change([=](server::Player& player) { server::Alliance(player.world, first).Get().isOpen = false; });
    Tap("AllianceUiJoin_cell(Clone)/ApplyNow");
    WaitFor(Word("Balloon.ApplyJoinAlliance"));
    WaitFor("AllianceUiJoin_cell(Clone)/Applying");
    EXPECT_EQ(TopWindow(), UIName::UI_AllianceList);
}

TEST_F(MembershipScreensTest, AnAcceptedApplicantIsToldAndGetsNoOtherOffers) {
    Quit();
    GiveShipLevel(5);
    Start();
    Wait(31);
    WaitFor("LeagueRecommend(Clone)/desc");
    Change([](server::Player& player) {
        const auto all = server::Alliance::All(player.world);
        player.Get<server::Membership>().invitations = {all[1].Id(), all[2].Id()};
        server::Alliance(all[2]).Admit(player.uid);
    });
    Wait(1);
    EXPECT_FALSE(Sees("LeagueRecommend(Clone)/desc"));
    const auto mail = OnServer<Msg::MailList>().Mails.back();
    EXPECT_EQ(mail->ContentStrId, SystemMailId::FirstWelcome);
    EXPECT_FALSE(mail->Items.empty()) << "the first alliance has a present";

    const auto invitations = OnServer<server::Membership>().invitations;
    ASSERT_EQ(invitations.size(), 1u);
    EXPECT_GT(Send(RouteName::ReplyInvite, Msg::ReplyInvite{invitations[0], true}), 0) << "one is enough";
    for (int time = 0; time < 2; ++time)
        EXPECT_EQ(Send(RouteName::ReplyInvite, Msg::ReplyInvite{invitations[0], false}), 0);
}

TEST_F(MembershipScreensTest, AnAcceptedApplicantCannotJoinAnotherAlliance) {
    OpenList();
    WaitFor("Join any");
    Change([](server::Player& player) { server::Alliance::All(player.world).front().Admit(player.uid); });
    WaitUntilGone("Join any");
    EXPECT_FALSE(Sees("Join"));
}

TEST_F(MembershipScreensTest, AnOpenListShowsTheEnemyWhomAnotherOfficerNames) {
    BeLeader();
    UseRight("Relations");
    WaitFor("NoObj");
    Change([](server::Player& player) {
        const int64_t enemy = server::Alliance::All(player.world).front().Id();
        server::Alliance::Of(player).Get().enemies = {enemy};
        player.Push(Msg::AllianceRelationship{.allianceId = enemy, .relation = AllianceRelationType::EnemyCoord});
    });
    WaitFor("AllianceRelation_cell(Clone)");
}

TEST_F(MembershipScreensTest, AnApplicationIsSeenInTheListAndTakenBack) {
    OpenList();
    Type("SearchField",
         Ask<Msg::AllianceInfo>(RouteName::GetAllianceInfo, Msg::GetAllianceInfo{FirstThatIs(false)}).name);
    Tap(Word("Btn.Search"));
    WaitUntilGone("AllianceUiJoin_cell(Clone)#2");
    const auto mark = Find("AllianceUiJoin_cell(Clone)")->FindInside("Select");
    Tap("AllianceUiJoin_cell(Clone)/nameText");
    EXPECT_TRUE(mark->IsActive());
    const auto tapTwice = [this](const char* button) {
        Tap(button), Settle();
        Tap(Input::Current().PointerPosition()), Settle();
    };
    tapTwice("AllianceInfo_win(Clone)/Apply");
    WaitFor("AllianceInfo_win(Clone)/Applying");
    Back();
    WaitForWindow(UIName::UI_AllianceList);
    EXPECT_FALSE(mark->IsActive());
    tapTwice("Applying");
    WaitFor("Apply");
    Pass(30);
    EXPECT_FALSE(Model<AllianceModel>()->IsInAlliance());
    Tap("ResetBtnObj");
    WaitFor("AllianceUiJoin_cell(Clone)#2");
}

TEST_F(MembershipScreensTest, ARemovedMemberOrNewLeaderIsShownSoAtOnce) {
    BeLeader();
    Admit(2);
    Tap("members");
    Tap("CtrlButton");
    Tap(Word("Right.Remove"));
    Tap("normalGroup");
    WaitUntil([&] { return TextOf("allRanks") == "(2)"; }, "the shorter list");
    Tap("CtrlButton");
    Tap(Word("Right.HandOver"));
    Tap("Confirm");
    WaitUntil([&] { return TextOf("rank4") == "(2)"; }, "the new leader beside the old one");
    EXPECT_EQ(Mine().position, AllianceModel::kOfficer);
}

TEST_F(MembershipScreensTest, AMemberWhoFoundsAnotherAllianceIsLedToHisOwn) {
    BeMember();
    UseRight("OtherAlliances");
    Tap(Word("Btn.FoundAlliance"));
    Type("NameField", "AdasCircle");
    Type("InputShortField", "ADA");
    Tap("create");
    WaitFor(Word("Tips.HaveJoinLeague"));
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_EQ(CountSent(RouteName::CreateAlliance), 0);
}

TEST_F(MembershipScreensTest, OfMembersOfOtherAlliancesOnlyTheProfileIsOffered) {
    BeLeader();
    UseRight("OtherAlliances");
    Tap("AllianceOther_cell(Clone)");
    Tap("AllianceInfo_win(Clone)/" + Word("UI.Members") + "#2");
    WaitForWindow(UIName::UI_AllianceMember);
    EXPECT_FALSE(Sees("OnLindeObj") || Sees("CtrlButton"));
    Tap("AllianceCheckMember_cell(Clone)#2");
    EXPECT_FALSE(Sees(Word("Right.Remove")));
    Tap(Word("Right.Profile"));
    WaitForWindow(UIName::UI_OtherPlayerInfo_win);
}

TEST_F(MembershipScreensTest, AnotherAllianceDoesNotOpenAfterThePlayerHasGoneOn) {
    BeMember();
    UseRight("OtherAlliances");
    WaitFor("AllianceOther_cell(Clone)");
    DelayServer(0.8);
    Tap("AllianceOther_cell(Clone)");
    Back();
    Wait(2);
    EXPECT_EQ(TopWindow(), UIName::UI_Alliance);
}

TEST_F(MembershipScreensTest, AnOfficerChangesTheNoticeAndTheConditionsForJoining) {
    BeLeader();
    Tap("NoticButton");
    Type("NoticeInputField", "<size=99>Rally at dawn");
    Tap("Save");
    WaitForWindow(UIName::UI_Alliance);
    WaitFor("‹size=99›Rally at dawn");
    UseRight("JoinSettings");
    Tap(Word("UI.AllianceClosed"));
    Tap("Save");
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_FALSE(Mine().isOpen);
}

TEST_F(MembershipScreensTest, TheNoticeOfAnotherAllianceIsNoMarkup) {
    BeMember();
    Change([](server::Player& player) {
        for (server::Alliance alliance : server::Alliance::All(player.world))
            alliance.Get().notice = "<color=#FF0000>Join us";
    });
    UseRight("OtherAlliances");
    Tap("AllianceOther_cell(Clone)");
    EXPECT_EQ(TextOf("AllicanDeclarationText"), "‹color=#FF0000›Join us");
}

TEST_F(MembershipScreensTest, TheArrowsOfTheFlagMoveByOnePartAndStopAtTheEnd) {
    BeLeader();
    UseRight("Flag");
    const auto signs = Find("PatternScrollView")->GetComponent<LoopScrollRect>();
    const float start = signs->horizontalNormalizedPosition();
    Tap("›");
    EXPECT_NEAR(signs->horizontalNormalizedPosition(), start + 1.f / static_cast<float>(signs->totalCount), 0.01);
    for (int tap = 0; tap < signs->totalCount; ++tap) Tap("‹");
    EXPECT_NEAR(signs->horizontalNormalizedPosition(), 0, 0.01);
    Tap("FlagButton");
    WaitFor(Word("Tips.FlagNoChanged"));
}

TEST_F(MembershipScreensTest, WhatWasRefusedCanBeTriedAgain) {
    BeLeader();
    UseRight("Invite");
    RefuseNext(RouteName::InviteJoinAlliance, kSomeRefusal);
    ExpectError("error code");
    const std::string name = TextOf("AllianceMemberInvite_cell(Clone)/NameText");
    for (int tap = 0; tap < 2; ++tap) {
        Tap("BtnObj");
        Wait(1);
    }
    EXPECT_EQ(CountSent(RouteName::InviteJoinAlliance), 2);
    EXPECT_FALSE(Sees(name));
}

TEST_F(MembershipScreensTest, DecliningTheLastOneAndThenAllLeavesNoButtonDead) {
    OpenApplications(2);
    DelayServer(0.5);
    Tap(Word("Btn.Decline") + "#2");
    Tap(Word("Btn.DeclineAll"));
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_EQ(CountSent(RouteName::ReplyApply), 2);
}

TEST_F(MembershipScreensTest, AnAnsweredApplicationIsNotAnsweredAgain) {
    OpenApplications(3);
    DelayServer(0.5);
    for (const char* declined : {"#3", "#2"}) Tap(Word("Btn.Decline") + declined);
    Tap(Word("Btn.AcceptAll"));
    WaitFor(Word("Tips.JoinLeagueSuccess", {1}));
    EXPECT_EQ(CountSent(RouteName::ReplyApply), 3);
}

TEST_F(MembershipScreensTest, AnOpenListShowsNewApplicants) {
    OpenApplications(2);
    Change([](server::Player& player) {
        const auto alliance = server::Alliance::Of(player);
        alliance.Get().applicants = Loners(player.world, 4);
        alliance.Tell();
    });
    WaitFor("AllianceApplyList_cell(Clone)#4");
    const int asked = CountSent(RouteName::AllianceApplyList);
    Wait(5);
    EXPECT_EQ(CountSent(RouteName::AllianceApplyList), asked) << "only when there is news";
}

TEST_F(MembershipScreensTest, ARecruitIsToldThatApplicationsAreForOfficers) {
    BeMember();
    Tap("members");
    Tap("OnLindeObj");
    WaitFor(Word("ErrorCode_NoRight"));
    EXPECT_EQ(CountSent(RouteName::AllianceApplyList), 0);
}

TEST_F(MembershipScreensTest, HowLongAgoSomethingWasFollowsTheClock) {
    BeMember();
    Tap(Word("Tab.AllianceNews"));
    WaitFor("AllianceNews_cell(Clone)");
    const std::string before = TextOf("Times");
    Wait(3);
    EXPECT_EQ(NumberIn(TextOf("Times")), NumberIn(before) + 3) << before;
}

}  // namespace
