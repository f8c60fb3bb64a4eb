#include "city/screen/EffectModel.h"
#include "gds/LeagueTask.h"
#include "gds/LeagueTech.h"
#include "player/PlayerInfoModel.h"
#include "rules/AllianceWeek.h"
#include "rules/ChatType.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "rules/JobType.h"
#include "rules/NoticeId.h"
#include "rules/SystemMailId.h"
#include "rules/TaskKindId.h"
#include "server/city/City.h"
#include "server/host/Phrases.h"
#include "server/social/BotPhrases.h"
#include "social/chat/ChatModel.h"
#include "tests/alliance/AllianceGame.h"

namespace {

class ServiceRulesTest : public AllianceGame {
protected:
    // The players whom the alliance's chat has thanked for goals of the week.
    std::vector<std::string> WhoWasThanked() {
        std::vector<std::string> names;
        Change([&](server::Player& player) {
            for (const auto& line : player.world.Read<Msg::ChatMsgs>(server::Alliance::Of(player).Id()).Msgs)
                if (line->content->NoticeMsg && line->content->NoticeMsg->id == NoticeId::GoalOfWeekReached)
                    names.push_back(line->content->NoticeMsg->args.at(0));
        });
        return names;
    }
};

TEST_F(ServiceRulesTest, AlliesShortenEachOthersWork) {
    constexpr int kHospitalBlock = 11, kHospital = 1101, kHealing = 6;
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    int32_t soldier = 0, needed = 0;
    Change([&](server::Player& player) {
        server::City city(player);
        if (!city.Find(kHospitalBlock)) city.Open({kHospitalBlock});
        city.SetLevelId(kHospitalBlock, kHospital);
        auto& troops = player.Get<Msg::SoldierList>();
        soldier = troops.soldiers.begin()->first;
        troops.WoundedSoldiers.Set(soldier, 500);
        player.Get<Msg::ResourceInfo>().resources.assign(5, 10'000'000);
    });
    Msg::InjuredSoldiers patients;
    patients.soldiers.Set(soldier, 500);
    ASSERT_EQ(Send(RouteName::InjuredSoldiers, patients), 0);
    const auto timeNeeded = [&] {
        Change([&](server::Player& player) { needed = player.Get<Msg::InjuredSoldierInfo>().NeedTime; });
        return needed;
    };
    const int before = timeNeeded();
    const Msg::AddAllianceHelp request{.blockId = kHospitalBlock, .type = kHealing};
    EXPECT_EQ(Send(RouteName::AddAllianceHelp, request), 0);
    EXPECT_GT(Send(RouteName::AddAllianceHelp, request), 0) << "once is enough";
    Pass(30);
    EXPECT_LE(timeNeeded(), before - 60);

    const int honour = Model<PlayerInfoModel>()->GetPlayerInfo()->allianceScore;
    EXPECT_TRUE(Model<AllianceModel>()->GetShowHelpOtherTips());
    const auto requests = Ask<Msg::AllianceHelpListResult>(RouteName::AllianceHelpList, Msg::AllianceHelpList{}).helps;
    const Msg::AllianceHelp help{
        .id = std::ranges::find_if(requests, [&](const auto& one) { return one->uid != Uid(); })->Get()->ID};
    EXPECT_EQ(Send(RouteName::AllianceHelp, help), 0);
    EXPECT_EQ(Send(RouteName::AllianceHelp, help), server::Refusal("ErrorCode_AlreadyHelped").code);
    EXPECT_EQ(Send(RouteName::AllianceHelp, Msg::AllianceHelp{.id = "77"}),
              server::Refusal("ErrorCode_AlreadyDone").code)
        << "that work is over";
    EXPECT_EQ(Send(RouteName::AllianceHelpAll, Msg::AllianceHelpAll{}), 0);
    EXPECT_GT(Model<PlayerInfoModel>()->GetPlayerInfo()->allianceScore, honour);
    const int earned = Model<PlayerInfoModel>()->GetPlayerInfo()->allianceScore;
    Send(RouteName::AllianceHelpAll, Msg::AllianceHelpAll{});
    EXPECT_EQ(Model<PlayerInfoModel>()->GetPlayerInfo()->allianceScore, earned) << "the player has helped all members";
}

TEST_F(ServiceRulesTest, TheMorningsGreetingNamesWhoHasHelped) {
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    UpgradeShip();
    ASSERT_EQ(Send(RouteName::AddAllianceHelp, Msg::AddAllianceHelp{.blockId = 1, .type = JobType::Upgrading_Build}),
              0);
    Quit();
    Clock::Advance(9 * kHour);
    Launch();
    ReachCity();
    const std::string greeting = OnServer<Msg::NoticeList>().notices.back()->content;
    EXPECT_THAT(greeting, testing::ContainsRegex("Your allies have helped you: [A-Za-z]+"));
}

TEST_F(ServiceRulesTest, ThereIsAlwaysSomebodyToHelp) {
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    Pass(20);
    for (int minutes = 0; minutes < 60; minutes += 5) {
        EXPECT_GT(Mine().helpCount, 0) << "after " << minutes << " minutes";
        Send(RouteName::AllianceHelpAll, Msg::AllianceHelpAll{});
        Pass(300);
    }
}

TEST_F(ServiceRulesTest, ANewMemberHearsOfNoChestThatWasEarnedBefore) {
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    ASSERT_TRUE(Model<AllianceModel>()->CheckBoxState(0)) << "the first chest was earned before";
    Pass(700);
    for (const auto& line : Model<ChatModel>()->GetChatDataByCount(ChatChannelType::ChatTypeAlliance, 0))
        EXPECT_NE(line->Kind(), ChatContentType::AllianceGift);
}

TEST_F(ServiceRulesTest, PresentsOfAlliesCanBeOpenedForADay) {
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    Pass(20);
    const auto list = [&] {
        return Ask<Msg::AllianceGiftListResult>(RouteName::AllianceGiftList, Msg::AllianceGiftList{});
    };
    const Msg::AllianceGiftListResult first = list();
    ASSERT_EQ(first.gifts.size(), 1);
    EXPECT_EQ(Mine().giftCount, 1);
    const auto open = [&](const std::string& id) {
        return Ask<Msg::UpdateItemData>(RouteName::GetAllianceGift, Msg::GetAllianceGift{.giftId = id});
    };
    EXPECT_FALSE(open(first.gifts[0]->giftId).items.empty());
    EXPECT_GT(open(first.gifts[0]->giftId).errorCode, 0);
    EXPECT_EQ(Mine().giftCount, 0);

    Pass(4 * kHour);
    const std::string late = list().gifts.at(0)->giftId;
    Pass(24 * kHour);
    EXPECT_GT(open(late).errorCode, 0);
    EXPECT_EQ(Send(RouteName::ClearAllianceGift, Msg::ClearAllianceGift{}), 0);
    for (const auto& gift : list().gifts) EXPECT_NE(gift->giftId, late);
}

TEST_F(ServiceRulesTest, AlliesGiveToTechnologiesThatAreNotCompleteYet) {
    constexpr int kUnfinished = 102;
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    Change([](server::Player& player) {
        auto& techs = player.world.Get<Msg::AllianceTecInfo>(server::Alliance::Of(player).Id());
        techs.recommendTechId = 101;
        for (const auto& [id, row] : LeagueTechManager::Instance()->GetAllDataDict())
            techs.tech.Set(id,
                           MakeRef(Msg::AllianceTech{.id = id, .level = id == kUnfinished ? 0 : row->GetMaxLevel()}));
    });
    Pass(kHour);
    const auto& state = Model<AllianceModel>()->GetTechState(kUnfinished);
    EXPECT_GT(state.level + state.exp, 0);
}

TEST_F(ServiceRulesTest, MembersPayForTechnologiesAndEarnWhatTheShopSells) {
    constexpr int kWorkers = 101, kOther = 102, kMoney = 0, kResources = 1, kGoods = 1;
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    Change([](server::Player& player) {
        // Bots give to the recommended technology.
        player.world.Get<Msg::AllianceTecInfo>(server::AllianceIdOf(player.world, player.uid)).recommendTechId = kOther;
        player.Get<Msg::ResourceInfo>().resources.assign(5, 1'000'000);
        player.Get<Msg::ResourceInfo>().money = 1000;
    });
    const auto give = [&](int kind) {
        return Send(RouteName::DonateAllianceTech, Msg::DonateAllianceTech{.useType = kind, .techId = kWorkers});
    };
    const int speed = Model<EffectModel>()->Get(EffectId::BuildTimeAddition);
    for (int time = 0; time < 5; ++time) EXPECT_EQ(give(kResources), 0) << time;
    EXPECT_GT(give(kResources), 0) << "that was all for now";
    EXPECT_EQ(give(kMoney), 0);
    EXPECT_EQ(Model<AllianceModel>()->GetTechState(kWorkers).exp, 48);
    Pass(4 * kHour);
    EXPECT_EQ(give(kResources), 0) << "one more";
    Change([&](server::Player& player) {
        (*player.world.Get<Msg::AllianceTecInfo>(Mine().allianceId).tech.Find(kWorkers))->exp = 99;
        server::Alliance::Of(player).Get().funds = 0;  // bots have given, too
    });
    EXPECT_EQ(give(kMoney), 0);
    EXPECT_EQ(Model<AllianceModel>()->GetTechState(kWorkers).level, 1);
    EXPECT_GT(Model<EffectModel>()->Get(EffectId::BuildTimeAddition), speed) << "all members build faster";
    const auto given = Ask<Msg::AllianceDonateList>(RouteName::GetDonateRankList, Msg::GetDonateRankList{.type = 1});
    const auto own = std::find_if(given.infos.begin(), given.infos.end(),
                                  [](const auto& member) { return member->name == NameOfPlayer(); });
    ASSERT_NE(own, given.infos.end());
    EXPECT_EQ((*own)->value, 64);

    const auto order = [&] {
        return Send(RouteName::AddItemToAllianceShop, Msg::AddItemToAllianceShop{.id = kGoods, .count = 1});
    };
    const auto buy = [&] {
        return Send(RouteName::BuyItemFromAllianceShop, Msg::BuyItemFromAllianceShop{.id = kGoods, .count = 1});
    };
    EXPECT_GT(order(), 0) << "too little has been earned";
    Change([](server::Player& player) {
        server::Alliance::Of(player).Get().funds = 600;
        player.Get<Msg::PlayerInfo>().allianceScore = 300;
    });
    EXPECT_GT(buy(), 0) << "there is none";
    EXPECT_EQ(order(), 0);
    EXPECT_EQ(Mine().shopCount, 1);
    EXPECT_EQ(Mine().Score, 0);
    EXPECT_EQ(buy(), 0);
    EXPECT_EQ(Model<PlayerInfoModel>()->GetPlayerInfo()->allianceScore, 0);
}

TEST_F(ServiceRulesTest, SuppliesOpenWithTheHelpOfAllies) {
    ASSERT_EQ(Join(FirstThatIs(true)), 0);
    const auto supplies = [&] {
        EXPECT_EQ(Send(RouteName::LoadAllianceSupplyList, Msg::LoadAllianceSupplyList{}), 0);
        return Model<AllianceModel>()->GetSupplies();
    };
    const std::string own = supplies().playerSupplyList.at(0)->id;
    EXPECT_EQ(Send(RouteName::PublishSupply, Msg::PublishSupply{.id = own}), 0);
    EXPECT_GT(Send(RouteName::PublishSupply, Msg::PublishSupply{.id = own}), 0);
    Pass(30);
    EXPECT_GT(AllianceModel::SortMySupply(supplies().playerSupplyList).at(0)->helpId, 0);
    const std::string others = supplies().helpSupplyList.at(0)->id;
    EXPECT_GT(Send(RouteName::HelpSupply, Msg::HelpSupply{.id = own}), 0) << "the player's own request";
    EXPECT_EQ(Send(RouteName::HelpSupply, Msg::HelpSupply{.id = others}), 0);
    EXPECT_GT(Send(RouteName::HelpSupply, Msg::HelpSupply{.id = others}), 0);

    EXPECT_GT(Send(RouteName::GetSupplyReward, Msg::GetSupplyReward{.id = own}), 0) << "it takes its time";
    const int64_t owner = AllianceModel::SortOtherSupply(supplies().helpSupplyList).at(0)->ownerId;
    Change([=](server::Player& player) { player.world.Get<server::Membership>(owner).alliance = 0; });
    EXPECT_EQ(AllianceModel::SortOtherSupply(supplies().helpSupplyList).at(0)->id, others)
        << "though its owner has left";
    Change([=](server::Player& player) { player.world.Get<server::Membership>(owner).alliance = Mine().allianceId; });
    Pass(4 * kHour);
    EXPECT_TRUE(Model<AllianceModel>()->CheckMyReward());
    EXPECT_TRUE(Model<AllianceModel>()->CheckOtherReward());
    for (const std::string& id : {own, others}) {
        EXPECT_EQ(Send(RouteName::GetSupplyReward, Msg::GetSupplyReward{.id = id}), 0);
        EXPECT_GT(Send(RouteName::GetSupplyReward, Msg::GetSupplyReward{.id = id}), 0) << "once is enough";
    }
    EXPECT_EQ(supplies().playerSupplyList.size(), 5) << "new ones have come";
}

TEST_F(ServiceRulesTest, AllMembersAreRewardedForWhatTheAllianceReaches) {
    constexpr int kNeeded = 100;
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    const auto model = Model<AllianceModel>();
    EXPECT_EQ(Send(RouteName::LoadAllianceTaskList, Msg::LoadAllianceTaskList{}), 0);
    EXPECT_EQ(model->GetTaskAchCount(), 0);
    const AllianceModel::Tasks tasks = AllianceModel::GetLeagueTask();
    const auto help = std::find_if(tasks.begin(), tasks.end(),
                                   [](const auto& task) { return task->GetTaskType() == TaskKindId::HelpAllies; });
    const auto claim = [this, id = (*help)->GetId()] {
        return Send(RouteName::GetAllianceTaskReward, Msg::GetAllianceTaskReward{.rewardIds = {id}});
    };
    EXPECT_GT(claim(), 0) << "not yet";
    Change([](server::Player& player) { server::CountForAlliance(player, TaskKindId::HelpAllies, kNeeded); });
    EXPECT_TRUE(model->CanClaim(**help));
    EXPECT_EQ(claim(), 0);
    EXPECT_GT(claim(), 0) << "once is enough";

    EXPECT_GT(Send(RouteName::SendAllianceTaskGift, Msg::SendAllianceTaskGift{}), 0) << "more has to be reached";
    Change([](server::Player& player) { server::CountForAlliance(player, TaskKindId::HelpAllies, 1000); });
    EXPECT_EQ(model->GetTaskAchCount(), 3);
    EXPECT_TRUE(model->CheckCanSendState(0));
    const int gifts = Mine().giftCount;
    EXPECT_EQ(Send(RouteName::SendAllianceTaskGift, Msg::SendAllianceTaskGift{}), 0);
    EXPECT_EQ(Mine().giftCount, gifts + 1);

    Restart();
    EXPECT_EQ(Model<AllianceModel>()->CheckTaskRedPointCount(), 2) << "the main screen knows from the start";
    ASSERT_EQ(Send(RouteName::LeaveAlliance, Msg::LeaveAlliance{}), 0);
    Change([](server::Player& player) {
        server::Alliance::All(player.world).front().Admit(player.uid);
        server::CountForAlliance(player, TaskKindId::HelpAllies, kNeeded);
    });
    EXPECT_GT(claim(), 0) << "nor does another alliance give it again this week";
}

TEST_F(ServiceRulesTest, EverybodyIsThankedForTheGoalOfTheWeek) {
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    const auto tasks = AllianceModel::GetLeagueTask();
    const int goal = AllianceWeek::GoalOf(AllianceWeek::At(OvrenUtils::GetCurrentSeverTime()), tasks);
    const auto last =
        std::find_if(tasks.rbegin(), tasks.rend(), [&](auto& task) { return task->GetGroupId() == goal; });
    const auto work = [&](int count) {
        Change([&](server::Player& player) {
            server::CountForAlliance(player, TaskKindId::Id((*last)->GetTaskType()), count);
        });
    };
    const int gifts = Mine().giftCount;
    work(AllianceModel::GetTaskGoal(**last) - 1);
    EXPECT_TRUE(WhoWasThanked().empty());
    EXPECT_EQ(Mine().giftCount, gifts);
    for (int more = 0; more < 2; ++more) {
        work(1);
        EXPECT_EQ(WhoWasThanked(), std::vector{NameOfPlayer()});
        EXPECT_EQ(Mine().giftCount, gifts + 1);
    }
    Pass(7 * 24 * kHour);
    const size_t thanks = WhoWasThanked().size();
    Change([&](server::Player& player) {
        const int next = AllianceWeek::GoalOf(AllianceWeek::At(player.Now()), tasks);
        const auto hardest =
            std::find_if(tasks.rbegin(), tasks.rend(), [&](auto& task) { return task->GetGroupId() == next; });
        server::CountForAlliance(player, TaskKindId::Id((*hardest)->GetTaskType()),
                                 AllianceModel::GetTaskGoal(**hardest));
    });
    EXPECT_EQ(WhoWasThanked().size(), thanks + 1) << "the next week has a goal, too";
}

TEST_F(ServiceRulesTest, AnAllyNamesThePlayerWhoHasDoneMostForHalfOfTheGoal) {
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    Admit(1);
    int64_t alliance = 0;
    Change([&](server::Player& player) {
        alliance = server::Alliance::Of(player).Id();
        const auto tasks = AllianceModel::GetLeagueTask();
        const int goal = AllianceWeek::GoalOf(AllianceWeek::At(player.Now()), tasks);
        const auto last =
            std::find_if(tasks.rbegin(), tasks.rend(), [&](auto& task) { return task->GetGroupId() == goal; });
        player.world.Get<Msg::AllianceTaskList>(alliance).progress.Set(goal, AllianceModel::GetTaskGoal(**last) / 2);
        server::CountForAlliance(player, TaskKindId::Id((*last)->GetTaskType()), 1);
        player.world.StartTimer("AlliesWork", 0, alliance, player.Now());
    });
    Pass(5);
    const auto countLines = [&](const std::string& name) {
        int64_t count = 0;
        Change([&](server::Player& player) {
            for (const std::string& phrase : server::NumberedPhrases("Chat.GoalHalf{}", 3, /*isArabic=*/false))
                count +=
                    std::ranges::count(player.world.Read<Msg::ChatMsgs>(alliance).Msgs, server::WithName(phrase, name),
                                       [](const auto& line) { return line->content->Chars; });
        });
        return count;
    };
    EXPECT_EQ(countLines(NameOfPlayer()), 1);
    Change([&](server::Player& player) {
        player.Get<Msg::PlayerInfo>().name = "Eve";  // stands for another player who has now done most
        player.world.StartTimer("AlliesWork", 0, alliance, player.Now());
    });
    Pass(5);
    EXPECT_EQ(countLines("Eve"), 0) << "bots speak of the goal once a day";
}

TEST_F(ServiceRulesTest, BotsLeaveHalfOfTheGoalOfTheWeekToAStrongPlayer) {
    GiveShipLevel(30);
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    Admit(1);
    std::map<int, double> shares;  // of the goal that the bots would reach by the end of the week, by kind of task
    for (int week = 0; week < 5; ++week) {
        Pass(7 * 24 * kHour);
        Change([&](server::Player& player) {
            const int64_t thisWeek = AllianceWeek::At(player.Now());
            const auto tasks = AllianceModel::GetLeagueTask();
            const int goal = AllianceWeek::GoalOf(thisWeek, tasks);
            const auto last =
                std::find_if(tasks.rbegin(), tasks.rend(), [&](auto& task) { return task->GetGroupId() == goal; });
            auto& progress = player.world.Get<Msg::AllianceTaskList>(server::Alliance::Of(player).Id()).progress;
            shares[(*last)->GetTaskType()] = 1.0 * progress[goal] / AllianceModel::GetTaskGoal(**last) *
                                             AllianceWeek::kSeconds / (player.Now() - AllianceWeek::StartOf(thisWeek));
        });
    }
    for (const int kind : {TaskKindId::BeatMonsters, TaskKindId::Gather, TaskKindId::TrainAny})
        EXPECT_NEAR(shares[kind], 0.5, 0.02) << kind;
    for (const int kind : {TaskKindId::HelpAllies, TaskKindId::Donate})
        EXPECT_NEAR(shares[kind], 0.8, 0.02) << "these are limited for everybody, kind " << kind;
}

TEST_F(ServiceRulesTest, OnlyPlayersAreThankedForTheGoalOfTheWeek) {
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    Admit(1);
    Change([](server::Player& player) {
        server::Player bot(player.world, server::Alliance::Of(player).Read().members.back());
        for (const auto& task : AllianceModel::GetLeagueTask())
            server::CountForAlliance(bot, TaskKindId::Id(task->GetTaskType()), AllianceModel::GetTaskGoal(*task));
    });
    EXPECT_EQ(WhoWasThanked(), std::vector{NameOfPlayer()});
}

TEST_F(ServiceRulesTest, ALateTimerOfLastWeekFindsNoGoalReached) {
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    Admit(1);
    Change([](server::Player& player) {
        const auto tasks = AllianceModel::GetLeagueTask();
        const int goal = AllianceWeek::GoalOf(AllianceWeek::At(player.Now()), tasks);
        for (const auto& task : tasks)
            if (task->GetGroupId() != goal)
                server::CountForAlliance(player, TaskKindId::Id(task->GetTaskType()),
                                         AllianceModel::GetTaskGoal(*task));
        player.world.StartTimer("AlliesWork", 0, server::Alliance::Of(player).Id(), player.Now() - 7 * server::kDay);
    });
    Settle();
    EXPECT_TRUE(WhoWasThanked().empty());
}

TEST_F(ServiceRulesTest, AMemberWhoIsAwayAllWeekGetsTheChestForItsGoalButNoMail) {
    constexpr int64_t kAway = 900'001;
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    Change([](server::Player& player) {
        player.world.Get<Msg::PlayerInfo>(kAway).name = "Orla";
        server::Alliance::Of(player).Admit(kAway);
    });
    Pass(7 * 24 * kHour);
    Change([](server::Player& player) {
        server::Player away(player.world, kAway);
        away.Get<Msg::MailList>().Mails.clear();
        away.Get<Msg::AllianceGiftListResult>().gifts.clear();
        for (const auto& task : AllianceModel::GetLeagueTask())
            server::CountForAlliance(player, TaskKindId::Id(task->GetTaskType()), AllianceModel::GetTaskGoal(*task));
        EXPECT_EQ(away.Get<Msg::AllianceGiftListResult>().gifts.size(), 1u);
    });
    Pass(7 * 24 * kHour);
    Change([](server::Player& player) { EXPECT_TRUE(player.world.Get<Msg::MailList>(kAway).Mails.empty()); });
}

TEST_F(ServiceRulesTest, UnclaimedTaskRewardsComeByMail) {
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    EXPECT_EQ(Send(RouteName::SetOpen, Msg::SetOpen{.open = false}), 0);
    const auto reach = [&](int count) {
        Change([=](server::Player& player) { server::CountForAlliance(player, TaskKindId::HelpAllies, count); });
    };
    const auto mailedHonour = [this] {
        int sum = 0;
        for (const auto& mail : OnServer<Msg::MailList>().Mails)
            if (const auto* honour = mail->Items.Find(std::to_string(ItemId::Honour));
                honour && mail->ContentStrId == SystemMailId::LeftOver)
                sum += *honour;
        return sum;
    };
    const auto tasks = AllianceModel::GetLeagueTask();
    const auto help = std::ranges::find(tasks, TaskKindId::HelpAllies, &Ovren::GDS::LeagueTask::GetTaskType);
    const auto claim = [&] {
        return Send(RouteName::GetAllianceTaskReward, Msg::GetAllianceTaskReward{.rewardIds = {(*help)->GetId()}});
    };
    reach(300);
    EXPECT_EQ(claim(), 0);
    Pass(7 * 24 * kHour);
    EXPECT_EQ(mailedHonour(), 100) << "for the second task; the first reward was taken";
    EXPECT_EQ(Model<AllianceModel>()->GetTaskAchCount(), 0);

    // After a pause of the server, its timers of past weeks come later than the player's requests.
    Admit(1);
    reach(100);
    EXPECT_EQ(claim(), 0);
    Change([](server::Player& player) {
        const int64_t alliance = server::Alliance::Of(player).Id();
        player.world.StartTimer("AlliesWork", 0, alliance, player.Now() - 7 * server::kDay);
    });
    Settle();
    EXPECT_GT(claim(), 0) << "once a week is enough";

    reach(200);
    const int before = mailedHonour();
    Change([](server::Player& player) { server::Alliance::Of(player).Part(player.uid); });
    EXPECT_GT(mailedHonour(), before) << "a member who leaves gets what is still to be taken";
}

TEST_F(ServiceRulesTest, NewSuppliesBringNewRequests) {
    GiveRiches();
    EXPECT_EQ(Create("AdasCircle", "ADA"), 0);
    const auto publishAll = [&] {
        int published = 0;
        EXPECT_EQ(Send(RouteName::LoadAllianceSupplyList, Msg::LoadAllianceSupplyList{}), 0);
        for (const auto& supply : AllianceModel::Supplies(Model<AllianceModel>()->GetSupplies().playerSupplyList))
            published += Send(RouteName::PublishSupply, Msg::PublishSupply{.id = supply->id}) == 0;
        return published;
    };
    EXPECT_EQ(publishAll(), 5);
    for (int renewal = 0; renewal < 2; ++renewal) {  // the first one is free
        EXPECT_EQ(Send(RouteName::RefreshSupply, Msg::RefreshSupply{}), 0);
        EXPECT_EQ(publishAll(), 5);
    }
}

TEST_F(ServiceRulesTest, ANewMemberHasNoShareInWhatWasReachedBefore) {
    const auto helps = [](server::World& world, int64_t member, int count) {
        server::Player helper(world, member);
        server::CountForAlliance(helper, TaskKindId::HelpAllies, count);
    };
    int64_t leader = 0;
    Change([&](server::Player& player) {
        server::World& world = player.world;
        leader = world.NewId();
        const auto alliance = server::Alliance::Found(world, {.name = "Early", .tag = "ERL"}, leader);
        for (const int count : {100, 200}) helps(world, leader, count);
        server::Alliance(alliance).Admit(player.uid);
    });
    const auto model = Model<AllianceModel>();
    EXPECT_EQ(model->GetTaskAchCount(), 2);
    EXPECT_EQ(model->CheckTaskRedPointCount(), 0);
    const auto tasks = AllianceModel::GetLeagueTask();
    std::vector<int> claimed;
    const auto claimAll = [&] {
        for (const auto& task : tasks)
            if (Send(RouteName::GetAllianceTaskReward, Msg::GetAllianceTaskReward{.rewardIds = {task->GetId()}}) == 0)
                claimed.push_back(task->GetStage());
    };
    claimAll();
    EXPECT_TRUE(claimed.empty());
    Change([&](server::Player& player) { helps(player.world, leader, 1000); });
    claimAll();
    EXPECT_EQ(claimed, std::vector<int>{3}) << "but in what is reached after the member has joined";

    // The third task has filled the first chest.
    const int gifts = Mine().giftCount;
    Change([&](server::Player& player) {
        server::Player officer(player.world, leader), latest(player.world, player.world.NewId());
        server::Alliance::Of(player).Admit(latest.uid);
        server::Handler::Find(RouteName::SendAllianceTaskGift)->answer(officer, "");
        EXPECT_TRUE(latest.Get<Msg::AllianceGiftListResult>().gifts.empty());
    });
    EXPECT_EQ(Mine().giftCount, gifts + 1);
}

}  // namespace
