#include <fstream>

#include "engine/device/Files.h"
#include "gds/SystemMailNew.h"
#include "social/mail/MailModel.h"
#include "social/mail/S_MailItemInfo.h"
#include "social/mail/reports/ReportModel.h"
#include "tests/support/GameTest.h"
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
    bool Shows(const std::string& part) { return Describe().find(part) != std::string::npos; }
};

TEST_F(MailTest, EachKindOfMarchBringsAReportThatOutlastsARestart) {
    Post::StartWithArmy(*this);
    Post::March(*this, Msg::MarchType::Battle, Post::Wild(server::Wilds::Monster));
    Post::March(*this, Msg::MarchType::Collect, Post::Wild(server::Wilds::Metal));
    Post::March(*this, Msg::MarchType::Scout, Post::Stranger);
    Post::March(*this, Msg::MarchType::Battle, Post::Stranger);
    Post::OpenTab(*this, MailTypeMonster);
    EXPECT_EQ(TextOf("attackerTroopCount"), "100");
    Post::OpenTab(*this, MailTypeCollection);
    EXPECT_NE(TextOf("GetCount"), "0");
    const auto before = TextsOf(MailTypeBattle);
    ASSERT_EQ(before.size(), 2u);

    const int unread = Model<MailModel>()->GetRemindCount(MailTypeAll), asked = CountSent(RouteName::GetMailList);
    Restart();
    Settle();
    const auto requests = Sent<Msg::GetMailList>(RouteName::GetMailList);
    ASSERT_EQ(std::ssize(requests), asked + 1);
    EXPECT_EQ(requests.back()->NanoSeconds, OnServer<Msg::MailList>().Mails.back()->NanoSeconds);
    EXPECT_EQ(TextsOf(MailTypeBattle), before);
    EXPECT_EQ(Model<MailModel>()->GetRemindCount(MailTypeAll), unread);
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
    const int64_t neighbour = NeighbourSays(*this, {});
    std::string name;
    Change([&](server::Player& player) { name = server::NameOf(player.world, neighbour); });
    Post::OpenTab(*this, MailTypePrivate);
    Tap("Write");
    Type("InputFieldText", "<b>Hello'); --");
    Type("AddresseeInputFieldText", name + "\n");
    Settle();
    Tap("SendButton");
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
    EXPECT_TRUE(text(2202, {"ASH", "Orla", "7", "9"}).starts_with("[ASH]Orla <a href=point>(7,9)</a>"));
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
