#include "app/App.h"
#include "app/GDSUpdateManager.h"
#include "app/VideoUpdateManager.h"
#include "content/AppAssetManager.h"
#include "content/AppSaveDataManager.h"
#include "content/ContentFile.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenTimer.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/content/Scenes.h"
#include "engine/controls/InputField.h"
#include "engine/data/Crypto.h"
#include "engine/data/Database.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "gds/Shop.h"
#include "platform/LocalPlatform.h"
#include "platform/MsgSend.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "platform/SDKManager.h"
#include "tables/TableSource.h"
#include "tests/support/GameTest.h"
#include "tests/support/ServerBeside.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

// Plays the whole client, from its first frame on.

namespace {

using CheckPoints = OvrenLocalEventLogManager;

class LaunchTest : public GameTest {
protected:
    LaunchTest() {
        patience = 60;
        Launch();
    }
    void LaunchAgain() {
        Quit();
        Launch();
    }

    static bool IsInCity() { return Scenes::Current().ActiveName() == "MainPlain"; }
    void Reach(const std::string& checkPoint) {
        WaitUntil([&] { return CheckPoints::HasRecorded(checkPoint); }, "check point " + checkPoint);
    }

    // Returns the button that is offered to a player who can't go on.
    std::string Offered() const {
        for (const char* button : {"Restart", "Try again", "Confirm"})
            if (Sees(button)) return button;
        return "";
    }
    void GetAround() {
        for (int taps = 0; taps < 5 && !IsInCity(); ++taps) {
            WaitUntil([&] { return IsInCity() || !Offered().empty(); }, "a word or the city");
            if (const std::string button = Offered(); !button.empty()) Tap(button);
            Wait(0.5);
        }
        ReachCity();
    }

    static void Offer(const std::string& file, std::string_view content) {
        Files::Write(ServerBeside::ContentFolder() + "/" + file, content);
    }
    static std::string NewerHeadIcons() { return *ReadOwnTable("HeadIcon") + "\n"; }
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
};

TEST_F(LaunchTest, ANewPlayerComesIntoTheCityWithoutBeingAsked) {
    ReachCity();
    EXPECT_FALSE(CheckPoints::HasRecorded("100039")) << "a request was repeated";
    const int64_t uid = Uid();

    LaunchAgain();
    ReachCity();
    EXPECT_EQ(Uid(), uid);
}

TEST_F(LaunchTest, WhatIsNewerOnTheServerIsTakenOver) {
    ExpectError("the film Ending has not arrived well");
    OfferContent(11, "the first shop");
    ReachCity();
    LaunchAgain();
    OfferContent(12, "a larger shop");
    Offer("tables/HeadIcon.txt", NewerHeadIcons());
    Offer("languages/lang_en.txt", "Btn.Quit|See you");
    Offer("videos/Opening.mp4", "film");
    Offer("videos/Ending.mp4", "film");
    // Another run has begun with them, and one of these parts is damaged.
    Files::Write(AppAssetManager::PathVideoTemp() + "/Opening.mp4", "fi");
    Files::Write(AppAssetManager::PathVideoTemp() + "/Ending.mp4", "xx");
    Files::Write(AppAssetManager::PathGDSPrivate() + "Emoji.txt", "of another run");
    StopServer();
    StartServer();
    ReachCity();
    EXPECT_EQ(AppSaveDataManager::GetInt("ManifestVersion", 0), 12);
    EXPECT_EQ(Files::ReadText(AppAssetManager::PathOf("ui/shop.prefab")), "a larger shop");
    EXPECT_EQ(GDSUpdateManager::ReadTable("HeadIcon"), NewerHeadIcons());
    EXPECT_NE(GDSUpdateManager::ReadTable("Emoji"), "of another run");
    EXPECT_EQ(LocalizationMgr::GetTextForKey("Btn.Quit"), "See you");
    EXPECT_EQ(Files::ReadText(VideoUpdateManager::GetFile("Opening")), "film");
    EXPECT_EQ(Files::ReadText(VideoUpdateManager::GetFile("Ending")), "film");

    LaunchAgain();
    ReachCity();
    for (const char* download : {"100080", "100112", "100114"})
        EXPECT_FALSE(CheckPoints::HasRecorded(download)) << download << ": it is here already";
}

// The game lies open while its prices are changed.
TEST_F(LaunchTest, APlayerCannotGoOnWithOldPrices) {
    ExpectError("error code==1806");
    const auto first = [] { return ShopManager::Instance()->GetAllDataDict().begin()->second; };
    ReachCity();
    const int price = first()->GetNormalPrice();
    std::string table = *ReadOwnTable("Shop");
    const std::string cell = fmt::format("\t{}\t", price);
    Offer("tables/Shop.txt", table.replace(table.find(cell), cell.size(), fmt::format("\t{}\t", price * 100)));
    Wait(5);
    EXPECT_FALSE(Sees("Restart")) << "the server plays by the old ones";

    StopServer();
    StartServer();
    // Another device of the player is started and gets the new prices, while this one still has the old ones.
    Server().Configuration().Answer({.path = "/1002", .query = {{"account", App::accountId}}});
    WaitFor(Word("Tips.NewTables"));
    Tap("Restart");
    WaitUntil([] { return !IsInCity(); }, "the loading screen");
    ReachCity();
    EXPECT_EQ(first()->GetNormalPrice(), price * 100);
    CutConnection();
    WaitUntil([&] { return !Server().IsInGame(Uid()); }, "the end of the connection");
    WaitUntil([&] { return Server().IsInGame(Uid()); }, "the player's return");
}

TEST_F(LaunchTest, DamagedContentIsRepaired) {
    OfferContent(11, "the first shop");
    ReachCity();
    const std::string file = AppAssetManager::PathOf("ui/shop.prefab");
    Files::Write(file, "a damaged one");
    LaunchAgain();
    OfferContent(11, "the first shop");
    Server().faults.drop = 1;  // keeps the login from finishing before the repair
    WaitFor("faq_btn");
    OvrenEventManager::SendMessage(EventName::RepairBundle);  // as when a file cannot be read
    Wait(0.2);
    Tap("Repair files");
    Tap("Download");
    Server().faults.drop = 0;
    ReachCity();
    EXPECT_EQ(Files::ReadText(file), "the first shop");
}

TEST_F(LaunchTest, ContentThatEndsTheGameTwiceIsGivenUp) {
    const char* failures = "FailedLaunches";
    OfferContent(11, "a shop that crashes the game");
    ReachCity();
    for (const bool isGivenUp : {false, true}) {
        Quit();
        const std::string file = AppAssetManager::PathOf("ui/shop.prefab");
        ASSERT_TRUE(Files::Exists(file));
        Preferences::SetInt(failures, isGivenUp ? 2 : 1);  // number of launches that have ended with a crash
        Launch();
        Reach("100060");
        EXPECT_EQ(Files::Exists(file), !isGivenUp);
        EXPECT_EQ(Preferences::GetInt(failures), isGivenUp ? 1 : 2);
        ReachCity();
        Wait(5);
        EXPECT_EQ(Preferences::GetInt(failures), 0);
    }
}

TEST_F(LaunchTest, ARepairAfterTheLoginBeginsAnew) {
    Reach("100170");
    OvrenEventManager::SendMessage(EventName::RepairBundle);
    Tap("Repair files");
    Tap("Download");
    WaitUntil([&] { return !Server().IsInGame(Uid()); }, "the end of the connection");
    ReachCity();
}

TEST_F(LaunchTest, AQueueTellsThePlaceAndGoesWithTheLogin) {
    const auto isQueueShown = [&] { return Sees(Word("Btn.CancelLineup")); };
    Server().queue.seats = 0;
    WaitUntil(isQueueShown, "the queue");
    EXPECT_THAT(Describe(), testing::HasSubstr("You're number 1 "));
    Tap(Word("Btn.CancelLineup"));
    Server().queue.SetCrowd(30);
    Wait(0.5);
    EXPECT_TRUE(Sees(Word("Tips.CancelLineup")));
    Tap("Cancel");
    // The queue moves on while the player taps.
    EXPECT_THAT(Describe(), testing::ContainsRegex("You're number 3[01] "));
    Server().queue.seats = 1;
    Wait(25);
    EXPECT_TRUE(isQueueShown());
    EXPECT_TRUE(App::isFirstGetMsg);
    ReachCity();
    EXPECT_FALSE(isQueueShown());
    EXPECT_FALSE(App::isFirstGetMsg);

    Server().queue.SetCrowd(8);
    Server().limits.seatIsKept = 0;
    CutConnection();
    WaitUntil(isQueueShown, "the queue in the city");
    WaitUntil([&] { return Server().IsInGame(Uid()); }, "the player's turn");
    EXPECT_FALSE(isQueueShown());
}

TEST_F(LaunchTest, APlayerWhoseRecordIsDamagedIsToldSoUntilItIsRestored) {
    ExpectError("PlayerInfo");
    ExpectError("BuildingList");
    ExpectError("error code==1807");
    ReachCity();
    const std::string world = Files::PrivateFolder() + "/server/world.sqlite";
    for (const char* kind : {"PlayerInfo", "BuildingList"}) {
        const Value id = Uid();
        StopServer();
        const Value sound = Database(world)
                                .Select("SELECT content FROM Records WHERE kind = ? AND id = ?", {kind, id})
                                .at(0)["content"];
        const auto store = [&](const Value& content) {  // in the world and in its copy
            Database(world).Run("UPDATE Records SET content = ? WHERE kind = ? AND id = ?", {content, kind, id});
            Files::Copy(world, world + ".copy");
        };
        store("\xFF");
        StartServer();
        WaitFor(Word("ErrorCode_PlayerIsDamaged"));
        Tap("Restart");
        WaitUntil([] { return !IsInCity(); }, "the loading screen");
        WaitFor(Word("ErrorCode_PlayerIsDamaged"));
        StopServer();
        store(sound);
        StartServer();
        ReachCity();  // the game logs in again by itself
    }
}

TEST_F(LaunchTest, ARefusalOfTheLookupGoesWhenItSucceeds) {
    ExpectError("Come back later");
    Server().Configuration().Replace("1002", Json::Members{{"code", 7}, {"text", "Come back later"}});
    WaitFor("Come back later");
    Server().Configuration().Replace("1002", Json::Object());
    ReachCity();
    EXPECT_FALSE(Sees("Come back later"));
}

TEST_F(LaunchTest, ALateAnswerDoesNotHideThatTheDeviceIsTooWeak) {
    Device::Current().facts.memory = 1023;
    StopServer();
    WaitFor(Word("UI.DeviceNotSupported"));
    Wait(31);
    StartServer();
    Reach("100040");
    EXPECT_TRUE(Sees(Word("UI.DeviceNotSupported")));
    EXPECT_TRUE(Sees("quitbtn"));
}

TEST_F(LaunchTest, MalformedListsOfFilmsAndADigestInCapitalsStopNothing) {
    ExpectError("a list of films");
    ExpectError("a film of the list");
    const std::string text = NewerHeadIcons();
    for (const auto& [films, sizes] :
         {std::pair("<html>", "{oops"), {R"({"Opening": "1"})", R"({"Opening": "large"})"}}) {
        LaunchAgain();
        const Json table = Json::Members{{"fileName", "HeadIcon"},
                                         {"url", Server().Address() + "content/newer/HeadIcon.txt.zip"},
                                         {"md5", OvrenUtils::ToUpper(ToHex(Md5(AsBytes(text))))}};
        Offer("newer/HeadIcon.txt", text);
        Server().Configuration().Replace("1002", Json::Members{{"gds", Json::List{table}}});
        Server().Configuration().Replace(
            "1001", Json::Members{{"constant", Json::Members{{"video_manifest", films}, {"video_maxcount", sizes}}}});
        ReachCity();
    }
    EXPECT_EQ(GDSUpdateManager::ReadTable("HeadIcon"), text);
}

TEST_F(LaunchTest, ADeveloperLogsInToTheServerThatHeTypes) {
    Server().Configuration().Replace("1002", Json::Members{{"title", "Closed"}, {"server_port", 1}});
    WaitFor("Closed");
    EXPECT_TRUE(Sees("quitbtn"));
    Find("noticeOut")->SetActive(false);
    SceneObject::Find("Canvas")->FindInside("loginPanel")->SetActive(true);
    Type("url", Server().Address());
    // Otherwise the server identifies the player by the platform's account.
    SDKManager::Instance().GetCheckQkInfo.qkUid = "";
    Tap("toggle");  // without the tutorial
    Tap("log in");
    ReachCity();
    EXPECT_EQ(App::accountId, "developer");
    EXPECT_EQ(PlayerPreferenceData::LastServerURL.Get(), Server().Address());
}

TEST_F(LaunchTest, AnotherAccountsServerIsShownWithoutGoingThere) {
    ReachCity();
    BackToMainScreen();
    Server().Configuration().Replace("1002", Json::Members{{"name", "Far Ridge"}, {"server_id", 9}, {"ship_lvl", 12}});
    SDKManager::Instance().GetCheckInfo.cid = "77";
    UIManager::OpenMenuUI(UIName::UI_SwitchAccountInfo);
    WaitFor("Far Ridge");
    EXPECT_EQ(TextOf("shipLevText"), "12");
    EXPECT_EQ(App::ServerId, "1");
    Tap("Restart");
    EXPECT_EQ(SDKManager::Instance().GetCheckInfo.cid, "");
    WaitUntil([] { return App::ServerId == "9"; }, "the new login");
}

TEST_F(LaunchTest, ADownloadThatFailsIsTriedAgain) {
    ExpectError("no table HeadIcon");
    ExpectError("The server could not be reached");
    const std::string text = NewerHeadIcons();
    Json table;
    table.Set("fileName", "HeadIcon.txt");
    table.Set("url", Server().Address() + "content/newer/HeadIcon.txt.zip");
    table.Set("md5", ToHex(Md5(AsBytes(text))));
    Server().Configuration().Replace("1002", Json::Members{{"gds", Json::List{table}}});
    WaitFor("Try again");
    EXPECT_FALSE(CheckPoints::HasRecorded("100120"));
    Offer("newer/HeadIcon.txt", text);
    Tap("Try again");
    ReachCity();
    EXPECT_EQ(GDSUpdateManager::ReadTable("HeadIcon"), text);
}

TEST_F(LaunchTest, NamesThatLeadOutOfTheirFolderAreLeftOut) {
    ExpectError("../../evil is no name for a file");
    ExpectError("there is no \"fileName\"");
    const std::string name = "../../evil";
    const Json list =
        Json::List{Json::Members{{"fileName", name}, {"url", "localhost/evil"}, {"md5", "1"}}, "nonsense"};
    Server().Configuration().Replace("1002", Json::Members{{"gds", list}});
    const Json videos = Json::Members{{"video_manifest", Json(Json::Members{{name, "1"}}).ToText()}};
    Server().Configuration().Replace("1001", Json::Members{{"language", list.ToText()}, {"constant", videos}});
    ReachCity();
    EXPECT_FALSE(CheckPoints::HasRecorded("100112"));
    EXPECT_FALSE(CheckPoints::HasRecorded("100080"));
}

TEST_F(LaunchTest, ALargeDownloadByACarriersNetworkIsAskedFor) {
    Offer("videos/Opening.mp4", std::string(3 << 20, 'x'));
    Network::SetReach(Reachability::Mobile);
    WaitFor("There is an update (3MB). Download it now?");
    Wait(1);
    EXPECT_FALSE(CheckPoints::HasRecorded("100080"));
    Tap(LocalizationMgr::GetTextForKey("Btn.DownloadOK"));
    ReachCity();
}

TEST_F(LaunchTest, AnOldGameGoesNoFurther) {
    Server().Configuration().Replace("1001", Json::Members{{"must_update", true}});
    WaitFor("There is a new version of the game.");
    LoadingErrorPanel::Close();  // its button leads out of the game, to the store
    Wait(5);
    EXPECT_TRUE(Sees("There is a new version of the game.")) << "the player has not installed it";
    EXPECT_FALSE(CheckPoints::HasRecorded("100070"));
}

TEST_F(LaunchTest, WithoutANetworkTheGameWaits) {
    ExpectError("there is no network");
    Network::SetReach(Reachability::None);
    WaitFor("The server can't be reached. Please check your connection, or wait a moment.");
    Network::SetReach(Reachability::Local);
    ReachCity();
    EXPECT_FALSE(Sees("The server can't be reached. Please check your connection, or wait a moment."));
}

TEST_F(LaunchTest, AServiceThatDoesNotRespondIsAskedAgain) {
    StopServer();
    WaitFor(LocalizationMgr::GetTextForKey("Tips.NetworkNotReachable") + "\n(100020)");
    Tap("Confirm");
    StartServer();
    ReachCity();
}

TEST_F(LaunchTest, AServerThatDiesIsWaitedFor) {
    // While the client connects, and while the city is being loaded.
    for (const char* moment : {"100120", "100180"}) {
        Reach(moment);
        StopServer();
        WaitFor("Confirm");
        Press("Escape");  // asks nothing that would take its place
        Wait(0.5);
        StartServer();
        Tap("Confirm");
    }
    ReachCity();
}

TEST_F(LaunchTest, ADeviceThatLoadsTheCitySlowlyIsNoReasonToDoubtTheServer) {
    Reach("100180");
    frameTime = 0.8f;
    patience = 200;
    WaitUntil([&] { return CheckPoints::HasRecorded("100190") || !Offered().empty(); }, "the city");
    EXPECT_EQ(Offered(), "");
}

TEST_F(LaunchTest, WhatTheServerTellsMayComeAfterItsAnswers) {
    Server().faults.pushDelay = 3;
    ReachCity();
}

TEST_F(LaunchTest, APlayerWhoIsSentAwayLearnsWhy) {
    Reach("100170");
    Server().Kick(Uid(), 1);
    WaitFor(LocalizationMgr::GetTextForKey("Kickplayer_1"));

    LaunchAgain();
    ReachCity();
    Server().Kick(Uid(), 2);
    WaitFor(LocalizationMgr::GetTextForKey("Kickplayer_2"));
}

TEST_F(LaunchTest, APlayerCanChangeHisAccount) {
    ReachCity();
    const int64_t first = Uid();
    SDKManager::SDKSender().OpenUserCenter();
    Tap("Confirm");
    WaitUntil([] { return !IsInCity(); }, "the loading screen");
    WaitUntil([] { return Scenes::Current().ActiveName() == "OpeningAnimation"; }, "a new player's opening");
    EXPECT_NE(Uid(), first);
    EXPECT_FALSE(Server().IsInGame(first));
}

TEST_F(LaunchTest, AClosedAccountIsTold) {
    ReachCity();
    Wait(1);
    Server().GetAccounts().SetSuspended(App::accountId, true);
    CutConnection();
    Tap("Contact support");
    Tap("LeaveSupport");
    const std::string below = TopWindow();
    Press("Escape");
    Wait(0.5);
    EXPECT_EQ(TopWindow(), below) << "the back key waits, too";
    Tap("Restart");  // the support is no way out
    WaitUntil([] { return !IsInCity(); }, "the loading screen");
    WaitFor(Word("Title.AccountStop"));
    Server().GetAccounts().SetSuspended(App::accountId, false);
    Tap("Restart");
    ReachCity();
}

TEST_F(LaunchTest, OnlyAPlayerWhoseAccountIsRefusedIsSignedOut) {
    ExpectError("error code==");
    const auto signOuts = [] {
        return std::ranges::count(Engine::Get<LocalPlatform>().Heard(SDKManager::kAggregatorChannel), 2,
                                  [](const Json& call) { return call["funcType"].AsInteger(); });
    };
    for (const int refusal : {static_cast<int>(LoginRefusal::Suspended), 1801}) {
        LaunchAgain();
        Server().loginRefusal = refusal;
        WaitFor("Restart");
        Server().loginRefusal = 0;
        Tap("Restart");
        ReachCity();
        EXPECT_EQ(signOuts(), refusal == LoginRefusal::Suspended);
    }
}

TEST_F(LaunchTest, JobsEndByTheClockAlsoAfterAPauseThatCostTheGame) {
    ReachCity();
    Engine::Current().Pause(true);
    Clock::Advance(600);
    Engine::Current().Pause(false);
    App::ReLogin();
    ReachCity();
    bool isDone = false;
    OvrenTimer::Instance()->AddSubTimer(MakeRef<SubTimer>(SubTimer{[&] { isDone = true; }, Clock::UnixTime()}));
    Wait(2);
    EXPECT_TRUE(isDone);
}

TEST_F(LaunchTest, ARefusalWhileTheCityLoadsCanBeLeftByARestart) {
    Reach("100180");
    Server().GetAccounts().SetSuspended(App::accountId, true);
    CutConnection();
    WaitFor(Word("Title.AccountStop"));
    Wait(5);
    EXPECT_FALSE(IsInCity());
    Server().GetAccounts().SetSuspended(App::accountId, false);
    Tap("Restart");
    ReachCity();
}

struct Trouble {
    const char* name;
    std::function<void()> begin, end;
};

TEST_F(LaunchTest, WhateverHappensOnTheWayThePlayerGetsOn) {
    for (const char* error : {"error code==", "there is no network"}) AllowError(error);
    const auto refuse = [&](int code) {
        return [this, code] {
            Server().loginRefusal = code;
            CutConnection();
        };
    };
    const auto letIn = [&] { Server().loginRefusal = 0; };
    const Trouble troubles[] = {
        {"the token is refused when the line is back", refuse(LoginRefusal::WrongToken), letIn},
        {"the login is refused for another reason", refuse(999), letIn},
        {"the platform signs the player out", [] { SDKManager::SDKSender().Logout(); }, [] {}},
        {"the server falls silent", [&] { Server().faults.drop = 1; }, [&] { Server().faults.drop = 0; }},
    };
    for (const char* moment : {"100130", "100180"})  // the login is sent; the city is being loaded
        for (const Trouble& trouble : troubles) {
            SCOPED_TRACE(std::string(trouble.name) + " at " + moment);
            LaunchAgain();
            Reach(moment);
            trouble.begin();
            WaitUntil([&] { return IsInCity() || !Offered().empty(); }, "a word or the city");
            trouble.end();
            GetAround();
        }
}

TEST_F(LaunchTest, AWrongAnswerIsAskedForAnew) {
    for (const char* error :
         {"network is error", "could not be reached", "no table HeadIcon", "damaged", "GetGameServer"})
        AllowError(error);
    const std::string nobody = "https://localhost:1/";
    const Json table = Json::Members{{"fileName", "HeadIcon"}, {"url", nobody}, {"md5", "1"}};
    const std::pair<const char*, Json> wrong[] = {
        {"1000", Json::Members{{"centerUrl", nobody}}},
        {"1001", Json::Members{{"bundle_version", 99}}},
        {"1001", Json::Members{{"bundle_version", 99}, {"bundle_url", Json::List{nobody}}}},
        {"1002", Json::Members{{"server_port", 1}}},
        {"1002", Json::Members{{"gds", Json::List{table}}}},
    };
    for (const auto& [endpoint, members] : wrong) {
        SCOPED_TRACE(endpoint + members.ToText());
        LaunchAgain();
        Server().Configuration().Replace(endpoint, members);
        WaitUntil([&] { return !Offered().empty(); }, "a word");
        Server().Configuration().Replace(endpoint, Json::Object());
        GetAround();
    }
}

TEST_F(LaunchTest, ADamagedBundleIsFetchedAnewOnceItIsMended) {
    ExpectError("A file is damaged.");
    OfferContent(11, "the first shop");
    ReachCity();
    LaunchAgain();
    OfferContent(12, "a larger shop");
    const std::string file = "prod/master/Android-12/resource/ui/shop.prefab";
    Offer(file, "another shop!");
    WaitFor("A file is damaged.");
    Tap("Try again");
    WaitFor("A file is damaged.");
    Offer(file, "a larger shop");
    GetAround();
    EXPECT_EQ(Files::ReadText(AppAssetManager::PathOf("ui/shop.prefab")), "a larger shop");
}

TEST_F(LaunchTest, ThePlayerNeedNotWaitForAFilm) {
    const server::WebServer silent;  // takes up connections, and no more
    const Json constants = Json::Members{{"video_manifest", R"({"Opening": "1"})"},
                                         {"video_maxcount", R"({"Opening": 300000})"},
                                         {"video_url", silent.Address("https")}};
    Server().Configuration().Replace("1001", Json::Members{{"constant", constants}});
    Tap("Skip");
    ReachCity();
}

TEST_F(LaunchTest, AFilmThatComesAfterAllTakesBackTheQuestionWhetherToWait) {
    AllowError("the film Opening has not arrived well");  // the first attempt may have been given up
    server::WebServer late;
    late.onRequest = [](const server::WebRequest&) { return server::WebAnswer{.body = "film"}; };
    Network::Trust(late.Certificate());
    const Json digests = Json::Members{{"Opening", ToHex(Md5(AsBytes("film")))}};
    const Json constants = Json::Members{{"video_manifest", digests.ToText()},
                                         {"video_maxcount", R"({"Opening": 4})"},
                                         {"video_url", late.Address("https")}};
    Server().Configuration().Replace("1001", Json::Members{{"constant", constants}});
    WaitFor("Skip");
    const auto hasCome = [&] {
        late.Poll();
        return CheckPoints::HasRecorded("100090");
    };
    WaitUntil(hasCome, "the film");
    EXPECT_FALSE(Sees("Skip")) << "it would end the login";
    ReachCity();
}

TEST_F(LaunchTest, ALetterToTheSupportIsNotLostWhenTheCityComes) {
    WaitFor("faq_btn");
    Wait(0.2);
    Tap("faq_btn");
    Type("letter", "My game");
    WaitUntil(IsInCity, "the city");
    EXPECT_EQ(Find("letter")->GetComponent<InputField>()->GetText(), "My game");
    for (const char* ended : {"the typing", "the help"}) {
        EXPECT_TRUE(Sees("letter")) << "before " << ended;
        Press("Escape");
        Wait(0.7);
    }
    EXPECT_FALSE(Sees("letter"));
    ReachCity();
}

TEST_F(LaunchTest, ADeviceThatKeepsNothingIsNoReasonNotToPlay) {
    ReachCity();
    Quit();
    Files::Delete(LocalPlatform::JournalFile());
    Files::CreateFolder(LocalPlatform::JournalFile());
    Launch();
    ReachCity();

    // The disk was full when the account was made.
    const std::string secret = Files::PersistentFolder() + "/platform/secret", kept = Files::ReadText(secret);
    Files::Delete(secret);
    SDKManager::SDKSender().SubmitInfoQk();
    EXPECT_EQ(Files::ReadText(secret), kept);
}

TEST_F(LaunchTest, ANoticeComesBeforeTheGame) {
    Server().Configuration().Replace(
        "1002", Json::Members{{"title", "News"}, {"content", "A new season begins."}, {"close", "true"}});
    WaitFor("A new season begins.");
    Wait(2);
    EXPECT_FALSE(CheckPoints::HasRecorded("100120"));
    Tap("Confirm");
    ReachCity();
}

TEST_F(LaunchTest, TheBackKeyAsksBeforeItEndsTheGame) {
    Wait(0.3);
    Press("Escape");
    WaitFor("Quit the game?");
    Tap("Cancel");
    ReachCity();
}

}  // namespace
