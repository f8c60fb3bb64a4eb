#include <fstream>

#include "engine/device/Files.h"
#include "gds/SystemMailNew.h"
#include "social/mail/S_MailItemInfo.h"
#include "tests/social/mail/MailGame.h"
#include "tests/support/MarchPlayer.h"
#include "tests/support/NumberIn.h"
#include "ui/widgets/LoopScrollRect.h"

namespace {

using MailTest = MailGame;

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
    EXPECT_GT(NumberIn(TextOf("attackerTroopCount")), 0);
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
    Tap("chat button");
    Tap("ChatBattleReport_cell(Clone)");
    WaitFor("ChatShareBattleAndScout_win(Clone)/Attack won");
    Back();
    Tap("Kingdom");
    Tap("Buy my crystals");
    Tap("Block and report");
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

TEST_F(MailTest, NothingIsDroppedBeforeTheServerHasListedItsMails) {
    News("one");
    Start();
    Settle();
    MailModel fresh;  // a model that has received no push
    fresh.GetMailInfoList(MailTypeAll);
    EXPECT_EQ(fresh.GetMailDataCount(MailTypeSystem), 1);
    Push(Msg::AllMailIds{});
    Settle();
    Model<MailModel>()->GetMailInfoList(MailTypeAll);
    EXPECT_EQ(CountOf(MailTypeSystem), 0);
    Model<MailModel>()->CheckDeleMail();
    WaitFor(Word("Tips.MailOverStepDelete"));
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
    const auto list = Find("scrollView")->GetComponent<LoopScrollRect>();
    const auto topMost = [&] { return Model<MailModel>()->GetMailData(list->ItemTypeStart())->mail->Id; };
    const std::string before = topMost();
    ASSERT_GT(list->ItemTypeStart(), 0);
    Tap("Claim");
    Wait(2);
    WaitFor(Word("Tips.AlreadyReceived"));
    News("one more");
    Wait(1);
    EXPECT_EQ(topMost(), before) << "the visible mails stay in view";
}

TEST_F(MailTest, WhenOthersAreDeletedTheMailThatIsMarkedIsTheOneToRead) {
    for (int number = 1; number <= 20; ++number) News(fmt::format("news {}", number));
    Start();
    Post::OpenTab(*this, MailTypeSystem);
    WaitFor("news 20");
    Tap("Choose");  // it has been read, and goes to the end of the list
    Tap("ToggleBtn");
    Tap("Delete");
    WaitFor("news 18");
}

TEST_F(MailTest, FurtherDownTheNextOneTakesThePlaceOfAMailThatIsDeleted) {
    for (int number = 0; number < 25; ++number) News("news");
    Start();
    Post::OpenTab(*this, MailTypeSystem);
    const auto list = Find("scrollView")->GetComponent<LoopScrollRect>();
    const auto last = [&] { return list->ScrollToShowIndex(list->totalCount - 1); };
    Tap(last()->Rect()->LocalToScreen({0, 0}));
    Tap("Choose");
    Tap(last()->FindInside("ToggleBtn")->Rect()->LocalToScreen({0, 0}));
    Tap("Delete");
    WaitUntil([&] { return list->totalCount == 24; }, "the answer");
    const auto mails = Model<MailModel>();
    EXPECT_EQ(mails->GetCurrentMailData(), mails->GetMailData(23));
}

TEST_F(MailTest, AnAttachmentIsPaidOnceAndKeepsItsMailUntilThen) {
    Gift();
    Start();
    const auto before = OnServer<Msg::ResourceInfo>().money;
    Post::OpenTab(*this, MailTypeSystem);
    for (const char* button : {"Choose", "All", "Delete"}) Tap(button);
    WaitFor(Word("Tips.MailCannotDelete"));
    DelayServer(1);
    Tap("Claim");
    Tap("Claim");
    Wait(2);
    DelayServer(0);
    EXPECT_EQ(CountSent(RouteName::RecvItem), 1);
    Ask(RouteName::RecvItem, *Sent<Msg::RecvItem>(RouteName::RecvItem).front());
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, before + 70);
    Restart();
    Post::OpenTab(*this, MailTypeSystem);
    WaitFor(Word("Tips.AlreadyReceived"));
}

TEST_F(MailTest, WhatAnotherDeviceHasCollectedHoldsNothingBack) {
    for (int gifts = 0; gifts < 2; ++gifts) Gift();
    Start();
    Post::OpenTab(*this, MailTypeSystem);
    Change([](server::Player& player) { player.Get<Msg::MailList>().Mails.front()->AttachmentState = 2; });
    const auto before = OnServer<Msg::ResourceInfo>().money;
    Tap("ColleatsBtn");
    Wait(1);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().money, before + 70);
    Wait(3);
    for (const char* button : {"Choose", "All", "Delete"}) Tap(button);
    WaitFor(Word("Mail.Empty"));
}

TEST_F(MailTest, MailOfAllKindsThatComesWithoutALineIsFetchedWhenItIsBack) {
    Start();
    News("one");
    Settle();
    const int before = CountOf(MailTypeAlliance), unread = Model<MailModel>()->GetRemindCount(MailTypeAll);
    CutConnection();
    for (const char* text : {"two", "three"})
        Server().Change(Uid(), [text](server::Player& player) {
            server::SendSystemMail(player, SystemMailId::News, {"", text});
            server::SendAllianceMail(player, MailSubType::MailSubtypeAllianceTick, 1, {text});
        });
    WaitUntilOnline();
    News("four");
    Wait(1);
    EXPECT_EQ(CountOf(MailTypeSystem), 4);
    EXPECT_EQ(CountOf(MailTypeAlliance), before + 2);
    EXPECT_EQ(Model<MailModel>()->GetRemindCount(MailTypeAll), unread + 5);
}

// The last one is a report of an earlier version, in which it didn't arrive as read.
TEST_F(MailTest, ReportsOfWhatWentWellAreNoNews) {
    using enum MailSubType;
    const auto report = [](MailSubType kind) {
        return Msg::Mail{.MailType = MailTypeBattle, .MailSubType = static_cast<int32_t>(kind)};
    };
    Start();
    const int before = Model<MailModel>()->GetRemindCount(MailTypeAll);
    for (const auto& [kind, unread] :
         {std::pair(KillBoss, 0), std::pair(MailSubtypeBattleScouted, 0), std::pair(MailSubtypeBattleDefenceWin, 0),
          std::pair(MailSubtypeBattleDefenceFail, 1)}) {
        Change([&](server::Player& player) { server::PostMail(player, report(kind)); });
        Settle();
        EXPECT_EQ(Model<MailModel>()->GetRemindCount(MailTypeAll), before + unread) << static_cast<int>(kind);
    }
    CutConnection();
    Server().Change(Uid(), [&](server::Player& player) {
        server::PostMail(player, report(KillBoss));
        player.Get<Msg::MailList>().Mails.back()->ReadState = false;
    });
    WaitUntilOnline();
    EXPECT_EQ(Model<MailModel>()->GetRemindCount(MailTypeAll), before + 1);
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
    EXPECT_NE(text(1003, {"0", "500", "", "20"}).find(" 500 Metal, 20 "), std::string::npos);
}

TEST_F(MailTest, ALetterAboutAWarNamesThePlayersOwnTime) {
    setenv("TZ", "Pacific/Honolulu", 1);
    tzset();
    Start();
    const auto row = SystemMailNewManager::Instance()->GetDataByID(SystemMailId::CastleWarComes);
    EXPECT_THAT(Model<ReportModel>()->GetSystemMailMsg(*row, {"1769904000"}),
                testing::HasSubstr("on 2026/01/31 14:00:00, your time"));
    setenv("TZ", "UTC", 1);
    tzset();
}

// Language files that are downloaded may list them so.
TEST_F(MailTest, GoodsNamesAndKindsOfCastlesAlsoComeOneByOne) {
    Start();
    const std::tuple<int, std::vector<std::string>, const char*, std::string> mails[] = {
        {SystemMailId::Refund, {"0", "1200", "", "20"}, "{0}{1},{2}{3}", " 1200  Metal, 20  Velium"},
        {SystemMailId::GoodsReceived, {"", "Orla", "7", "9", "1", "1200"}, "{0}:{2}{3}", "Orla: 1200  Metal"},
        {SystemMailId::ShipHasGrown, {"5", "1", "5"}, "{0}:{1}{2}", "5:Main Ship Radar "},
        {SystemMailId::TargetProtected, {"ASH", "18", "9", "", "504", "600"}, "{0}", "[ASH]" + Word("Map.Barrack")},
    };
    for (const auto& [id, words, text, expected] : mails) {
        const auto row = SystemMailNewManager::Instance()->GetDataByID(id);
        LocalizationMgr::SetText(row->GetMain(), text);
        EXPECT_EQ(Model<ReportModel>()->GetSystemMailMsg(*row, words), expected);
    }
}

TEST(MailCacheTest, WordsComeBackAsTheyWentIn) {
    using Words = std::vector<std::string>;
    for (const Words& words : {Words(), Words{""}, Words{"", ""}, Words{"9", "a_b", "", "_", "\x1B_", "\x1B"}})
        EXPECT_EQ(S_MailItemInfo::Split(S_MailItemInfo::SetListToString(words)), words);
    EXPECT_EQ(S_MailItemInfo::Split("1001_x"), (Words{"1001", "x"}));
}

}  // namespace
