#include "engine/controls/ScrollView.h"
#include "gds/ItemNew.h"
#include "social/chat/ChatModel.h"
#include "tests/social/mail/MailGame.h"

namespace {

using ReportTest = MailGame;

TEST_F(ReportTest, ReportsAreSharedWithAPauseAndOpenedFromTheChat) {
    Post::StartWithArmy(*this);
    for (const auto& [march, card] : {std::pair(Msg::MarchType::Scout, "ChatShareCoordinate_cell(Clone)"),
                                      std::pair(Msg::MarchType::Battle, "ChatBattleReport_cell(Clone)")}) {
        Post::March(*this, march, Post::Stranger);
        Post::OpenTab(*this, MailTypeBattle);
        const std::string title = TextOf("infos/NameText");
        const int shared = CountSent(RouteName::SendChat);
        for (int tap = 0; tap < 2; ++tap) {
            Tap("Share");
            News("in between");
            Wait(0.5);
        }
        EXPECT_EQ(CountSent(RouteName::SendChat), shared + 1);
        BackToMainScreen();
        Tap("chat button");
        Tap(card);
        WaitForWindow(UIName::UI_ChatShareBattleAndScout_win);
        EXPECT_EQ(TextOf("ChatShareBattleAndScout_win(Clone)/NameText"), title);
        EXPECT_THAT(TextOf("ChatShareBattleAndScout_win(Clone)/MsgText"),
                    testing::Not(testing::ContainsRegex("[Yy]ou")))
            << "others read it, too";
        BackToMainScreen();
    }
}

TEST_F(ReportTest, AnothersReportOpensOnlyOnceItIsShown) {
    Start();
    std::string id;
    Change([&](server::Player& player) {
        id = server::NewReportId(player.world);
        player.world.Get<Msg::SpyReport>(std::stoll(id)) = Post::GuardedCity(21);
    });
    const auto isRefused = [&] {
        return Ask<Msg::SpyReport>(RouteName::LookSpyReport, Msg::LookSpyReport{id}).ErrorCode > 0;
    };
    const auto card = MakeRef<Msg::ChatContent>(
        Msg::ChatContent{.MsgType = 3, .ShareSpy = MakeRef<Msg::MsgContentSpy>(Msg::MsgContentSpy{.ReportId = id})});
    EXPECT_GT(Ask(RouteName::SendChat, Msg::SendChat{0, card}).errorCode, 0);
    EXPECT_TRUE(isRefused());
    NeighbourSays(*this, {*card});
    EXPECT_FALSE(isRefused());
}

TEST_F(ReportTest, AReportIsKeptAsLongAsAMailOrTheChatHoldsIt) {
    const auto kept = [&] {
        size_t count = 0;
        Change([&](server::Player& player) { count = player.world.Ids<Msg::BattleReportInfo>().size(); });
        return count;
    };
    Post::StartWithArmy(*this);
    for (int battle = 0; battle < 2; ++battle) Post::March(*this, Msg::MarchType::Battle, Post::Stranger);
    const size_t before = kept();
    Post::OpenTab(*this, MailTypeBattle);
    Model<ChatModel>()->SetCurrentChatChannel(ChatChannelType::ChatTypeStellar);
    for (const char* button : {"Share", "Choose", "All", "Delete"}) Tap(button);
    WaitFor(Word("Mail.Empty"));
    EXPECT_EQ(kept(), before - 1);
    NeighbourSays(*this, NumberedLines(0, 300));
    Change([](server::Player& player) {  // the history keeps the lines of other authors
        for (const auto& line : NumberedLines(0, 100)) server::SayInWorld(player.world, player.uid, line);
    });
    EXPECT_EQ(kept(), before - 2);
}

TEST_F(ReportTest, AHopelessAttackTurnsRoundWithoutAReport) {
    Post::StartWithArmy(*this);
    const auto soldiers = OnServer<Msg::SoldierList>();
    Post::AttackInVain(*this);
    EXPECT_EQ(OnServer<Msg::SoldierList>(), soldiers);
    Post::OpenTab(*this, MailTypeBattle);
    EXPECT_THAT(TextOf("DescText"), testing::HasSubstr("far too strong"));
    EXPECT_GT(Find("DescObj")->Rect()->Height(), 20) << "a line is higher";
    EXPECT_FALSE(Sees("Share"));
    EXPECT_EQ(CountSent(RouteName::LookBattleReport), 0);
}

TEST_F(ReportTest, ABossListsWhatItGaveAndNoMonstersExperience) {
    Start();
    Post::KillBoss(*this);
    Post::OpenTab(*this, MailTypeMonster);
    EXPECT_THAT(TextOf("BossBleed"), testing::HasSubstr("-12.5%"));
    EXPECT_TRUE(Sees("Crystals"));
    EXPECT_FALSE(Sees("Experience"));
}

TEST_F(ReportTest, AReportThatIsAlreadyThereIsNotAskedFor) {
    const auto reports = [] { return Model<ReportModel>(); };
    const auto newestIn = [](MailType type) {
        Model<MailModel>()->GetMailDataCount(type);
        return Model<MailModel>()->GetMailData(0)->mail->ContentTargetId;
    };
    Start();
    Msg::BattleReportInfo rally = Post::RallyOfThree();
    Post::Report(*this, server::Report::MailSubtypeMassedAttackVictory, rally, 9, 1);
    Post::Report(*this, server::Report::MailSubtypeMonstorSuccess, Msg::MonsterReport{.MonsterId = 1}, 1, 1);
    Post::Report(*this, server::Report::Gathered, Msg::CollectionReport{.PointId = 1}, 2, 1);
    rally.battleId = newestIn(MailTypeBattle);
    reports()->SetlookBattleReportData(MakeRef<Msg::BattleReportInfo>(rally));
    reports()->SetLookMonsterReportData(MakeRef<Msg::MonsterReport>(Msg::MonsterReport{.total = 77}),
                                        newestIn(MailTypeMonster));
    reports()->SetlookCollectionReportData(MakeRef<Msg::CollectionReport>(Msg::CollectionReport{.GainCount = 99}),
                                           newestIn(MailTypeCollection));
    Post::OpenTab(*this, MailTypeBattle);
    EXPECT_TRUE(Shows("333"));
    Post::OpenTab(*this, MailTypeMonster);
    EXPECT_EQ(TextOf("attackerTroopCount"), "77");
    Post::OpenTab(*this, MailTypeCollection);
    EXPECT_EQ(TextOf("GetCount"), "99");
    for (const auto route :
         {RouteName::LookBattleReport, RouteName::LookMonsterReport, RouteName::LookCollectionReport})
        EXPECT_EQ(CountSent(route), 0);
}

TEST_F(ReportTest, ReportsListWhatAlliesBroughtAndWhatScoutsCounted) {
    Start();
    const auto reports = Model<ReportModel>();
    Msg::BattleReportInfo rally = Post::RallyOfThree();
    for (const auto& troop : rally.attackerInfo->BattleTroops) troop->addAttrs = {{1001, 500}};
    reports->InitBattleBuffDetailData(rally);
    std::vector<std::string> rows;
    for (const auto& row : reports->BattleBuffDetailDatas)
        rows.push_back(row.IsTitle ? row.TitleString : std::to_string(row.valePair.second));
    EXPECT_EQ(rows, (std::vector<std::string>{"Attacker: Bram", "500", "Attacker: Cleo", "500"}));

    reports->InitTroopDatas({{MapSetup::kLancers, 5}, {-1, 6}});
    EXPECT_TRUE(reports->GetScoutingReportTroopInfo(0)->ArmyTable);
    EXPECT_FALSE(reports->GetScoutingReportTroopInfo(1)->ArmyTable);
    EXPECT_FALSE(reports->GetScoutingReportTroopInfo(2));
}

TEST_F(ReportTest, MarchesWithoutAReportAreToldOfByMail) {
    GiveRiches();
    GiveShipLevel(12);
    GiveTroops(MapSetup::kLancers, 1000);
    Start();
    Change([](server::Player& player) {
        server::QuietenNeighbours(player.world);
        const int64_t ally = MapSetup::PutAlly(player, 20);
        MapSetup::Send(player, Msg::MarchType::Transport, server::HomeOf(player.world, ally), 0, {0, 100, 0, 0, 0});
    });
    Pass(3600);
    Change([](server::Player& player) {
        MapSetup::Send(player, Msg::MarchType::Battle, MapSetup::PutWild(player, server::Wilds::Monster, 1), 100)
            .target.cid += 1;  // as if another monster had taken its place
    });
    Pass(3600);
    Settle();
    EXPECT_THAT(TextsOf(MailTypeSystem),
                testing::IsSupersetOf({testing::ContainsRegex("received: [0-9,]+ Metal"),
                                       testing::ContainsRegex("was gone before your troops")}));
}

TEST_F(ReportTest, MailsNameTheCastleAndTheEventThatTheyAreAbout) {
    Start();
    const std::tuple<int, std::vector<std::string>, const char*> mails[] = {
        {SystemMailId::CastleLost, {"2"}, "lost Duskhold"},
        {SystemMailId::TargetProtected, {"ASH", "18", "9", "", "504", "600"}, "[ASH]West Gate"},
        {SystemMailId::StageOver, {"1", "3", "23"}, "stage 3: Day of research is over. Your rank: 23"},
        {SystemMailId::EventOver, {"8", "4"}, "\"Best hunters\" is over, and the chairs are stacked. Your rank: 4"},
        {SystemMailId::LeftOver, {"3"}, "The first week"},
    };
    for (const auto& [id, words, text] : mails) {
        Change([&](server::Player& player) { server::SendSystemMail(player, id, words); });
        Settle();
        EXPECT_THAT(TextsOf(MailTypeSystem), testing::Contains(testing::HasSubstr(text)));
    }
}

TEST_F(ReportTest, ScoutsTellAsMuchAsTheirLevelReaches) {
    Start();
    for (const int level : {9, 13, 21}) {
        Post::Report(*this, server::Report::MailSubtypeBattleScoutWin, Post::GuardedCity(level), 9, 1);
        Post::OpenTab(*this, MailTypeBattle);
        EXPECT_EQ(TextOf("attackerValue"), Word("UI.CityWallDurability", {level >= 13 ? "4321" : "???"}));
        EXPECT_EQ(Sees("GarrisonBtn"), level >= 21);
    }
    Tap("GarrisonBtn");
    WaitFor("1,201");
}

TEST_F(ReportTest, ALostCityWithoutTroopsSaysWhatHelps) {
    Start();
    for (const bool isEmpty : {false, true}) {
        Msg::BattleReportInfo raid = Post::RallyOfThree();
        raid.pos->MapType = MapTypeMainCity;
        if (isEmpty) raid.defencerInfo->BattleTroops.clear();
        Post::Report(*this, server::Report::MailSubtypeBattleDefenceFail, raid, MapTypeMainCity, 1);
        Post::OpenTab(*this, MailTypeBattle);
        EXPECT_EQ(Shows("use a shield"), isEmpty);
        TakePicture(isEmpty ? "raid without troops" : "raid");
        BackToMainScreen();
    }
}

TEST_F(ReportTest, ARallyIsAddedUpAndAFailedReportEndsTheWaiting) {
    Start();
    Post::Report(*this, server::Report::MailSubtypeMassedAttackVictory, Post::RallyOfThree(), 9, 1);
    Post::OpenTab(*this, MailTypeBattle);
    EXPECT_TRUE(Shows("333"));
    Tap("Combat record");
    WaitFor(Word("UI.ComBatRecordBlank"));
    Tap("All troops");
    Tap("BattleReportDetailHero_cell(Clone)");
    WaitForWindow(UIName::UI_HeroDetailInfo);

    Post::Report(*this, server::Report::MailSubtypeMonstorFail, Msg::MonsterReport{.ErrorCode = 1402}, 1, 0);
    AllowError("no monster or boss");
    ExpectError("error code");
    Post::OpenTab(*this, MailTypeMonster);
    EXPECT_FALSE(Sees("WaitingObj"));
    EXPECT_FALSE(Sees("ReportBody"));
}

TEST_F(ReportTest, EachReportOpensAtItsTop) {
    Start();
    for (int hunt = 0; hunt < 2; ++hunt) {
        Msg::MonsterReport report{.MonsterId = 1};
        for (const auto& [id, item] : ItemNewManager::Instance()->GetAllDataDict())
            if (report.items.size() < 40) report.items.Set(id, 5);
        Post::Report(*this, server::Report::MailSubtypeMonstorSuccess, report, 1, 1);
    }
    Post::OpenTab(*this, MailTypeMonster);
    const auto scrolled = [&] {
        return Find("ReportBody")->GetComponent<ScrollView>()->Content()->AnchoredPosition().y;
    };
    Swipe("ReportBody", {0, 300});
    Wait(1.5);
    const float read = scrolled();
    ASSERT_GT(read, 50);
    News("something else");
    Wait(0.5);
    EXPECT_EQ(scrolled(), read) << "the open report doesn't scroll";
    Tap("Mail_cell(Clone)#2");
    Wait(0.5);
    EXPECT_NEAR(scrolled(), 0, 1);
}

}  // namespace
