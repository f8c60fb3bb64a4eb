#include <gtest/gtest.h>

#include <filesystem>

#include "app/App.h"
#include "app/GDSUpdateManager.h"
#include "app/ServerRecords.h"
#include "app/VideoUpdateManager.h"
#include "content/AppAssetManager.h"
#include "content/AppSaveDataManager.h"
#include "content/ContentFile.h"
#include "core/OvrenEventManager.h"
#include "engine/content/Scenes.h"
#include "engine/data/Crypto.h"
#include "engine/input/AutoPlayer.h"
#include "net/ModelManager.h"
#include "platform/MsgSend.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "player/PlayerInfoModel.h"
#include "tests/support/ServerBeside.h"
#include "ui/text/LocalizationMgr.h"

// Plays the whole client, from its first frame on.

namespace {

using CheckPoints = OvrenLocalEventLogManager;

class LaunchTest : public testing::Test {
protected:
    LaunchTest() { OpenGame(); }
    ~LaunchTest() override {
        CloseGame();
        std::filesystem::remove_all(folder);
    }

    // The device keeps its files from one start to the next, and so does the server.
    void OpenGame() {
        engine = std::make_unique<Engine>();
        Clock::SetManual(1'767'258'000);
        Files::SetDeviceFolder(folder);
        LocalizationMgr::StartLoad();
        beside = &Engine::Get<ServerBeside>();
        Scenes::Current().Load("Loading");
    }
    void CloseGame() {
        App::SetGameMode(GameMode::StartLoading);
        ModelManager::GetInstance().UnRegisterModel();
        engine.reset();
    }

    static bool IsInCity() { return Scenes::Current().ActiveName() == "MainPlain"; }
    void ReachCity() {
        player.WaitUntil(&IsInCity, "the city");
        EXPECT_TRUE(beside->server->IsInGame(Uid()));
    }
    void Reach(const std::string& checkPoint) {
        player.WaitUntil([&] { return CheckPoints::HasRecorded(checkPoint); }, "check point " + checkPoint);
    }
    static int64_t Uid() { return Model<PlayerInfoModel>()->GetPlayerInfo()->uid; }

    static void Offer(const std::string& file, std::string_view content) {
        Files::Write(ServerBeside::ContentFolder() + "/" + file, content);
    }
    static void OfferContent(uint32_t version, const std::string& text) {
        AppManifestData manifest;
        manifest.version = version;
        auto& entry = manifest.assets.emplace_back();
        manifest.SetKey(entry, "ui/shop.prefab");
        entry.checksum = GetFnv64(AsBytes(text));
        entry.size = static_cast<uint32_t>(text.size());
        entry.version = version;
        const std::string place = fmt::format("prod/master/Android-{}/", version);
        Offer(place + "resource/ui/shop.prefab", text);
        Offer(place + "manifest", AsText(manifest.Write()));
    }

    const std::string folder = std::filesystem::temp_directory_path() / fmt::format("launch-{}", ToHex(RandomBytes(8)));
    std::unique_ptr<Engine> engine;
    ServerBeside* beside = nullptr;
    AutoPlayer player{.patience = 60};
};

TEST_F(LaunchTest, ANewPlayerComesIntoTheCityWithoutBeingAsked) {
    ReachCity();
    EXPECT_TRUE(Model<MilestoneModel>());
    EXPECT_FALSE(CheckPoints::HasRecorded("100039")) << "a request was repeated";
    const int64_t uid = Uid();

    CloseGame();
    OpenGame();
    ReachCity();
    EXPECT_EQ(Uid(), uid);
}

TEST_F(LaunchTest, WhatIsNewerOnTheServerIsTakenOver) {
    OfferContent(11, "the first shop");
    ReachCity();
    CloseGame();

    OpenGame();
    OfferContent(12, "a larger shop");
    Offer("tables/HeadIcon.txt", "1\tnewer");
    Offer("languages/lang_en.txt", "Btn.Quit|See you");
    Offer("videos/Opening.mp4", "film");
    Offer("videos/Ending.mp4", "film");
    // Another run has begun with them, and one of these parts is damaged.
    Files::Write(AppAssetManager::PathVideoTemp() + "/Opening.mp4", "fi");
    Files::Write(AppAssetManager::PathVideoTemp() + "/Ending.mp4", "xx");
    ReachCity();
    EXPECT_EQ(AppSaveDataManager::GetInt("ManifestVersion", 0), 12);
    EXPECT_EQ(Files::ReadText(AppAssetManager::PathOf("ui/shop.prefab")), "a larger shop");
    EXPECT_EQ(GDSUpdateManager::ReadTable("HeadIcon"), "1\tnewer");
    EXPECT_EQ(LocalizationMgr::GetTextForKey("Btn.Quit"), "See you");
    EXPECT_EQ(Files::ReadText(VideoUpdateManager::GetFile("Opening")), "film");
    EXPECT_EQ(Files::ReadText(VideoUpdateManager::GetFile("Ending")), "film");

    CloseGame();
    OpenGame();
    ReachCity();
    for (const char* download : {"100080", "100112", "100114"})
        EXPECT_FALSE(CheckPoints::HasRecorded(download)) << download << ": it is here already";
}

TEST_F(LaunchTest, DamagedContentIsRepaired) {
    OfferContent(11, "the first shop");
    ReachCity();
    const std::string file = AppAssetManager::PathOf("ui/shop.prefab");
    Files::Write(file, "a damaged one");
    CloseGame();

    OpenGame();
    OfferContent(11, "the first shop");
    player.WaitFor("KARNVELDE");
    OvrenEventManager::SendMessage(EventName::RepairBundle);  // as when a file cannot be read
    player.Tap("Repair files");
    player.Tap("Download");
    ReachCity();
    EXPECT_EQ(Files::ReadText(file), "the first shop");
}

TEST_F(LaunchTest, ADownloadThatFailsIsTriedAgain) {
    const std::string text = "1\tnewer";
    Json table;
    table.Set("fileName", "HeadIcon.txt");
    table.Set("url", beside->server->Address() + "content/tables/HeadIcon.txt.zip");
    table.Set("md5", ToHex(Md5(AsBytes(text))));
    beside->server->Configuration().Replace("1002", Json::Members{{"gds", Json::List{table}}});
    player.WaitFor("Try again");
    EXPECT_FALSE(CheckPoints::HasRecorded("100120"));
    Offer("tables/HeadIcon.txt", text);
    player.Tap("Try again");
    ReachCity();
    EXPECT_EQ(GDSUpdateManager::ReadTable("HeadIcon"), text);
}

TEST_F(LaunchTest, NamesThatLeadOutOfTheirFolderAreLeftOut) {
    const std::string name = "../../evil";
    const Json list =
        Json::List{Json::Members{{"fileName", name}, {"url", "localhost/evil"}, {"md5", "1"}}, "nonsense"};
    beside->server->Configuration().Replace("1002", Json::Members{{"gds", list}});
    const Json videos = Json::Members{{"video_manifest", Json(Json::Members{{name, "1"}}).ToText()}};
    beside->server->Configuration().Replace("1001", Json::Members{{"language", list.ToText()}, {"constant", videos}});
    ReachCity();
    EXPECT_FALSE(CheckPoints::HasRecorded("100112"));
    EXPECT_FALSE(CheckPoints::HasRecorded("100080"));
}

TEST_F(LaunchTest, ALargeDownloadByACarriersNetworkIsAskedFor) {
    Offer("videos/Opening.mp4", std::string(3 << 20, 'x'));
    Network::SetReach(Reachability::Mobile);
    player.WaitFor("There is an update (3MB). Download it now?");
    player.Wait(1);
    EXPECT_FALSE(CheckPoints::HasRecorded("100080"));
    player.Tap(LocalizationMgr::GetTextForKey("Btn.DownloadOK"));
    ReachCity();
}

TEST_F(LaunchTest, AnOldGameGoesNoFurther) {
    beside->server->Configuration().Replace("1001", Json::Members{{"must_update", true}});
    player.WaitFor("There is a new version of the game.");
    player.Wait(5);
    EXPECT_FALSE(CheckPoints::HasRecorded("100070"));
}

TEST_F(LaunchTest, WithoutANetworkTheGameWaits) {
    Network::SetReach(Reachability::None);
    player.WaitFor("There is no connection to the internet.");
    Network::SetReach(Reachability::Local);
    ReachCity();
    EXPECT_FALSE(player.Sees("There is no connection to the internet."));
}

TEST_F(LaunchTest, WhoeverDoesNotAnswerIsAskedAgain) {
    beside->Kill();
    player.WaitFor(LocalizationMgr::GetTextForKey("Tips.NetworkNotReachable") + "\n(100020)");
    player.Tap("Confirm");
    beside->Start();
    ReachCity();
}

TEST_F(LaunchTest, AServerThatDiesIsWaitedFor) {
    // While the client connects, and while the city is being loaded.
    for (const char* moment : {"100120", "100180"}) {
        Reach(moment);
        beside->Kill();
        player.WaitFor("Confirm");
        beside->Start();
        player.Tap("Confirm");
    }
    ReachCity();
}

TEST_F(LaunchTest, APlayerWhoIsSentAwayLearnsWhy) {
    Reach("100170");
    beside->server->Kick(Uid(), 1);
    player.WaitFor(LocalizationMgr::GetTextForKey("Kickplayer_1"));

    CloseGame();
    OpenGame();
    ReachCity();
    beside->server->Kick(Uid(), 2);
    player.WaitFor(LocalizationMgr::GetTextForKey("Kickplayer_2"));
}

TEST_F(LaunchTest, APlayerCanChangeHisAccount) {
    ReachCity();
    const int64_t first = Uid();
    MsgSend::OpenUserCenter();
    player.WaitUntil([] { return !IsInCity(); }, "the loading screen");
    ReachCity();
    EXPECT_NE(Uid(), first);
    EXPECT_FALSE(beside->server->IsInGame(first));
}

TEST_F(LaunchTest, AClosedAccountIsTold) {
    ReachCity();
    player.Wait(1);
    beside->server->GetAccounts().SetSuspended(App::accountId, true);
    App::ReLogin();
    player.WaitFor("This account has been closed.");
    beside->server->GetAccounts().SetSuspended(App::accountId, false);
    player.Tap("Restart");
    ReachCity();
}

TEST_F(LaunchTest, ANoticeComesBeforeTheGame) {
    beside->server->Configuration().Replace(
        "1002", Json::Members{{"title", "News"}, {"content", "A new season begins."}, {"close", "true"}});
    player.WaitFor("A new season begins.");
    player.Wait(2);
    EXPECT_FALSE(CheckPoints::HasRecorded("100120"));
    player.Tap("Confirm");
    ReachCity();
}

TEST_F(LaunchTest, TheBackKeyAsksBeforeItEndsTheGame) {
    player.Wait(0.3);
    player.Press("Escape");
    player.WaitFor("Leave the game?");
    player.Tap("Cancel");
    ReachCity();
}

}  // namespace
