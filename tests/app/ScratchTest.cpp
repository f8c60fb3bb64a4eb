#include "app/App.h"
#include "content/LoadingErrorPanel.h"
#include "engine/data/Database.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "tests/support/GameTest.h"
#include "tests/support/ServerBeside.h"
#include "ui/text/LocalizationMgr.h"
namespace {
class Scratch : public GameTest, public testing::WithParamInterface<std::string> {
protected:
    Scratch() {
        patience = 90;
        Preferences::SetText(LocalizationMgr::Ovren_Language, GetParam());
        LocalizationMgr::StartLoad();
    }
    void Look(const char* name) { Wait(0.6); TakePicture(fmt::format("scratch {} {}", GetParam(), name)); printf("--- %s %s\n%s\n", GetParam().c_str(), name, Describe().substr(0, 900).c_str()); fflush(stdout); }
};
TEST_P(Scratch, FullServer) {
    ExpectError("error code==");
    Server().limits.maxAccounts = 0;
    Launch();
    WaitFor(Word("ErrorCode_ServerIsFull"));
    Look("full");
    Tap(Word("Btn.Restart"));
    WaitFor(Word("ErrorCode_ServerIsFull"));
    Server().limits.maxAccounts = 100;
    Tap(Word("Btn.Restart"));
    ReachCity();
    // there are others now, but this player has a place
    Server().limits.maxAccounts = 0;
    CutConnection();
    WaitUntil([&] { return !Server().IsInGame(Uid()); }, "cut");
    WaitUntil([&] { return Server().IsInGame(Uid()); }, "back");
}
TEST_P(Scratch, NoLoginFor30Seconds) {
    ExpectError("");
    Server().faults.drop = 1;
    Launch();
    const double start = Clock::RealTime();
    WaitFor(Word("Tips.ErrorTypeWeb"));
    printf("prompt after %.1f s\n", Clock::RealTime() - start);
    Look("silence");
    Tap(Word("Btn.Confirm"));
    Wait(5);
    EXPECT_FALSE(Sees(Word("Tips.ErrorTypeWeb")));
    WaitFor(Word("Tips.ErrorTypeWeb"));
    printf("second after %.1f s\n", Clock::RealTime() - start);
    Wait(70);
    Server().faults.drop = 0;
    Wait(40);
    Look("still there");
    if (Sees(Word("Btn.Confirm"))) Tap(Word("Btn.Confirm"));
    ReachCity();
    EXPECT_FALSE(Sees(Word("Tips.ErrorTypeWeb")));
}
TEST_P(Scratch, LateAnswerClosesThePrompt) {
    ExpectError("");
    Server().queue.seats = 500;
    Server().faults.delay = 33;
    Launch();
    WaitFor(Word("Tips.ErrorTypeWeb"));
    Server().faults.delay = 0;
    Wait(15);
    Look("after a late answer");
    if (Sees(Word("Btn.Confirm"))) Tap(Word("Btn.Confirm"));
    ReachCity();
}
TEST_P(Scratch, DamagedPlayer) {
    ExpectError("");
    Launch();
    ReachCity();
    const int64_t uid = Uid();
    const std::string world = Files::PrivateFolder() + "/server/world.sqlite";
    StopServer();
    std::string content;
    Value sound;
    { Database file(world);
      sound = file.Select("SELECT content FROM Records WHERE kind = 'PlayerInfo' AND id = ?", {uid}).at(0)["content"];
      file.Run("UPDATE Records SET content = ? WHERE kind = 'PlayerInfo' AND id = ?", {"\xFF", uid}); }
    StartServer();
    WaitFor(Word("ErrorCode_PlayerIsDamaged"));
    Look("damaged, in the city");
    Tap(Word("Btn.Restart"));
    Wait(3);
    WaitFor(Word("ErrorCode_PlayerIsDamaged"));
    Look("damaged, at the launch");
    Tap(Word("Btn.Restart"));
    Tap(Word("Btn.Restart"));
    WaitFor(Word("ErrorCode_PlayerIsDamaged"));
    StopServer();
    Database(world).Run("UPDATE Records SET content = ? WHERE kind = 'PlayerInfo' AND id = ?", {sound, uid});
    StartServer();
    Tap(Word("Btn.Restart"));
    ReachCity();
    EXPECT_EQ(Uid(), uid);
}
// Every record of the player in turn, with the whole client: can the player still launch and see the city?
TEST_P(Scratch, EachRecordOfOwn) {
    if (GetParam() != "en") GTEST_SKIP();
    ExpectError("");
    Launch();
    ReachCity();
    const int64_t uid = Uid();
    const std::string world = Files::PrivateFolder() + "/server/world.sqlite";
    std::vector<std::string> kinds;
    for (auto& row : Database(world).Select("SELECT kind FROM Records WHERE id = ?", {uid})) kinds.push_back(row["kind"].As<std::string>());
    patience = 50;
    for (const auto& kind : kinds) {
        if (kind == "PlayerInfo") continue;
        Quit();
        StopServer();
        Value sound;
        { Database file(world);
          sound = file.Select("SELECT content FROM Records WHERE kind = ? AND id = ?", {kind, uid}).at(0)["content"];
          file.Run("UPDATE Records SET content = ? WHERE kind = ? AND id = ?", {"\xFF", kind, uid}); }
        StartServer();
        try { Launch(); ReachCity(); Wait(1); } catch (const std::exception& e) { printf("NO CITY %s: %s\n", kind.c_str(), std::string(e.what()).substr(0, 250).c_str()); fflush(stdout); }
        Quit();
        StopServer();
        Database(world).Run("UPDATE Records SET content = ? WHERE kind = ? AND id = ?", {sound, kind, uid});
        StartServer();
        Launch();
    }
    ReachCity();
}
INSTANTIATE_TEST_SUITE_P(L, Scratch, testing::Values("en", "ar"));
}  // namespace
