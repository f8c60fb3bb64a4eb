#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "player/PlayerInfoModel.h"
#include "player/RankModel.h"
#include "player/RoleModel.h"
#include "protocol/RouteName.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "rules/NameRules.h"
#include "server/city/Bag.h"
#include "server/player/Level.h"
#include "server/player/Strength.h"
#include "tests/support/GameTest.h"
#include "tests/support/WarPlayer.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

// The player's profile and the profiles of others, played against the server.
class PlayerTest : public GameTest {
protected:
    PlayerTest() { Start(); }

    const Msg::PlayerInfo& Me() { return *Model<PlayerInfoModel>()->GetPlayerInfo(); }
    int Rename(const std::string& name) {
        return Ask<Msg::Result>(RouteName::ReNameC2S, Msg::ReNameC2S{.NewName = name}).errorCode;
    }
    Msg::RankS2C Ranking(int kind, int first = 1, int last = 100) {
        return Ask<Msg::RankS2C>(RouteName::GetRankC2S,
                                 Msg::GetRankC2S{.rankType = kind, .startRank = first, .endRank = last});
    }
};

TEST_F(PlayerTest, ANameIsPaidForByItemOrDiamondsAndBelongsToOne) {
    Change([](server::Player& player) { player.Get<Msg::ResourceInfo>().money = 300; });
    EXPECT_EQ(Rename("AdaFrost1"), 0) << "a newcomer has an item for it";
    EXPECT_EQ(Me().name, "AdaFrost1");
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, 300) << "the item comes first";
    EXPECT_EQ(Rename("AdaFrost2"), 0);
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, 0);
    EXPECT_GT(Rename("AdaFrost3"), 0) << "there is nothing left to pay with";
    for (const char* name : {"Ada", "Ada Frost", "AdaFrostOfPolaris", "AdaFrost2"}) EXPECT_GT(Rename(name), 0) << name;
    EXPECT_EQ(Me().name, "AdaFrost2");
}

TEST_F(PlayerTest, APlayerCannotTakeANameThatLooksLikeAnothers) {
    GiveRiches();
    std::string other = Ranking(2).ranks.at(0)->playerName;
    for (const char* name :
         {"AdaFrost<b>", "A<size=999>Z", "Ada\u200BFrost", "Ada\u061CFrost", "\u064E\u064E\u064E\u064E", "[ASH]Ada"})
        EXPECT_GT(Rename(name), 0) << name;
    other[0] = static_cast<char>(std::tolower(other[0]));
    EXPECT_GT(Rename(other), 0) << other;
    for (const char* name :
         {"Admin_7",    "Adm1nistrator", "KarnveldeHelp", "MyKarnvelde7", "STEWARD",      "The_Game", "GM_Ada",
          "RealAdmin",  "SuPPort",       "Support7",      "System1",      "Officia1",     "الدعم",    "الله",
          "Mod_Ada",    "Developer",     "Owner",         "الادارة",      "أدمن",         "مدير",     "HelpTeam",
          "Operator_1", "Server",        "GameNews",      "GetFreeGems",  "خدمة_العملاء", "Allah"})
        EXPECT_EQ(Rename(name), server::Refusal("ErrorCode_NameTaken").code) << name;
    for (const char* name :
         {"RapeFan",        "MyPenis",    "KKKBoy",     "AdaIsUgly",    "adaisugly",   "AdaIsUg1y7",  "Ada_Is_Stup1d",
          "HateAda",        "hateada",    "KillAda",    "AdaMustDie",   "ADAMUSTDIE",  "AdaStinks",   "adaisfat",
          "احمق",           "اداغبية",    "كلبة",       "AdaHaters",    "SexyLena13",  "GirlLover12", "Daddy4Girls",
          "Call5551234567", "SnapLena12", "snap_lena",  "Emma14f",      "HotGirl14",   "Girl10",      "Mia9yearsold",
          "SnapMeLena",     "GirlsDMme",  "KidToucher", "Rapeman",      "Adolf1488",   "ISIS",        "Lolicon",
          "SugarDaddy",     "Daddy4U",    "DaddysGirl", "CutieTeen14",  "GirlsOnly13", "daddy69",     "Niga",
          "Cockboy",        "DeezNuts",   "KidsUncle",  "Pedophile",    "TeenHunter",  "Ada07712345", "Emma_age9",
          "بنت12",          "NaziKing",   "قاتل_العرب", "HolocaustFan", "Osama911",    "PussySlayer", "B00bs",
          "Ch1nk",          "Insta.luke", "عيري",       "F4ckyou",      "Sh4tHead",    "HitIer",      "Bi7ch"})
        EXPECT_EQ(Rename(name), server::Refusal("ErrorCode_WrongName").code) << name;
    for (const char* name :
         {"Dieter",     "Diego",     "Killian",       "killarney",   "Hatem",      "Closer",   "Whatever",  "Chateau",
          "Khateeb",    "Soldier1",  "الكلبي",        "Skills",      "Matsushita", "GrapeFan", "Admiral",   "Stewart",
          "Badminton",  "Modena",    "Supporters",    "Observer",    "عبدالله",    "Hatef",    "Hateem",    "الزغبي",
          "TeamPlayer", "GameLover", "بطل_اللعبة",    "Snap_Dragon", "Emma2014",   "Wolf7F",   "InstaWin1", "CoolBoy7",
          "GirlsOnly",  "SugarCube", "DaddyLongLegs", "Isis",        "Peacock",    "UncleSam", "Nazim",     "IceAge5",
          "Max12345",   "Pussycat9", "Chinook",       "الشعيري",     "AdaFrost1",  "Sk8ter",   "Team2Win"})
        EXPECT_EQ(Rename(name), 0) << name;
    EXPECT_EQ(Rename("adafrost1"), 0) << "it is the player's own name";
}

TEST_F(PlayerTest, AFormerNameStaysWithItsPlayerForAMonth) {
    GiveRiches();
    int64_t thief = 0;
    const auto steal = [&] {
        std::string error = "none";
        Change([&](server::Player& player) {
            if (thief == 0) thief = player.world.NewId();
            server::Player other(player.world, thief);
            other.Get<Msg::PlayerInfo>();
            server::City(other).Resources().money = 1'000'000;
            try {
                server::Handler::Find(RouteName::ReNameC2S)->answer(other, Msg::ToBytes(Msg::ReNameC2S{"adalovelace"}));
            } catch (const server::Refusal& refusal) {
                error = refusal.what();
            }
        });
        return error;
    };
    for (const char* name : {"AdaLovelace", "Countes", "Countess"}) EXPECT_EQ(Rename(name), 0);
    EXPECT_NE(steal(), "none");
    EXPECT_EQ(Rename("AdaLovelace"), 0) << "the player can go back to it";
    EXPECT_EQ(Rename("Countess"), 0);
    Quit();
    Clock::Advance(31 * server::kDay);
    Start();
    EXPECT_EQ(steal(), "none");
}

TEST(NameRulesTest, NamesLookTheSameWhenReadersTakeThemForEachOther) {
    using NameRules::LookOf;
    for (const auto& [one, other] : {std::pair("NOVA", "nova"),
                                     {"Ilya", "llya"},
                                     {"ilya", "Ilya"},
                                     {"Mark0", "MarkO"},
                                     {"Tom", "Torn"},
                                     {"Anna", "An_na."},
                                     {"AnnaFrost", "AnnaFrost\u064E"},
                                     {"محمد", "مُحمد"},
                                     {"محمد", "مح\u0640مد"},
                                     {"\u0623حمد", "\u0627\u0654حمد"},
                                     {"أميرة", "اميره"},
                                     {"ليلى", "ليلي"}})
        EXPECT_EQ(LookOf(one), LookOf(other)) << one << " and " << other;
    for (const auto& [one, other] :
         {std::pair("Ada1", "Ada2"), {"Ada", "Adam"}, {"////", ";;;;"}, {"محمد", "أحمد"}, {"سامي", "شامي"}})
        EXPECT_NE(LookOf(one), LookOf(other)) << one << " and " << other;
}

TEST_F(PlayerTest, MarkupInANameIsShownAsItWasWritten) {
    Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().name = "A<size=99>Z"; });
    EXPECT_EQ(Me().name, "A‹size=99›Z");
}

TEST_F(PlayerTest, OnlyPicturesThatThePlayerOwnsCanBeChosen) {
    const auto role = Model<RoleModel>();
    ASSERT_FALSE(role->GetPlayerIcon().empty());
    const int other = role->GetPlayerIcon().back();
    EXPECT_EQ(Ask<Msg::Result>(RouteName::ChangeHeadC2S, Msg::ChangeHeadC2S{.Id = other}).errorCode, 0);
    EXPECT_EQ(Me().HeadId, other);
    EXPECT_GT(Ask<Msg::Result>(RouteName::ChangeHeadC2S, Msg::ChangeHeadC2S{.Id = 124}).errorCode, 0);
    EXPECT_EQ(Me().HeadId, other);
}

TEST_F(PlayerTest, WithoutAConnectionNoProfileIsInvented) {
    const auto other = Ranking(2).ranks.at(0);
    StopServer();
    WaitUntil([] { return !OvrenNetworkManager::Instance()->IsNetWork(); }, "the end of the line");
    PlayerInfoModel::CheckOtherInfo(other->id);
    WaitForWindow(UIName::UI_OtherPlayerInfo_win);
    EXPECT_FALSE(Sees(Word("UI.HasNoAlliance"))) << "it is not known";
    StartServer();
    WaitUntil([&] { return TextOf("playerName").ends_with(other->playerName); }, "the other player's name");
}

TEST_F(PlayerTest, AClosedProfileNoLongerLeadsToItsAlliance) {
    UIManager::OpenMenuUI(UIName::UI_OtherPlayerInfo_win, {Ranking(1, 1, 1).ranks.at(0)->id});
    WaitFor("View");
    Wait(0.8);
    DelayServer(1);
    Tap("View");
    Back();
    Wait(2);
    EXPECT_EQ(CountSent(RouteName::GetAllianceInfo), 1);
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_City);
}

// A late response would open the window over whatever the player does by then.
TEST_F(PlayerTest, ATapOnAnAllianceWithoutALineIsRefusedAtOnce) {
    ExpectError("error code ==== 100001");
    StopServer();
    WaitUntil([] { return !OvrenNetworkManager::Instance()->IsNetWork(); }, "the end of the line");
    bool isAnswered = false;
    RankModel::GetAllianceData(1, [&](const Ref<Msg::AllianceInfo>&) { isAnswered = true; });
    WaitFor(Word("Tips.ErrorTypeWeb"));
    StartServer();
    WaitUntilOnline();
    Wait(1);
    EXPECT_FALSE(isAnswered);
}

TEST_F(PlayerTest, APlayerWhoIsStillBlockedCanBeUnblockedAgain) {
    PlayerInfoModel::CheckOtherInfo(Ranking(2).ranks.at(0)->id);
    Tap("BlockPlayer");
    WaitFor("CancleBlockPlayer");
    Wait(1);
    ExpectError("error code");
    RefuseNext(RouteName::DelChatBlack, 1002);
    Tap("CancleBlockPlayer");
    Wait(1);
    Tap("CancleBlockPlayer");
    WaitFor("BlockPlayer");
    Wait(1);
    EXPECT_TRUE(Sees("BlockPlayer"));
}

TEST_F(PlayerTest, ADoubleTapBlocksOrUnblocksAPlayerOnce) {
    PlayerInfoModel::CheckOtherInfo(Ranking(2).ranks.at(0)->id);
    for (const auto& [button, other] :
         {std::pair("BlockPlayer", "CancleBlockPlayer"), {"CancleBlockPlayer", "BlockPlayer"}}) {
        const Vector2 place(Find(button)->Position());
        Wait(1);
        Tap(place);
        Tap(place);
        Wait(1);
        EXPECT_TRUE(Sees(other));
    }
    EXPECT_EQ(CountSent(RouteName::AddChatBlack), 1);
    EXPECT_EQ(CountSent(RouteName::DelChatBlack), 1);
}

TEST_F(PlayerTest, ThePictureOfSubscribersLeadsToTheirOffer) {
    Tap("portrait");
    Tap("Change picture");
    Tap("TrueButton");
    WaitFor(Word("Tips.HeadIconUsed"));
    for (int cell = 1; !Sees(Word("Btn.GoSubscribe")); ++cell) Tap(fmt::format("ChangeHead_cell(Clone)#{}", cell));
    Tap("TrueButton");
    WaitForWindow(UIName::UI_Activity);
    WaitFor("ActivityType42(Clone)");
    EXPECT_EQ(CountSent(RouteName::ChangeHeadC2S), 0);
}

TEST_F(PlayerTest, PicturesComeWithHeroesAndPrivileges) {
    const int before = static_cast<int>(Model<RoleModel>()->GetPlayerIcon().size());
    EXPECT_TRUE(Model<RoleModel>()->HasHead(101)) << "the portrait of a hero who has landed with the player";
    Change(
        [](server::Player& player) { server::ItemEffect::Work(player, ItemEffectId::VipPoints, {.amount = 100'000}); });
    EXPECT_EQ(Model<RoleModel>()->GetPlayerIcon().size(), before + 1);
}

TEST_F(PlayerTest, ExperienceRaisesTheLevelAndBringsItsRewards) {
    const int money = Model<ResourceModel>()->GameMoney;
    Change([](server::Player& player) { server::Bag(player).Give(ItemId::PlayerExp, 2000); });
    EXPECT_EQ(Me().level, 5);
    EXPECT_EQ(Me().exp, 2000 - 60 * (1 + 4 + 9 + 16)) << "what is left over counts for the next level";
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, money + 20);
}

TEST_F(PlayerTest, StrengthComesBackPointByPoint) {
    const auto points = [] { return Model<PlayerInfoModel>()->GetStrengthData()->actionPower; };
    const int most = points();
    Change([](server::Player& player) {
        server::Strength marches(player, server::Strength::Marches);
        marches.Spend(2);
        EXPECT_ANY_THROW(marches.Spend(1000));
    });
    EXPECT_EQ(points(), most - 2);
    Pass(400);
    EXPECT_EQ(points(), most - 1);
    Pass(400);
    EXPECT_EQ(points(), most);
    Pass(400);
    EXPECT_EQ(points(), most);
}

TEST_F(PlayerTest, TheBestHundredAndTheOwnPlace) {
    const auto first = Ranking(1);
    ASSERT_EQ(first.ranks.size(), 100);
    EXPECT_GT(first.myRank, 100);
    for (size_t i = 1; i < first.ranks.size(); ++i) {
        EXPECT_EQ(first.ranks[i]->rank, static_cast<int>(i) + 1);
        EXPECT_GE(first.ranks[i - 1]->rankValue, first.ranks[i]->rankValue);
    }
    Change([](server::Player& player) { player.Get<Msg::PlayerTgS2C>().TgKillSoldier = 9'000'000; });
    const auto kills = Ranking(2, 1, 3);
    EXPECT_EQ(kills.ranks.size(), 3);
    EXPECT_EQ(kills.ranks[0]->id, Uid());
    EXPECT_EQ(kills.myRank, 1);
    const auto alliances = Ranking(101);
    ASSERT_GT(alliances.ranks.size(), 3);
    EXPECT_GE(alliances.ranks[0]->rankValue, alliances.ranks[1]->rankValue);
    EXPECT_FALSE(alliances.ranks[0]->allianceName.empty());
    EXPECT_EQ(alliances.myRank, 0);
}

TEST_F(PlayerTest, AnotherPlayerIsSeenAndBlocked) {
    const int64_t other = Ranking(1, 1, 1).ranks.at(0)->id;
    const auto profile = Ask<Msg::OtherPlayerInfo>(RouteName::LookOther, Msg::LookOther{.Uid = other});
    EXPECT_EQ(profile.Uid, other);
    EXPECT_EQ(profile.RankPlayerScore, 1);
    EXPECT_GT(profile.ShipLevel, 1);

    const auto blocked = [&] {
        return Ask<Msg::ChatBlackList>(RouteName::GetChatBalckList, Msg::GetChatBalckList{}).players;
    };
    EXPECT_EQ(Ask<Msg::Result>(RouteName::AddChatBlack, Msg::AddChatBlack{.uid = other}).errorCode, 0);
    ASSERT_EQ(blocked().size(), 1);
    EXPECT_EQ(blocked().begin()->second->Name, profile.Name);
    EXPECT_EQ(Ask<Msg::Result>(RouteName::DelChatBlack, Msg::DelChatBlack{.uid = other}).errorCode, 0);
    EXPECT_TRUE(blocked().empty());
}

// Each button is there only when the one before it has worked.
TEST_F(PlayerTest, ACardMakesContactsBlocksAndWrites) {
    const auto other = MakeRef<Msg::PlayerBaseInfo>();
    other->uid = Ranking(1, 1, 1).ranks.at(0)->id;
    const std::vector<std::string> buttons = {"AddFriendObj", "DeleteFriend", "AddBlackObj", "DeleteBlack",
                                              Word("Btn.WriteMail")};
    for (const std::string& button : buttons) {
        UIManager::OpenMenuUI("OtherPlayerInfoView_win", {other});
        Tap(button);
        Wait(1);
    }
    WaitForWindow(UIName::UI_MailWrite);
}

TEST_F(PlayerTest, ACardTellsARecruitThatHeCannotInvite) {
    WarPlayer(*this).Enlist(/*position=*/1);
    Settle();
    UIManager::OpenMenuUI("OtherPlayerInfoView_win",
                          {MakeRef<Msg::PlayerBaseInfo>(Msg::PlayerBaseInfo{.uid = 1, .name = "AdaFrost"})});
    Tap("JoinMineAliance");
    WaitFor(Word("Tips.CannotInvite"));
    EXPECT_EQ(CountSent(RouteName::InviteJoinAlliance), 0);
}

TEST_F(PlayerTest, PowerComesFromSomewhere) {
    const auto statistics = Ask<Msg::PlayerTgS2C>(RouteName::PlayerTgC2S, Msg::PlayerTgC2S{});
    EXPECT_GT(statistics.BuildingPower, 0);
    EXPECT_EQ(statistics.FightPower, Me().FightPower);
}

TEST_F(PlayerTest, ThePlayersBonusesAreThoseOfTheTables) {
    Tap("portrait");
    Tap("Statistics");
    const auto valueOf = [this](const char* bonus) {
        return Find(bonus)->Parent()->FindChild("value")->GetComponent<Text>()->GetText();
    };
    EXPECT_EQ(valueOf("More marches"), "0");
    EXPECT_EQ(valueOf("More players in a rally"), "0");
}

TEST_F(PlayerTest, ThePortraitLeadsToTheSettings) {
    Tap("portrait");
    WaitForWindow(UIName::UI_PlayerInfo_win);
    Tap("Settings");
    Tap("Language");
    WaitForWindow(UIName::UI_LanguageSetting_win);
    WaitFor("LanguageSet_cell(Clone)#2");
}

TEST_F(PlayerTest, TheButtonForANewNameTellsWhyItIsGray) {
    Change([](server::Player& player) { server::Bag(player).Give(ItemId::NewName, 1); });
    Tap("portrait");
    Tap("Change name");
    Tap("button_confirm");
    WaitFor(Word("Tips.NotInputNewName"));
    EXPECT_EQ(CountSent(RouteName::ReNameC2S), 0);
    Type("FieldText", "AdaFrost1");
    Tap("button_confirm");
    WaitUntil([this] { return Me().name == "AdaFrost1"; }, "the new name");
}

}  // namespace
