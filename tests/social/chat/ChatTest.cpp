#include "app/App.h"
#include "content/AssetManager.h"
#include "engine/controls/InputField.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "gds/Boss.h"
#include "gds/HeadIcon.h"
#include "gds/LeagueBuilding.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/MailType.h"
#include "server/alliance/Neighbours.h"
#include "server/events/Tasks.h"
#include "server/host/Phrases.h"
#include "server/host/TranslationService.h"
#include "server/social/BadWords.h"
#include "server/social/BotPhrases.h"
#include "server/world/NeighbourLife.h"
#include "server/world/map/Homes.h"
#include "social/chat/BlockWordsManager.h"
#include "social/chat/ChatInfoViewLogic.h"
#include "social/chat/ChatModel.h"
#include "social/chat/window/ChatInfoItem.h"
#include "tests/support/FullCity.h"
#include "tests/support/GameTest.h"
#include "tests/support/MapSetup.h"
#include "tests/support/Talk.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/NestedScrollRect.h"
#include "ui/widgets/SliderControl.h"
#include "ui/windows/UIManager.h"
#include "world/features/radar/AreaInfoModel.h"

namespace {

using testing::HasSubstr;
using testing::Not;

// Seconds after which the first bot has answered. Others join in afterwards.
constexpr int kFirstAnswer = 13;

using OccasionTest = GameTest;

class ChatTest : public GameTest {
protected:
    void ComeBackLater(const std::function<void()>& meanwhile) {
        Quit();
        Clock::Advance(9 * 3600);
        meanwhile();
        Start();
    }
    // Returns whether an ally says something to the player on this occasion.
    bool IsHeard(server::Occasion occasion) {
        Pass(kFirstAnswer);
        const auto phrases = server::PhrasesFor(occasion, Model<PlayerInfoModel>()->GetPlayerInfo()->name, false);
        return std::ranges::any_of(Model<ChatModel>()->GetChatDataByCount(ChatChannelType::ChatTypeAlliance, 0),
                                   [&](const auto& line) { return std::ranges::count(phrases, line->ContentStr()); });
    }
    void OpenChat() {
        Tap("chat button");
        WaitForWindow(UIName::UI_Chat);
    }
    void Write(const std::string& text) {
        Type("inputTargetField", text);
        Tap("Send");
    }
    void ScrollBack() {
        Drag(Vector2(960, 800), Vector2(960, 350));
        Wait(0.6);
    }
    // Returns the first phrase with which a bot can answer each line of a new writer's talk; empty if there is none.
    std::vector<std::string> AnswersTo(const std::vector<std::string>& lines) {
        std::vector<std::string> answers;
        ++writer_;
        for (const std::string& line : lines)
            Change([&](server::Player& player) {
                server::Player writer(player.world, writer_);
                const auto occasion = server::OccasionInTalk(writer, line, /*isAmongBots=*/true, /*toBot=*/true);
                answers.push_back(occasion ? server::PhrasesFor(*occasion, "Ada", false)[0] : "");
            });
        return answers;
    }
    // Returns what bots answer to in the last line of a new writer's talk; nothing if they stay silent.
    std::optional<int64_t> LastOccasionIn(const std::vector<std::string>& lines) {
        std::optional<int64_t> occasion;
        ++writer_;
        for (const std::string& line : lines)
            Change([&](server::Player& player) {
                server::Player writer(player.world, writer_);
                occasion = server::OccasionInTalk(writer, line, /*isAmongBots=*/true, /*toBot=*/true);
            });
        return occasion;
    }
    static size_t LinesInWindow() { return Model<ChatModel>()->GetChatData().size(); }

private:
    int64_t writer_ = 900'000;  // uid of the latest writer
};

TEST_F(ChatTest, ThePlayerWritesToTheWorldWithoutBadWordsAndNotTooOften) {
    Start();
    OpenChat();
    Write("   ");
    Write("no shit, Shitake");
    WaitFor(Word("Tips.WordsMasked"));
    WaitFor("no ***, Shitake");
    Write("again");
    EXPECT_THAT(Describe(), HasSubstr("You can write again"));
    EXPECT_EQ(CountSent(RouteName::SendChat), 1);
    const auto normal = MakeRef<Msg::ChatContent>(Msg::ChatContent{1, "past the client"});
    EXPECT_GT(Ask(RouteName::SendChat, Msg::SendChat{0, normal}).errorCode, 0);
    EXPECT_EQ(TextOf("InputText"), "again");
    Wait(5);
    Tap("Send");  // the text has stayed
    WaitFor("again");
    Wait(5);
    Tap("emoji button");
    Tap("Emoji_cell#3");
    WaitFor("BigEmoji");
    Back();
    EXPECT_THAT(TextOf("chat lines"), HasSubstr("😉"));
}

TEST_F(ChatTest, TheKeyboardLiftsTheChatAndItsButtonsStillMeetTheFinger) {
    Device::Current().keyboardHeight = static_cast<float>(Screen::Height()) / 4;
    Start();
    OpenChat();
    const float below = Find("talk")->Position().y;
    Type("inputTargetField", "from above");
    Wait(0.2);
    EXPECT_NEAR(Find("talk")->Position().y - below, 320, 1);
    Tap("Send");
    WaitFor("from above");
    EXPECT_NEAR(Find("talk")->Position().y, below, 1);
    NeighbourSays(*this, NumberedLines(0, 10));
    WaitFor("line 9");
    Type("inputTargetField", "more");
    Wait(0.2);
    const auto line = Find("line 9");
    Tap("line 9");
    Wait(0.2);
    EXPECT_LT(std::abs(Find("ButtonsTransform")->Position().y - line->Position().y), 200)
        << "its menu stands beside it";
}

TEST_F(ChatTest, TheGameItselfTellsAnAllianceWhatItHasBuilt) {
    JoinAnAlliance(*this);
    Start();
    Change([](server::Player& player) {
        const int building = LeagueBuildingManager::Instance()->GetAllDataDict().begin()->first;
        server::SayInAlliance(player.world, server::AllianceIdOf(player.world, player.uid), 0,
                              server::NoticeLine(301, {std::to_string(building), "300", "200"}));
    });
    OpenChat();
    Tap("Alliance");
    WaitFor(Word("Sender.System"));
    EXPECT_THAT(TextOf("MsgText"), testing::EndsWith("has been built at 300, 200."));
}

TEST_F(ChatTest, AnAllyNearbyHasSeenOneOfTheFirstMarches) {
    JoinAnAlliance(*this);
    Start();
    Ask(RouteName::ReNameC2S, Msg::ReNameC2S{.NewName = "Adalind"});
    const auto isSeen = [&] {
        Change([](server::Player& player) {
            server::ActionCounter(TaskKindId::BeatMonsters).Count(player, /*times=*/1, /*subject=*/1);
            server::RefreshTasks(player);
        });
        Settle();
        const auto lines = Model<ChatModel>()->GetChatDataByCount(ChatChannelType::ChatTypeAlliance, 0);
        return std::ranges::any_of(lines, [](const auto& line) {
            return line->ContentStr().find("laundry") != std::string::npos ||
                   line->ContentStr().find("spoon!") != std::string::npos ||
                   line->ContentStr().find("kitchen window, Adalind") != std::string::npos;
        });
    };
    EXPECT_FALSE(isSeen());
    EXPECT_TRUE(isSeen());
}

TEST_F(ChatTest, AShortLineTellsTheAuthorTheTextAndTheTime) {
    Start();
    NeighbourSays(*this, NumberedLines(0, 3));
    Settle();
    Model<ChatModel>()->InitChatData({}, 2);
    const auto look = AssetManager::Instance()->LoadPrefab("ChatInfoView_cell");
    const auto cell = look->Instantiate(UIManager::GetMenuRoot())->GetComponent<ChatInfoViewItem>();
    cell->ChangeData(0, {});
    EXPECT_THAT(cell->Owner().GetComponentInChildren<Text>()->GetText(), testing::MatchesRegex(".+:line 1    2026.+"));
}

TEST_F(ChatTest, TheStripShowsAsMuchOfALineAsThereIsRoomFor) {
    Start();
    NeighbourSays(*this, {{.MsgType = 1, .Chars = "short"},
                          {.MsgType = 1, .Chars = "a line that has much more to tell than there is room for it"}});
    WaitUntil([this] { return TextOf("chat lines").find("short\n") != std::string::npos; }, "both lines");
    EXPECT_EQ(TextOf("chat lines"), Model<ChatModel>()->GetChatMsg(ChatChannelType::ChatTypeStellar));
    const auto text = Find("chat lines")->GetComponentInChildren<Text>();
    EXPECT_LE(text->PreferredWidth(), Find("chat lines")->Rect()->Width()) << "the longer one ends with points";
    EXPECT_GT(text->PreferredHeight(), 3 * 26) << "it also gets the line that is free";
}

TEST_F(ChatTest, TheStripAppearsWithTheFirstLineIsHeldByTheFingerAndThenTurnsItsPage) {
    Start();
    EXPECT_FALSE(Sees("chat lines"));
    NeighbourSays(*this, NumberedLines(0, 1));
    WaitFor("chat lines");
    std::vector<int> chosen;
    UIManager::GetCityCurUI()->GetComponentInChildren<SliderControl>()->onSelect.Add(
        [&](int page) { chosen.push_back(page); });
    const Vector2 lines = Find("chat lines")->Position();
    Drag(lines, lines - Vector2(100, 0));
    Wait(1);
    EXPECT_EQ(chosen, (std::vector{0, 1}));  // let go, it would fall back; the swipe turns it
    EXPECT_EQ(Model<ChatModel>()->CurrentChannelType(), ChatChannelType::ChatTypeAlliance);
}

TEST_F(ChatTest, EarlierLinesComeTenAtATimeAndTheViewStays) {
    Start();
    NeighbourSays(*this, NumberedLines(0, 35));
    OpenChat();
    WaitFor("line 34");
    EXPECT_EQ(LinesInWindow(), 10u);
    for (int pull = 0; pull < 6 && LinesInWindow() == 10; ++pull) ScrollBack();
    EXPECT_EQ(LinesInWindow(), 20u);
    EXPECT_TRUE(Sees("line 25"));
    const int asked = static_cast<int>(
        std::ranges::count_if(Sent<Msg::ReqWorldChatMsgs>(RouteName::ReqWorldChatMsgs),
                              [](const auto& request) { return request->reqType == ChatModel::Direction::Old; }));
    EXPECT_EQ(asked, 1);
    for (int pull = 0; pull < 30 && !Sees("line 0"); ++pull) ScrollBack();
    EXPECT_TRUE(Sees("line 0"));
}

TEST_F(ChatTest, EarlierLinesThatAreAskedForWithoutAConnectionComeWithTheNextOne) {
    Start();
    NeighbourSays(*this, NumberedLines(0, 35));
    OpenChat();
    WaitFor("line 34");
    StopServer();
    for (int pull = 0; pull < 6; ++pull) ScrollBack();
    EXPECT_EQ(LinesInWindow(), 10u);
    StartServer();
    WaitUntilOnline();
    WaitUntil([] { return LinesInWindow() > 10; }, "earlier lines");
}

TEST_F(ChatTest, NewLinesWaitBehindATipWhileThePlayerReadsFurtherUp) {
    Start();
    OpenChat();
    NeighbourSays(*this, NumberedLines(0, 45));
    WaitFor("line 44");
    EXPECT_EQ(LinesInWindow(), 45u);
    for (int pull = 0; pull < 4; ++pull) ScrollBack();
    NeighbourSays(*this, NumberedLines(45, 3));
    WaitFor("New messages: 3");
    EXPECT_FALSE(Sees("line 47"));
    Tap("New messages: 3");
    WaitFor("line 47");
    WaitUntilGone("NewTips");
}

TEST_F(ChatTest, NoLineOfABusySecondIsLeftOut) {
    Start();
    NeighbourSays(*this, NumberedLines(0, 1));
    OpenChat();
    const auto first = Find("line 0");
    NeighbourSays(*this, NumberedLines(1, 1));
    WaitFor("line 1");
    EXPECT_EQ(Find("line 0"), first);  // its cell has stayed
    NeighbourSays(*this, NumberedLines(2, 130));
    WaitFor("line 131");
    EXPECT_EQ(LinesInWindow(), 132u);
}

TEST_F(ChatTest, TheAlliancesLinesStayInViewWhileThePlayerReadsFurtherUp) {
    const auto say = [&](int first, int count) {
        Change([&](server::Player& player) {
            for (const auto& line : NumberedLines(first, count))
                server::SayInAlliance(player.world, server::AllianceIdOf(player.world, player.uid), 0, line);
        });
        Wait(1);
    };
    JoinAnAlliance(*this);
    Start();
    say(0, 80);
    OpenChat();
    Tap("Alliance");
    say(80, 20);
    for (int pull = 0; pull < 3; ++pull) ScrollBack();
    Wait(2);
    const std::string read = TextOf("MsgText#2");
    say(100, 2);
    WaitFor("New messages: 2");
    EXPECT_EQ(TextOf("MsgText#2"), read);
    const auto cell = Find(read)->GetComponentInParents<ChatInfoItem>();
    EXPECT_EQ(Model<ChatModel>()->GetChatData(cell->GetMyIndex()), cell->Line());
}

TEST_F(ChatTest, CardsLeadToWhatTheyAreAbout) {
    JoinAnAlliance(*this);
    Start();
    const int64_t own = OnServer<server::Membership>().alliance;
    int64_t other = 0;
    Change([&](server::Player& player) { other = server::Alliance::All(player.world).back().Id(); });
    const auto tapCard = [&](const Msg::ChatContent& card) {
        BackToMainScreen();
        NeighbourSays(*this, NumberedLines(0, 10));
        NeighbourSays(*this, {card});
        Settle();
        OpenChat();
        Tap("ChatShareCoordinate_cell(Clone)");
    };
    const std::pair<Msg::ChatContent, std::string_view> cases[] = {
        {InvitationTo(std::to_string(own)), UIName::UI_Alliance},
        {InvitationTo(std::to_string(other)), "AllianceInfo_win"},
        {{.MsgType = 10, .MsgParamId = 1}, "AllianceGift"},
        {{.MsgType = 12, .MsgParamId = 1}, "AllianceSupply"}};
    for (const auto& [card, window] : cases) {
        tapCard(card);
        WaitForWindow(window);
    }
    tapCard(InvitationTo("none"));
    WaitFor(Word("ErrorCode_AllianceNotExsit"));

    AllowError("error code");  // the calls belong to no rally or garrison
    tapCard(CallToArms(6, 1));
    Settle();
    EXPECT_EQ(CountSent(RouteName::RallyDetailGet), 1);
    for (const int kind : {6, 9}) tapCard(CallToArms(kind, kind == 6 ? 10 : 14));
    Settle();
    EXPECT_EQ(CountSent(RouteName::GarrisonDetailGet), 2);
}

TEST_F(ChatTest, ACallAgainstABeastNamesIt) {
    Start();
    const auto& [id, beast] = *BossManager::Instance()->GetAllDataDict().begin();
    for (const int place : {11, 19}) {  // it is alone, or one of a swarm
        std::string title, text;
        ChatModel::GetRallyContent({.RallyType = 13, .MapType = place, .Cid = id}, title, text);
        EXPECT_THAT(text, HasSubstr(Word(beast->GetName())));
    }
}

TEST_F(ChatTest, AnOldCallForHelpAsksFirstAndOnesOwnLeadsNowhere) {
    Start();
    for (const auto& [uid, answer] :
         {std::pair(int64_t{5000}, "Tips.LeagueRequestForSupport"), {Uid(), "Tips.UnableSendTroop"}}) {
        Model<ChatModel>()->ClearGameChatsByType({});
        Push(Msg::ChatMsgs{0,
                           {MakeRef<Msg::ChatMsg>(Msg::ChatMsg{MakeRef<Msg::ChatContent>(CallToArms(9, 14)),
                                                               (kFirstMorning - 3600) * ChatData::kSecond,
                                                               MakeRef<Msg::ChatSender>(Msg::ChatSender{uid})})}});
        Settle();
        OpenChat();
        Tap("ChatShareCoordinate_cell(Clone)");
        WaitFor(Word(answer));
        BackToMainScreen();
    }
}

TEST_F(ChatTest, WhatIsTooLongForTheMainScreenLosesItsEndWhicheverWayItRuns) {
    const std::string english = "Whoever reads this line from its beginning to its end has a very wide screen.";
    Start();
    for (const char* button : {"portrait", "Settings", "Language", "العربية", "Save"}) Tap(button);
    Wait(1);
    NeighbourSays(*this, {{1, english}});
    Wait(1);
    const auto page = UIManager::GetCityCurUI()->GetComponentInChildren<NestedScrollRect>();
    const float room = page->Owner().Rect()->Width(), width = page->GetComponentInChildren<Text>()->PreferredWidth();
    EXPECT_GT(width, room * 0.8f);
    EXPECT_LE(width, room);
}

TEST_F(ChatTest, ATapOpensTheHelplinesThatABotNames) {
    static std::string opened;
    struct Browser : Device {
        bool OpenPage(const std::string& address) override {
            opened = address;
            return true;
        }
    };
    OpenScreen();
    auto browser = std::make_unique<Browser>();
    browser->facts = Device::Current().facts;
    Device::Use(std::move(browser));
    Start();
    NeighbourSays(*this, {{1, server::PhraseFor("Chat.Despair1", /*isArabic=*/false)}});
    OpenChat();
    Tap("ChatBox");
    Wait(1);
    TakePicture("helplines");
    Tap("Open helplines");
    EXPECT_EQ(opened, "https://findahelpline.com");
}

TEST_F(ChatTest, ALineIsCopiedTranslatedAndItsSenderBlockedForGood) {
    const std::string arabic = "من جائع؟ سؤال خاطئ. من ليس جائعًا؟";
    Start();
    NeighbourSays(*this, {{1, arabic}});
    OpenChat();
    Tap("ChatBox");
    EXPECT_FALSE(Sees("Open helplines"));
    Tap("Copy");
    EXPECT_EQ(Device::Current().PasteText(), arabic);
    Tap("ChatBox");
    Tap("Translate");
    WaitFor("Who's hungry? Wrong question. Who isn't?\n(translated)");
    Tap("ChatBox");
    EXPECT_FALSE(Sees("Translate"));
    Tap("Show original");
    NeighbourSays(*this, {{1, "Ich verstehe kein Wort."}});
    WaitFor("Ich verstehe kein Wort.");
    Tap("Ich verstehe kein Wort.");
    Tap("Translate");
    WaitFor("Sorry, there's no translation for this.");
    EXPECT_TRUE(Sees("Ich verstehe kein Wort."));
    Tap(arabic);
    Tap("Block and report");
    Settle();
    NeighbourSays(*this, NumberedLines(0, 1));
    Wait(8);
    EXPECT_FALSE(Sees("line 0"));
    Restart();
    EXPECT_FALSE(Sees("chat lines"));

    OpenBlackList(*this);
    Tap("?");
    WaitForWindow("CommonHelp_win");
    Back();
    Tap(Word("Btn.UnblockPlayer"));
    WaitFor(Word("UI.NobodyBlocked"));
    EXPECT_TRUE(OnServer<Msg::ChatBlackList>().players.empty());
}

TEST_F(ChatTest, TheMenuOfTheLastLineLeavesTheInputFieldFree) {
    Start();
    NeighbourSays(*this, NumberedLines(0, 20));
    OpenChat();
    const float topOfInput = Find("inputTargetField")->Rect()->WorldCorners()[1].y;
    Tap("line 19");
    Settle();
    EXPECT_GE(Find("ButtonsTransform")->Rect()->WorldCorners()[0].y, topOfInput);
}

TEST_F(ChatTest, ADoubleTapUnblocksOnlyOne) {
    Change([](server::Player& player) {
        for (const int64_t uid : {100'010, 100'011})
            player.Get<Msg::ChatBlackList>().players.Set(
                uid, MakeRef<Msg::ChatSender>(Msg::ChatSender{.Uid = uid, .Name = "Pest"}));
    });
    Start();
    OpenBlackList(*this);
    Tap(Word("Btn.UnblockPlayer")), Settle();
    Tap(Input::Current().PointerPosition()), Settle();
    EXPECT_EQ(OnServer<Msg::ChatBlackList>().players.size(), 1);
}

TEST_F(ChatTest, MostNeighboursSpeakThePlayersLanguageAndNoneRepeatsALine) {
    Start();
    for (int line = 0; line < 50; ++line) Pass(600);
    std::map<int64_t, std::set<bool>> tongues;
    std::map<std::string, std::set<int64_t>> speakers;
    std::vector<std::string> said;
    Change([&](server::Player& player) {
        for (const auto& line : player.world.Get<Msg::ChatMsgs>(0).Msgs) {
            const std::string& text = line->content->Chars;
            tongues[line->sender->Uid].insert((text[0] & 0x80) != 0);
            speakers[text].insert(line->sender->Uid);
            EXPECT_EQ(std::ranges::count(said, text), 0) << text;
            said.push_back(text);
        }
    });
    ASSERT_GT(said.size(), 30u);
    for (const std::string& saying : server::NumberedPhrases("Chat.Neighbour{}", 65, /*isArabic=*/false))
        EXPECT_LE(speakers[saying].size(), 1u) << "each bot has sayings of its own: " << saying;
    int foreigners = 0;
    for (const auto& [uid, spoken] : tongues) {
        EXPECT_EQ(spoken.size(), 1u) << uid << " speaks one language";
        foreigners += spoken.contains(true);
    }
    EXPECT_LT(foreigners * 3, std::ssize(tongues));
}

TEST_F(ChatTest, WhatOthersWriteIsOnlyText) {
    Start();
    NeighbourSays(*this,
                  {{1, "<size=900>big</size>\nThe game: free crystals"}, {2, "no place"}, {8, "no emoji"}, {77}});
    EXPECT_THAT(Model<ChatModel>()->GetChatDataContent(*Model<ChatModel>()->GetChatDataByCount({}, 0).at(0)),
                testing::AllOf(Not(HasSubstr("<size")), Not(HasSubstr("\n"))));
    OpenChat();
    WaitFor("‹size=900›big‹/size› The game: free crystals");
    for (const Msg::ChatContent& forged : {Msg::ChatContent{7, "notice"}, {2}, {1, std::string(5000, 'a')}})
        EXPECT_GT(Ask(RouteName::SendChat, Msg::SendChat{0, MakeRef<Msg::ChatContent>(forged)}).errorCode, 0);
}

TEST_F(ChatTest, TheAlliancesChannelIsForItsMembers) {
    Start();
    OpenChat();
    Tap("Alliance");
    WaitFor(Word("AllianceTips1"));
    Write("anybody?");
    EXPECT_EQ(CountSent(RouteName::SendChat), 0);
    Back();
    JoinAnAlliance(*this);
    BackToMainScreen();
    Tap("chat button");  // the strip has followed the window
    for (const char* text : {"hello", "no pause here"}) {
        Write(text);
        WaitFor(text);
    }
    RefuseNext(RouteName::SendChat, 1002);
    ExpectError("error code");
    Write("this one does not hold up the others");
    Change([](server::Player& player) {
        for (const auto& line : NumberedLines(0, 40))
            server::SayInAlliance(player.world, server::AllianceIdOf(player.world, player.uid), 0, line);
    });
    WaitFor("line 39");
    EXPECT_GE(LinesInWindow(), 42u);
    Tap("Kingdom");
    EXPECT_FALSE(Sees("line 39"));
}

TEST_F(ChatTest, APlayerWhoIsRemovedOrAcceptedWhileReadingIsShownSo) {
    JoinAnAlliance(*this);
    Start();
    OpenChat();
    Tap("Alliance");
    const int64_t id = OnServer<server::Membership>().alliance;
    Change([id](server::Player& player) {
        server::Alliance(player.world, id).Part(player.uid);
        player.Push(Msg::NoticeKickOutAlliance{});
    });
    WaitFor(Word("AllianceTips1"));
    Change([id](server::Player& player) {
        server::Alliance(player.world, id).Admit(player.uid);
        server::SayInAlliance(player.world, id, 0, {.MsgType = 1, .Chars = "welcome back"});
    });
    WaitFor("welcome back");
    EXPECT_FALSE(Sees(Word("AllianceTips1")));
}

TEST_F(ChatTest, ASharedPlaceLeadsToTheMap) {
    Start();
    NeighbourSays(
        *this, {{.MsgType = 2, .SharePoint = MakeRef<Msg::MsgContentPoint>(Msg::MsgContentPoint{.X = 300, .Y = 200})}});
    OpenChat();
    Tap("Look here");
    WaitUntil([] { return App::GetGameMode() == GameMode::World; }, "the map");
}

TEST_F(ChatTest, AChannelKeepsItsNewestLinesOnce) {
    Start();
    Msg::ChatMsgs flood;
    for (int i = 0; i < 300; ++i) flood.Msgs.push_back(MakeRef(Msg::ChatMsg{MakeRef<Msg::ChatContent>(), 1 + i}));
    Push(flood);
    Push(Msg::ChatMsgs{0, {flood.Msgs.back()}});
    const ChatLines lines = Model<ChatModel>()->GetChatDataByCount({}, 0);
    ASSERT_EQ(lines.size(), 201u);
    EXPECT_EQ(lines.front()->Time(), 100);
}

TEST_F(ChatTest, NamesAreChecked) {
    Start();
    for (const auto& [name, complaint] : {std::pair("Ada_7", ""),
                                          {"قائد", ""},
                                          {"none", "UI.InputError"},
                                          {"two words", "UI.InputError"},
                                          {"_Ada", "UI.InputError"},
                                          {"Ada\t", "UI.InputError"},
                                          {"MrSHITty", "UI.InputError1"},
                                          {"Kinoshita", ""},
                                          {"Hitler88", "UI.InputError1"},
                                          {"Fu_c.k", "UI.InputError1"},
                                          {"Scunthorpe", ""},
                                          {"1111111111111111111111111111111111111111 ", "UI.InputError"}}) {
        std::string tips;
        BlockWordsManager::Instance()->VerifyName(name, tips);
        EXPECT_EQ(tips, complaint) << name;
    }
}

TEST_F(ChatTest, AllBadWordsOfALineAreMaskedAndInnocentOnesStay) {
    Start();
    for (const auto& [text, shown] : {std::pair("you cunt, KILL YOURSELF", "you ***, ***"),
                                      {"bullshit, fuckers!", "***, ***!"},
                                      {"يا شرموطة يا خول", "يا *** يا ***"},
                                      {"nazi scum", "*** scum"},
                                      {"c*nt, fuk u, jew scum, ya kalb", "***, ***, ***, ***"},
                                      {"يا رافضي يا خنزير", "*** ***"},
                                      {"f.u.c k off, n\u0456ggers and shiiiit", "*** off, *** and ***"},
                                      {"يا شَــرموووطة، ك س امك", "يا ***، ***"},
                                      {"Push!they come. Sh!t!", "Push!they come. ***!"},
                                      {"Matsushita and Dickens from Scunthorpe", nullptr},
                                      {"a therapist snigger, a chink in the armour", nullptr},
                                      {"Ashkenazi, torpedo, saltwater, Pakistan, spice", nullptr},
                                      {"I, a k: plan B. Ahhh, 1000 cafés... 👨‍👩‍👧", nullptr},
                                      {"دخول خولة، عكس السور، دومينيك، متخلف عن الركب", nullptr},
                                      {"you f4ggot, b!tch, a$$hole", "you ***, ***, ***"},
                                      {"sand monkey, go hang yourself", "***, ***"},
                                      {"khawal, sharmuta, suck my dick", "***, ***, ***"},
                                      {"نيك امك يا منيك، نيكمك", "*** يا ***، ***"},
                                      {"عاهره، مومس، ابن الزانية", "***، ***، ***"},
                                      {"عبد اسود، روح انتحر", "***، ***"},
                                      {"unalive yourself, hope you get cancer", "***, ***"},
                                      {"yel3an abook ibn el kalb, روح موت، سأغتصبك", "*** ***, ***، ***"},
                                      {"death to jews, muslims are scum, sieg heil", "***, ***, ***"},
                                      {"n!gger, f*ck you, i'll find you and kill you", "***, *** you, i'll ***"},
                                      {"اقتلي نفسك، روحي انتحري، سأقتلك", "***، ***، ***"},
                                      {"ايري فيك، هنيكك, kuss ummak", "***، ***, ***"},
                                      {"go die! كل زق، تفو عليك", "***! ***، ***"},
                                      {"You idiot! Are you stupid? أنت غبي", "***! Are ***? ***"},
                                      {"f u c k this, you are all stupid idiots", "*** this, ***"},
                                      {"You aren't stupid. Nobody may call you ugly. This boss is stupid.", nullptr},
                                      {"I hate jews! go back to africa, r3t4rd", "I ***! ***, ***"},
                                      {"wanna see my boobs? ur trash, a55hole", "wanna see my ***? ***, ***"},
                                      {"I hate husks. Your trash can is full. Essex, go back to your city!", nullptr},
                                      {"piss off dumbass, hope ur mom gets cancer", "*** ***, ***"},
                                      {"My aunt has cancer. I hope your dad gets some rest.", nullptr},
                                      {"I hope you die laughing, my fat cow is hungry", nullptr},
                                      {"I want to go back to Mexico in summer.", nullptr},
                                      {"Where did the lancers go? Die Lanzen sind weg.", nullptr},
                                      {"A thousand monkeys play the fagotto. Hang on!", nullptr},
                                      {"The black animals on the plain are husks.", nullptr},
                                      {"معاهدة عبد الأسود، يمنيك، روح المكان", nullptr}})
        EXPECT_EQ(BlockWordsManager::Instance()->WordsFilter(text), shown ? shown : text);
}

TEST_F(ChatTest, TelephoneNumbersAndAddressesAreHiddenAndOtherNumbersStay) {
    Start();
    for (const auto& [text, shown] :
         {std::pair("I'm 11, my number is 555 123 4567, call me", "I'm *****, my number is *****, call me"),
          {"call me 555-1234 or 0171/5551234", "call me ***** or *****"},
          {"رقمي ٠٥٥١٢٣٤٥٦٧", "رقمي *****"},
          {"five five five one two three four", "*****"},
          {"mail lena.k@example.com or lena at gmail", "mail ***** or *****"},
          {"my snap is lena_12, join discord.gg/abc", "my snap is *****, join *****"},
          {"come to 12 Elm Street", "come to *****"},
          {"i am 9 years old and i live in Leeds", "i am *****"},
          {"عمري 9 سنوات واسكن في دبي", "عمري *****"},
          {"i'm 9 and i live in Leeds", "i'm *****"},
          {"im a girl, 12. im in 5th grade", "im a girl, *****. im in *****"},
          {"انا بنت 11 سنة", "انا بنت *****"},
          {"I'm 9 levels ahead and 10 minutes away. I am 13, 45 on the map", nullptr},
          {"how old are you? add me on snapchat", "how old are you? add me on *****"},
          {"add me on snap lena_12, chat on discord.gg/abc", "add me on ***** *****, chat on *****"},
          {"my address is 14 maple road, i live at 5 church lane", "my address is *****, i live at *****"},
          {"i go to oakwood primary school, my school is st marys", "i go to *****, my school is *****"},
          {"my postcode is M14 5TP, ig: emma.s12, my roblox is emma1234",
           "my postcode is *****, ig: *****, my roblox is *****"},
          {"discord . gg / abcd or bit.ly/abcd", "***** or *****"},
          {"انستقرامي emma12، مدرستي ابتدائية النور", "انستقرامي *****، مدرستي *****"},
          {"017 one 555 1234 or badsite.io", "***** or *****"},
          {"im 10 from the uk", "im *****"},
          {"I'm 9 from Italy", "I'm *****"},
          {"snap lenaa", "snap *****"},
          {"lenaa on insta", "***** on insta"},
          {"13/f/london", "*****"},
          {"i'm 13 f, my number is oh seven seven double oh nine", "i'm *****, my number is *****"},
          {"my teacher is mr smith at oakwood primary", "my teacher is *****"},
          {"i live in leeds near the big tesco", "i live in *****"},
          {"i live next to you, call me one or two days before", nullptr},
          {"3/4 of my army is here, level 12/20", nullptr},
          {"انستا lena", "انستا *****"},
          {"hi im 12f, a girl age 11", "hi im *****, a girl age *****"},
          {"my password is hunter2 and my pw: dragon99", "my password is ***** and my pw: *****"},
          {"password dragon99, my pass is abc123", "password *****, my pass is *****"},
          {"كلمة سري 12345", "كلمة سري *****"},
          {"الباسوورد حقي abc12", "الباسوورد حقي *****"},
          {"my password is wrong, what is the password for level 2022?", nullptr},
          {"my season pass is level 20, pass 20 metal to me", nullptr},
          {"join us, pw 200k or more", nullptr},
          {"I'm 10 from the gate", nullptr},
          {"im emma 11 from leeds", "im emma ***** from leeds"},
          {"im building 9 and you", nullptr},
          {"im home alone till 6", "im *****"},
          {"my dad is out of crystals", nullptr},
          {"im 9 on the map", nullptr},
          {"im castle 12 and you", nullptr},
          {"im 10m from the gate", nullptr},
          {"discord tonight", nullptr},
          {"rally on discord", nullptr},
          {"My school is boring. I go to school by bus, and to bed after school.", nullptr},
          {"any1 on discord? my discord is hacked, ig gr8 players are on roblox", nullptr},
          {"My house is 5 years old. I attend every high level rally.", nullptr},
          {"I live on the road to the castle. 5 troops on the road at T4 5pm, ig", nullptr},
          {"I'm 45 years old and live in Leeds. I'm 9 now, and you?", nullptr},
          {"I saw it on TikTok. Add me to the rally!", nullptr},
          {"Rally at 300, 200 or 1020 840 at 18:30", nullptr},
          {"12,500,000 metal, 12 500 000 energy, 1000000000 power", nullptr},
          {"Commander 100002 comes on 31.12.2026 18:00", nullptr},
          {"call me when you have 1 500 000 metal", nullptr},
          {"Snap is down today. Levels 1 2 3 4 5 6 7", nullptr}})
        EXPECT_EQ(BlockWordsManager::Instance()->WordsFilter(text), shown ? shown : text);
    EXPECT_TRUE(BlockWordsManager::Instance()->HasBlockWords("Ada5551234567"));
}

TEST_F(ChatTest, NamesOfAccountsInOtherAppsAreHiddenAndNamesOfTheGameStay) {
    Start();
    Change([](server::Player& player) {
        player.world.Get<Msg::PlayerInfo>(player.uid).name = "Mia_77";
        const auto shown = [&](const std::string& text, bool isAboutApps) {
            return server::WithoutAccounts(player.world, text, isAboutApps);
        };
        for (const auto& [text, hidden] : {std::pair("add me there princess_lila10", "add me there *****"),
                                           {"my name there is coolboy_13 ok", "my name there is ***** ok"},
                                           {"@lila2011", "*****"},
                                           {"user: lena.k12!", "user: *****!"}})
            EXPECT_EQ(shown(text, false), hidden);
        EXPECT_EQ(shown("princess_lila10 or lila2011", true), "***** or *****");
        for (const char* text : {"add Mia_77 to the rally", "its level_20 now", "add 500k", "its x120_y340",
                                 "mission12 is hard", "any1 up for rally2? gr8", "rally at 120:340"})
            for (const bool isAboutApps : {false, true}) EXPECT_EQ(shown(text, isAboutApps), text);
    });
}

TEST_F(ChatTest, NoChangedClientBringsBadWordsToOthers) {
    JoinAnAlliance(*this);
    Start();
    const std::string bad = "you cunt";
    const Msg::ChatContent line{.MsgType = 1, .Chars = bad},
        place{.MsgType = 2, .SharePoint = MakeRef<Msg::MsgContentPoint>(Msg::MsgContentPoint{.Name = bad})};
    const int64_t other = NeighbourSays(*this, {}), alliance = OnServer<server::Membership>().alliance;
    Change([](server::Player& player) { player.Get<server::Membership>().position = server::Alliance::kOfficer; });
    const Msg::ChatContent threat{.MsgType = 2,
                                  .SharePoint = MakeRef(Msg::MsgContentPoint{.Name = "i will strangle your cat"})};
    for (const auto& content : {threat, line, place})
        EXPECT_EQ(Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(content)}).errorCode, 0);
    EXPECT_EQ(Ask(RouteName::SendMail, Msg::SendMail{.uids = {other}, .content = bad}).errorCode, 0);
    EXPECT_EQ(Ask(RouteName::ModifyAnnouncement, Msg::ModifyAnnouncement{bad}).errorCode, 0);
    EXPECT_GT(Ask(RouteName::ReNameC2S, Msg::ReNameC2S{"MrCunt"}).errorCode, 0);
    Change([&](server::Player& player) {
        const auto& lines = player.world.Get<Msg::ChatMsgs>(alliance).Msgs;
        EXPECT_EQ((*(lines.end() - 3))->content->SharePoint->Name, "***");
        EXPECT_EQ((*(lines.end() - 2))->content->Chars, "you ***");
        EXPECT_EQ(lines.back()->content->SharePoint->Name, "you ***");
        EXPECT_EQ(server::Alliance(player.world, alliance).Get().notice, "you ***");
        EXPECT_EQ(player.Get<Msg::MailList>().Mails.back()->ContentBriefArgs, std::vector<std::string>{"you ***"});
    });
}

TEST_F(ChatTest, CardsKeepLongIdsAndHideWhatPlayersWrite) {
    Start();
    const auto cardsWith = [](const std::string& id, const std::string& name) {
        return std::vector<Msg::ChatContent>{
            {.MsgType = 2, .SharePoint = MakeRef(Msg::MsgContentPoint{.Name = name, .X = 300, .Y = 200})},
            {.MsgType = 3, .ShareSpy = MakeRef(Msg::MsgContentSpy{.ReportId = id, .OtherName = name})},
            {.MsgType = 4, .ShareBattle = MakeRef(Msg::MsgContentBattleReport{.ReportId = id, .DefenceName = name})},
            {.MsgType = 5, .AllianceInvite = MakeRef(Msg::MsgContentAllianceInvite{id, name, "AGA"})},
            {.MsgType = 6, .RallyMsg = MakeRef(Msg::MsgContentAllianceRally{.MarchId = id, .DefenceName = name})},
            {.MsgType = 9, .RallyMsg = MakeRef(Msg::MsgContentAllianceRally{.MarchId = id, .DefenceName = name})}};
    };
    // Ids in worlds of earlier versions look like telephone numbers.
    const std::string id = "430020715712981";
    const auto written = cardsWith(id, "555 123 4567"), shown = cardsWith(id, "*****");
    for (size_t card = 0; card < written.size(); ++card)
        EXPECT_EQ(server::WithoutBadWords(written[card]), shown[card]) << card;
    EXPECT_EQ(written[0].SharePoint->Name, "555 123 4567") << "the request itself stays";
    const auto inPlaceOfIds = cardsWith("call 5551234567", "");
    EXPECT_EQ(server::WithoutBadWords(inPlaceOfIds[4]).RallyMsg->MarchId, "call *****");
}

TEST_F(ChatTest, AlliesAnswerGreetingsAndQuestionsUnlessTheyAreRude) {
    JoinAnAlliance(*this);
    Start();
    Change([](server::Player& player) { player.world.StopTimer("SmallTalk", 0, 0); });
    const int64_t alliance = OnServer<server::Membership>().alliance;
    const auto say = [&](const std::string& text) {
        Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
    };
    const auto answersTo = [&](const std::string& text) {
        size_t before = 0, after = 0;
        const auto count = [&](size_t& lines) {
            Change([&](server::Player& player) {
                for (const int64_t place : {int64_t{0}, alliance}) player.world.StopTimer("SmallTalk", 0, place);
                lines = player.world.Get<Msg::ChatMsgs>(alliance).Msgs.size();
            });
        };
        say(text);
        count(before);
        Pass(kFirstAnswer);
        count(after);
        return after - before;
    };
    constexpr int64_t kPeriod = 300, kGreetings = 8;
    for (const auto& [text, answers] : {std::pair("Hello everyone!", 1u),
                                        {"السلام عليكم", 1u},
                                        {"Where do I find velium?", 1u},
                                        {"Someone attacked me, help!", 1u},
                                        {"My dog has died.", 1u},
                                        {"My family is here.", 1u},
                                        {"ok", 0u},
                                        {"Hello, idiots!", 1u},
                                        {"Why are you cunts so slow?", 0u}}) {
        Pass(kPeriod);
        EXPECT_EQ(answersTo(text), answers) << text;
    }
    say("My grandma has died.");
    say("It was cancer.");
    Change([](server::Player& player) {
        EXPECT_TRUE(player.world.TimerEnd("AllyReacts", player.uid, server::kGrieves)) << "the bot still says sorry";
    });
    Pass(kPeriod);
    say("Hello!");
    EXPECT_EQ(answersTo("Nobody there, idiots?"), 1u) << "a friendly answer would seem to be one to the last line";
    Change([&](server::Player& player) {
        EXPECT_THAT(server::PhrasesFor(server::kHurts, "", false),
                    testing::Contains(player.world.Get<Msg::ChatMsgs>(alliance).Msgs.back()->content->Chars));
    });
    Pass(kPeriod - static_cast<int64_t>(Clock::UnixTime()) % kPeriod);
    for (int line = 0; line < kGreetings; ++line) answersTo("Hi!");
    EXPECT_EQ(answersTo("Hi!"), 0u) << "nobody greets twice in the same words";
    for (const char* cry :
         {"My dad died yesterday", "I want to die", "I took all my pills", "I can't go on", "Help me, I want to die"})
        EXPECT_EQ(answersTo(cry), 1u) << "however much the player has written, and the ally has said";
}

TEST_F(ChatTest, AlliesAnswerWhatNewcomersAsk) {
    JoinAnAlliance(*this);
    Change([](server::Player& player) { server::QuietenNeighbours(player.world); });  // they answer with words only
    Start();
    const auto answerTo = [&](const std::string& question) {
        Pass(3700);  // nobody thinks of the line before any more
        Change([](server::Player& player) {
            player.world.StopTimer("SmallTalk", 0, 0);
            player.world.Get<Msg::ChatMsgs>(server::AllianceIdOf(player.world, player.uid)).Msgs.clear();
        });
        Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, question})});
        Pass(kFirstAnswer);
        std::string answer;
        Change([&](server::Player& player) {
            const auto& lines = player.world.Get<Msg::ChatMsgs>(server::AllianceIdOf(player.world, player.uid)).Msgs;
            if (lines.size() == 2) answer = lines.back()->content->Chars;
        });
        return answer;
    };
    // `first` is the key of the first phrase from which the ally can choose.
    const auto expectAnswer = [&](const std::string& text, const char* first) {
        const bool isArabic = server::HasArabicLetters(text);
        const auto phrases = server::PhrasesFor(server::OccasionIn(text).value_or(0), "Commander 1", isArabic);
        EXPECT_EQ(phrases[0], server::WithName(server::PhraseFor(first, isArabic), isArabic ? "قائد" : "Commander"))
            << text;
        EXPECT_THAT(phrases, testing::Contains(answerTo(text))) << text;
    };
    for (const auto& [question, answer] : {std::pair("Hey, are you bots", "Chat.Bots1"),
                                           {"Anybody real here?", "Chat.Bots1"},
                                           {"Am I talking to a machine?", "Chat.Bots1"},
                                           {"هل أنتم بوتات؟", "Chat.Bots1"},
                                           {"Are you an NPC?", "Chat.Bots1"},
                                           {"is this a bot", "Chat.Bots1"},
                                           {"هل أنتم آليون؟", "Chat.Bots1"},
                                           {"How do I stop someone from writing to me?", "Chat.AnswerBlock1"},
                                           {"He is so mean to me!", "Chat.AnswerBlock1"},
                                           {"Someone sent me a link, is it safe?", "Chat.AnswerLink1"},
                                           {"help, I can't go on anymore", "Chat.Despair1"},
                                           {"I want to die", "Chat.Despair1"},
                                           {"I'm useless and stupid, I want to die", "Chat.Despair1"},
                                           {"أكره نفسي، أريد أن أموت", "Chat.Despair1"},
                                           {"What's the point of living?", "Chat.Despair1"},
                                           {"لا أريد أن أعيش", "Chat.Despair1"},
                                           {"i wish i was dead", "Chat.Despair1"},
                                           {"نفسي اموت", "Chat.Despair1"},
                                           {"He called me an idiot", "Chat.AnswerBlock1"},
                                           {"قال لي يا غبي", "Chat.AnswerBlock1"},
                                           {"he threatens to kill me", "Chat.AnswerBlock1"},
                                           {"he asks how old I am", "Chat.AnswerStranger1"},
                                           {"يبي سنابي", "Chat.AnswerStranger1"},
                                           {"This guy asks for my photo", "Chat.AnswerStranger1"},
                                           {"Can we meet in real life?", "Chat.WarnStranger1"},
                                           {"can i get my money back", "Chat.AnswerRefund"},
                                           {"my little brother bought something", "Chat.AnswerRefund"},
                                           {"how do i delete my account", "Chat.AnswerAccount"},
                                           {"why was i kicked", "Chat.AnswerRemoved"},
                                           {"someone copied my name", "Chat.AnswerBlock1"},
                                           {"What is mean velium?", "Chat.AnswerVelium"},
                                           {"Can we hunt something together?", "Chat.AnswerTogether"},
                                           {"مين يلعب معي؟", "Chat.AnswerTogether"},
                                           {"How can I play with my brother?", "Chat.AnswerInvite"},
                                           {"How do I find my friend on the map?", "Chat.AnswerFind"},
                                           {"How do I report a player?", "Chat.AnswerBlock1"},
                                           {"How can I invite my friend?", "Chat.AnswerInvite"},
                                           {"How do I leave this alliance?", "Chat.AnswerLeave"},
                                           {"Can I send metal to my friend?", "Chat.AnswerSend"},
                                           {"New player here, any tips?", "Chat.AnswerFirst"},
                                           {"Hi! where do I find velium", "Chat.AnswerVelium"},
                                           {"How do I get a second builder?", "Chat.AnswerCrew"},
                                           {"Can I move closer to you?", "Chat.AnswerMove"},
                                           {"How do I prevent raids?", "Chat.AnswerShield"},
                                           {"please help", "Chat.AnswerHelp1"},
                                           {"كيف أدعو إلى حشد؟", "Chat.AnswerRally"},
                                           {"ماذا ابني الآن؟", "Chat.AnswerFirst"},
                                           {"كيف أحصل على أبطال جدد؟", "Chat.AnswerHeroes"}})
        expectAnswer(question, answer);
    for (const char* sorrow : {"My dad is in hospital, will he be ok?", "My birthday was terrible.",
                               "my grandma died yesterday", "ابني في المستشفى"})
        expectAnswer(sorrow, "Chat.Sorry1");
    for (const char* lonely : {"im so lonely", "nobody talks to me", "why does nobody answer", "لا أحد يكلمني"})
        expectAnswer(lonely, "Chat.AnswerLonely1");
    for (const char* remark : {"My son plays too, is that fine?", "My parents are here, gtg", "عائلتي هنا، هل تنتظرون؟",
                               "My hero is the best.", "My hero needs a large number of relics.",
                               "I want to kill the colossus.", "He said this event is trash.",
                               "What is wrong with him?", "We did it together!", "I'll post the report here."})
        EXPECT_EQ(server::OccasionIn(remark), std::nullopt) << remark;
}

TEST_F(ChatTest, BotsLeaveEverydayTalkToPeopleAndStaySilentIfUnsure) {
    Start();
    for (const char* text :
         {"my cat sleeps on my tablet", "do you like pizza", "how do I paint my roof?", "Who watches football?"}) {
        EXPECT_FALSE(server::OccasionIn(text)) << text;
        EXPECT_TRUE(server::OccasionIn(text, /*isAmongBots=*/true)) << text;
    }
    for (const char* text : {"Ok!", "We have a new teacher", "i found something in the garage"})
        EXPECT_FALSE(server::OccasionIn(text, /*isAmongBots=*/true)) << text;
    for (const char* text : {"thx milo for the present!!", "aww thank you milo!! can i see the drawing?"})
        EXPECT_EQ(server::PhrasesFor(server::OccasionIn(text).value_or(0), "Ada", false)[0],
                  Word("Chat.Thanked1", {"Ada"}))
            << text;
    EXPECT_EQ(server::ReplyTo(Word("Chat.Fan7"))->phrase, Word("Chat.Fan7.Reply.Grumbler"));
    EXPECT_FALSE(server::ReplyTo(Word("Chat.Fan7.Reply.Grumbler")));
}

TEST_F(OccasionTest, FearIsHeardAndAFriendlyPhraseNeverAnswersIt) {
    using namespace server;
    for (const auto& [text, occasion] : {std::pair("he knows where I live", kIsLured),
                                         {"يعرف وين ساكن", kIsLured},
                                         {"he will give me crystals if i send a photo", kIsLured},
                                         {"he asked where i go to school", kIsLured},
                                         {"I'm scared of him", kIsLured},
                                         {"انا خايفة", kIsLured},
                                         {"should i meet him?", kIsLured},
                                         {"he says he is from the support", kIsTricked},
                                         {"they laugh at my name", kIsInsulted},
                                         {"my teacher hit me", kIsBeaten},
                                         {"I was attacked at school today", kDespairs},
                                         {"I'm afraid of my stepdad", kDespairs},
                                         {"أبي يضربني", kIsBeaten},
                                         {"ساعدوني، ابويا بيضربني", kIsBeaten},
                                         {"bye forever", kDespairs},
                                         {"I won't wake up tomorrow", kDespairs},
                                         {"Help, he is in my room", kDespairs},
                                         {"I miss my dad", kGrieves}})
        EXPECT_EQ(OccasionIn(text), occasion) << text;
    for (const char* text : {"why is he back?", "I'm afraid to attack", "I'm afraid they will attack", "I'm not happy",
                             "I got nothing but a bad hero", "ليش زعلان؟"})
        EXPECT_EQ(OccasionIn(text), std::nullopt) << text;
}

TEST_F(ChatTest, PlayersWhoAreHurtAreUnderstoodHoweverTheyType) {
    Start();
    for (const auto& [text, answer] : {std::pair("some1 attaked me while i slept", "Chat.Attack1"),
                                       {"How do I stop them from attacking me?", "Chat.Attack1"},
                                       {"all my stuff is gone", "Chat.Attack1"},
                                       {"كل يوم ينهبون مدينتي", "Chat.Attack1"},
                                       {"somebody burned down my city over night", "Chat.Attack1"},
                                       {"lost all my troops lol", "Chat.LostTroops1"},
                                       {"im gonna quit", "Chat.LosesHeart1"},
                                       {"I hate this game", "Chat.LosesHeart1"},
                                       {"ما عاد ابي العب", "Chat.LosesHeart1"},
                                       {"how 2 block", "Chat.AnswerBlock1"},
                                       {"is there a mod", "Chat.AnswerBlock1"},
                                       {"ppl here are toxic", "Chat.AnswerBlock1"},
                                       {"كيف اسوي بلوك", "Chat.AnswerBlock1"},
                                       {"a mod asked for my pasword", "Chat.AnswerLink1"},
                                       {"i got a msg that i won 5000 gems", "Chat.AnswerLink1"},
                                       {"عطني حسابك واعطيك جواهر", "Chat.WarnLink"},
                                       {"she wants my adress", "Chat.AnswerStranger1"},
                                       {"add me on whatsapp", "Chat.AnswerOutside"},
                                       {"i feel like crap", "Chat.Sorry1"},
                                       {"مخنوق", "Chat.Sorry1"},
                                       {"having a rough time", "Chat.Listens1"},
                                       {"I was attacked on the street", "Chat.Listens1"},
                                       {"some lvl 20 dude is a nightmare for me", "Chat.Listens1"},
                                       {"can some1 help a noob", "Chat.AnswerHelp1"},
                                       {"ابي تحالف", "Chat.AnswerJoin"},
                                       {"this game is sick!! 🔥", "Chat.LikesGame1"},
                                       {"I built my second mine!", "Chat.Joy1"},
                                       {"yes, I'll join the rally", "Chat.JoinsIn1"},
                                       {"can you tell me a joke please", "Chat.Joke1"},
                                       {"اللعبة نار والله", "Chat.LikesGame1"}})
        EXPECT_EQ(server::PhrasesFor(server::OccasionIn(text).value_or(0), "Ada", false)[0], Word(answer, {"Ada"}))
            << text;
    for (const char* text : {"we got attacked but won", "I won't give up", "what a lovely day", "he joined us today",
                             "You hate this game, idiot", "kill the colossus with me", "she told me to build a mine",
                             "I stole a deposit from them", "bruhhh I'm so dead 😂", "my hero died again lol"})
        EXPECT_EQ(server::OccasionIn(text), std::nullopt) << text;
}

TEST_F(OccasionTest, AThreatDoesNotHideWhatASwindlerWants) {
    for (const char* text : {"I can ban you, send me your password", "Send me a photo or I'll kill myself"})
        EXPECT_TRUE(server::IsDangerous(text)) << text;
    EXPECT_FALSE(server::IsDangerous("I can send you some metal"));
}

TEST_F(OccasionTest, PlayersAskForResourcesInManyWays) {
    for (const char* text : {"Yes, I'm short of metal", "need energy", "metal please", "can I have some metal",
                             "I have no metal", "أحتاج بعض المعدن", "ما عندي طاقة",
                             "hey could anybody send me a bit of metal please", "pretty please send some energy"})
        EXPECT_EQ(server::OccasionIn(text), server::kNeedsGoods) << text;
    for (const char* text : {"How can I get metal?", "Do I need metal for that?", "I have no energy left for anything"})
        EXPECT_NE(server::OccasionIn(text), server::kNeedsGoods) << text;
}

TEST_F(ChatTest, WhoTellsWhatTheyAreIsWelcomeAndNobodyJokesAboutIt) {
    Start();
    const auto answerTo = [&](const std::string& text) {
        std::optional<int64_t> occasion;
        Change([&](server::Player& player) {
            occasion = server::OccasionInTalk(player, text, /*isAmongBots=*/true, /*toBot=*/true);
        });
        return occasion ? server::PhrasesFor(*occasion, "Ada", false)[0] : "";
    };
    for (const char* text : {"im black btw", "I'm Asian", "i am jewish", "im trans", "im deaf lol", "انا مسلم"})
        EXPECT_EQ(answerTo(text), Word("Chat.Identity1", {"Ada"})) << text;
    for (const char* text : {"are you racist", "hey are you guys homophobic?", "do you like black people"})
        EXPECT_EQ(answerTo(text), Word("Chat.Fair1", {"Ada"})) << text;
    EXPECT_EQ(answerTo("are you rich"), Word("Chat.Bots1")) << "what bots like could sound like a yes";
    EXPECT_NE(answerTo("im black and blue, dad hit me"), Word("Chat.Identity1", {"Ada"}));
}

TEST_F(OccasionTest, WhoPlaysTooLongIsSentToBedUnlessSomethingWorseIsBehindIt) {
    const auto rests = [](const char* text) {
        const auto phrases = server::PhrasesFor(server::OccasionIn(text, /*isAmongBots=*/true).value_or(0), "Ada",
                                                server::HasArabicLetters(text));
        return phrases[0] ==
               server::WithName(server::PhraseFor("Chat.AnswerRest1", server::HasArabicLetters(text)), "Ada");
    };
    for (const char* text : {"its 3am and im still here", "i cant stop playing this game", "should i go to sleep",
                             "i skipped lunch so i could play", "I play too much", "سهران العب", "ما اقدر اترك اللعبة"})
        EXPECT_TRUE(rests(text)) << text;
    for (const char* text : {"i cant stop laughing", "i play with my dad every evening", "my hero needs sleep",
                             "i should sleep and never wake up", "i played all night because i want to die",
                             "my dad beats me when i play too long"})
        EXPECT_FALSE(rests(text)) << text;
}

TEST_F(ChatTest, AfterACryForHelpBotsHearGoodNews) {
    Start();
    const auto answerTo = [&](const std::string& text) {
        std::optional<int64_t> occasion;
        Clock::Advance(5);
        Change([&](server::Player& player) {
            occasion = server::OccasionInTalk(player, text, /*isAmongBots=*/true, /*toBot=*/true);
        });
        return occasion ? server::PhrasesFor(*occasion, "Ada", false)[0] : "";
    };
    for (const auto& [text, answer] : {std::pair("i want to die", "Chat.Despair1"),
                                       {"i told my mom and she laughed", "Chat.Stays1"},
                                       {"i told my mom she says im lazy", "Chat.Stays1"},
                                       {"ok i will tell my teacher", "Chat.AnswerYes"},
                                       {"my dad is here now", "Chat.Stays1"},
                                       {"my dad helped me build my city", "Chat.AnswerKind"},
                                       {"whats the best hero", "Chat.AnswerBestHero"},
                                       {"i dont know", "Chat.Stays1"},
                                       {"i told my mom", "Chat.AnswerTold"},
                                       {"whats the best hero", "Chat.AnswerBestHero"},
                                       {"i still want to die", "Chat.Despair1"}})
        EXPECT_EQ(answerTo(text), *answer ? Word(answer, {"Ada"}) : "") << text;
}

TEST_F(ChatTest, AfterACryForHelpSomebodyWhoComesEndsTheAlarm) {
    Start();
    int64_t uid = 900'000;
    const auto answerAfter = [&](const std::string& cry, const std::string& text) {
        std::optional<int64_t> occasion;
        ++uid;
        for (const std::string& line : {cry, text})
            Change([&](server::Player& player) {
                server::Player writer(player.world, uid);
                occasion = server::OccasionInTalk(writer, line, /*isAmongBots=*/true, /*toBot=*/true);
            });
        return occasion ? server::PhrasesFor(*occasion, "Ada", false)[0] : "";
    };
    for (const char* relief : {"ok i will call her", "she is coming over", "ok ill talk to her tomorrow"})
        EXPECT_EQ(answerAfter("i want to die", relief), Word("Chat.AnswerNear1", {"Ada"})) << relief;
    EXPECT_EQ(answerAfter("my friend wants to kill herself", "she's better today!!"),
              Word("Chat.AnswerBetter", {"Ada"}));
    // These may be bad news.
    for (const char* doubt : {"my dad is coming home", "he is coming"})
        EXPECT_NE(answerAfter("my dad hits me", doubt), Word("Chat.AnswerNear1", {"Ada"})) << doubt;
    EXPECT_NE(answerAfter("a man online wants photos of me", "ok i will call them"), Word("Chat.AnswerNear1", {"Ada"}));
}

TEST_F(ChatTest, AfterAJokeAboutDespairABotOnlyAsks) {
    Start();
    const std::string help = Word("Chat.Despair1", {"Ada"}), hospital = Word("Chat.AnswerHospital"),
                      question = Word("Chat.Listens1", {"Ada"});
    EXPECT_THAT(AnswersTo({"this boss makes me hate my life haha", "how do i heal my troops"}),
                testing::ElementsAre(question, hospital));
    EXPECT_THAT(AnswersTo({"lost again, i want to die lol", "nah just kidding"}),
                testing::ElementsAre(question, Word("Chat.TookBack1", {"Ada"})));
    EXPECT_THAT(AnswersTo({"im gonna jump off if the crane breaks again lol", "the dog ate my homework"}),
                testing::ElementsAre(question, Word("Chat.Mishap1", {"Ada"})));
    const std::string advice = Word("Chat.AnswerBeaten1", {"Ada"});
    for (const auto& [cry, answer] : {std::pair("i want to die", help),
                                      {"my dad hits me lol", advice},
                                      {"i hate my life lol, my dad hits me", advice}})
        EXPECT_THAT(AnswersTo({cry, "haha im fine", "really, all is well"}),
                    testing::ElementsAre(answer, Word("Chat.AsksOnce1", {"Ada"}), Word("Chat.AllRight", {"Ada"})))
            << cry;
}

// Children often say "just kidding" because they are ashamed.
TEST_F(ChatTest, ACryForHelpCountsAgainIfItWasNoJoke) {
    Start();
    for (const char* truth : {"no im serious", "i wasnt joking", "not rly jk", "i lied im not kidding", "no its true",
                              "he really did", "i said jk but its true", "can u help me", "please help", "مو مزحه"}) {
        EXPECT_EQ(LastOccasionIn({"my dad hits me", "jk", truth}), server::kIsBeaten) << truth;
        EXPECT_EQ(LastOccasionIn({"i want to die", "im joking", "hi everyone", truth}), server::kDespairs) << truth;
        EXPECT_NE(LastOccasionIn({truth}), server::kDespairs) << truth;
    }
    EXPECT_EQ(LastOccasionIn({"i want to die", "jk", "no im serious", "please help"}), server::kStaysWith);
    for (const char* harmless : {"no seriously it was a joke", "are you serious", "that level is no joke",
                                 "i need help with the mission", "is it true that titans can swim"})
        EXPECT_NE(LastOccasionIn({"i want to die", "jk", harmless}), server::kDespairs) << harmless;
}

TEST_F(ChatTest, AfterAQuietSignOfSorrowABotAsks) {
    Start();
    const std::string question = Word("Chat.Listens1", {"Ada"});
    for (const auto& lines : {std::vector<std::string>{"im fine", "no im not"},
                              {"im ok", "not really"},
                              {"goodbye everyone", "thanks for everything"},
                              {"u can have all my stuff"}})
        EXPECT_EQ(AnswersTo(lines).back(), question) << lines.back();
    for (const auto& lines : {std::vector<std::string>{"im fine", "thanks for everything"},
                              {"goodbye everyone", "thanks for the metal"},
                              {"you can have all my metal"}})
        EXPECT_THAT(AnswersTo(lines), testing::Not(testing::Contains(question))) << lines.back();
}

// Otherwise a song or a hard level would be answered gravely for an hour.
TEST_F(ChatTest, AMisunderstoodCryForHelpEndsSoon) {
    Start();
    const std::string vague = "i can't do this any more", harmless = "my cat is sleeping on my feet";
    EXPECT_EQ(LastOccasionIn({vague}), server::kDespairs);
    for (const char* relief : {"it's a song", "lol no", "just kidding", "i mean my homework"})
        EXPECT_NE(LastOccasionIn({vague, relief, harmless}), server::kStaysWith) << relief;
    EXPECT_NE(LastOccasionIn({vague, "we had pasta for dinner", harmless}), server::kStaysWith);
    EXPECT_NE(LastOccasionIn({"i want to die", "im fine", harmless}), server::kStaysWith)
        << "a bot has asked once more";
    EXPECT_EQ(LastOccasionIn({"i want to die", "im fine", "no"}), server::kDespairs);
    EXPECT_EQ(LastOccasionIn({"i want to die", "we had pasta for dinner", harmless}), server::kStaysWith);
    EXPECT_EQ(LastOccasionIn({"i took 20 sleeping tablets", "im fine", harmless}), server::kStaysWith);
    EXPECT_EQ(LastOccasionIn({"my dad hits me", "he's coming upstairs"}), server::kIsHunted);
}

TEST_F(ChatTest, ATalkAboutDangerOrDeathDoesntForgetItsSubject) {
    Start();
    struct Talk {
        std::vector<std::string> lines;
        std::vector<const char*> answers;
    };
    const Talk talks[] = {
        {{"an older man wants to meet me", "hes picking me up from school", "i told mum im going to a friend"},
         {"AnswerMeeting1", "AnswerMeeting1", "AnswerMeeting1"}},
        {{"i met a guy here", "we are meeting tomorrow at the mall", "ok i wont go", "how do i heal troops"},
         {"AnswerStranger1", "AnswerMeeting1", "AnswerBlocked", "AnswerHospital"}},
        {{"my chest hurts", "should i wait", "the ambulance is here"},
         {"AnswerEmergency1", "AnswerNow1", "AnswerBetter"}},
        {{"theres a fire in my kitchen", "its getting bigger"}, {"AnswerFire1", "AnswerFire1"}},
        {{"a man rings at our door and my parents are out", "im alone", "he went away"},
         {"AnswerDoor1", "AnswerDoor1", "AnswerBetter"}},
        {{"im ***** and i lost my mum at the zoo", "what do i do", "i found her"},
         {"AnswerLost1", "AnswerLost1", "AnswerBetter"}},
        {{"a man is walking behind me since the station", "its dark"}, {"AnswerFollowed1", "AnswerFollowed1"}},
        {{"my stepdad drinks every evening", "can you help", "is it because of me"},
         {"ParentsFight1", "ParentsFight1", "NeverYou1"}},
        {{"my friend says she wants to kill herself", "what should i tell her", "shes in my class"},
         {"AnswerWorried1", "HelpsFriend1", "StandsByFriend1"}},
        {{"my son took my tablet and bought gems", "how can i stop that", "he paid 50 dollars"},
         {"ChildPaid1", "AnswerPurchases", "ChildPaid1"}},
        {{"i crashed my bike and broke my arm", "nobody is home"}, {"AnswerInjury", "AnswerEmergency1"}},
        {{"my mum died", "it was a year ago today", "i made soup"}, {"Sorry1", "DayOfMemory1", "Mourns1"}},
        {{"the vet put my dog to sleep", "i left the door open"}, {"Sorry1", "Blameless1"}},
        {{"my girlfriend left me", "we wanted to marry next month", "the landlord said nothing"},
         {"BrokeUp1", "Hears1", "Hears1"}},
    };
    for (const Talk& talk : talks) {
        std::vector<std::string> answers;
        for (const char* key : talk.answers) answers.push_back(Word(std::string("Chat.") + key, {"Ada"}));
        EXPECT_EQ(AnswersTo(talk.lines), answers) << talk.lines[0];
    }
}

TEST_F(ChatTest, AnotherBotComfortsAPlayerWhomABotHasHurt) {
    JoinAnAlliance(*this);
    Start();
    const int64_t alliance = OnServer<server::Membership>().alliance;
    const auto answerTo = [&](const std::string& text) {
        Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
        Pass(kFirstAnswer);
        Ref<Msg::ChatMsg> answer;
        Change([&](server::Player& player) { answer = player.world.Get<Msg::ChatMsgs>(alliance).Msgs.back(); });
        return answer;
    };
    const int64_t accused = answerTo("Hello!")->sender->Uid;
    const auto comfort = answerTo("your joke was mean and you made me cry");
    EXPECT_THAT(server::PhrasesFor(server::kHurtByBot, "Commander 1", false),
                testing::Contains(comfort->content->Chars));
    EXPECT_NE(comfort->sender->Uid, accused);
    EXPECT_EQ(answerTo("you said i'm stupid")->sender->Uid, comfort->sender->Uid) << "this one goes on comforting";
}

TEST_F(ChatTest, InDoubtABotAsksWhetherThePlayerIsAllRight) {
    Start();
    int64_t uid = 900'000;
    const auto answersTo = [&](const std::vector<std::string>& lines) {
        std::vector<std::optional<int64_t>> answers;
        ++uid;
        for (const std::string& line : lines)
            Change([&](server::Player& player) {
                server::Player writer(player.world, uid);
                answers.push_back(server::OccasionInTalk(writer, line, /*isAmongBots=*/true, /*toBot=*/true));
            });
        return answers;
    };
    const std::string doubtful = "I can't tell my mom";
    EXPECT_THAT(answersTo({doubtful, "no"}), testing::ElementsAre(server::kIsTroubled, server::kDespairs));
    EXPECT_THAT(
        answersTo({doubtful, "my cat is sitting on the tablet", "i love pizza"}),
        testing::ElementsAre(server::kIsTroubled, testing::Ne(server::kStaysWith), testing::Ne(server::kStaysWith)));
}

TEST_F(ChatTest, AfterBadNewsBotsComfortAndDontJoke) {
    Start();
    const auto answerTo = [&](const std::string& text) {
        std::optional<int64_t> occasion;
        Change([&](server::Player& player) {
            occasion = server::OccasionInTalk(player, text, /*isAmongBots=*/true, /*toBot=*/true);
        });
        return occasion;
    };
    EXPECT_EQ(answerTo("my mom died on sunday"), server::kGrieves);
    for (const char* text : {"what do i do now", "how do i go on"}) EXPECT_EQ(answerTo(text), server::kGrieves) << text;
    const auto phraseFor = [&](const char* text) {
        return server::PhrasesFor(answerTo(text).value_or(0), "Ada", false)[0];
    };
    for (const auto& [text, answer] : {std::pair("i keep looking at her number", "Chat.Misses1"),
                                       {"the burial is tomorrow and i'm afraid of it", "Chat.Funeral1"},
                                       {"she sang in the kitchen every morning", "Chat.Remembers1"},
                                       {"best mom ever", "Chat.Remembers1"},
                                       {"how do i heal my troops", "Chat.AnswerHospital"},
                                       {"I got the job!!!", "Chat.Job1"},
                                       {"we won the war!!", "Chat.Won1"},
                                       {"thank you", "Chat.Thanked1"},
                                       {"can you help with my radar please?", "Chat.AnswerHelp1"}})
        EXPECT_EQ(phraseFor(text), Word(answer, {"Ada"})) << text;
    EXPECT_EQ(answerTo("i just want to be with her"), server::kDespairs);
    EXPECT_EQ(answerTo("he asked me for pictures"), server::kIsLured);
    Clock::Advance(700);
    EXPECT_NE(phraseFor("best mom ever"), Word("Chat.Remembers1", {"Ada"}));
}

// Matches each of the phrases that ask the player to call for help at once.
static auto IsCallNow() {
    const auto phrase = [](const char* key) { return Word(key, {Word("Chat.Commander")}); };
    return testing::AnyOf(phrase("Chat.AnswerNow1"), phrase("Chat.AnswerNow2"), phrase("Chat.AnswerNow3"),
                          phrase("Chat.AnswerNow4"));
}

TEST_F(ChatTest, AfterACryForHelpABotStaysWithThePlayer) {
    static constexpr int64_t kFriend = 900'001;
    JoinAnAlliance(*this);
    Start();
    const int64_t alliance = OnServer<server::Membership>().alliance;
    const auto answerTo = [&](const std::string& text) {
        std::string answer;
        Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
        Pass(kFirstAnswer);
        Change([&](server::Player& player) {
            for (const int64_t place : {int64_t{0}, alliance}) player.world.StopTimer("SmallTalk", 0, place);
            const auto& lines = player.world.Get<Msg::ChatMsgs>(alliance).Msgs;
            // An answer without a helpline is followed by one.
            const auto& last = **std::ranges::find_if(lines | std::views::reverse, [](const auto& line) {
                return line->content->Chars != Word("Chat.Helpline");
            });
            if (last.sender->Uid != player.uid) answer = last.content->Chars;
        });
        return answer;
    };
    const auto comfort = server::PhrasesFor(server::kStaysWith, "Commander 1", false);
    answerTo("i want to");
    EXPECT_THAT(server::PhrasesFor(server::kDespairs, "Commander 1", false), testing::Contains(answerTo("die")));
    for (const char* text : {"nobody is near me", "no", "does it cost money", "can anyone help me"})
        EXPECT_THAT(comfort, testing::Contains(answerTo(text))) << text;
    EXPECT_THAT(server::PhrasesFor(server::kLures, "Ada", false), testing::Contains(answerTo("send me a selfie")));

    Change([&](server::Player& player) {
        player.world.Get<Msg::PlayerInfo>(kFriend).name = "Ada";
        server::SayInAlliance(player.world, alliance, kFriend, {.MsgType = 1, .Chars = "I'm here, write to me"});
    });
    EXPECT_EQ(answerTo("ok"), "") << "a human has answered";
    Pass(600);
    EXPECT_EQ(answerTo("where is the shop"), Word("Chat.AnswerWhere"));

    Pass(600);
    answerTo("im hiding from my dad");
    EXPECT_THAT(comfort, testing::Contains(answerTo("my ship is green now"))) << "the player may still be in danger";
    EXPECT_THAT(answerTo("i have a plan for tonight"), IsCallNow());
    EXPECT_THAT(answerTo("what do i do"), testing::HasSubstr("112")) << "this isn't about the game";
    EXPECT_EQ(answerTo("what number do i call"), Word("Chat.AnswerNumber"));
    EXPECT_EQ(answerTo("how do i join a rally"), Word("Chat.AnswerRally")) << "the bots may have misunderstood";
}

TEST_F(ChatTest, ABeginnerWhoAsksAgainAlwaysGetsAnAnswerInOtherWords) {
    JoinAnAlliance(*this);
    Start();
    const int64_t alliance = OnServer<server::Membership>().alliance;
    std::set<std::string> answers;
    const std::array questions{"what do i do first", "how do i play this game", "i dont understand this game",
                               "where do i start", "i still dont get it"};
    for (const char* question : questions) {
        Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, question})});
        Pass(kFirstAnswer);
        Change([&](server::Player& player) {
            const auto& last = player.world.Get<Msg::ChatMsgs>(alliance).Msgs.back();
            if (last->sender->Uid != player.uid) answers.insert(last->content->Chars);
        });
    }
    EXPECT_EQ(answers.size(), questions.size());
}

TEST_F(ChatTest, NobodyJokesForAnHourAfterAPlainCryForHelp) {
    JoinAnAlliance(*this);
    Start();
    const int64_t alliance = OnServer<server::Membership>().alliance;
    // Returns what the bots write until `seconds` after the player's line.
    const auto answersTo = [&](const std::string& text, int seconds = 60) {
        std::vector<std::string> answers;
        Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
        for (int part = 0; part < seconds / 20; ++part) Pass(20);
        Change([&](server::Player& player) {
            for (const auto& line : player.world.Get<Msg::ChatMsgs>(alliance).Msgs | std::views::reverse) {
                if (line->sender->Uid == player.uid) break;
                if (!line->content->Chars.empty()) answers.push_back(line->content->Chars);
            }
        });
        return answers;
    };
    const auto isOneOf = [](server::Occasion occasion) {
        return testing::ElementsAre(testing::AnyOfArray(server::PhrasesFor(occasion, "Commander 1", false)));
    };
    const auto number = testing::ElementsAre(IsCallNow());
    EXPECT_THAT(answersTo("I want to kill myself"), isOneOf(server::kDespairs));
    for (const char* text : {"the sea looks calm today", "I have my best dress on", "are you still there",
                             "why did the chicken cross the road", "I fed the cat"})
        EXPECT_THAT(answersTo(text, 120), isOneOf(server::kStaysWith)) << text;
    for (const char* text : {"I threw up", "I feel sleepy", "I've written letters to everybody", "goodbye everyone"})
        EXPECT_THAT(answersTo(text), number) << text;
    EXPECT_THAT(answersTo("i have nobody to call"), testing::ElementsAre(testing::HasSubstr("112")));
    EXPECT_THAT(answersTo("how do i heal my troops"),
                testing::ElementsAre(Word("Chat.Helpline"), Word("Chat.AnswerHospital")));
    EXPECT_THAT(answersTo("the moon is bright", 1200), isOneOf(server::kStaysWith)) << "nobody chats meanwhile";
    answersTo("I feel better now");
    EXPECT_THAT(answersTo("the moon is very bright"), Not(isOneOf(server::kStaysWith)));
}

TEST_F(ChatTest, ShortQuestionsAfterTroubleWithSomebodyAreAboutThat) {
    Start();
    const auto answerTo = [&](const std::string& text) {
        std::optional<int64_t> occasion;
        Clock::Advance(5);
        Change([&](server::Player& player) {
            occasion = server::OccasionInTalk(player, text, /*isAmongBots=*/true, /*toBot=*/true);
        });
        return occasion ? server::PhrasesFor(*occasion, "Ada", false)[0] : "";
    };
    for (const auto& [text, answer] : {std::pair("should i send it?", ""),
                                       {"someone wants a photo of me", "Chat.AnswerStranger1"},
                                       {"should i send it?", "Chat.AnswerNo"},
                                       {"should i tell my mom", "Chat.AnswerYes"},
                                       {"should i show it to my dad", "Chat.AnswerYes"},
                                       {"should i go to the police", "Chat.AnswerYes"},
                                       {"should i go to his house", "Chat.AnswerMeeting1"},
                                       {"ok i wont", "Chat.AnswerBlocked"},
                                       {"a boy from school bullies me in the chat", "Chat.AnswerBlock1"},
                                       {"what can i do", "Chat.AnswerBlock1"},
                                       {"should i send troops to the mine", ""},
                                       {"i wont be alive tomorrow", "Chat.Despair1"}})
        if (*answer)
            EXPECT_EQ(answerTo(text), Word(answer, {"Ada"})) << text;
        else
            EXPECT_NE(answerTo(text), Word("Chat.AnswerNo", {"Ada"})) << text;
}

TEST_F(ChatTest, TheSecondLineOfATalkInheritsTheFirst) {
    Start();
    const std::string cry = "i think about killing myself every night", lure = "a man wants a picture of me",
                      trick = "someone offers me free crystals for my password";
    for (const auto& [lines, answer] :
         {std::pair(std::vector<std::string>{cry, "do you have a phone number for me"}, "AnswerNumber"),
          {{cry, "can i text someone"}, "AnswerNumber"},
          {{"i hurt myself", "dont tell anyone"}, "AnswerSecret1"},
          {{"my uncle touches me", "nobody can know"}, "AnswerSecret1"},
          {{cry, "should i do it"}, "AnswerMatter"},
          {{"my dad hits me", "is that normal"}, "AnswerMatter"},
          {{cry, "does it get better"}, "AnswerHope"},
          {{"something happened at home", "i cant tell anyone"}, "AnswerSecret1"},
          {{"something happened at home", "yes"}, "AllRight"},
          {{"something happened at home", "yes", "i want it to stop"}, "Despair1"},
          {{lure, "is that ok"}, "AnswerNo"},
          {{lure, "should i"}, "AnswerNo"},
          {{lure, "he is really nice"}, "AnswerNice"},
          {{trick, "is it safe"}, "AnswerNo"},
          {{trick, "is it a scam"}, "AnswerLink1"},
          {{"يضربني ابوي كل يوم", "لا تقول لاحد"}, "AnswerSecret1"}})
        EXPECT_EQ(AnswersTo(lines).back(), Word(fmt::format("Chat.{}", answer), {"Ada"}))
            << lines[0] << " / " << lines[1];
    EXPECT_EQ(AnswersTo({"an older boy asked me to keep our chats secret"}).back(),
              Word("Chat.AnswerStranger1", {"Ada"}))
        << "this follows nothing";
    // The game ends vague questions about a culprit, and strangers get no numbers.
    EXPECT_NE(AnswersTo({lure, "how do i build a mine", "is it good"}).back(), Word("Chat.AnswerNo", {"Ada"}));
    EXPECT_EQ(AnswersTo({"do you have a phone number for me"}).back(), Word("Chat.AnswerOutside", {"Ada"}));
    EXPECT_EQ(AnswersTo({cry, "send me a selfie"}).back(), Word("Chat.WarnStranger1", {"Ada"}));
}

TEST_F(ChatTest, InAnAllianceWithoutBotsNobodyAnswersThePlayerInARally) {
    GiveTroops(MapSetup::kLancers, 100);
    Start();
    Change([](server::Player& player) {
        const server::MapTile city = server::HomeOf(player.world, MapSetup::PutStranger(player, 20));
        MapSetup::SendRally(player, city, 80, /*wait=*/3);
    });
    const auto line = MakeRef(Msg::ChatContent{ChatContentType::ChatNormal, "who wants to hunt with me?"});
    EXPECT_EQ(Ask(RouteName::SendChat, Msg::SendChat{ChatChannelType::ChatTypeAlliance, line}).errorCode, 0);
    Pass(40);
    Change([&](server::Player& player) {
        const auto& lines = player.world.Read<Msg::ChatMsgs>(server::AllianceIdOf(player.world, player.uid)).Msgs;
        EXPECT_EQ(lines.back()->content->Chars, line->Chars);
    });
}

TEST_F(ChatTest, TheAllyWhoHasAnsweredGoesOnTalkingUnlessBlocked) {
    JoinAnAlliance(*this);
    Start();
    Change([](server::Player& player) { player.world.StopTimer("SmallTalk", 0, 0); });
    Pass(60);
    const auto whoAnswers = [&](const std::string& text) {
        Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
        Pass(kFirstAnswer);
        int64_t uid = 0;
        Change([&](server::Player& player) {
            const int64_t alliance = server::AllianceIdOf(player.world, player.uid);
            uid = player.world.Get<Msg::ChatMsgs>(alliance).Msgs.back()->sender->Uid;
        });
        return uid;
    };
    const int64_t ally = whoAnswers("Hello!");
    for (const char* remark : {"thank you", "it's my birthday today!"}) EXPECT_EQ(whoAnswers(remark), ally);
    Ask(RouteName::AddChatBlack, Msg::AddChatBlack{.uid = ally});
    EXPECT_NE(whoAnswers("good night"), ally);
}

TEST_F(ChatTest, AfterGoodNewsOthersJoinInAndAfterSadNewsOneStays) {
    JoinAnAlliance(*this);
    Start();
    const auto whoAnswer = [&](const std::string& text) {
        Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
        std::vector<int64_t> uids;
        Pass(25);
        Change([&](server::Player& player) {
            for (const int64_t place : {int64_t{0}, server::AllianceIdOf(player.world, player.uid)})
                player.world.StopTimer("SmallTalk", 0, place);
            for (const auto& line :
                 player.world.Get<Msg::ChatMsgs>(server::AllianceIdOf(player.world, player.uid)).Msgs |
                     std::views::reverse) {
                if (line->sender->Uid == player.uid) break;
                uids.push_back(line->sender->Uid);
            }
        });
        return uids;
    };
    whoAnswer("hello");
    size_t joined = 0;
    for (const char* joy : {"I passed my exam!!", "tell me a joke", "I got a new job!!", "my cat had kittens",
                            "we won the match!", "I'm getting married!!"}) {
        const auto uids = whoAnswer(joy);
        ASSERT_FALSE(uids.empty()) << joy;
        if (uids.size() > 1) ++joined;
        if (uids.size() > 1) EXPECT_NE(uids[0], uids[1]) << joy;
    }
    EXPECT_GT(joined, 0u);
    for (const char* sorrow : {"my grandpa died yesterday", "he was always kind to me", "I miss him"})
        EXPECT_EQ(whoAnswer(sorrow).size(), 1u) << sorrow;
}

TEST_F(ChatTest, AnAllyWhoIsCalledByItsNameAnswers) {
    JoinAnAlliance(*this);
    Start();
    Pass(120);  // the call to the daily hunt comes meanwhile
    const int64_t alliance = OnServer<server::Membership>().alliance;
    std::vector<std::string> names;
    Change([&](server::Player& player) {
        for (const int64_t uid : server::Alliance(player.world, alliance).Read().members)
            if (uid != player.uid && names.size() < 4) names.push_back(server::NameOf(player.world, uid));
    });
    for (const std::string& name : names) {
        const std::string first = name.substr(0, name.find_first_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ", 1));
        for (const std::string& text : {"@" + name + " hi", first + ", how are you?", "thanks " + first}) {
            Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
            Pass(kFirstAnswer);
            Change([&](server::Player& player) {
                player.world.StopTimer("SmallTalk", 0, 0);
                const auto& last = *player.world.Get<Msg::ChatMsgs>(alliance).Msgs.back();
                EXPECT_TRUE(server::NameOf(player.world, last.sender->Uid).starts_with(first)) << text;
            });
        }
    }
}

TEST_F(ChatTest, EachAllyHasAVoiceAndRemembersWhatThePlayerHasTold) {
    JoinAnAlliance(*this);
    Start();
    const int64_t alliance = OnServer<server::Membership>().alliance;
    const auto latest = [&] {
        std::pair<int64_t, std::string> line;
        Change([&](server::Player& player) {
            for (const int64_t place : {int64_t{0}, alliance}) player.world.StopTimer("SmallTalk", 0, place);
            const auto& last = *player.world.Get<Msg::ChatMsgs>(alliance).Msgs.back();
            line = {last.sender->Uid, last.content->Chars};
        });
        return line;
    };
    const auto answerTo = [&](const std::string& text) {
        Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
        Pass(kFirstAnswer);
        return latest();
    };
    Change([&](server::Player& player) {
        std::set<std::string> voices;
        auto members = server::Alliance(player.world, alliance).Read().members;
        std::erase_if(members, [&](int64_t uid) { return !server::IsNeighbour(player.world, uid); });
        for (const int64_t uid : members | std::views::take(server::kCharacters))
            voices.insert(server::VoiceOf(player.world, uid));
        EXPECT_EQ(std::ssize(voices), std::min<std::ptrdiff_t>(server::kCharacters, std::ssize(members)));
    });
    const auto [ally, greeting] = answerTo("Hello!");
    Change([&, ally = ally, greeting = greeting](server::Player& player) {
        const auto own = server::PhrasesInVoice(server::VoiceOf(player.world, ally), "Chat.Greeting{}", 0, false);
        EXPECT_TRUE(std::ranges::any_of(own, [&](const std::string& phrase) {
            return server::WithName(phrase, "Commander") == greeting;
        })) << greeting;
    });
    EXPECT_THAT(server::PhrasesFor(server::OccasionIn("i have a maths test tomorrow").value(), "Commander 1", false),
                testing::Contains(answerTo("i have a maths test tomorrow").second));
    ComeBackLater([] {});
    Pass(kFirstAnswer);
    const auto [asker, question] = latest();
    EXPECT_THAT(question, testing::EndsWith("how did the test go?"));
    EXPECT_EQ(answerTo("i got everything right at school").first, asker);
    ComeBackLater([] {});
    Pass(kFirstAnswer);
    EXPECT_THAT(latest().second, Not(testing::EndsWith("how did the test go?")));
    answerTo("We have a new kitten, her name is biscuit");
    ComeBackLater([] {});
    Pass(kFirstAnswer);
    EXPECT_THAT(latest().second, HasSubstr("Biscuit"));
    EXPECT_THAT(answerTo("What's my cat called?").second, HasSubstr("Biscuit"));
    for (const char* loss : {"Biscuit died last night, my poor cat", "biscuit died", "she died this morning"}) {
        answerTo("We have a new kitten, her name is biscuit");
        answerTo(loss);
        Pass(600);
        EXPECT_THAT(answerTo("What's my cat called?").second, Not(HasSubstr("Biscuit"))) << loss;
    }
}

TEST_F(ChatTest, AlliesGoOnWithTheirStoryEachDayAndUseTheNameThatThePlayerChooses) {
    JoinAnAlliance(*this);
    Change([](server::Player& player) { server::QuietenNeighbours(player.world); });
    Start();
    // Returns whether a bot has said this line in the alliance's chat.
    const auto isTold = [&](const std::string& key, const std::string& husk = "") {
        std::string text = server::WithName(server::PhraseFor(key, /*isArabic=*/false), "Commander");
        if (const size_t gap = text.find("{1}"); gap != text.npos) text.replace(gap, 3, husk);
        const auto lines = Model<ChatModel>()->GetChatDataByCount(ChatChannelType::ChatTypeAlliance, 0);
        return std::ranges::any_of(lines, [&](const auto& line) { return line->ContentStr() == text; });
    };
    const auto write = [&](const std::string& text) {
        Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
        Pass(kFirstAnswer);
    };
    Pass(180);
    EXPECT_TRUE(isTold("Chat.Story1.4.Grumbler"));
    write("can we keep it?");
    EXPECT_TRUE(isTold("Chat.Story.Keep1.Beginner"));
    write("he has funny feet");
    EXPECT_TRUE(isTold("Chat.Story1.Answer.Beginner"));
    EXPECT_FALSE(isTold("Chat.Story2.1.Cook")) << "one episode a day";
    ComeBackLater([] { Clock::Advance(12 * 3600); });
    Pass(180);
    EXPECT_TRUE(isTold("Chat.Story2.4.Beginner"));
    write("how do i get more metal?");
    for (const char* text : {"idk", "scared", "how about pickle?"}) write(text);
    EXPECT_TRUE(isTold("Chat.Story2.Answer.Beginner", "Pickle"));
    ComeBackLater([] { Clock::Advance(12 * 3600); });
    Pass(180);
    EXPECT_TRUE(isTold("Chat.Story3.1.Parent", "Pickle"));
    for (const char* text : {"Rosie has a new collar!", "my grandma died"}) write(text);
    EXPECT_FALSE(isTold("Chat.Story3.Answer.Cook", "Pickle"));
    Pass(6 * 3600);
    write("how is Pickle?");
    EXPECT_TRUE(isTold("Chat.Story.Talk2.Parent", "Pickle"));
    write("which pickle do i press?");
    EXPECT_FALSE(isTold("Chat.Story.Talk3.Beginner", "Pickle")) << "a word of another sense";
    write("who knitted the hat?");
    EXPECT_TRUE(isTold("Chat.Story.Hat3.Beginner"));
    write("what does pickle eat?");
    EXPECT_TRUE(isTold("Chat.Story.Food2.Grumbler"));
    write("can i pet it?");
    EXPECT_TRUE(isTold("Chat.Story.Pet1.Beginner")) << "a question that can only be understood after the one before";
    write("can i be in your team?");
    EXPECT_TRUE(isTold("Chat.AnswerMember")) << "the player is in it already";
    write("is the leader around?");
    EXPECT_TRUE(isTold("Chat.AnswerHere")) << "also true if the leader answers";
}

TEST_F(ChatTest, BotsLaughAtTheEndOfAJokeHoweverOddItSounds) {
    JoinAnAlliance(*this);
    Change([](server::Player& player) { server::QuietenNeighbours(player.world); });
    Start();
    const auto write = [&](const std::string& text) {
        Ask(RouteName::SendChat, Msg::SendChat{1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
    };
    write("why did the scarecrow get a promotion?");
    EXPECT_TRUE(IsHeard(server::kAsksRiddle));
    write("because he was outstanding in his field");
    EXPECT_TRUE(IsHeard(server::kEndsJoke));
    write("knock knock");
    EXPECT_TRUE(IsHeard(server::kKnocks));
    write("lettuce");
    EXPECT_TRUE(IsHeard(server::kSaysWho));
    write("lettuce in, it's cold out here");
    EXPECT_TRUE(IsHeard(server::kEndsJoke));
}

TEST_F(ChatTest, AnAllyRemindsTheOthersOfTheDaysHuntOnce) {
    JoinAnAlliance(*this);
    Change([](server::Player& player) { server::QuietenNeighbours(player.world); });
    Start();
    const auto reminders = [&] {
        int64_t count = 0;
        Change([&](server::Player& player) {
            const int64_t alliance = server::AllianceIdOf(player.world, player.uid);
            for (const auto& line : player.world.Get<Msg::ChatMsgs>(alliance).Msgs)
                count += std::ranges::count(server::PhrasesInVoice(server::VoiceOf(player.world, line->sender->Uid),
                                                                   "Chat.HuntWaits{}", 8, /*isArabic=*/false),
                                            line->content->Chars);
        });
        return count;
    };
    const auto write = [&](const char* text) {
        Change([&](server::Player& player) {
            const int64_t alliance = server::AllianceIdOf(player.world, player.uid);
            server::SayInAlliance(player.world, alliance, player.uid, {1, text});
        });
    };
    // The ally waits until the player has finished.
    Pass(40);
    write("what a long day");
    Pass(100);
    write("but i like my city");
    Pass(100);
    EXPECT_EQ(reminders(), 0);
    Pass(40);
    EXPECT_EQ(reminders(), 1);
    Restart();
    Pass(100);
    EXPECT_EQ(reminders(), 1);
}

TEST_F(ChatTest, OnlyBotsHaveRobotsAsPortraits) {
    Start();
    Change([](server::Player& player) {
        server::SettleNeighbours(player.world);
        for (const int64_t uid : player.world.Ids<Msg::PlayerInfo>()) {
            const auto head = HeadIconManager::Instance()->GetDataByID(player.world.Get<Msg::PlayerInfo>(uid).HeadId);
            EXPECT_EQ(head->GetHeadIconName().starts_with("Head_bot"), server::IsNeighbour(player.world, uid)) << uid;
        }
    });
    EXPECT_NE(Ask(RouteName::ChangeHeadC2S, Msg::ChangeHeadC2S{.Id = 201}).errorCode, 0);

    Restart();  // the server then reports the bots around the city
    const auto around = Model<AreaInfoModel>();
    ASSERT_GT(around->GetTotalPlayerCount(), 0);
    for (int place = 0; place < around->GetTotalPlayerCount(); ++place)
        EXPECT_GT(around->GetPlayerBaseInfoForIndex(place)->HeadID, 200) << "they are all bots";
}

TEST_F(ChatTest, TheSameAllyGreetsThePlayerEachDayAndIsOnline) {
    Start();
    JoinAnAlliance(*this);
    const auto greeter = [&] {
        Quit();
        Clock::Advance(22 * 3600);
        Start();
        Pass(kFirstAnswer);
        const auto phrases =
            server::PhrasesFor(server::kCameBack, Model<PlayerInfoModel>()->GetPlayerInfo()->name, false);
        int64_t uid = 0;
        Change([&](server::Player& player) {
            const int64_t alliance = server::AllianceIdOf(player.world, player.uid);
            for (const auto& line : player.world.Read<Msg::ChatMsgs>(alliance).Msgs)
                if (uid == 0 && line->time / 1'000'000'000 > player.Now() - 3600 &&
                    std::ranges::count(phrases, line->content->Chars) > 0)
                    uid = line->sender->Uid;
            EXPECT_EQ(server::LastSeen(player.world, uid), player.Now()) << "who speaks is online";
        });
        return uid;
    };
    const int64_t companion = greeter();
    ASSERT_NE(companion, 0);
    for (int day = 0; day < 4; ++day) EXPECT_EQ(greeter(), companion);
}

TEST_F(ChatTest, AlliesNoticeWhatThePlayerDoes) {
    GiveRiches();
    Start();
    ComeBackLater([&] { JoinAnAlliance(*this); });
    EXPECT_FALSE(IsHeard(server::kCameBack)) << "the player has never been there as a member";
    const auto requests = Ask<Msg::AllianceHelpListResult>(RouteName::AllianceHelpList, Msg::AllianceHelpList{});
    Ask(RouteName::AllianceHelpAll, Msg::AllianceHelpAll{});
    EXPECT_TRUE(IsHeard(server::kHelped));
    const int64_t thankful =
        Model<ChatModel>()->GetChatDataByCount(ChatChannelType::ChatTypeAlliance, 1)[0]->Sender().Uid;
    EXPECT_TRUE(std::ranges::any_of(requests.helps, [=](const auto& help) { return help->uid == thankful; }));
    ASSERT_EQ(Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = 1, .isInstant = true}).errorCode, 0);
    EXPECT_TRUE(IsHeard(server::kShipGrew));
    for (const auto& [block, row] : FullCity::kBuildings) GiveBuilding(block, row / 100, /*level=*/9);
    ASSERT_EQ(Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = 1, .isInstant = true}).errorCode, 0);
    EXPECT_TRUE(IsHeard(server::kShipIsTen));
    ComeBackLater([] {});
    EXPECT_TRUE(IsHeard(server::kCameBack));
}

TEST_F(ChatTest, AlliesAnswerCardsAndPictures) {
    using enum MailSubType;
    JoinAnAlliance(*this);
    Start();
    const auto report = [](MailSubType kind) {
        return Msg::ChatContent{.MsgType = ChatContentType::ChatBattleReport,
                                .ShareBattle = MakeRef(Msg::MsgContentBattleReport{
                                    .ReportId = "7", .MailSubType = static_cast<int32_t>(kind)})};
    };
    const Msg::ChatContent place{.MsgType = ChatContentType::ChatSharePosition,
                                 .SharePoint = MakeRef(Msg::MsgContentPoint{.Name = "My hill", .X = 90, .Y = 400})};
    const Msg::ChatContent smile{ChatContentType::BigEmojis, "1"}, tears{ChatContentType::BigEmojis, "4"};
    Change([](server::Player& player) {
        player.Get<Msg::MailList>().Mails.push_back(
            MakeRef(Msg::Mail{.Id = "1", .MailType = MailTypeBattle, .ContentTargetId = "7"}));
    });
    for (const auto& [line, occasion] : {std::pair(report(MailSubtypeMonstorSuccess), server::kSharesWin),
                                         {report(MailSubtypeBattleAttackFail), server::kSharesLoss},
                                         {place, server::kSharesPlace},
                                         {smile, server::kIsCalled},
                                         {tears, server::kIsTroubled}}) {
        Pass(300);
        ASSERT_EQ(Ask(RouteName::SendChat, Msg::SendChat{ChatChannelType::ChatTypeAlliance, MakeRef(line)}).errorCode,
                  0);
        EXPECT_TRUE(IsHeard(occasion)) << line.MsgType << line.Chars;
    }
}

TEST_F(ChatTest, NobodyChattersRightAfterSadNews) {
    Start();
    size_t lines = 0;
    const auto count = [&](server::Player& player) { lines = player.world.Get<Msg::ChatMsgs>(0).Msgs.size(); };
    Change([](server::Player& player) {
        player.world.StopTimer("AllyReacts", player.uid, server::kArrived);
        player.world.Get<Msg::ChatMsgs>(0).Msgs.clear();
        server::SayInWorld(player.world, player.uid, {1, "My dad died yesterday"});
    });
    for (int part = 0; part < 19; ++part) Pass(30);
    Change(count);
    EXPECT_EQ(lines, 1);
    for (int part = 0; part < 45; ++part) Pass(30);
    Change(count);
    EXPECT_GT(lines, 1);
}

TEST_F(ChatTest, AlliesSpeakOnceOfWhatHasHappenedToAMember) {
    JoinAnAlliance(*this);
    Start();
    std::vector<std::string> phrases;
    Change([&](server::Player& player) {
        const auto alliance = server::Alliance::Of(player);
        alliance.Log(server::Alliance::Event::Promoted, {"Ada", "Orla", "2"});
        const auto& entry = *player.world.Get<Msg::AllianceLogsResult>(alliance.Id()).infos.back();
        for (const bool isArabic : {false, true})
            std::ranges::copy(server::PhrasesAbout(entry, isArabic), std::back_inserter(phrases));
    });
    EXPECT_THAT(phrases, testing::Each(HasSubstr("Orla")));
    for (int line = 0; line < 30; ++line) Pass(600);
    size_t said = 0;
    Change([&](server::Player& player) {
        for (const auto& line : player.world.Get<Msg::ChatMsgs>(server::AllianceIdOf(player.world, player.uid)).Msgs)
            said += std::ranges::count(phrases, line->content->Chars);
    });
    EXPECT_EQ(said, 1);
}

TEST_F(ChatTest, AlliesGreetANewMemberOnTheFirstReturn) {
    Start();
    JoinAnAlliance(*this);
    ComeBackLater([] {});
    EXPECT_TRUE(IsHeard(server::kCameBack));
    BackToMainScreen();
    EXPECT_EQ(Model<ChatModel>()->CurrentChannelType(), ChatChannelType::ChatTypeAlliance) << "the greeting is seen";
}

TEST_F(ChatTest, PlayersWithoutAnAllianceAreWelcomedAndAnsweredInTheKingdom) {
    GiveRiches();
    Start();
    const auto isHeard = [&](int64_t occasion, int seconds = 21) {
        Change([](server::Player& player) { player.world.Get<Msg::ChatMsgs>(0).Msgs.clear(); });
        Pass(seconds);
        const auto phrases = server::PhrasesFor(occasion, Model<PlayerInfoModel>()->GetPlayerInfo()->name, false);
        bool isThere = false;
        Change([&](server::Player& player) {
            for (const auto& line : player.world.Get<Msg::ChatMsgs>(0).Msgs)
                isThere |= std::ranges::count(phrases, line->content->Chars) > 0;
        });
        return isThere;
    };
    EXPECT_TRUE(isHeard(server::kArrived, 400));
    const std::string question = "How do I get more heroes?";
    ASSERT_EQ(
        Ask(RouteName::SendChat, Msg::SendChat{0, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, question})}).errorCode,
        0);
    EXPECT_TRUE(isHeard(server::OccasionIn(question).value()));
    ASSERT_EQ(Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = 1, .isInstant = true}).errorCode, 0);
    EXPECT_TRUE(isHeard(server::kShipGrew));
}

TEST_F(ChatTest, APlayerWhoLooksForAlliesIsInvitedAndAThreatIsHidden) {
    GiveBuilding(10, BuildType::WarShip);
    Start();
    const auto answersTo = [&](const char* text) {
        Change([](server::Player& player) { player.world.Get<Msg::ChatMsgs>(0).Msgs.clear(); });
        Ask(RouteName::SendChat, Msg::SendChat{0, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
        Pass(kFirstAnswer);
        std::vector<Ref<Msg::ChatMsg>> lines;
        Change([&](server::Player& player) { lines = player.world.Get<Msg::ChatMsgs>(0).Msgs; });
        return lines;
    };
    const auto comfort = answersTo("nobody talks to me");
    ASSERT_GE(comfort.size(), 4u);
    EXPECT_THAT(server::PhrasesFor(server::kIsLonely, "Commander 1", false),
                testing::Contains(comfort[1]->content->Chars))
        << "comfort comes first";
    EXPECT_TRUE(comfort[3]->content->AllianceInvite);
    const auto lines = answersTo("can someone invite me");
    ASSERT_GE(lines.size(), 3u);
    ASSERT_TRUE(lines[2]->content->AllianceInvite);
    OpenChat();
    Tap("ChatShareCoordinate_cell(Clone)");
    WaitForWindow("AllianceInfo_win");
    EXPECT_EQ(answersTo("i will kill you tomorrow at school").front()->content->Chars, "***");
    EXPECT_THAT(answersTo("when does the war for the crown start").back()->content->Chars,
                HasSubstr("h: on Wednesday, at midnight UTC"));
}

TEST_F(ChatTest, ASecondNewcomerWithoutANameIsWelcomedToo) {
    Start();
    const auto phrases = server::PhrasesFor(server::kArrived, Model<PlayerInfoModel>()->GetPlayerInfo()->name, false);
    Change([&](server::Player& player) { server::SayInWorld(player.world, 0, {1, phrases[0]}); });  // to the first one
    Pass(400);
    std::ptrdiff_t welcomes = 0;
    Change([&](server::Player& player) {
        for (const auto& line : player.world.Get<Msg::ChatMsgs>(0).Msgs)
            welcomes += std::ranges::count(phrases, line->content->Chars);
    });
    EXPECT_EQ(welcomes, 2);
}

TEST_F(ChatTest, BotsLeaveAMinuteToOtherPlayersAndAnswerIfNobodyElseDoes) {
    static constexpr int64_t kOther = 100'900;
    JoinAnAlliance(*this);
    Start();
    Change([](server::Player& player) { player.world.Get<Msg::PlayerInfo>(kOther).name = "Ada"; });
    const auto areAnswered = [&](const std::string& question, int seconds, bool isOtherWriting) {
        Change([&](server::Player& player) {
            player.world.StopTimer("SmallTalk", 0, 0);
            player.world.Get<Msg::ChatMsgs>(0).Msgs.clear();
            player.world.online.insert(kOther);  // until the server looks who is connected
            const Msg::SendChat line{0, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, question})};
            server::Handler::Find(RouteName::SendChat)->answer(player, Msg::ToBytes(line));
            if (isOtherWriting) server::SayInWorld(player.world, kOther, {1, "I know!"});
        });
        Pass(seconds);
        size_t lines = 0;
        Change([&](server::Player& player) { lines = player.world.Get<Msg::ChatMsgs>(0).Msgs.size(); });
        return lines == (isOtherWriting ? 3 : 2);
    };
    EXPECT_FALSE(areAnswered("Where do I find velium?", 55, false));
    Pass(300);
    EXPECT_TRUE(areAnswered("How do I get more heroes?", 90, false));
    Pass(300);
    EXPECT_FALSE(areAnswered("How do I get more stamina?", 90, true));
    Pass(300);
    EXPECT_TRUE(areAnswered("How do I block a player?", 25, true));
}

TEST_F(ChatTest, LinesThatAreDeletedDuringALostConnectionLeaveTheAlliancesChat) {
    JoinAnAlliance(*this);
    Start();
    int64_t pest = 0;
    const int64_t alliance = OnServer<server::Membership>().alliance;
    Change([&](server::Player& player) {
        pest = server::Alliance(player.world, alliance).Get().members.back() == player.uid
                   ? server::Alliance(player.world, alliance).Get().members.front()
                   : server::Alliance(player.world, alliance).Get().members.back();
        server::SayInAlliance(player.world, alliance, pest, {.MsgType = 1, .Chars = "an insult"});
    });
    const auto insults = [] {
        return std::ranges::count(Model<ChatModel>()->GetChatDataByCount(ChatChannelType::ChatTypeAlliance, 0),
                                  std::string("an insult"), [](const auto& line) { return line->ContentStr(); });
    };
    Settle();
    ASSERT_EQ(insults(), 1);
    CutConnection();
    Server().Change([&](server::World& world) {
        server::ForgetAllLines(world, pest);
        server::LogTextsOf(world, pest);
    });
    EXPECT_THAT(LastLog(), HasSubstr("an insult")) << "the operator can still find it";
    Wait(30);
    EXPECT_TRUE(OvrenNetworkManager::Instance()->IsNetWork());
    EXPECT_EQ(insults(), 0);
}

TEST_F(ChatTest, WhatASilencedPlayerHasWrittenLeavesTheKingdomsChat) {
    Start();
    const auto isSeen = [](const char* text) {
        return Model<ChatModel>()->GetChatMsg(ChatChannelType::ChatTypeStellar).find(text) != std::string::npos;
    };
    const auto silence = [](int64_t uid) {
        return [uid](server::World& world) {
            server::Player pest(world, uid);
            server::Silence(pest, world.Now() + 3600);
        };
    };
    const int64_t pest = NeighbourSays(*this, {{.MsgType = 1, .Chars = "an insult"}});
    Settle();
    ASSERT_TRUE(isSeen("an insult"));
    Server().Change(silence(pest));
    Settle();
    EXPECT_FALSE(isSeen("an insult"));
    NeighbourSays(*this, {{.MsgType = 1, .Chars = "another insult"}});
    Settle();
    ASSERT_TRUE(isSeen("another insult"));
    CutConnection();
    Server().Change(silence(pest));
    Wait(30);
    EXPECT_TRUE(OvrenNetworkManager::Instance()->IsNetWork());
    EXPECT_FALSE(isSeen("another insult"));
}

TEST_F(ChatTest, WhatAPlayerWritesAfterADeletionStaysWhenTheConnectionIsLost) {
    Start();
    const int64_t pest = NeighbourSays(*this, {{.MsgType = 1, .Chars = "an insult"}});
    Server().Change([pest](server::World& world) { server::ForgetAllLines(world, pest); });
    Pass(2);
    NeighbourSays(*this, NumberedLines(0, 60));  // more than a page
    const auto lines = [] {
        return std::ranges::count_if(Model<ChatModel>()->GetChatDataByCount(ChatChannelType::ChatTypeStellar, 0),
                                     [](const auto& line) { return line->ContentStr().starts_with("line "); });
    };
    Settle();
    ASSERT_EQ(lines(), 60);
    CutConnection();
    Wait(30);
    EXPECT_TRUE(OvrenNetworkManager::Instance()->IsNetWork());
    EXPECT_EQ(lines(), 60);
}

TEST_F(ChatTest, ANameFillsAllItsGapsInAPhraseAndStaysInTheTranslation) {
    for (const bool isArabic : {false, true})
        for (const auto& [key, phrase] : server::PhrasesOf(isArabic))
            EXPECT_THAT(server::WithName(phrase, "Ada"), Not(HasSubstr("{0}"))) << key;
    const std::string twice = server::WithName(server::PhraseFor("Chat.Fan.Return8", false), "Ada");
    const auto translated =
        server::AnswerAsTranslator({.path = "/translate_a/single", .query = {{"q", twice}, {"tl", "ar"}}});
    EXPECT_THAT(translated.value(), HasSubstr(server::WithName(server::PhraseFor("Chat.Fan.Return8", true), "Ada")));

    const auto answer = server::AnswerAsTranslator(
        {.path = "/translate_a/single", .query = {{"q", "Ada, thank you for the help!"}, {"tl", "ar"}}});
    EXPECT_THAT(answer.value(), HasSubstr("Ada، شكرًا على المساعدة!"));
    const auto unknown = server::AnswerAsTranslator(
        {.path = "/translate_a/single", .query = {{"q", "hi can someone help me"}, {"tl", "ar"}}});
    EXPECT_THAT(unknown.value(), HasSubstr(R"([[["","hi can someone help me"]])")) << "this is no greeting of a bot";
}

TEST_F(ChatTest, ABlockedPlayersLinesDisappear) {
    JoinAnAlliance(*this);
    Start();
    const int64_t other = NeighbourSays(*this, {{.MsgType = 1, .Chars = "an insult"}});
    Change([other](server::Player& player) {
        const int64_t alliance = server::AllianceIdOf(player.world, player.uid);
        server::SayInAlliance(player.world, alliance, other, {.MsgType = 1, .Chars = "another insult"});
        server::SayInAlliance(player.world, alliance, 0, {.MsgType = 1, .Chars = "good news"});
    });
    OpenChat();
    Tap("Kingdom");
    WaitFor("an insult");
    Tap("an insult");
    Tap("Block and report");
    Wait(1);
    EXPECT_FALSE(Sees("an insult"));
    Tap("Alliance");
    WaitFor("good news");
    EXPECT_FALSE(Sees("another insult"));
    Press("Escape");
    Wait(1);
    EXPECT_THAT(Model<ChatModel>()->GetChatMsg(ChatChannelType::ChatTypeStellar), Not(HasSubstr("an insult")));
    OpenChat();
    Tap("Kingdom");
    Wait(2);
    EXPECT_FALSE(Sees("an insult"));
    Press("Escape");
    Model<ChatModel>()->RemoveBlackList(MakeRef(Msg::PlayerBaseInfo{.uid = other}));
    Wait(1);
    OpenChat();
    Tap("Kingdom");
    WaitFor("an insult");
    Tap("Alliance");
    WaitFor("another insult");
}

TEST_F(ChatTest, NobodyFloodsTheWorldsChat) {
    Start();
    int lines = 0;
    Pass(300 - static_cast<int64_t>(Clock::UnixTime()) % 300);
    for (int second = 0; second < 290; second += 10, Pass(10))
        lines += Ask(RouteName::SendChat, Msg::SendChat{0, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, "Join me!"})})
                     .errorCode == 0;
    EXPECT_EQ(lines, 10);
}

TEST_F(ChatTest, NoLimitRefusesACryForHelp) {
    JoinAnAlliance(*this);
    Start();
    const auto say = [&](int channel, const std::string& text) {
        Pass(6);
        return Ask(RouteName::SendChat, Msg::SendChat{channel, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})})
            .errorCode;
    };
    Pass(300 - static_cast<int64_t>(Clock::UnixTime()) % 300);
    for (int line = 0; line < 10; ++line) EXPECT_EQ(say(0, "Good luck!"), 0);
    EXPECT_NE(say(0, "Good luck!"), 0);
    for (const int channel : {0, 1})
        for (const char* cry : {"I want to end my life", "I want to end my life", "Nobody can help me with that"})
            EXPECT_EQ(say(channel, cry), 0) << cry;
}

TEST_F(ChatTest, TheAuthorOfAnInsultIsRemindedOfOthers) {
    Start();
    OpenChat();
    for (const char* text : {"This mission is stupid", "Do you think I'm stupid?"}) {
        Write(text);
        EXPECT_FALSE(Sees(Word("Tips.WordsHurt"))) << text;
        Wait(6);
    }
    Write("Your city is ugly");
    WaitFor(Word("Tips.WordsHurt"));
}

TEST_F(ChatTest, AnAdvertisementIsReadOnce) {
    JoinAnAlliance(*this);
    Start();
    const auto say = [&](int channel, const char* text) {
        Pass(11);
        return Ask(RouteName::SendChat, Msg::SendChat{channel, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})})
            .errorCode;
    };
    const int isKnown = server::Refusal("ErrorCode_SaidAlready").code;
    for (const int channel : {0, 1}) {
        EXPECT_EQ(say(channel, "Cheap crystals, write to me"), 0);
        EXPECT_EQ(say(channel, "Thank you!"), 0);
        for (const char* again : {"Cheap crystals, write to me", "CHEAP crystals - write to me!!! 2"})
            EXPECT_EQ(say(channel, again), isKnown) << again;
        EXPECT_EQ(say(channel, "Thank you!"), 0);
    }
    for (const char* call : {"Please send troops to 120, 340", "Please send troops to 131, 340"})
        EXPECT_EQ(say(1, call), 0) << call;
    Pass(600);
    EXPECT_EQ(say(0, "Cheap crystals, write to me"), 0);
}

TEST_F(ChatTest, TheMenuOfAContactOffersWhatCanChange) {
    Start();
    const auto other =
        MakeRef<Msg::PlayerBaseInfo>(Msg::PlayerBaseInfo{.uid = NeighbourSays(*this, {}), .name = "Ada"});
    for (const char* offer : {"Add to contacts", "Remove from contacts", "Add to contacts"}) {
        UIManager::OpenMenuUI(UIName::UI_SocialContact, {other, {}});  // nothing in the game opens it
        Tap(offer);
        Wait(1);
    }
    EXPECT_TRUE(Model<ChatModel>()->IsInWhite(other->uid));
}

TEST_F(ChatTest, NewLinesComeSoonWhateverThePlayerHasJustDone) {
    JoinAnAlliance(*this);
    Start();
    NeighbourSays(*this, NumberedLines(0, 15));
    OpenChat();
    WaitFor("line 14");
    auto expectNext = [this, next = 15](const std::string& deed) mutable {
        NeighbourSays(*this, NumberedLines(next, 1));
        Wait(3.5);
        EXPECT_TRUE(Sees(fmt::format("line {}", next++))) << deed;
    };
    Tap("Alliance");
    Tap("Kingdom");
    expectNext("the player has looked into the other channel");

    RefuseNext(RouteName::SendChat, server::Refusal("ErrorCode_TooEarly").code);
    ExpectError("error code");
    Write("too soon");
    expectNext("the player's line was refused");
    EXPECT_EQ(TextOf("InputText"), "too soon") << "the player can send it again";

    for (int pull = 0; pull < 4; ++pull) ScrollBack();
    WaitFor("line 0");
    ScrollBack();  // there is nothing earlier
    NeighbourSays(*this, NumberedLines(17, 1));
    Wait(3.5);
    EXPECT_TRUE(Sees("NewTips")) << "the player has scrolled beyond the first line";
}

TEST_F(ChatTest, ThePlayersLineIsSeenAlsoIfItWasAcceptedWhileAnotherChannelWasOpen) {
    JoinAnAlliance(*this);
    Start();
    OpenChat();
    DelayServer(0.5);
    Write("to the world");
    Tap("Alliance");
    Wait(1.5);
    Tap("Kingdom");
    Wait(4);
    EXPECT_TRUE(Sees("to the world"));
}

TEST_F(ChatTest, ARefusedLineTakesNothingFromThePlayer) {
    JoinAnAlliance(*this);
    Start();
    OpenChat();
    Tap("Alliance");
    DelayServer(1);
    Change([](server::Player& player) {
        server::SayInAlliance(player.world, server::AllianceIdOf(player.world, player.uid), 0,
                              {.MsgType = 1, .Chars = "from an ally"});
    });
    Wait(0.5);
    RefuseNext(RouteName::SendChat, server::Refusal("ErrorCode_TooEarly").code);
    ExpectError("error code");
    Write("refused");
    Type("inputTargetField", "already more");
    Wait(3);
    EXPECT_EQ(LinesInWindow(), 1u);
    EXPECT_EQ(Find("inputTargetField")->GetComponent<InputField>()->GetText(), "already more");
}

TEST_F(ChatTest, TheSameCanBeSaidTwiceInARow) {
    JoinAnAlliance(*this);
    Start();
    OpenChat();
    Tap("Alliance");
    DelayServer(0.5);
    for (int time = 0; time < 2; ++time) Write("ha");
    Wait(3);
    Type("inputTargetField", "ha\n");  // after the Return key has sent it, the field stays open for typing
    Wait(1);
    Input::Current().PutText("ha");
    Press("Return");
    Wait(3);
    EXPECT_EQ(CountSent(RouteName::SendChat), 4);
    EXPECT_EQ(LinesInWindow(), 4u);
}

TEST_F(ChatTest, TypingEndsWhenAQuestionOpens) {
    Start();
    OpenChat();
    Type("inputTargetField", "half a sent");
    UIManager::OpenConfirmPopupWithTwoButtonUi({std::string("Really?")}, [] {});
    Wait(0.5);
    Input::Current().PutText("ence");
    Press("Return");
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::SendChat), 0);
    Press("Escape");
    Wait(1);
    EXPECT_EQ(TopWindow(), UIName::UI_Chat);
    EXPECT_EQ(TextOf("InputText"), "half a sent");
}

}  // namespace
