#include <fstream>

#include "core/OvrenUtils.h"
#include "engine/content/Template.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "gds/SystemMailNew.h"
#include "social/mail/MailModel.h"
#include "social/mail/S_MailItemInfo.h"
#include "social/mail/reports/ReportModel.h"
#include "social/mail/window/MailInfomationShowBase.h"
#include "tests/support/GameTest.h"
#include "tests/support/MarchPlayer.h"
#include "tests/support/Post.h"
#include "tests/support/Talk.h"

namespace {

class MailTest : public GameTest {
protected:
    void News(const std::string& text) {
        Change([text](server::Player& player) { server::SendSystemMail(player, Post::kNewsMail, {"", text}); });
    }
    void Gift() {
        Change([](server::Player& player) {
            server::SendSystemMail(player, Post::kGiftMail, {}, {{Post::kCrystals, 70}});
        });
    }
    static int CountOf(MailType type) { return Model<MailModel>()->GetMailDataCount(type); }
    static std::vector<std::string> TextsOf(MailType type) {
        std::vector<std::string> texts;
        CountOf(type);
        for (const auto& mail : Model<MailModel>()->GetDatas())
            texts.push_back(mail->GetMailTietle() + Model<ReportModel>()->GetReportMsg(*mail, false));
        return texts;
    }
    // A line of a thread that only the client knows of.
    void PushLine(const std::string& thread, int64_t time, const std::string& text) {
        Push(Msg::Mail{.Id = thread,
                       .SendUid = 5000,
                       .SendName = thread,
                       .ChatMsgs = {MakeRef<Msg::MailChatMsg>(Msg::MailChatMsg{5000, text, time})},
                       .NanoSeconds = time});
    }
    std::string NameOfNeighbour(int which = 0) {
        std::vector<std::string> names;
        Change([&](server::Player& player) {
            server::SettleNeighbours(player.world);
            for (const int64_t uid : player.world.Ids<Msg::PlayerInfo>())
                if (server::IsNeighbour(player.world, uid)) names.push_back(server::NameOf(player.world, uid));
        });
        return names.at(which);
    }
    void WriteTo(const std::string& name, const std::string& text) {
        Post::OpenTab(*this, MailTypePrivate);
        Tap("Write");
        Type("InputFieldText", text);
        Type("AddresseeInputFieldText", name + "\n");
        Settle();
        Tap("SendButton");
    }
    bool Shows(const std::string& part) { return Describe().find(part) != std::string::npos; }
};

TEST_F(MailTest, ADayOfMarchesLettersAndTalkOutlastsARestart) {
    MarchPlayer(*this).GiveArmy();
    Gift();
    JoinAnAlliance(*this);
    Start();
    Change([](server::Player& player) { server::QuietenNeighbours(player.world); });
    OnTheMap::FlyOut(*this);
    Post::MarchByTaps(*this, "MapButton.Attack", Post::Wild(server::Wilds::Monster));
    Post::MarchByTaps(*this, "MapButton.Gather", Post::Wild(server::Wilds::Metal));
    Post::MarchByTaps(*this, "MapButton.Scout", Post::Stranger);
    Post::MarchByTaps(*this, "MapButton.Attack", Post::Stranger);

    Post::OpenTab(*this, MailTypeMonster);
    EXPECT_GT(std::stoi(TextOf("attackerTroopCount")), 0);
    Post::OpenTab(*this, MailTypeCollection);
    EXPECT_NE(TextOf("GetCount"), "0");
    Post::OpenTab(*this, MailTypeBattle);
    Tap("Scouting report");
    WaitFor("ResourceObjs");
    Tap("Attack won");
    Tap("Combat record");
    WaitFor(Word("Ttitle.Round", {1}));
    Back();
    Tap("Share");
    Post::OpenTab(*this, MailTypeSystem);
    const auto money = OnServer<Msg::ResourceInfo>().money;
    Tap("ColleatsBtn");
    Settle();
    EXPECT_GE(OnServer<Msg::ResourceInfo>().money, money + 70);
    WriteTo(NameOfNeighbour(1), "Peace?");
    WaitFor("Peace?");
    Pass(30);
    WaitFor("bubble#2");

    BackToMainScreen();
    const int64_t pest = NeighbourSays(*this, {{1, "Buy my crystals"}});
    Tap("chat lines");
    Tap("ChatBattleReport_cell(Clone)");
    WaitFor("ChatShareBattleAndScout_win(Clone)/Attack won");
    Back();
    Tap("Buy my crystals");
    Tap("Block");
    Settle();
    EXPECT_TRUE(OnServer<Msg::ChatBlackList>().players.Contains(pest));

    const auto allTexts = [] {
        std::vector<std::vector<std::string>> texts;
        for (int type = MailTypeAlliance; type < MaxNum; ++type) texts.push_back(TextsOf(static_cast<MailType>(type)));
        return texts;
    };
    const auto before = allTexts();
    const int unread = Model<MailModel>()->GetRemindCount(MailTypeAll), asked = CountSent(RouteName::GetMailList);
    Restart();
    Settle();
    const auto requests = Sent<Msg::GetMailList>(RouteName::GetMailList);
    ASSERT_EQ(std::ssize(requests), asked + 1);
    EXPECT_EQ(requests.back()->NanoSeconds, OnServer<Msg::MailList>().Mails.back()->NanoSeconds);
    EXPECT_EQ(allTexts(), before);
    EXPECT_EQ(Model<MailModel>()->GetRemindCount(MailTypeAll), unread);
    Post::OpenTab(*this, MailTypePrivate);
    WaitFor("Peace?");
}

TEST_F(MailTest, ReportsAreSharedWithAPauseAndOpenedFromTheChat) {
    Post::StartWithArmy(*this);
    for (const auto& [march, card] : {std::pair(Msg::MarchType::Scout, "ChatShareCoordinate_cell(Clone)"),
                                      std::pair(Msg::MarchType::Battle, "ChatBattleReport_cell(Clone)")}) {
        Post::March(*this, march, Post::Stranger);
        Post::OpenTab(*this, MailTypeBattle);
        const std::string title = TextOf("infos/NameText");
        const int shared = CountSent(RouteName::SendChat);
        for (int tap = 0; tap < 2; ++tap) {
            Tap("Share");
            Settle();
        }
        EXPECT_EQ(CountSent(RouteName::SendChat), shared + 1);
        BackToMainScreen();
        Tap("chat lines");
        Tap(card);
        WaitForWindow(UIName::UI_ChatShareBattleAndScout_win);
        EXPECT_EQ(TextOf("ChatShareBattleAndScout_win(Clone)/NameText"), title);
        BackToMainScreen();
    }
}

TEST_F(MailTest, AnothersReportOpensOnlyOnceItIsShown) {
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

TEST_F(MailTest, AReportIsKeptAsLongAsAMailOrTheChatHoldsIt) {
    const auto kept = [&] {
        size_t count = 0;
        Change([&](server::Player& player) { count = player.world.Ids<Msg::BattleReportInfo>().size(); });
        return count;
    };
    Post::StartWithArmy(*this);
    for (int battle = 0; battle < 2; ++battle) Post::March(*this, Msg::MarchType::Battle, Post::Stranger);
    const size_t before = kept();
    Post::OpenTab(*this, MailTypeBattle);
    for (const char* button : {"Share", "Choose", "All", "Delete"}) Tap(button);
    WaitFor(Word("Mail.Empty"));
    EXPECT_EQ(kept(), before - 1);
    NeighbourSays(*this, NumberedLines(0, 300));
    EXPECT_EQ(kept(), before - 2);
}

TEST_F(MailTest, AHopelessAttackTurnsRoundWithoutAReport) {
    Post::StartWithArmy(*this);
    const auto soldiers = OnServer<Msg::SoldierList>();
    Post::AttackInVain(*this);
    EXPECT_EQ(OnServer<Msg::SoldierList>(), soldiers);
    Post::OpenTab(*this, MailTypeBattle);
    EXPECT_THAT(TextOf("DescText"), testing::HasSubstr("far too strong"));
    EXPECT_FALSE(Sees("Share"));
    EXPECT_EQ(CountSent(RouteName::LookBattleReport), 0);
}

TEST_F(MailTest, ABossListsWhatItGaveAndNoMonstersExperience) {
    Start();
    Post::KillBoss(*this);
    Post::OpenTab(*this, MailTypeMonster);
    EXPECT_THAT(TextOf("BossBleed"), testing::HasSubstr("-12.5%"));
    EXPECT_TRUE(Sees("Crystals"));
    EXPECT_FALSE(Sees("Experience"));
}

TEST_F(MailTest, ANameCannotBringItsOwnMarkup) {
    Start();
    Change([](server::Player& player) {
        server::SendSystemMail(player, 2202, {"", R"(\U0000003csize=900\U0000003eOrla)", "7", "9"});
    });
    Post::OpenTab(*this, MailTypeSystem);
    EXPECT_THAT(OvrenUtils::DecodeUTF16(TextOf("DescText")), testing::Not(testing::HasSubstr("<size")));
}

TEST_F(MailTest, NothingIsDroppedBeforeTheServerHasListedItsMails) {
    News("one");
    Start();
    Settle();
    MailModel fresh;  // it has heard no push
    fresh.GetMailInfoList(MailTypeAll);
    EXPECT_EQ(fresh.GetMailDataCount(MailTypeSystem), 1);
    Push(Msg::AllMailIds{});
    Settle();
    Model<MailModel>()->GetMailInfoList(MailTypeAll);
    EXPECT_EQ(CountOf(MailTypeSystem), 0);
    Model<MailModel>()->CheckDeleMail();
    WaitFor(Word("Tips.MailOverStepDelete"));
}

TEST_F(MailTest, AReportThatIsAlreadyThereIsNotAskedFor) {
    const auto reports = [] { return Model<ReportModel>(); };
    const auto newestIn = [](MailType type) {
        Model<MailModel>()->GetMailDataCount(type);
        return Model<MailModel>()->GetMailData(0)->mail->ContentTargetId;
    };
    Start();
    Msg::BattleReportInfo rally = Post::RallyOfThree();
    Post::Report(*this, server::Report::RallyWon, rally, 9, 1);
    Post::Report(*this, server::Report::MonsterBeaten, Msg::MonsterReport{.MonsterId = 1}, 1, 1);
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

TEST_F(MailTest, ReportsListWhatAlliesBroughtAndWhatScoutsCounted) {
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

TEST_F(MailTest, AShortViewShowsWhoWroteAndHisFirstLine) {
    Start();
    const auto view = Template::Parse(R"(<object class="MailInfomationShow"><text id="NameText" name="from"/>
                                          <text id="MsgText" name="line"/></object>)",
                                      "view.xml")
                          ->Instantiate(UIManager::GetMenuRoot())
                          ->GetComponent<MailInfomationShow>();
    Msg::Mail letter{.SendName = "Orla"};
    view->ChangeData(MakeRef<MailData>(MakeRef<Msg::Mail>(letter)));
    EXPECT_EQ(TextOf("from") + TextOf("line"), "Orla");
    letter.ChatMsgs = {MakeRef<Msg::MailChatMsg>(Msg::MailChatMsg{1, "Hello", 2})};
    view->ChangeData(MakeRef<MailData>(MakeRef<Msg::Mail>(letter)));
    EXPECT_EQ(TextOf("from") + TextOf("line"), "OrlaHello");
}

TEST_F(MailTest, ALetterKeepsItsLinesAndFourHundredEmoji) {
    Start();
    std::string faces;
    for (int face = 0; face < 398; ++face) faces += "😀";
    WriteTo(NameOfNeighbour(), "\n" + faces + "ab");
    Settle();
    EXPECT_EQ(OnServer<Msg::MailList>().Mails.back()->ContentBriefArgs.front(), "\n" + faces + "a");
    WaitUntil([&] { return Sees("bubble"); }, "the letter");
    EXPECT_EQ(Model<MailModel>()->GetMailChatInfoForIndex(0)->msg, "\n" + faces + "a");
}

TEST_F(MailTest, AThreadShowsOnlyItsOwnLinesAndOlderOnesWhenAsked) {
    Start();
    for (int line = 1; line <= 25; ++line) PushLine("Orla", line, fmt::format("line {}", line));
    Post::OpenTab(*this, MailTypePrivate);
    WaitFor("line 25");
    for (const size_t shown : {11u, 22u}) {
        EXPECT_EQ(Model<MailModel>()->GetCurMsgInfos().size(), shown);
        Tap("OlderButton");
    }
    EXPECT_FALSE(Sees("OlderButton"));
    DelayServer(3);
    PushLine("Bram", 26, "not hers");
    for (int frame = 0; frame < 300; ++frame) {
        Step();
        ASSERT_FALSE(Sees("not hers"));
    }
    EXPECT_EQ(CountOf(MailTypePrivate), 2);
}

TEST_F(MailTest, ALetterCanBeReadWithoutAConnection) {
    AllowError("network");
    Start();
    PushLine("Orla", 1, "come home");
    StopServer();
    Wait(0.2);
    Post::OpenTab(*this, MailTypePrivate);
    WaitFor("come home");
    EXPECT_FALSE(Sees("WaitingObj"));
}

TEST_F(MailTest, ALetterNeverGoesToTheNameThatStoodThereBefore) {
    Start();
    const std::string first = NameOfNeighbour(0), second = NameOfNeighbour(1);
    Post::OpenTab(*this, MailTypePrivate);
    Tap("Write");
    Type("InputFieldText", "مرحبا");
    Type("AddresseeInputFieldText", first + "\n");
    Settle();
    DelayServer(0.4);
    Type("AddresseeInputFieldText", second);
    Tap("SendButton");
    Wait(2);
    EXPECT_EQ(CountSent(RouteName::SendMail), 0);
    Tap("SendButton");
    Wait(2);
    EXPECT_EQ(OnServer<Msg::MailList>().Mails.back()->SendName, second);

    DelayServer(0);
    Pass(30);  // he answers in the same language
    Tap("bubble#2");
    Tap("Translate");
    WaitUntil([&] { return TextOf("bubble#2").ends_with(Word("UI.TranslationCompleted")); }, "the translation");
    Tap("bubble#2");
    Tap("Copy");
    EXPECT_GE(static_cast<unsigned char>(Device::Current().PasteText().at(0)), 0xD8);
}

TEST_F(MailTest, ALetterToAllMembersIsChosenAmongTheContacts) {
    Post::StartWithArmy(*this);
    Post::OpenTab(*this, MailTypePrivate);
    Tap("Write");
    Type("InputFieldText", "Gather at noon");
    Tap("Contacts");
    Tap(Word("User.SandToAllAllianceMember"));
    Tap("SendButton");
    WaitFor(Word("UI.AllMail", {"Gather at noon"}));
    EXPECT_TRUE(Sent<Msg::SendMail>(RouteName::SendMail).back()->uids.empty());
    EXPECT_FALSE(Sees("ReplyInputField"));
}

TEST_F(MailTest, ATabWithoutAnAnswerIsShownAfterNineSeconds) {
    News("one");
    Start();
    Post::OpenTab(*this, MailTypePrivate);
    DelayServer(12);
    Tap("System");
    Wait(8.5);
    EXPECT_FALSE(Sees("DescText"));
    Wait(1);
    EXPECT_TRUE(Sees("DescText"));
}

TEST_F(MailTest, AMailFarDownTheListShowsThatItIsCollected) {
    Gift();
    for (int number = 0; number < 25; ++number) News("later");
    Start();
    Post::OpenTab(*this, MailTypeSystem);
    ScrollTo("ItemsObj", "scrollView");
    Tap(Find("ItemsObj")->Rect()->LocalToScreen({0, 0}));
    Tap("Collect");
    Wait(2);
    WaitFor(Word("Tips.AlreadyReceived"));
}

TEST_F(MailTest, MarchesWithoutAReportAreToldOfByMail) {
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
                testing::IsSupersetOf({testing::ContainsRegex("received: [0-9]+  Metal"),
                                       testing::ContainsRegex("was gone before your troops")}));
}

TEST_F(MailTest, AnAttachmentIsPaidOnceAndKeepsItsMailUntilThen) {
    Gift();
    Start();
    const auto before = OnServer<Msg::ResourceInfo>().money;
    Post::OpenTab(*this, MailTypeSystem);
    for (const char* button : {"Choose", "All", "Delete"}) Tap(button);
    WaitFor(Word("Tips.MailCannotDelete"));
    DelayServer(1);
    Tap("Collect");
    Tap("Collect");
    Wait(2);
    DelayServer(0);
    EXPECT_EQ(CountSent(RouteName::RecvItem), 1);
    EXPECT_GE(Ask(RouteName::RecvItem, *Sent<Msg::RecvItem>(RouteName::RecvItem).front()).errorCode, 1);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, before + 70);
    Restart();
    Post::OpenTab(*this, MailTypeSystem);
    WaitFor(Word("Tips.AlreadyReceived"));
}

TEST_F(MailTest, OnlyWhatTheServerHasDeletedIsGone) {
    News("one");
    News("two");
    Start();
    Post::OpenTab(*this, MailTypeSystem);
    RefuseNext(RouteName::DeleteMail, 1002);
    ExpectError("error code");
    for (const char* button : {"Choose", "All", "Delete"}) Tap(button);
    Settle();
    EXPECT_EQ(CountOf(MailTypeSystem), 2);
    Tap("Delete");
    WaitFor(Word("Mail.Empty"));
    Restart();
    EXPECT_EQ(CountOf(MailTypeSystem), 0);
}

TEST_F(MailTest, ANeighbourAnswersUntilHeIsBlocked) {
    Start();
    WriteTo(NameOfNeighbour(), "<b>Hello'); --");
    WaitFor("‹b›Hello'); --");
    Pass(30);
    Tap("bubble#2");
    Tap(Word("Btn.BlockPlayer"));
    Settle();
    Type("ReplyInputField", "Anybody there?\n");
    Tap("Send");
    Settle();
    Pass(30);
    Restart();
    Post::OpenTab(*this, MailTypePrivate);
    WaitFor("Anybody there?");
    EXPECT_EQ(Model<MailModel>()->GetCurMsgInfos().size(), 3u);
}

TEST_F(MailTest, ALateAnswerLeavesTheOpenTabAlone) {
    News("one");
    Start();
    Post::OpenTab(*this, MailTypePrivate);
    News("two");
    Settle();
    const int unread = Model<MailModel>()->GetRemindCount(MailTypeSystem);
    DelayServer(2);
    Tap("System");
    Tap("Hunts");
    Wait(3);
    EXPECT_TRUE(Sees(Word("Mail.Empty")));
    EXPECT_EQ(Model<MailModel>()->GetRemindCount(MailTypeSystem), unread);
}

TEST_F(MailTest, AnInvitationIsAcceptedInItsMail) {
    GiveFullCity();
    Change([](server::Player& player) { server::SettleNeighbours(player.world); });
    Start();
    Restart();
    Post::OpenTab(*this, MailTypeAlliance);
    WaitFor("LeaderNameText");
    Tap("Join");
    Settle();
    Settle();
    EXPECT_GT(OnServer<server::Membership>().alliance, 0);
    EXPECT_EQ(CountOf(MailTypeAlliance), 0);
}

TEST_F(MailTest, ADamagedDatabaseIsMadeAnewFromTheServer) {
    News("one");
    Start();
    Settle();
    const auto before = TextsOf(MailTypeSystem);
    ASSERT_EQ(before.size(), 1u);
    const std::string path = fmt::format("{}/ovren_karnvelde_{}", Files::PersistentFolder(), Uid());
    Quit();
    for (const char* suffix : {"", "-wal"}) std::ofstream(path + suffix) << std::string(5000, 'x');
    Start();
    Settle();
    EXPECT_EQ(TextsOf(MailTypeSystem), before);
    EXPECT_EQ(Sent<Msg::GetMailList>(RouteName::GetMailList).back()->NanoSeconds, 0);
}

TEST_F(MailTest, TheOldestThreadMakesRoom) {
    Start();
    for (int number = 1; number <= 202; ++number)
        Push(Msg::Mail{.Id = fmt::format("t{}", number), .SendUid = 5000 + number, .NanoSeconds = number});
    Settle();
    ASSERT_EQ(CountOf(MailTypePrivate), 201);
    EXPECT_EQ(Model<MailModel>()->GetDatas().back()->mail->Id, "t2");
}

TEST_F(MailTest, ScoutsTellAsMuchAsTheirLevelReaches) {
    Start();
    for (const int level : {9, 13, 21}) {
        Post::Report(*this, server::Report::Scouted, Post::GuardedCity(level), 9, 1);
        Post::OpenTab(*this, MailTypeBattle);
        EXPECT_EQ(TextOf("attackerValue"), Word("UI.CityWallDurability", {level >= 13 ? "4321" : "???"}));
        EXPECT_EQ(Sees("GarrisonBtn"), level >= 21);
    }
    Tap("GarrisonBtn");
    WaitFor("1,201");
}

TEST_F(MailTest, ARallyIsAddedUpAndAFailedReportEndsTheWaiting) {
    Start();
    Post::Report(*this, server::Report::RallyWon, Post::RallyOfThree(), 9, 1);
    Post::OpenTab(*this, MailTypeBattle);
    EXPECT_TRUE(Shows("333"));
    Tap("Combat record");
    WaitFor(Word("UI.ComBatRecordBlank"));
    Tap("All troops");
    Tap("BattleReportDetailHero_cell(Clone)");
    WaitForWindow(UIName::UI_HeroDetailInfo);

    Post::Report(*this, server::Report::MonsterTooStrong, Msg::MonsterReport{.ErrorCode = 1402}, 1, 0);
    AllowError("no monster or boss");
    ExpectError("error code");
    Post::OpenTab(*this, MailTypeMonster);
    EXPECT_FALSE(Sees("WaitingObj"));
    EXPECT_FALSE(Sees("ReportBody"));
}

TEST_F(MailTest, EverySystemMailHasItsTextWhateverWordsCome) {
    Start();
    AllowError("has no row");
    const auto reports = Model<ReportModel>();
    for (const auto& [id, row] : SystemMailNewManager::Instance()->GetAllDataDict())
        for (const auto& words : {std::vector<std::string>(), std::vector<std::string>(8, "2")})
            EXPECT_EQ((ReportModel::GetSystemMailTitle(*row, words) + reports->GetSystemMailMsg(*row, words)).find('{'),
                      std::string::npos)
                << id;

    const auto text = [&](int id, const std::vector<std::string>& words) {
        return reports->GetSystemMailMsg(*SystemMailNewManager::Instance()->GetDataByID(id), words);
    };
    EXPECT_EQ(text(2202, {"ASH", "Orla", "7"}), "");
    EXPECT_FALSE(reports->CurrentMailPosInWorld.IsHavePos);
    EXPECT_TRUE(
        text(2202, {"ASH", "Orla", "7", "9"}).starts_with("[ASH]Orla <a href=point><color=green>(7,9)</color></a>"));
    EXPECT_EQ(reports->CurrentMailPosInWorld.myPoint.y, 9);
    EXPECT_NE(text(1003, {"0", "500", "", "20"}).find(" 500  Metal 20  "), std::string::npos);
}

TEST(MailCacheTest, WordsComeBackAsTheyWentIn) {
    using Words = std::vector<std::string>;
    for (const Words& words : {Words(), Words{""}, Words{"", ""}, Words{"9", "a_b", "", "_", "\x1B_", "\x1B"}})
        EXPECT_EQ(S_MailItemInfo::Split(S_MailItemInfo::SetListToString(words)), words);
    EXPECT_EQ(S_MailItemInfo::Split("1001_x"), (Words{"1001", "x"}));
}

}  // namespace
