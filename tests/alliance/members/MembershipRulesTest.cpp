#include "city/screen/ResourceModel.h"
#include "gds/LeagueAuthority.h"
#include "protocol/ErrorCode.h"
#include "server/alliance/kingdom/Kingdom.h"
#include "server/alliance/territory/Estate.h"
#include "server/city/City.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"
#include "tests/alliance/AllianceGame.h"

namespace {

using MembershipRulesTest = AllianceGame;

TEST_F(MembershipRulesTest, OneJoinsAnOpenAllianceAtOnceAndMustWaitForOthersAfterLeaving) {
    const int64_t id = FirstThatIs(true);
    const auto letters = [this] {
        return std::ranges::count(OnServer<Msg::MailList>().Mails, int32_t{MailTypePrivate},
                                  [](const auto& mail) { return mail->MailType; });
    };
    EXPECT_EQ(Join(id), 0);
    EXPECT_EQ(Mine().allianceId, id);
    EXPECT_EQ(Members().size(), Mine().playerCount);
    EXPECT_GT(Join(FirstThatIs(true)), 0) << "one is enough";
    Change([](server::Player& player) { player.Get<server::Membership>().position = server::Alliance::kOfficer; });
    EXPECT_EQ(Send(RouteName::LeaveAlliance, Msg::LeaveAlliance{}), 0);
    EXPECT_FALSE(Model<AllianceModel>()->IsInAlliance());
    EXPECT_EQ(letters(), 1) << "an ally says goodbye";
    for (const auto& alliance : Search())
        if (alliance->allianceId != id) EXPECT_EQ(Join(alliance->allianceId), kJoinsLater);
    EXPECT_EQ(Join(id), 0) << "the old allies keep the place";
    EXPECT_EQ(Mine().position, server::Alliance::kVeteran) << "and the rank";
    EXPECT_EQ(Send(RouteName::LeaveAlliance, Msg::LeaveAlliance{}), 0);
    EXPECT_EQ(Join(id), kJoinsLater) << "nobody comes and goes all the time";
    Pass(kHour);
    EXPECT_EQ(Join(id), 0);
}

TEST_F(MembershipRulesTest, AClosedAllianceThinksAboutIt) {
    const int64_t id = FirstThatIs(false);
    EXPECT_EQ(Send(RouteName::ApplyJoinAlliance, Msg::ApplyJoinAlliance{.allianceId = id}), 0);
    EXPECT_FALSE(Model<AllianceModel>()->IsInAlliance());
    Pass(30);
    EXPECT_EQ(Mine().allianceId, id);
}

TEST_F(MembershipRulesTest, AnApplicantIsToldOfARefusal) {
    const int64_t id = FirstThatIs(false);
    EXPECT_EQ(Send(RouteName::ApplyJoinAlliance, Msg::ApplyJoinAlliance{.allianceId = id}), 0);
    Change([&](server::Player& player) {
        server::Player leader(player.world, server::Alliance(player.world, id).Leader());
        const Msg::ReplyApply refusal{.agree = false, .uid = player.uid};
        server::Handler::Find(RouteName::ReplyApply)->answer(leader, Msg::ToBytes(refusal));
    });
    EXPECT_EQ(OnServer<Msg::MailList>().Mails.back()->ContentStrId, SystemMailId::ApplicationDeclined);
}

TEST_F(MembershipRulesTest, WithoutTheHallAPlayerCannotJoin) {
    Change([](server::Player& player) { server::City(player).SetLevelId(kHallBlock, 0); });
    EXPECT_GT(Join(FirstThatIs(true)), 0);
}

TEST_F(MembershipRulesTest, BeforeTheHallIsOpenAPlayerIsNotInvitedAndCannotJoin) {
    Quit();
    const auto setHall = [this](bool isOpen) {
        Change([isOpen](server::Player& player) {
            auto& types = player.Get<Msg::BuildingTypeUnlockList>().BuildTypes;
            std::erase(types, BuildType::WarShip);
            if (isOpen) types.push_back(BuildType::WarShip);
            player.Get<server::Membership>().invitations.clear();
        });
    };
    setHall(false);
    Start();
    EXPECT_TRUE(OnServer<server::Membership>().invitations.empty());
    EXPECT_GT(Join(FirstThatIs(true)), 0);
    Quit();
    setHall(true);
    Start();
    EXPECT_FALSE(OnServer<server::Membership>().invitations.empty());
}

TEST_F(MembershipRulesTest, AFounderPaysAndGetsApplicants) {
    const int money = Model<ResourceModel>()->GameMoney;
    const std::string taken = Search().front()->name;
    for (const auto& [name, tag] : {std::pair("Ada", "ADA"), {"Adas Circle", "ADA"}, {"AdasCircle", "AD"}})
        EXPECT_GT(Create(name, tag), 0) << name << " " << tag;
    EXPECT_GT(Create(taken, "ADA"), 0);
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    EXPECT_LT(Model<ResourceModel>()->GameMoney, money);
    EXPECT_EQ(Mine().position, 4);

    EXPECT_EQ(Send(RouteName::SetOpen, Msg::SetOpen{.open = false}), 0);
    Pass(120);
    const auto applicants =
        Ask<Msg::AllianceApplyListResult>(RouteName::AllianceApplyList, Msg::AllianceApplyList{}).players;
    ASSERT_GT(applicants.size(), 1);
    const int64_t first = applicants[0]->playerUid;
    EXPECT_EQ(Send(RouteName::ReplyApply, Msg::ReplyApply{.agree = true, .uid = first}), 0);
    EXPECT_EQ(Members().size(), 2);

    EXPECT_GT(Send(RouteName::LeaveAlliance, Msg::LeaveAlliance{}), 0) << "an alliance needs a leader";
    EXPECT_EQ(Send(RouteName::SetAlliancePosition, Msg::SetAlliancePosition{.uid = first, .position = 4}), 0);
    EXPECT_EQ(Mine().position, 3);
    EXPECT_GT(Send(RouteName::KickOutAlliance, Msg::KickOutAlliance{.uid = first}), 0);
    EXPECT_EQ(Send(RouteName::LeaveAlliance, Msg::LeaveAlliance{}), 0);
}

TEST_F(MembershipRulesTest, ANewAllianceHasANoticeAndItsFirstMembersThankTheFounder) {
    ASSERT_EQ(Create("AdasCircle", "ADA"), 0);
    EXPECT_EQ(Mine().announcement, Word("UI.LeagueDefaultDeclaration"));
    Pass(90);
    Change([](server::Player& player) {
        const auto phrases = server::PhrasesFor(server::kFollowed, NameOfPlayer(), /*isArabic=*/false);
        const int64_t alliance = server::AllianceIdOf(player.world, player.uid);
        EXPECT_TRUE(std::ranges::any_of(player.world.Get<Msg::ChatMsgs>(alliance).Msgs, [&](const auto& line) {
            return std::ranges::count(phrases, line->content->Chars) > 0;
        }));
    });
}

TEST_F(MembershipRulesTest, TheListBeginsWithAlliancesThatThePlayerCanJoin) {
    std::optional<AllianceModel::Alliances> list;
    Model<AllianceModel>()->SearchAllianceForJoin("", [&](const auto& found) { list = found; }, true);
    WaitUntil([&] { return list.has_value(); }, "the answer");
    EXPECT_EQ(list->size(), Search().size());
    for (int place = 0; place < 3; ++place) EXPECT_TRUE((*list)[place]->isOpen) << place;
    EXPECT_GT((*list)[0]->fightPower, (*list)[1]->fightPower);
}

TEST_F(MembershipRulesTest, OfficersHaveMoreRights) {
    const auto over = [](int own, int target) {
        std::set<int> rights;
        Model<AllianceModel>()->InitLeagueAuthoritys(AllianceModel::RightList::OverMember, own);
        for (const auto& right : Model<AllianceModel>()->GetLeagueAuthorityByPosition(own, target))
            rights.insert(right->GetID());
        return rights;
    };
    constexpr int kRank = 1, kHandOver = 11, kRemove = 13, kProfile = 24;
    EXPECT_EQ(over(0, 0), std::set{kProfile});
    EXPECT_EQ(over(3, 3), std::set{kProfile}) << "nothing against another officer";
    EXPECT_EQ(over(3, 2), (std::set{kRank, kRemove, kProfile}));
    EXPECT_EQ(over(4, 3), (std::set{kRank, kHandOver, kRemove, kProfile}));
}

TEST_F(MembershipRulesTest, FriendsAreKeptByTheAlliance) {
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    const int64_t other = FirstThatIs(true);
    EXPECT_EQ(
        Send(RouteName::SetAllianceRelationship, Msg::SetAllianceRelationship{.allianceId = other, .relation = 1}), 0);
    EXPECT_EQ(Model<AllianceModel>()->GetAllianceRelationShip(other), AllianceRelationType::FriendlyCoord);
    EXPECT_EQ(Model<AllianceModel>()->GetAllianceRelationShip(Mine().allianceId), AllianceRelationType::Own);
    const auto list =
        Ask<Msg::AllianceRelationList>(RouteName::LookAllianceRelation, Msg::LookAllianceRelation{}).infos;
    ASSERT_EQ(list.size(), 1);
    EXPECT_EQ(list[0]->allianceId, other);
    EXPECT_EQ(list[0]->relation, 1);
}

TEST_F(MembershipRulesTest, OnlyPlayersWhoLeaveByChoiceWaitForTheNextAlliance) {
    const int64_t alliance = FirstThatIs(true);
    ASSERT_EQ(Join(alliance), 0);
    Change([](server::Player& player) { server::Alliance::Of(player).Part(player.uid, /*isRemoved=*/true); });
    EXPECT_EQ(Join(alliance), 0);
    EXPECT_EQ(Send(RouteName::LeaveAlliance, Msg::LeaveAlliance{}), 0);
    EXPECT_EQ(Create("AdasCircle", "ADA"), kJoinsLater);
}

TEST_F(MembershipRulesTest, ARecruitIsRefusedWhatIsForOfficers) {
    const int64_t other = FirstThatIs(false);
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    const int64_t ally = Members().at(0)->playerUid;
    const int noRight = Send(RouteName::SetOpen, Msg::SetOpen{});
    ASSERT_GT(noRight, 0);
    EXPECT_EQ(Send(RouteName::KickOutAlliance, Msg::KickOutAlliance{.uid = ally}), noRight);
    EXPECT_EQ(Send(RouteName::SetAlliancePosition, Msg::SetAlliancePosition{.uid = ally}), noRight);
    EXPECT_EQ(Send(RouteName::ReplyApply, Msg::ReplyApply{.uid = ally}), noRight);
    const auto rank = [=](int position) {
        return [=](server::Player& player) {
            player.Get<server::Membership>().position = position;
            player.world.Get<server::Membership>(ally).position = server::Alliance::kOfficer;
        };
    };
    Change(rank(server::Alliance::kOfficer));
    EXPECT_EQ(Send(RouteName::KickOutAlliance, Msg::KickOutAlliance{.uid = ally}), noRight)
        << "the member has the same rank";
    Change(rank(0));
    EXPECT_EQ(Send(RouteName::InviteJoinAlliance, Msg::InviteJoinAlliance{.uid = ally}), noRight);
    EXPECT_EQ(Send(RouteName::ModifyAnnouncement, Msg::ModifyAnnouncement{"Hello"}), noRight);
    EXPECT_EQ(Send(RouteName::SetAllianceLogo, Msg::SetAllianceLogo{"103_3_5_104"}), noRight);
    EXPECT_EQ(Send(RouteName::SetAllianceRelationship, Msg::SetAllianceRelationship{other, 2}), noRight);
    EXPECT_EQ(Send(RouteName::SetOutResource, Msg::SetOutResource{{0}, {1}}), noRight);
    EXPECT_EQ(Send(RouteName::AddItemToAllianceShop, Msg::AddItemToAllianceShop{1, 1}), noRight);
    EXPECT_EQ(Send(RouteName::RecommendAllianceTech, Msg::RecommendAllianceTech{101}), noRight);
    EXPECT_EQ(Send(RouteName::SetAllianceLanguage, Msg::SetAllianceLanguage{1}), noRight);
    EXPECT_EQ(Send(RouteName::SendAllianceTaskGift, Msg::SendAllianceTaskGift{}), noRight);
    Change([=](server::Player& player) {
        server::Alliance::Of(player).Get().applicants = Loners(player.world, 1);
        server::Alliance(player.world, other).Log(server::Alliance::Event::Joined, {"Ann"});
    });
    EXPECT_TRUE(
        Ask<Msg::AllianceApplyListResult>(RouteName::AllianceApplyList, Msg::AllianceApplyList{}).players.empty());
    EXPECT_TRUE(Ask<Msg::AllianceLogsResult>(RouteName::AllianceLogs, Msg::AllianceLogs{other}).infos.empty());
}

TEST_F(MembershipRulesTest, TheListOfAlliancesCannotBecomeTooLarge) {
    const auto found = [&](const std::string& logo, const std::string& notice) {
        return Ask<Msg::CreateAllianceResult>(RouteName::CreateAlliance,
                                              Msg::CreateAlliance{"AdasCircle", logo, "ADA", notice})
            .errorCode;
    };
    EXPECT_GT(found("103_3_5_104" + std::string(4000, ' '), ""), 0);
    EXPECT_GT(found("103_3_5_104", std::string(4000, 'x')), 0);
    EXPECT_EQ(found("103_3_5_104", "Welcome"), 0);
    EXPECT_GT(Send(RouteName::SetAllianceLogo, Msg::SetAllianceLogo{"3_103_5_104"}), 0);
    for (int place = 1; const auto& alliance : Search()) EXPECT_EQ(alliance->rank, place++);
}

TEST_F(MembershipRulesTest, NoAllianceTakesTheNameOrTagOfAnother) {
    const Msg::AllianceInfo other = *Search().front();
    EXPECT_GT(Create(engine::ToLower(other.name), "ADA"), 0);
    EXPECT_GT(Create("AdasCircle", engine::ToLower(other.shortName)), 0);
    EXPECT_GT(Create("Ada<size=99>", "ADA"), 0);
    EXPECT_GT(Create("AdasCircle", "<b>"), 0);
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
}

TEST_F(MembershipRulesTest, PlayersAreFoundWhateverTheCaseOfTheirLetters) {
    const std::string leader = Search().front()->presidentName;
    const auto found = Ask<Msg::SearchPlayerResult>(
        RouteName::SearchPlayer, Msg::SearchPlayer{.name = engine::ToLower(leader), .haveAlliance = true});
    ASSERT_EQ(found.players.size(), 1);
    EXPECT_EQ(found.players[0]->name, leader);
}

TEST_F(MembershipRulesTest, RelationsAreKnownAgainAfterARestart) {
    ASSERT_EQ(Create("AdasCircle", "ADA"), 0);
    const int64_t other = FirstThatIs(true);
    ASSERT_EQ(Send(RouteName::SetAllianceRelationship, Msg::SetAllianceRelationship{other, 2}), 0);
    Restart();
    Settle();
    const auto model = Model<AllianceModel>();
    EXPECT_EQ(model->GetAllianceRelationShip(other), AllianceRelationType::EnemyCoord);
    EXPECT_EQ(model->GetAllianceRelation(other), AllianceRelationType::EnemyCoord);
    EXPECT_EQ(model->GetAllianceRelationByShortName(Search().front()->shortName), AllianceRelationType::EnemyCoord);
    EXPECT_EQ(model->GetAllianceRelationByShortName("???"), AllianceRelationType::NeutralCoord);
}

TEST_F(MembershipRulesTest, MembersAreFoundByPlaceAndById) {
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    const auto model = Model<AllianceModel>();
    model->AskMembers(Mine().allianceId, {});
    Settle();
    const int count = model->GetMemberCount();
    const auto third = model->GetMemberByIndex(2);
    EXPECT_FALSE(model->GetMemberByIndex(count));
    EXPECT_EQ(model->GetIndexById(third->playerUid), 2);
    EXPECT_EQ(model->GetIndexById(-1), 0);
    model->AddMember(MakeRef<Msg::AlliancePlayerInfo>(*third));
    EXPECT_EQ(model->GetMemberCount(), count) << "an equal one is there";
    model->RemoveMemberIndex(2);
    EXPECT_FALSE(model->GetAlliancePlayerInfoById(third->playerUid));
    EXPECT_EQ(model->GetMemberListByType(AllianceModel::kOfficers).front()->position, AllianceModel::kBoss);
    EXPECT_TRUE(model->GetMemberListByType(6).empty());
    EXPECT_TRUE(model->IsNormalProson());
}

TEST_F(MembershipRulesTest, TheLogIsToldNewestFirstAndWrittenInItsOrder) {
    AllianceModel::Log log;
    for (const int time : {10, 30, 20})
        log.push_back(MakeRef<Msg::AllianceLogInfo>(Msg::AllianceLogInfo{6, {"Ann", std::to_string(time), "3"}, time}));
    const auto line = [](const char* name) { return Word("AllianceLog.6", {"Ann", name, "Officer"}); };
    EXPECT_EQ(AllianceModel::AllianceLogsList(log).front().Event, line("30"));
    EXPECT_EQ(AllianceModel::AllianceLogs(log), line("10") + "\n" + line("30") + "\n" + line("20"));
}

TEST_F(MembershipRulesTest, AFounderNeedNotChooseATagAndHisDeedsAreNews) {
    ASSERT_EQ(Create("AdasCircle", ""), 0);
    EXPECT_EQ(Mine().shortName, "Ada");
    EXPECT_EQ(Send(RouteName::RecommendAllianceTech, Msg::RecommendAllianceTech{101}), 0);
    const auto news = Ask<Msg::AllianceLogsResult>(RouteName::AllianceLogs, Msg::AllianceLogs{Mine().allianceId});
    EXPECT_EQ(AllianceModel::AllianceLogs(news.infos),
              Word("AllianceLog.11", {NameOfPlayer()}) + "\n" + Word("AllianceLog.1", {NameOfPlayer()}));
}

TEST_F(MembershipRulesTest, ALeaderWhoStepsDownIsNoSixthOfficer) {
    ASSERT_EQ(Create("AdasCircle", "ADA"), 0);
    Admit(5, AllianceModel::kOfficer);
    Admit(1);
    const int64_t heir = Members().back()->playerUid;
    EXPECT_GT(Send(RouteName::SetAlliancePosition, Msg::SetAlliancePosition{heir, 0}), 0)
        << "the member has this rank already";
    EXPECT_GT(Send(RouteName::SetAlliancePosition, Msg::SetAlliancePosition{heir, AllianceModel::kOfficer}), 0);
    EXPECT_EQ(Send(RouteName::SetAlliancePosition, Msg::SetAlliancePosition{heir, AllianceModel::kBoss}), 0);
    EXPECT_EQ(Mine().position, AllianceModel::kVeteran);
}

TEST_F(MembershipRulesTest, WhatARemovedMemberHasSaidGoesToo) {
    Create("AdasCircle", "ADA");
    Admit(1);
    const int64_t member = Members().back()->playerUid;
    const auto history = [](server::Player& player) { return server::AllianceIdOf(player.world, player.uid); };
    Change([=](server::Player& player) {
        for (const int64_t sender : {player.uid, member})
            server::SayInAlliance(player.world, history(player), sender, {.MsgType = 1, .Chars = "Hello"});
    });
    EXPECT_EQ(Send(RouteName::KickOutAlliance, Msg::KickOutAlliance{.uid = member}), 0);
    Change([=](server::Player& player) {
        const auto& lines = player.world.Get<Msg::ChatMsgs>(history(player)).Msgs;
        ASSERT_EQ(lines.size(), 1u);
        EXPECT_EQ(lines[0]->sender->Uid, player.uid);
    });
}

TEST_F(MembershipRulesTest, ARemovedMemberCanOnlyApply) {
    const int64_t id = Search()[1]->allianceId;  // this alliance invites players who have none
    ASSERT_EQ(Join(id), 0);
    Change([&](server::Player& player) {
        const auto& members = server::Alliance(player.world, id).Get().members;
        server::Player leader(player.world, members.front());
        const Msg::KickOutAlliance removal{.uid = player.uid};
        server::Handler::Find(RouteName::KickOutAlliance)->answer(leader, Msg::ToBytes(removal));
    });
    Pass(kHour);
    Restart();
    EXPECT_TRUE(OnServer<server::Membership>().invitations.empty());
    EXPECT_FALSE(Ask<Msg::AllianceInfo>(RouteName::GetAllianceInfo, Msg::GetAllianceInfo{.allianceId = id}).isOpen);
    EXPECT_EQ(Join(id), 0);
    Pass(30);
    EXPECT_FALSE(Model<AllianceModel>()->IsInAlliance());
    Pass(server::kDay);
    EXPECT_TRUE(Model<AllianceModel>()->IsInAlliance()) << "without officers, the leader, a bot, decides";
    EXPECT_TRUE(Ask<Msg::AllianceInfo>(RouteName::GetAllianceInfo, Msg::GetAllianceInfo{.allianceId = id}).isOpen);
}

TEST_F(MembershipRulesTest, ABotTakesNobodyBackWhomAnOfficerHasRemovedOrAMemberBlocks) {
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    const int64_t id = Mine().allianceId;
    int64_t pest = 0;
    const auto isBack = [&](int position, bool isBlocked) {
        Change([&](server::Player& player) {
            pest = Loners(player.world, 1).at(0);
            server::Player applicant(player.world, pest);
            applicant.Get<Msg::BuildingTypeUnlockList>() = player.Get<Msg::BuildingTypeUnlockList>();
            server::City(applicant).SetLevelId(kHallBlock, server::City(player).RowOn(kHallBlock)->GetID());
            player.Get<server::Membership>().position = position;
            player.Get<Msg::ChatBlackList>().players.clear();
            if (isBlocked) player.Get<Msg::ChatBlackList>().players.Set(pest, MakeRef<Msg::ChatSender>());
            server::Alliance(player.world, id).Get().removed.push_back(pest);
            server::Handler::Find(RouteName::ApplyJoinAlliance)
                ->answer(applicant, Msg::ToBytes(Msg::ApplyJoinAlliance{.allianceId = id}));
        });
        Pass(25 * kHour);
        bool isMember = false;
        Change([&](server::Player& player) { isMember = server::AllianceIdOf(player.world, pest) == id; });
        return isMember;
    };
    EXPECT_FALSE(isBack(server::Alliance::kOfficer, /*isBlocked=*/false));
    EXPECT_FALSE(isBack(0, /*isBlocked=*/true));
    EXPECT_TRUE(isBack(0, /*isBlocked=*/false));
}

TEST_F(MembershipRulesTest, AnAllianceCannotPoseAsTheGamesStaff) {
    EXPECT_EQ(Create("KarnveldeTeam", "KVT"), server::Refusal("ErrorCode_NameTaken").code);
    EXPECT_EQ(Create("AdasCircle", "MOD"), server::Refusal("ErrorCode_TagTaken").code);
}

TEST_F(MembershipRulesTest, AnOfficerRemovesAFewMembersADayAndALeaderAsManyAsNeeded) {
    Create("AdasCircle", "ADA");
    Admit(6);
    const auto removeAll = [&](int position) {
        Change([=](server::Player& player) { player.Get<server::Membership>().position = position; });
        int removed = 0;
        for (const auto& member : Members())
            removed += member->playerUid != Uid() &&
                       Send(RouteName::KickOutAlliance, Msg::KickOutAlliance{.uid = member->playerUid}) == 0;
        return removed;
    };
    EXPECT_EQ(removeAll(server::Alliance::kOfficer), 3);
    EXPECT_EQ(removeAll(server::Alliance::kLeader), 3);
}

TEST_F(MembershipRulesTest, AFriendsInvitationComesBeforeThoseOfBots) {
    static constexpr int64_t kFriend = 900'001;
    const auto invitedBy = OnServer<server::Membership>().invitations;
    ASSERT_EQ(invitedBy.size(), 1u) << "a bot has invited the player";
    int64_t weakest = 0;
    const auto invite = [](int64_t alliance) {
        return [=](server::Player& player) {
            server::Player other(player.world, kFriend);
            if (server::AllianceIdOf(player.world, kFriend) > 0) server::Alliance::Of(other).Part(kFriend);
            server::Alliance(player.world, alliance).Admit(kFriend, server::Alliance::kOfficer);
            const Msg::InviteJoinAlliance invitation{.uid = player.uid};
            server::Handler::Find(RouteName::InviteJoinAlliance)->answer(other, Msg::ToBytes(invitation));
        };
    };
    Change([&](server::Player& player) {
        player.world.Get<Msg::PlayerInfo>(kFriend).name = "Ada";
        const server::Alliance last = server::Alliance::All(player.world).back();
        last.Get().isOpen = false;
        weakest = last.Id();
    });
    Change(invite(weakest));
    const auto list = [&] {
        return Ask<Msg::AllianceInvitationListResult>(RouteName::AllianceInvitationList, Msg::AllianceInvitationList{})
            .alliances;
    };
    ASSERT_EQ(list().size(), 2u);
    EXPECT_EQ(list()[0]->allianceId, weakest);
    EXPECT_EQ(OnServer<Msg::MailList>().Mails.back()->ContentBriefArgs, std::vector<std::string>{"Ada"});

    // A player who has declined a bot's invitation can still follow a friend into the same alliance.
    EXPECT_EQ(Send(RouteName::ReplyInvite, Msg::ReplyInvite{invitedBy[0], false}), 0);
    Change(invite(invitedBy[0]));
    EXPECT_EQ(list().size(), 2u);
    EXPECT_EQ(Send(RouteName::ReplyInvite, Msg::ReplyInvite{invitedBy[0], false}), 0);

    EXPECT_EQ(Join(0), 0) << "the game chooses";
    EXPECT_EQ(Mine().allianceId, weakest) << "although it is closed to others";
}

TEST_F(MembershipRulesTest, WhoDeclinesIsNotInvitedAgain) {
    Create("AdasCircle", "ADA");
    int64_t stranger = 0;
    Change([&](server::Player& player) {
        stranger = Loners(player.world, 1).at(0);
        auto& membership = player.world.Get<server::Membership>(stranger);
        membership.declined = membership.friendly = {server::Alliance::Of(player).Id()};
    });
    EXPECT_EQ(Send(RouteName::InviteJoinAlliance, Msg::InviteJoinAlliance{.uid = stranger}),
              server::Refusal("ErrorCode_HasDeclined").code);
}

TEST_F(MembershipRulesTest, APlayerWhomTheLeaderHasBlockedMustApply) {
    Create("AdasCircle", "ADA");
    int64_t stranger = 0;
    Change([&](server::Player& player) { stranger = Loners(player.world, 1).at(0); });
    const auto isOpen = [&] {
        bool result = false;
        Change([&](server::Player& player) { result = server::Alliance::Of(player).IsOpenTo(stranger); });
        return result;
    };
    EXPECT_TRUE(isOpen());
    Send(RouteName::AddChatBlack, Msg::AddChatBlack{.uid = stranger});
    EXPECT_FALSE(isOpen());
}

TEST_F(MembershipRulesTest, EveryFewDaysANeighbourJoinsAndSaysHello) {
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    const auto names = [&] {
        std::set<std::string> names;
        for (const auto& member : Members()) names.insert(member->name);
        return names;
    };
    const auto before = names();
    for (const int days : {2, 1}) {
        EXPECT_EQ(names(), before);
        Pass(days * 24 * kHour);
        Restart();
        Pass(5 * 60);
    }
    auto after = names();
    for (const std::string& name : before) EXPECT_EQ(after.erase(name), 1u) << name;
    ASSERT_EQ(after.size(), 1u);
    Change([&](server::Player& player) {
        const auto& lines = player.world.Read<Msg::ChatMsgs>(server::AllianceIdOf(player.world, player.uid)).Msgs;
        const auto phrases = server::NumberedPhrases("Chat.Newcomer{}", 4, /*isArabic=*/false);
        EXPECT_EQ(std::ranges::count_if(lines,
                                        [&](const auto& line) {
                                            return line->sender->Name == *after.begin() &&
                                                   std::ranges::count(phrases, line->content->Chars) > 0;
                                        }),
                  1);
    });
}

TEST_F(MembershipRulesTest, ABotWhoLeadsPromotesDonorsAndBuilds) {
    constexpr int kFirstRank = 2 * 24 * kHour;
    const auto buildings = [&] {
        size_t count = 0;
        Change([&](server::Player& player) {
            count = server::Estate(player.world, server::AllianceIdOf(player.world, player.uid)).All().size();
        });
        return count;
    };
    const auto serve = [&](int seconds) {
        Change([=](server::Player& player) {
            server::CountDonation(player.world, player.uid, 100);
            player.Get<server::Membership>().joined -= seconds;
        });
    };
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    const size_t before = buildings();
    serve(kFirstRank - kHour);
    Pass(kHour / 2 + 5);
    EXPECT_EQ(buildings(), before + 1);
    EXPECT_EQ(Mine().position, 0);
    serve(kHour);
    Pass(24 * kHour);
    EXPECT_EQ(buildings(), before + 2);
    EXPECT_EQ(Mine().position, 1);
    serve(60 * 24 * kHour);
    Pass(24 * kHour);
    EXPECT_EQ(Mine().position, 2);
    serve(0);
    Pass(24 * kHour);
    EXPECT_EQ(Mine().position, server::Alliance::kOfficer);

    // In an alliance that a player leads, nothing is built by itself.
    const size_t built = buildings();
    Change([](server::Player& player) {
        auto& own = player.Get<server::Membership>();
        player.world.Get<server::Membership>(server::Alliance::Of(player).Leader()).position = 0;
        own.position = server::Alliance::kLeader;
    });
    Pass(24 * kHour);
    EXPECT_EQ(buildings(), built);
}

// Only a leader can become king.
TEST_F(MembershipRulesTest, ABotWhoLeadsLetsTheStrongestOfficerLeadOnce) {
    const auto belongFor = [&](int days) {
        Change([=](server::Player& player) {
            server::CountDonation(player.world, player.uid, 100);
            auto& own = player.Get<server::Membership>();
            own.joined = static_cast<int32_t>(player.Now() - days * server::kDay);
            own.position = server::Alliance::kOfficer;
        });
        Pass(24 * kHour + 5);
    };
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    int64_t bot = 0;
    Change([&](server::Player& player) {
        bot = server::Alliance::Of(player).Leader();
        player.world.Get<server::Membership>(bot).joined -= 100 * server::kDay;
    });
    belongFor(60);
    EXPECT_EQ(Mine().position, server::Alliance::kOfficer);
    belongFor(70);
    EXPECT_EQ(Mine().position, server::Alliance::kLeader);
    EXPECT_EQ(OnServer<Msg::MailList>().Mails.back()->ContentArgs.size(), 2u) << "the bot writes a letter";

    constexpr int kGoods = 1;
    Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().allianceScore = 1'000'000; });
    const auto buy = [&] {
        return Send(RouteName::BuyItemFromAllianceShop, Msg::BuyItemFromAllianceShop{.id = kGoods, .count = 1});
    };
    while (buy() == 0) continue;
    Pass(5 * kHour);
    EXPECT_EQ(buy(), 0) << "the bots still order goods";

    Quit();
    Pass(16 * 24 * kHour);
    Launch();
    ReachCity();
    EXPECT_EQ(Mine().position, server::Alliance::kOfficer) << "the bot leads again";
    belongFor(90);
    EXPECT_EQ(Mine().position, server::Alliance::kLeader) << "until the player is back";

    ASSERT_EQ(
        Ask(RouteName::SetAlliancePosition, Msg::SetAlliancePosition{.uid = bot, .position = server::Alliance::kLeader})
            .errorCode,
        0);
    belongFor(80);
    EXPECT_EQ(Mine().position, server::Alliance::kOfficer) << "a player who doesn't want to lead isn't asked again";
}

TEST_F(MembershipRulesTest, ABotWhoLeadsRemovesAMemberWhomThreePlayersHaveBlocked) {
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    const int64_t alliance = Mine().allianceId;
    const auto block = [&](int64_t other, int membership) {  // days for which the other player has belonged
        Change([=](server::Player& player) {
            player.world.Get<Msg::PlayerInfo>(other).name = "Ada";
            if (server::AllianceIdOf(player.world, other) == 0) server::Alliance(player.world, alliance).Admit(other);
            player.world.Get<server::Membership>(other).joined =
                static_cast<int32_t>(player.Now() - membership * server::kDay);
            player.world.Get<Msg::ChatBlackList>(other).players.Set(player.uid, MakeRef<Msg::ChatSender>());
        });
    };
    for (const int64_t other : {900'001, 900'002}) block(other, 8);
    block(900'003, 0);
    Pass(kHour);
    EXPECT_EQ(Mine().allianceId, alliance) << "new accounts can't get a player removed";
    block(900'004, 8);
    Pass(24 * kHour);
    EXPECT_EQ(OnServer<server::Membership>().alliance, 0);
    EXPECT_EQ(Join(alliance), 0);
    Pass(25 * kHour);
    EXPECT_EQ(OnServer<server::Membership>().alliance, 0) << "the bot doesn't take this player back";
}

TEST_F(MembershipRulesTest, APlayerWhoLeadsAndStaysAwayIsReplacedByAPlayer) {
    ASSERT_EQ(Create("AdasCircle", "ADA"), 0);
    Admit(1, AllianceModel::kOfficer);
    const int64_t alliance = Mine().allianceId;
    int64_t founder = 0;
    // A founder who was in the game `days` days ago takes over from the player, who has belonged to the alliance for
    // `membership` days.
    const auto letFounderLead = [&](int days, int membership) {
        Change([&](server::Player& player) {
            server::World& world = player.world;
            if (founder == 0) {
                founder = world.NewId();
                world.Get<Msg::PlayerInfo>(founder).name = "Orla";
                server::Alliance(world, alliance).Admit(founder);
            }
            auto& own = player.Get<server::Membership>();
            own.position = 0;
            own.joined = static_cast<int32_t>(player.Now() - membership * server::kDay);
            auto& first = world.Get<server::Membership>(founder);
            first.position = AllianceModel::kBoss;
            first.lastSeen = player.Now() - days * server::kDay;
        });
        Restart();
        Pass(kHour);
    };
    letFounderLead(13, 8);
    EXPECT_EQ(Mine().position, 0);
    letFounderLead(15, 6);
    EXPECT_EQ(Mine().position, 0) << "a stranger can't take an alliance over";
    letFounderLead(15, 8);
    EXPECT_EQ(Mine().position, AllianceModel::kBoss);
    Change([&](server::Player& player) {
        EXPECT_EQ(player.world.Get<server::Membership>(founder).position, AllianceModel::kOfficer);
        EXPECT_EQ(player.world.Get<Msg::MailList>(founder).Mails.back()->ContentArgs,
                  (std::vector<std::string>{NameOfPlayer(), "AdasCircle"}));
    });
}

TEST_F(MembershipRulesTest, TheMarkGoesWithAnApplicantWhoJoinsOthers) {
    const int64_t other = FirstThatIs(true);
    ASSERT_EQ(Create("AdasCircle", "ADA"), 0);
    Change([](server::Player& player) {
        server::Alliance::Of(player).Get().applicants = Loners(player.world, 1);
        server::Alliance::Of(player).Tell();
    });
    ASSERT_TRUE(Model<AllianceModel>()->IsHadAllianceManager());
    Change([=](server::Player& player) { server::Alliance(player.world, other).Admit(Loners(player.world, 1).at(0)); });
    EXPECT_FALSE(Model<AllianceModel>()->IsHadAllianceManager());
}

TEST_F(MembershipRulesTest, TheRecordCountsItsCastles) {
    ASSERT_EQ(Create("AdasCircle", "ADA"), 0);
    Change([](server::Player& player) {
        server::Kingdom::Of(player.world).castles.back().alliance = server::Alliance::Of(player).Id();
    });
    OpenAlliance();
    EXPECT_EQ(TextOf("OccuptCity"), "1");
}

TEST_F(MembershipRulesTest, EachListOfWarsClearsItsOwnMarkBeforeItComes) {
    using enum AllianceBattleType;
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    const auto model = Model<AllianceModel>();
    const std::tuple<AllianceBattleType, std::string_view, bool, bool> lists[] = {
        {AllianceBattleType_All, RouteName::GetAllianceBattle, true, true},
        {AllianceBattleType_Attack, RouteName::AllianceBattleAttack, false, true},
        {AllianceBattleType_Defence, RouteName::AllianceBattleDefence, true, false},
        {AllianceBattleType_History, RouteName::AllianceBattleHistory, true, true}};
    for (const auto& [kind, route, keepsAttacks, keepsDefences] : lists) {
        SCOPED_TRACE(route);
        Push(Msg::AllianceRedPoint{{2, 3}});
        model->OnAllianceBattle(kind, /*notify=*/false);
        EXPECT_EQ(model->IsHadAllianceWarAttack(), keepsAttacks);
        EXPECT_EQ(model->IsHadAllianceWarDeffence(), keepsDefences);
        EXPECT_FALSE(model->GetAllianceBattleList(kind));
        Settle();
        EXPECT_TRUE(model->GetAllianceBattleList(kind));
        EXPECT_EQ(CountSent(route), 1);
    }
}

}  // namespace
