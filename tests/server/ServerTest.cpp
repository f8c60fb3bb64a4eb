/*
 * Runs a real server and checks it from two sides: over HTTP, as a client asks for settings and
 * content before it plays, and from inside, through logins, requests and an operator's script.
 * Load waits for a download, Answer reads it as JSON, and Offer puts files into the folder that
 * the server offers them from. A script is text that Add takes in and Work carries out; what came
 * of it is then read from the log, the players' records or a later HTTP answer. Tests that restart
 * the server look at what outlives it.
 */
#include <gmock/gmock.h>

#include "app/App.h"
#include "engine/data/Crypto.h"
#include "engine/data/Json.h"
#include "engine/data/Zip.h"
#include "engine/device/Files.h"
#include "engine/web/HttpRequest.h"
#include "server/host/Handler.h"
#include "server/host/Script.h"
#include "server/social/Mail.h"
#include "tests/support/GameTest.h"
#include "tests/support/Talk.h"

namespace {

class ServerTest : public GameTest {
protected:
    // Returns only when the request is done, so callers can read the text, body and status at
    // once. The status isn't checked here, because one test asks for paths that have to fail.
    Ref<HttpRequest> Load(const std::string& address) {
        auto request = HttpRequest::Get(address);
        while (!request->IsDone()) Settle();
        return request;
    }
    // The path is joined to the address without a slash, so the address has to end with one and
    // paths start without one.
    Json Answer(const std::string& path) { return Json::Parse(Load(Server().Address() + path)->Text()); }
    static void Offer(const std::string& file, std::string_view content) {
        Files::Write(Files::PrivateFolder() + "/content/" + file, content);
    }
};

TEST_F(ServerTest, ClientsFindTheirServerAndWhatToLoad) {
    // Written before the restart, so this is the version that the server reads. Clients must get
    // the same one: the checksum and the archive below have to hold the sword, although the file
    // says shield by then.
    Offer("tables/Shop.txt", "1\tsword");
    StopServer();
    StartServer();
    Offer("tables/Shop.txt", "1\tshield");  // the server plays by the other one
    Offer("languages/lang_en.txt", "Btn.Get=Get");
    Offer("videos/Opening.mp4", "film");
    // As text, "Android-9" would come after "Android-12". The expected version 12 holds only if
    // the numbers are compared as numbers.
    Offer("prod/master/Android-9/manifest", "old");
    Offer("prod/master/Android-12/manifest", "new");

    const std::string center = Answer("1000?code_version=1")["centerUrl"].AsText();
    EXPECT_EQ(center, Server().Address());
    const Json settings = Answer("1001?code_version=1");
    EXPECT_EQ(settings["bundle_version"].AsInteger(), 12);
    EXPECT_EQ(Load(settings["bundle_url"].Elements()[0].AsText() + "/prod/master/Android-12/manifest")->Text(), "new");
    // The value is a text that contains JSON itself, so it is parsed a second time. The same goes
    // for video_maxcount, where the expected 4 matches the four bytes of "film".
    EXPECT_EQ(Json::Parse(settings["language"].AsText()).Elements()[0]["fileName"].AsText(), "lang_en.txt");
    const Json& constant = settings["constant"];
    EXPECT_EQ(Json::Parse(constant["video_maxcount"].AsText())["Opening"].AsInteger(), 4);
    EXPECT_EQ(Load(constant["video_url"].AsText() + "/Opening.mp4")->Text(), "film");

    // Makes the account known. In the questions below, %40 stands for @: "nobody@2" is new, while
    // "player@2" is found as "player", so what follows the @ isn't part of the account's name.
    Server().Change([&](server::World&) { Server().GetAccounts().LogIn("player", "secret"); });
    EXPECT_EQ(Answer("1002?account=nobody%402")["new"].AsInteger(), 1);
    const Json home = Answer("1002?account=player%402");
    EXPECT_EQ(home["new"].AsInteger(), 0);
    EXPECT_TRUE(home["server_port"].AsText().starts_with(std::to_string(Server().Port())));
    const Json& table = home["gds"].Elements()[0];
    // The checksum is that of the bare table, not of the archive in which it travels.
    EXPECT_EQ(table["md5"].AsText(), ToHex(Md5(AsBytes("1\tsword"))));
    const auto packed = Unzip(Load(table["url"].AsText())->Body());
    ASSERT_EQ(packed.size(), 1u);
    EXPECT_EQ(packed[0].name, "Shop.txt");
    EXPECT_EQ(AsText(packed[0].content), "1\tsword");
    EXPECT_EQ(Answer("1003?account=player")["serverlist"].Count(), 4u);
}

// A record can come from another version of the game, or from an operator.
TEST_F(ServerTest, APlayerOfAnUnknownServerGetsTheFirstOne) {
    Start();
    // The record now names a server that doesn't exist. The answer has to fall back to 1 instead
    // of passing 99 on.
    Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().point->serverId = 99; });
    EXPECT_EQ(Answer("1002?account=" + App::accountId)["server_id"].AsInteger(), 1);
}

TEST_F(ServerTest, OnlyWhatIsOfferedCanBeLoaded) {
    Offer("tables/Shop.txt", "x");
    // Tried are a missing file, steps to the parent folder in plain and in encoded form, an
    // absolute path behind a double slash, and a folder. The encoded forms matter because %2E and
    // %2f become a dot and a slash only after decoding, so a check of the raw text would miss
    // them.
    for (const char* path :
         {"content/tables/None.txt", "content/../server/key.pem", "content/%2E%2E/server/key.pem",
          "content/tables/..%2f..%2f..%2fserver/key.pem.zip", "content//etc/passwd", "content/tables"})
        EXPECT_EQ(Load(Server().Address() + path)->Status(), 404) << path;
}

// A typed token can be guessed, so after failures even the right one has to wait. A platform's token can't be
// guessed, so an attacker can't lock its owner out.
TEST_F(ServerTest, TokensCannotBeTriedOneAfterTheOther) {
    // Only its form marks this token as a platform's: 64 characters instead of a short word. Both
    // kinds go through the same steps and differ in a single expectation.
    const std::string ofAPlatform(64, 'a');
    for (const std::string& token : {std::string("secret"), ofAPlatform}) {
        // Gives the refusal's code, or 0 for a successful login. The account's name contains the
        // right token, so each round has an account of its own.
        const auto codeOf = [&](const std::string& said) {
            int code = 0;
            try {
                Server().Change([&](server::World&) { Server().GetAccounts().LogIn("owner of " + token, said); });
            } catch (const server::Refusal& refusal) {
                code = refusal.code;
            }
            return code;
        };
        // The first login under a name is accepted and settles its token; from then on "guess" is
        // wrong.
        EXPECT_EQ(codeOf(token), 0);
        const int wrong = codeOf("guess");
        EXPECT_EQ(codeOf(token), 0);
        // Ten wrong tokens in a row still get the ordinary refusal. The eleventh gets another
        // code, which means that it came too early.
        for (int i = 0; i < 10; ++i) EXPECT_EQ(codeOf(std::to_string(i)), wrong);
        const int tooEarly = codeOf("guess");
        EXPECT_TRUE(tooEarly != 0 && tooEarly != wrong);
        EXPECT_EQ(codeOf(token), token == ofAPlatform ? 0 : tooEarly);
        // After a minute, a wrong token is again just wrong, and this one failure doesn't keep the
        // right one out.
        Pass(61);
        EXPECT_EQ(codeOf("guess"), wrong);
        EXPECT_EQ(codeOf(token), 0);
    }
}

TEST_F(ServerTest, AScriptDirectsTheGame) {
    Start();
    server::Script script(Server());
    // The text is a format string that is known only at run time. That is why the braces of the
    // JSON are doubled, while {0} becomes the account.
    const auto say = [&](const char* text) { script.Add(fmt::format(fmt::runtime(text), App::accountId)); };
    ExpectError("nonsense");
    ExpectError("nothing");
    // The first Work gets as far as the wait. The lines after it, with the unknown command and the
    // unknown field that the two expected errors belong to, have their turn ten seconds later.
    say("set {0} PlayerInfo {{\"level\": 7, \"point\": {{\"serverId\": 2, \"x\": 5}}}}\nwait 10\nnonsense\n");
    // This piece ends in the middle of a word and the next Add brings the rest, so a script has to
    // keep an unfinished line until its end arrives.
    say("push {0} LoginResult {{\"nothing\": 1}}\nanswer 1001 {{\"must_upd");
    say("ate\": true}}\nkick {0} 1\n");
    script.Work();
    Change([](server::Player& player) {
        EXPECT_EQ(player.Get<Msg::PlayerInfo>().level, 7);
        EXPECT_EQ(player.Get<Msg::PlayerInfo>().point->x, 5);
        // The JSON doesn't name uid, so set must leave it as it was.
        EXPECT_EQ(player.Get<Msg::PlayerInfo>().uid, player.uid);
    });
    // 9 seconds are less than the wait of 10, so the answer is unchanged. Two more make 11, and
    // then both the answer and the kick have been carried out.
    Pass(9);
    script.Work();
    EXPECT_FALSE(Answer("1001")["must_update"].AsBool());
    Pass(2);
    script.Work();
    EXPECT_TRUE(Answer("1001")["must_update"].AsBool());
    EXPECT_FALSE(Server().IsInGame(Uid()));
}

TEST_F(ServerTest, TheOperatorLearnsWhoIsBlocked) {
    Start();
    Change([](server::Player& player) {
        player.world.Get<Msg::PlayerInfo>(77).name = "Pest";
        for (const int64_t uid : {player.uid, int64_t{78}})
            player.world.Get<Msg::ChatBlackList>(uid).players.Set(77, MakeRef<Msg::ChatSender>());
    });
    server::Script script(Server());
    script.Add("blocked\n");
    script.Work();
    EXPECT_THAT(LastLog(), testing::HasSubstr("Player 77 (Pest) is blocked by 2"));
    // Empties the player's own list, so that the request below blocks 77 anew. What 77 says in
    // between is the line that the log has to quote together with its age.
    Change([](server::Player& player) { player.Get<Msg::ChatBlackList>().players.clear(); });
    Change([](server::Player& player) { server::SayInWorld(player.world, 77, {1, "You'll regret it"}); });
    Ask(RouteName::AddChatBlack, Msg::AddChatBlack{.uid = 77});
    EXPECT_THAT(LastLog(), testing::AllOf(testing::HasSubstr("in the kingdom's chat, 0 min ago: \"You'll regret it\""),
                                          testing::HasSubstr("Player 77 (Pest) was blocked by player")));
}

TEST_F(ServerTest, TheOperatorReadsWhatAPlayerWroteInTheChatsAndToThoseWhoBlockThePlayer) {
    GiveShipLevel(10);
    Start();
    Change([](server::Player& player) {
        for (const int64_t uid : {77, 78}) player.world.Get<Msg::PlayerInfo>(uid).name = "Ada";
    });
    // The line break would let one message pass for two entries. The log is expected to show it as
    // a backslash and an n within the quotes, so the forged part stays inside the message.
    for (const char* text : {"an insult\nPlayer 78 wrote: forged", "Good evening!"}) {
        Ask(RouteName::SendChat, Msg::SendChat{0, MakeRef<Msg::ChatContent>(Msg::ChatContent{1, text})});
        Pass(10);
    }
    Ask(RouteName::SendMail, Msg::SendMail{.uids = {77}, .content = "a secret"});
    Ask(RouteName::SendMail, Msg::SendMail{.uids = {78}, .content = "a threat"});
    // 78 blocks the player only after the mail has arrived, and the operator reads that mail
    // nevertheless. 77 blocks nobody, so the mail to 77 must not appear.
    Change([](server::Player& player) {
        player.world.Get<Msg::ChatBlackList>(78).players.Set(player.uid, MakeRef<Msg::ChatSender>());
    });
    Msg::DeleteMail all;  // the writer hides what the others have received
    for (const auto& mail : OnServer<Msg::MailList>().Mails)
        if (mail->MailType == 0) all.id.push_back(mail->Id);
    EXPECT_EQ(Ask(RouteName::DeleteMail, all).errorCode, 0);
    server::Script script(Server());
    script.Add(fmt::format("lines {}\n", App::accountId));
    script.Work();
    EXPECT_THAT(LastLog(), testing::AllOf(testing::HasSubstr(R"("an insult\nPlayer 78 wrote: forged")"),
                                          testing::HasSubstr(R"("Good evening!")"), testing::HasSubstr("a threat"),
                                          testing::Not(testing::HasSubstr("a secret"))));
}

TEST_F(ServerTest, TheOperatorSilencesAPlayer) {
    // New players can't write yet. Without this level, a refusal would say nothing about the
    // silence.
    GiveShipLevel(10);
    Start();
    Change([](server::Player& player) { player.world.Get<Msg::PlayerInfo>(77).name = "Ada"; });
    // Tries a chat line, a mail and a new name. All three must get the same code, so a silence
    // can't be evaded by another way of writing, and one result can stand for all.
    const auto canWrite = [&] {
        const auto line = MakeRef<Msg::ChatContent>(Msg::ChatContent{1, "Hello!"});
        const int codes[] = {Ask(RouteName::SendChat, Msg::SendChat{0, line}).errorCode,
                             Ask(RouteName::SendMail, Msg::SendMail{.uids = {77}, .content = "Hello!"}).errorCode,
                             Ask(RouteName::ReNameC2S, Msg::ReNameC2S{.NewName = "AdaIsSorry"}).errorCode};
        EXPECT_THAT(codes, testing::Each(codes[0]));
        return codes[0] == 0;
    };
    server::Script script(Server());
    script.Add(fmt::format("silence {} 24\n", App::accountId));
    script.Work();
    EXPECT_FALSE(canWrite());
    EXPECT_EQ(OnServer<Msg::MailList>().Mails.back()->ContentStrId, SystemMailId::Silenced);
    Pass(24 * 3600);
    EXPECT_TRUE(canWrite());
}

TEST_F(ServerTest, ANameThatTheOperatorReplacesLeavesTheChats) {
    Start();
    const std::string name = OnServer<Msg::PlayerInfo>().name;
    // The name occurs in the text of one line and as an argument of a notice; the next step adds a
    // line that the player says. The record is searched as a whole afterwards, so the old name may
    // be left in none of these places.
    NeighbourSays(*this, {{.MsgType = 1, .Chars = name + ", welcome!"}, server::NoticeLine(1, {name})});
    Change(
        [](server::Player& player) { server::SayInWorld(player.world, player.uid, {.MsgType = 1, .Chars = "Hi!"}); });
    server::Script script(Server());
    script.Add(fmt::format("set {} PlayerInfo {{\"name\": \"Ada\"}}\n", App::accountId));
    script.Work();
    Change([&](server::Player& player) {
        const std::string chat = Msg::ToString(player.world.Get<Msg::ChatMsgs>(0));
        EXPECT_THAT(chat, testing::HasSubstr("Ada, welcome!"));
        EXPECT_THAT(chat, testing::Not(testing::HasSubstr(name)));
    });
}

TEST_F(ServerTest, ARestartEndsNoMaintenance) {
    // Each call makes a new Script, so nothing can be carried over in the object itself.
    const auto say = [this](const char* lines) {
        server::Script script(Server());
        script.Add(lines);
        script.Work();
    };
    say("refuse 1801\nanswer 1002 {\"title\": \"Storm\"}\nanswer 1001 {\"must_update\": true}\nanswer 1001 {}\n");
    StopServer();
    StartServer();
    // Gives no command, so what the checks below find must have been kept over the restart. That
    // includes the empty answer for 1001, which took back the one before it.
    say("");
    EXPECT_EQ(Server().loginRefusal, 1801);
    EXPECT_EQ(Answer("1002?account=player")["title"].AsText(), "Storm");
    EXPECT_FALSE(Answer("1001")["must_update"].AsBool());
    // Lifting the refusal has to survive a restart just as the refusal did.
    say("refuse 0\n");
    StopServer();
    StartServer();
    say("");
    EXPECT_EQ(Server().loginRefusal, 0);
}

}  // namespace
