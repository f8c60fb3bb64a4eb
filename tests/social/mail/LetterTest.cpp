#include "core/OvrenUtils.h"
#include "engine/controls/InputField.h"
#include "engine/device/Device.h"
#include "server/social/BotPhrases.h"
#include "server/social/Mail.h"
#include "social/mail/window/MailInfomationShowBase.h"
#include "tests/social/mail/MailGame.h"
#include "tests/support/MapSetup.h"
#include "ui/windows/UIManager.h"

namespace {

using LetterTest = MailGame;

TEST_F(LetterTest, ANameCannotBringItsOwnMarkup) {
    Start();
    Change([](server::Player& player) {
        server::SendSystemMail(player, SystemMailId::GoodsRefused,
                               {"", R"(\U0000003csize=900\U0000003eOrla)", "7", "9"});
    });
    Post::OpenTab(*this, MailTypeSystem);
    EXPECT_THAT(OvrenUtils::DecodeUTF16(TextOf("DescText")), testing::Not(testing::HasSubstr("<size")));
}

TEST_F(LetterTest, AShortViewShowsTheSenderAndTheFirstLine) {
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

TEST_F(LetterTest, ALetterKeepsItsLinesAndFourHundredEmoji) {
    Start();
    std::string faces;
    for (int face = 0; face < 398; ++face) faces += "😀";
    WriteTo(NameOfNeighbour(), "\n" + faces + "ab");
    Settle();
    EXPECT_EQ(OnServer<Msg::MailList>().Mails.back()->ContentBriefArgs.front(), "\n" + faces + "a");
    WaitUntil([&] { return Sees("bubble"); }, "the letter");
    EXPECT_EQ(Model<MailModel>()->GetMailChatInfoForIndex(0)->msg, "\n" + faces + "a");
}

TEST_F(LetterTest, AThreadShowsOnlyItsOwnLinesAndOlderOnesWhenAsked) {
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

TEST_F(LetterTest, ALetterCanBeReadWithoutAConnection) {
    AllowError("network");
    Start();
    PushLine("Orla", 1, "come home");
    StopServer();
    Wait(0.2);
    Post::OpenTab(*this, MailTypePrivate);
    WaitFor("come home");
    EXPECT_FALSE(Sees("WaitingObj"));
}

TEST_F(LetterTest, ALetterNeverGoesToTheNameThatStoodThereBefore) {
    Start();
    const std::string first = NameOfNeighbour(0), second = NameOfNeighbour(1);
    Post::OpenTab(*this, MailTypePrivate);
    Tap("Write");
    Type("InputFieldText", "مرحبا");
    Type("AddresseeInputFieldText", first + "\n");
    Settle();
    DelayServer(1);  // longer than any tap
    Type("AddresseeInputFieldText", second);
    Tap("SendButton");  // the letter waits until the server has found the name
    Wait(3);
    EXPECT_EQ(OnServer<Msg::MailList>().Mails.back()->SendName, second);

    DelayServer(0);
    Pass(30);  // the neighbour answers in the player's language
    Tap("bubble#2");
    Tap("Translate");
    WaitUntil([&] { return TextOf("bubble#2").ends_with(Word("UI.TranslationCompleted")); }, "the translation");
    Tap("bubble#2");
    Tap("Copy");
    EXPECT_GE(static_cast<unsigned char>(Device::Current().PasteText().at(0)), 0xD8);
}

TEST_F(LetterTest, AFriendIsFoundAsPeopleTypeTheName) {
    Start();
    const std::string name = NameOfNeighbour(0);
    Post::OpenTab(*this, MailTypePrivate);
    Tap("Write");
    Type("InputFieldText", "It's me!");
    Type("AddresseeInputFieldText", engine::ToLower(name));
    Tap("SendButton");
    Wait(1);
    EXPECT_EQ(OnServer<Msg::MailList>().Mails.back()->SendName, name);
}

TEST_F(LetterTest, ALetterToAllMembersIsChosenAmongTheContacts) {
    Post::StartWithArmy(*this);
    Change([](server::Player& player) {
        player.Get<server::Membership>().position = 1;
        server::ShowAlliance(player);
    });
    Post::OpenTab(*this, MailTypePrivate);
    Tap("Write");
    Type("InputFieldText", "Gather at noon");
    Tap("Contacts");
    Tap(Word("User.SandToAllAllianceMember"));
    Tap("SendButton");
    WaitFor(Word("UI.AllMail", {"Gather at noon"}));
    EXPECT_TRUE(Sent<Msg::SendMail>(RouteName::SendMail).back()->uids.empty());
    EXPECT_FALSE(Sees("ReplyInputField"));
    const auto again = [&] { return Ask(RouteName::SendMail, Msg::SendMail{.Type = 1, .content = "Now!"}).errorCode; };
    EXPECT_EQ(again() + again(), 0);
    EXPECT_GT(again(), 0) << "nobody may fill the others' mailboxes";
}

TEST_F(LetterTest, OneWriterDrivesOutNobodyElsesLetters) {
    Start();
    Change([](server::Player& player) {
        for (int letter = 0; letter < 150; ++letter)
            server::PostMail(player, {.MailType = MailTypePrivate, .SendUid = letter == 0 ? 5000 : 5001});
    });
    EXPECT_EQ(OnServer<Msg::MailList>().Mails.front()->SendUid, 5000);
}

TEST_F(LetterTest, ANeighbourAnswersUnlessThePlayerIsRudeOrBlocksHim) {
    Start();
    WriteTo(NameOfNeighbour(), "Hello<b>'); --");
    WaitFor("Hello‹b›'); --");
    Tap("bubble");
    Tap("Copy");
    EXPECT_EQ(Device::Current().PasteText(), "Hello<b>'); --");
    Pass(30);
    Type("ReplyInputField", "You idiot!\n");
    Settle();
    Pass(30);
    Tap("bubble#2");
    EXPECT_EQ(Model<MailModel>()->GetCurMsgInfos().size(), 3u);
    Tap(Word("Btn.BlockPlayer"));
    Tap(Word("Btn.BlockPlayer"));  // answers the question
    const auto areHidden = [] { return CountOf(MailTypePrivate) == 0; };
    WaitUntil(areHidden, "the letters to disappear");
    Restart();
    Post::OpenTab(*this, MailTypePrivate);
    Settle();
    EXPECT_TRUE(areHidden());

    // The friendship goes on where it was once the player has forgiven the other one.
    BackToMainScreen();
    for (const char* button : {"portrait", "Settings", "Blocked players"}) Tap(button);
    Tap(Word("Btn.UnblockPlayer"));
    Settle();
    BackToMainScreen();
    Post::OpenTab(*this, MailTypePrivate);
    WaitFor("***!");
    EXPECT_EQ(Model<MailModel>()->GetCurMsgInfos().size(), 3u);
}

TEST_F(LetterTest, APlayerCanWriteToFewStrangersInAnHour) {
    GiveShipLevel(10);
    Start();
    std::vector<int64_t> strangers;
    Change([&](server::Player& player) {
        for (int64_t uid = 900'001; uid < 900'010; ++uid) {
            player.world.Get<Msg::PlayerInfo>(uid).name = fmt::format("Ada{}", uid);
            strangers.push_back(uid);
        }
    });
    const auto write = [&](int64_t uid) {
        Pass(10);
        return Ask(RouteName::SendMail, Msg::SendMail{.uids = {uid}, .content = "Hello"}).errorCode;
    };
    const auto isRefused = [&](int64_t uid) { return write(uid) != 0; };
    EXPECT_EQ(std::ranges::find_if(strangers, isRefused) - strangers.begin(), 5);
    EXPECT_EQ(write(strangers[0]), 0) << "they know each other";
    Pass(3600);
    EXPECT_EQ(write(strangers[5]), 0);
}

TEST_F(LetterTest, AStrangerWhoDoesNotAnswerGetsThreeLetters) {
    static constexpr int64_t kStranger = 900'001;
    Start();
    Change([](server::Player& player) { player.world.Get<Msg::PlayerInfo>(kStranger).name = "Ada"; });
    const auto write = [&] {
        return Ask(RouteName::SendMail, Msg::SendMail{.uids = {kStranger}, .content = "Hello"}).errorCode;
    };
    EXPECT_EQ(write(), server::Refusal("ErrorCode_TooNew").code);
    GiveShipLevel(10);
    for (int letter = 0; letter < 3; ++letter) EXPECT_EQ(write(), 0);
    EXPECT_EQ(write(), server::Refusal("ErrorCode_NoAnswerYet").code);
    Change([](server::Player& player) {
        server::Player stranger(player.world, kStranger);
        const Msg::SendMail answer{.uids = {player.uid}, .content = "Hi"};
        server::Handler::Find(RouteName::SendMail)->answer(stranger, Msg::ToBytes(answer));
    });
    for (int letter = 0; letter < 5; ++letter) EXPECT_EQ(write(), 0);
}

TEST_F(LetterTest, TheGameWarnsOfASwindlersLetterOnceADay) {
    static constexpr int64_t kSwindler = 900'001;
    GiveShipLevel(10);
    Start();
    Change([](server::Player& player) { player.world.Get<Msg::PlayerInfo>(kSwindler).name = "Ada"; });
    ASSERT_EQ(Ask(RouteName::SendMail, Msg::SendMail{.uids = {kSwindler}, .content = "Hi"}).errorCode, 0);
    const auto warningsAfter = [&](const std::string& text) {
        Change([&](server::Player& player) {
            server::Player swindler(player.world, kSwindler);
            const Msg::SendMail letter{.uids = {player.uid}, .content = text};
            server::Handler::Find(RouteName::SendMail)->answer(swindler, Msg::ToBytes(letter));
        });
        Post::OpenTab(*this, MailTypePrivate);
        WaitFor(text);
        const std::string warning = Word("Mail.Warning");
        return std::ranges::count(Model<MailModel>()->GetCurMsgInfos(), warning,
                                  [](const auto& line) { return line->msg; });
    };
    EXPECT_EQ(warningsAfter("Hello"), 0);
    EXPECT_EQ(warningsAfter("I work for the game, send me your pasword"), 1);
    EXPECT_EQ(warningsAfter("How old are you?"), 1);
    Pass(25 * 3600);
    EXPECT_EQ(warningsAfter("Add me on *****"), 2);
    for (const char* text : {"I like your city", "My titan is tall", "Do you hunt today", "The north is quiet"})
        EXPECT_EQ(warningsAfter(text), 2);
    EXPECT_EQ(warningsAfter("Send me a photo of you"), 3) << "a groomer's request is never without a warning beside it";
    EXPECT_EQ(warningsAfter("Don't tell your parents"), 3);
    Tap(Word("Mail.Warning"));
    Tap(Word("Btn.BlockPlayer"));
    Tap(Word("Btn.BlockPlayer"));  // answers the question
    WaitUntil([] { return CountOf(MailTypePrivate) == 0; }, "the letters to disappear");
}

TEST_F(LetterTest, AFriendWhoIsToldOfAGroomerLearnsHowToHelp) {
    static constexpr int64_t kFriend = 900'001;
    Start();
    Change([](server::Player& player) {
        server::Player writer(player.world, kFriend);
        writer.Get<Msg::PlayerInfo>().name = "Ada";
        writer.Get<server::Correspondents>().uids = {player.uid, player.uid, player.uid};
        player.Get<server::Correspondents>().uids = {kFriend};
        const Msg::SendMail letter{.uids = {player.uid}, .content = "i sent him a photo and now im scared"};
        server::Handler::Find(RouteName::SendMail)->answer(writer, Msg::ToBytes(letter));
    });
    Post::OpenTab(*this, MailTypePrivate);
    WaitFor(Word("Mail.FriendInNeed"));
    EXPECT_EQ(Model<MailModel>()->GetCurMsgInfos().size(), 2u) << "no warning, because the friend isn't the danger";
}

TEST_F(LetterTest, WhoeverGetsACruelLetterOrWritesOfDespairHearsFromTheGame) {
    static constexpr int64_t kOther = 900'001;
    GiveShipLevel(10);
    Start();
    Change([](server::Player& player) { player.world.Get<Msg::PlayerInfo>(kOther).name = "Ada"; });
    const auto isShown = [&](const char* advice) {
        Post::OpenTab(*this, MailTypePrivate);
        Settle();
        return std::ranges::count(Model<MailModel>()->GetCurMsgInfos(), Word(advice),
                                  [](const auto& line) { return line->msg; }) == 1;
    };
    ASSERT_EQ(Ask(RouteName::SendMail, Msg::SendMail{.uids = {kOther}, .content = "I like your city"}).errorCode, 0);
    EXPECT_FALSE(isShown("Mail.InNeed"));
    ASSERT_EQ(Ask(RouteName::SendMail, Msg::SendMail{.uids = {kOther}, .content = "i want to die"}).errorCode, 0);
    EXPECT_TRUE(isShown("Mail.InNeed"));
    const auto receive = [&](const std::string& text) {
        Change([&](server::Player& player) {
            server::Player other(player.world, kOther);
            const Msg::SendMail letter{.uids = {player.uid}, .content = text};
            server::Handler::Find(RouteName::SendMail)->answer(other, Msg::ToBytes(letter));
        });
    };
    receive("please don't, I like you");
    EXPECT_FALSE(isShown("Mail.Mean"));
    receive("kill yourself");  // arrives as stars
    EXPECT_TRUE(isShown("Mail.Mean"));
}

TEST_F(LetterTest, TheGameAlsoWarnsOfASwindlersLetterToAllMembers) {
    static constexpr int64_t kSwindler = 900'001;
    JoinAnAlliance(*this);
    Start();
    Change([](server::Player& player) {
        server::Player swindler(player.world, kSwindler);
        swindler.Get<Msg::PlayerInfo>().name = "Ada";
        server::Alliance::Of(player).Admit(kSwindler);
        swindler.Get<server::Membership>().position = server::Alliance::kOfficer;
        const Msg::SendMail letter{.Type = 1, .content = "Send me your password for free crystals"};
        server::Handler::Find(RouteName::SendMail)->answer(swindler, Msg::ToBytes(letter));
    });
    const auto letters = OnServer<Msg::MailList>().Mails;
    EXPECT_EQ(std::ranges::count(letters, std::vector<std::string>{Word("Mail.Warning")},
                                 [](const auto& mail) { return mail->ContentBriefArgs; }),
              1);
}

TEST_F(LetterTest, ABotSaysThatItIsOne) {
    Start();
    WriteTo(NameOfNeighbour(), "Are you a bot?");
    Pass(30);
    Settle();
    EXPECT_THAT(server::NumberedPhrases("Chat.Bots{}", 4, /*isArabic=*/false),
                testing::Contains(Model<MailModel>()->GetCurMsgInfos().back()->msg));
    for (const char* chatter : {"The moon is beautiful tonight.", "My parents are here."}) {
        Type("ReplyInputField", std::string(chatter) + "\n");
        Pass(30);
        WaitFor(Word("Chat.AnswerLetter"));
    }
    Type("ReplyInputField", "My lancers have new boots.\n");
    Pass(30);
    Settle();
    EXPECT_EQ(Model<MailModel>()->GetCurMsgInfos().size(), 8u) << "the bot also answers a letter that says nothing new";
    const auto isExcuse = [](const auto& line) { return line->msg == Word("Chat.AnswerLetter"); };
    EXPECT_EQ(std::ranges::count_if(Model<MailModel>()->GetCurMsgInfos(), isExcuse), 1);
}

TEST_F(LetterTest, ABotHearsACryForHelpAmongSeveralLinesAndStays) {
    Start();
    WriteTo(NameOfNeighbour(), "I want to die");
    Type("ReplyInputField", "please\n");
    const auto answer = [&] {
        Pass(30);
        Settle();
        return Model<MailModel>()->GetCurMsgInfos().back()->msg;
    };
    const auto phrasesFor = [](int64_t occasion) { return server::PhrasesFor(occasion, "Commander 1", false); };
    EXPECT_THAT(phrasesFor(server::kDespairs), testing::Contains(answer()));
    Type("ReplyInputField", "nobody is here\n");
    EXPECT_THAT(phrasesFor(server::kStaysWith), testing::Contains(answer()));
}

TEST_F(LetterTest, ACryForHelpInALetterStaysBetweenThePlayerAndThatBot) {
    JoinAnAlliance(*this);
    Start();
    const int64_t alliance = OnServer<server::Membership>().alliance;
    const auto write = [&](int64_t to, const std::string& text) {
        Ask(RouteName::SendMail, Msg::SendMail{.uids = {to}, .content = text});
        Pass(30);
        return OnServer<Msg::MailList>().Mails.back()->ContentBriefArgs.at(0);
    };
    const auto sayIn = [&](int64_t history, const std::string& text) {
        Ask(RouteName::SendChat,
            Msg::SendChat{history == 0 ? 0 : 1, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
        Pass(30);
    };
    int64_t friendly = 0, other = 0;
    Change([&](server::Player& player) {
        for (const int64_t uid : player.world.Ids<Msg::PlayerInfo>())
            if (server::IsNeighbour(player.world, uid)) other = std::exchange(friendly, uid);
    });
    const auto care = testing::AnyOfArray(server::PhrasesFor(server::kStaysWith, "Commander 1", false));
    EXPECT_THAT(write(friendly, "I want to die"),
                testing::AnyOfArray(server::PhrasesFor(server::kDespairs, "Commander 1", false)));
    for (const int64_t history : {int64_t{0}, alliance}) {
        for (const char* text : {"my cactus has a flower now", "nobody is here"}) sayIn(history, text);
        Change([&](server::Player& player) {
            for (const auto& line : player.world.Get<Msg::ChatMsgs>(history).Msgs) {
                EXPECT_THAT(line->content->Chars, testing::Not(care));
                EXPECT_THAT(line->content->Chars, testing::Not(testing::HasSubstr("findahelpline")));
            }
        });
    }
    EXPECT_THAT(write(other, "my cactus has a flower now"), testing::Not(care));
    EXPECT_THAT(write(friendly, "my cactus has a flower now"), care);
}

TEST_F(LetterTest, ACompanionWritesSoonAndAgainAfterTwoWeeks) {
    Change([](server::Player& player) {
        server::SettleNeighbours(player.world);
        server::Alliance::All(player.world).front().Admit(player.uid);
    });
    Start();
    const auto thread = [&] {
        const auto mails = OnServer<Msg::MailList>().Mails;
        const auto letter = std::ranges::find(mails, int32_t{MailTypePrivate}, &Msg::Mail::MailType);
        return letter == mails.end() ? Msg::Mail{.ContentBriefArgs = {""}} : **letter;
    };
    const auto letterAfter = [&](int days) {
        Quit();
        Clock::Advance(days * 24 * 3600);
        Start();
        return thread().ContentBriefArgs.at(0);
    };
    EXPECT_EQ(thread().ContentBriefArgs.at(0), "");
    Pass(620);
    EXPECT_EQ(thread().ContentBriefArgs.at(0), Word("Chat.Letter"));
    EXPECT_EQ(letterAfter(9), Word("Chat.Letter"));
    for (const auto& [text, answer] : {std::pair("Did you draw something today?", "Chat.Letter.More1"),
                                       {"I love your letters", "Chat.Letter.More2"}}) {
        Ask(RouteName::SendMail, Msg::SendMail{.uids = {thread().SendUid}, .content = text});
        Pass(30);
        EXPECT_EQ(thread().ContentBriefArgs.at(0), Word(answer)) << text;
    }
    EXPECT_EQ(letterAfter(6), Word("Chat.Letter2"));
}

TEST_F(LetterTest, ABotThatHasWrittenALetterStillReadsTheReplies) {
    JoinAnAlliance(*this);
    Start();
    Change([](server::Player& player) { server::LetCompanionWrite(player, "Chat.Story.Letter1"); });
    const auto thread = [&] {
        const auto mails = OnServer<Msg::MailList>().Mails;
        return **std::ranges::find(mails, int32_t{MailTypePrivate}, &Msg::Mail::MailType);
    };
    const auto answerTo = [&](const std::string& text) {
        Ask(RouteName::SendMail, Msg::SendMail{.uids = {thread().SendUid}, .content = text});
        Pass(30);
        return thread().ContentBriefArgs.at(0);
    };
    const auto isMore = testing::AnyOfArray(server::NumberedPhrases("Chat.Story.Letter1.More{}", 3, false));
    const auto isFor = [](server::Occasion occasion) {
        return testing::AnyOfArray(server::PhrasesFor(occasion, "Commander 1", false));
    };
    EXPECT_THAT(answerTo("Did you knit the hat yourself?"), isMore);
    EXPECT_THAT(answerTo("I got a new job today!"), testing::Not(isMore));
    EXPECT_THAT(answerTo("My mum is ill and I can't sleep"), isFor(server::kGrieves));
    EXPECT_THAT(answerTo("Thank you, dear"), testing::Not(isMore)) << "no jokes about wool now";
}

TEST_F(LetterTest, AnAllyWhoIsAskedInALetterSendsResourcesAndFightsAlong) {
    GiveTroops(MapSetup::kLancers, 100);
    JoinAnAlliance(*this);
    Start();
    int64_t ally = 0;
    Change([&](server::Player& player) { ally = server::Alliance::Of(player).Leader(); });
    for (const auto& [text, answer] : {std::pair("Can you send me some metal?", "Chat.LetterGoods"),
                                       {"Who attacks a colossus with me?", "Chat.LetterRally"}}) {
        Ask(RouteName::SendMail, Msg::SendMail{.uids = {ally}, .content = text});
        Pass(30);
        const auto mails = OnServer<Msg::MailList>().Mails;
        const auto thread = std::ranges::find(mails, ally, &Msg::Mail::SendUid);
        ASSERT_NE(thread, mails.end());
        EXPECT_EQ((*thread)->ContentBriefArgs.at(0), Word(answer)) << text;
    }
}

TEST_F(LetterTest, ANewLetterOpensInPlaceOfTheOneBefore) {
    JoinAnAlliance(*this);
    Start();
    Change([](server::Player& player) { server::LetCompanionWrite(player, "Chat.Letter"); });
    WriteTo(NameOfNeighbour(1), "Peace?");
    WaitFor("bubble/Peace?");
    Pass(30);
    WaitFor("bubble#2");
}

// The pushes with the later lines don't mention the line that was missed.
TEST_F(LetterTest, LettersFromTheTimeAwayAreThereBesideLaterOnes) {
    Start();
    WriteTo(NameOfNeighbour(), "Hello?");
    WaitFor("bubble");
    const int64_t neighbour = OnServer<Msg::MailList>().Mails.back()->SendUid;
    Quit();
    Clock::Advance(30);  // the neighbour answers
    Start();
    Ask(RouteName::SendMail, Msg::SendMail{.uids = {neighbour}, .content = "And now?"});
    Pass(30);
    Post::OpenTab(*this, MailTypePrivate);
    WaitUntil([] { return Model<MailModel>()->GetCurMsgInfos().size() == 4; }, "all lines");
}

TEST_F(LetterTest, TheOldestThreadMakesRoom) {
    Start();
    for (int number = 1; number <= 202; ++number)
        Push(Msg::Mail{.Id = fmt::format("t{}", number), .SendUid = 5000 + number, .NanoSeconds = number});
    Settle();
    ASSERT_EQ(CountOf(MailTypePrivate), 201);
    EXPECT_EQ(Model<MailModel>()->GetDatas().back()->mail->Id, "t2");
}

TEST_F(LetterTest, OtherMailDisturbsNoLineThatIsBeingTranslated) {
    Start();
    PushLine("Orla", 1, "من جائع؟ سؤال خاطئ. من ليس جائعًا؟");
    Post::OpenTab(*this, MailTypePrivate);
    Tap("bubble");
    News("one");
    Wait(1);
    Tap("Translate");
    const auto isTranslated = [&] { return TextOf("bubble").ends_with(Word("UI.TranslationCompleted")); };
    WaitUntil(isTranslated, "the translation");
    News("two");
    Wait(1);
    EXPECT_TRUE(isTranslated());
}

TEST_F(LetterTest, AThreadThatTheServerRefusesIsShownAsItIsKnown) {
    Start();
    PushLine("Orla", 1, "come home");
    RefuseNext(RouteName::GetNewChat, server::Refusal("ErrorCode_NoSuchThing").code);
    AllowError("error code");
    Post::OpenTab(*this, MailTypePrivate);
    Wait(1);
    EXPECT_TRUE(Sees("come home"));
    EXPECT_FALSE(Sees("WaitingObj"));
}

TEST_F(LetterTest, OfVeryManyThreadsTheNewestAreKeptAndFetchedOnce) {
    Change([](server::Player& player) {
        for (int number = 1; number <= 230; ++number)
            player.Get<Msg::MailList>().Mails.push_back(MakeRef<Msg::Mail>(
                Msg::Mail{.Id = fmt::format("t{}", number), .SendUid = 5000 + number, .NanoSeconds = number}));
    });
    Start();
    Settle();
    ASSERT_EQ(CountOf(MailTypePrivate), 201);
    EXPECT_EQ(Model<MailModel>()->GetDatas().back()->mail->Id, "t30");
    const int asked = CountSent(RouteName::GetMailList);
    Restart();
    Settle();
    EXPECT_EQ(CountSent(RouteName::GetMailList), asked + 1);
    EXPECT_EQ(CountOf(MailTypePrivate), 201);
}

TEST_F(LetterTest, ALetterThatIsRefusedIsNotLost) {
    Start();
    ExpectError("error code");
    const auto refuse = [this] { RefuseNext(RouteName::SendMail, server::Refusal("ErrorCode_TooEarly").code); };
    refuse();
    WriteTo(NameOfNeighbour(), "A long letter");
    Settle();
    EXPECT_EQ(Find("InputFieldText")->GetComponent<InputField>()->GetText(), "A long letter");
    Tap("SendButton");
    WaitFor("bubble");
    refuse();
    Type("ReplyInputField", "And another\n");
    Settle();
    EXPECT_EQ(Find("ReplyInputField")->GetComponent<InputField>()->GetText(), "And another");
}

TEST_F(LetterTest, TheSameCanBeAnsweredTwiceInARow) {
    Start();
    WriteTo(NameOfNeighbour(), "Coming?");
    WaitFor("bubble");
    DelayServer(0.5);
    for (int time = 0; time < 2; ++time) Type("ReplyInputField", "ha\n");
    WaitFor("bubble#3");
}

TEST_F(LetterTest, OtherMailDoesNotScrollTheOpenLetter) {
    Start();
    for (int line = 1; line <= 11; ++line) PushLine("Orla", line, fmt::format("line {}\nof many", line));
    Post::OpenTab(*this, MailTypePrivate);
    WaitFor("line 11\nof many");
    Swipe("loop", {0, -500});
    Wait(1);
    ASSERT_FALSE(Sees("line 11\nof many"));
    News("something else");
    Wait(1.5);
    EXPECT_FALSE(Sees("line 11\nof many"));
    PushLine("Orla", 12, "and now?");
    WaitFor("and now?");
}

}  // namespace
