#include "app/App.h"
#include "engine/device/Device.h"
#include "protocol/RouteName.h"
#include "social/chat/BlockWordsManager.h"
#include "social/chat/ChatModel.h"
#include "tests/support/GameTest.h"
#include "tests/support/Talk.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

using testing::HasSubstr;
using testing::Not;

class ChatTest : public GameTest {
protected:
    void OpenChat() {
        Tap("chat lines");
        WaitForWindow(UIName::UI_Chat);
    }
    void Write(const std::string& text) {
        Type("inputTargetField", text + "\n");
        Tap("Send");
    }
    void ScrollBack() {
        Drag(Vector2(960, 800), Vector2(960, 350));
        Wait(0.6);
    }
    static size_t LinesInWindow() { return Model<ChatModel>()->GetChatData().size(); }
};

TEST_F(ChatTest, ThePlayerWritesToTheWorldWithoutBadWordsAndNotTooOften) {
    Start();
    OpenChat();
    Write("   ");
    Write("no shit, Shitake");
    WaitFor("no ***, Shitake");
    Write("again");
    EXPECT_THAT(Describe(), HasSubstr("You can write again"));
    EXPECT_EQ(CountSent(RouteName::SendChat), 1);
    const auto normal = MakeRef<Msg::ChatContent>(Msg::ChatContent{1, "past the client"});
    EXPECT_GT(Ask(RouteName::SendChat, Msg::SendChat{0, normal}).errorCode, 0);
    Wait(5);
    Tap("Send");  // the text has stayed
    WaitFor("again");
    Wait(5);
    Tap("emoji button");
    Tap("Emoji_cell#3");
    WaitFor("BigEmoji");
    Back();
    EXPECT_THAT(TextOf("chat lines"), HasSubstr("wink"));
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

TEST_F(ChatTest, NewLinesWaitBehindATipWhileThePlayerReadsFurtherUp) {
    Start();
    OpenChat();
    NeighbourSays(*this, NumberedLines(0, 45));
    WaitFor("line 44");
    EXPECT_EQ(LinesInWindow(), 45u);
    for (int pull = 0; pull < 4; ++pull) ScrollBack();
    NeighbourSays(*this, NumberedLines(45, 3));
    WaitFor("3 new messages");
    EXPECT_FALSE(Sees("line 47"));
    Tap("3 new messages");
    WaitFor("line 47");
    WaitUntilGone("NewTips");
}

TEST_F(ChatTest, ALineIsCopiedTranslatedAndItsSenderBlockedForGood) {
    const std::string arabic = "من ينضم إلى حشد لاحقًا؟";
    Start();
    NeighbourSays(*this, {{1, arabic}});
    OpenChat();
    Tap("ChatBox");
    Tap("Copy");
    EXPECT_EQ(Device::Current().PasteText(), arabic);
    Tap("ChatBox");
    Tap("Translate");
    WaitFor("Who joins a rally later?\n(translated)");
    Tap("ChatBox");
    EXPECT_FALSE(Sees("Translate"));
    Tap("Show original");
    Tap(arabic);
    Tap("Block");
    Settle();
    NeighbourSays(*this, NumberedLines(0, 1));
    Wait(8);
    EXPECT_FALSE(Sees("line 0"));
    Restart();
    EXPECT_EQ(TextOf("chat lines"), "");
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
    Tap("alliance lines");  // the strip has followed the window
    for (const char* text : {"hello", "no pause here"}) {
        Write(text);
        WaitFor(text);
    }
    Change([](server::Player& player) {
        for (const auto& line : NumberedLines(0, 40))
            server::SayInAlliance(player.world, server::AllianceIdOf(player.world, player.uid), 0, line);
    });
    WaitFor("line 39");
    EXPECT_GE(LinesInWindow(), 42u);
    Tap("World");
    EXPECT_FALSE(Sees("line 39"));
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
    for (int i = 0; i < 300; ++i) flood.Msgs.push_back(MakeRef<Msg::ChatMsg>(Msg::ChatMsg{.time = 1 + i}));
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
                                          {"1111111111111111111111111111111111111111 ", "UI.InputError"}}) {
        std::string tips;
        BlockWordsManager::Instance()->VerifyName(name, tips);
        EXPECT_EQ(tips, complaint) << name;
    }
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

}  // namespace
